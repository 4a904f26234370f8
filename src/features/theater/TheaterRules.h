#pragma once

#include <string>
#include <vector>

#include "engine/base/EventBus.h"
#include "engine/base/Shared.h"

struct EventTask;
struct GamePlayerData;
struct GenieTheaterConfig;
struct TalentConfig;

namespace GameEventDef {

EVENT(EVENT_TALENT_THEATER_UPDATE)

}  // namespace GameEventDef

namespace Theater {

constexpr size_t kMostCast = 3;

// The popularity that a show promises with this cast, as "18-32".
std::string RangeOfShow(const GenieTheaterConfig& show, const List<int32_t>& cast);
std::string RangeOfTalent(const TalentConfig& talent);
std::string NameOfShow(const GenieTheaterConfig& show);

int32_t LevelOfTalent(const GamePlayerData& player, int32_t talentId);  // 0 unless it is owned
bool HasPerformed(const GamePlayerData& player, int32_t talentId);
bool HasRestedFairy(const GamePlayerData& player);  // one who can still perform today
// All talents: the picked ones, those that can perform, those that have, and those not owned.
std::vector<Ptr<TalentConfig>> TalentsInPickOrder(const GamePlayerData& player,
                                                  const List<int32_t>& picked);
List<int32_t> BestFirst(List<int32_t> talentIds);

// The offered tasks that the table knows: claimable ones first, claimed ones last.
std::vector<EventTask> TasksInOrder();

}  // namespace Theater
