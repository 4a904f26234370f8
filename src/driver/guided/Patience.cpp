#include "driver/guided/Patience.h"

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

#include "data/DataManager.h"
#include "driver/guided/Cues.h"
#include "progress/quests/TaskManager.h"
#include "records/Common.h"
#include "records/Player.h"

void Patience::WatchOffers(bool isOffered) {
  constexpr double kLongestLack = 20;
  if (isOffered) lastOffer = Time::Real();
  if (Time::Real() > lastOffer + kLongestLack) throw std::runtime_error("nothing is offered");
}

void Patience::WatchProgress() {
  constexpr double kLongestQuest = 1800, kQuestTimePerLevel = 60, kLongestHalt = 300;
  int32_t id = Player().CurrentTask ? Player().CurrentTask->TaskId : 0;
  if (id == 0 || std::exchange(quest, id) != id) questStart = Time::Real();
  if (Time::Real() > questStart + kLongestQuest + kQuestTimePerLevel * Player().GameData->Level)
    throw std::runtime_error(fmt::format("quest {} doesn't end", id));

  // The automatic mode may rest during another fight.
  bool hasKilled = std::exchange(kills, Player().MonsterIndex) != Player().MonsterIndex;
  if (hasKilled || !QuestHooks::IsAutoForging() || Cues::IsFightShown()) lastKill = Time::Real();
  if (Time::Real() > lastKill + kLongestHalt) throw std::runtime_error("the automatic mode stalls");
}
