#include "net/commands/Talents.h"

#include <algorithm>

#include "data/Editing.h"
#include "data/StateChanges.h"
#include "foundation/GameEventDef.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/GiftedTalents.h"
#include "records/growth/Talent.h"

namespace Commands {
namespace {

using namespace GameEventDef;

Talent& EditTalents() {
  auto& talents = EditPlayer().Talent;
  if (!talents) talents = New<Talent>();
  return *talents;
}

RoleGiftedData& EditGiftedTalents() {
  auto& gifted = EditPlayer().GiftedData;
  if (!gifted) gifted = New<RoleGiftedData>();
  return *gifted;
}

void CountSummons(int32_t times) {
  int32_t& position = EditTalents().GetTalentTimes;
  position += times;
  if (int32_t cycle = GetSummonsPerCycle(); cycle > 0) position %= cycle;
  Events.Raise(EVENT_GENIE_ISLAND_DATA_REFRESH);
  Events.Raise(EVENT_TALENT_GET, times);
}

void AnnounceTalentChange() {
  Events.Raise(EVENT_TALENT_UPGRADE);
  Events.Raise(EVENT_GENIE_ISLAND_DATA_REFRESH);
}

void StoreBattleTalents(const List<int32_t>& ids, int32_t) {
  if (ids.IsNone()) return GetTalentData();
  EditTalents().InBattleTalents.Edit().assign(ids.begin(), ids.end());
  AnnounceTalentChange();
}

const OnSuccess getTalentData(GetTalentData, [](const Ptr<Talent>& talents) {
  auto& player = EditState().ServerData;
  if (!player) return;
  auto before = std::exchange(player->Talent, talents);
  if (before) AnnounceTalentChanges(before, talents);
});

const OnSuccess getTalent(GetTalent, [](auto&, int32_t times) { CountSummons(times); });
const OnSuccess getTalentByAd(GetTalentByAd, [](auto&, int32_t times) {
  ++EditTalents().AdGetTimes;
  CountSummons(times);
});

const OnSuccess upgradeTalent(UpgradeTalent, [](const Ptr<TalentDetail>& talent, int32_t id) {
  EditTalents().AllTalents[id] = talent;
  AnnounceTalentChange();
});

const OnSuccess setupTalent(SetupTalent, StoreBattleTalents);
const OnSuccess takeoffTalent(TakeoffTalent, StoreBattleTalents);

const OnSuccess upgradeTalentCollection(UpgradeTalentCollection,
                                        [](const Ptr<TalentCollection>& collection, int32_t) {
                                          auto& all = EditTalents().Collections.Edit();
                                          auto stored = std::ranges::find_if(all, [&](auto& each) {
                                            return each->ConfigId == collection->ConfigId;
                                          });
                                          if (stored == all.end()) {
                                            all.push_back(collection);
                                          } else {
                                            *stored = collection;
                                          }
                                          Events.Raise(EVENT_COLLECTION_UPDATE);
                                        });

const OnSuccess upgradeGifted(UpgradeGifted, [](const Ptr<GiftedDetail>& talent, int32_t) {
  RoleGiftedData& gifted = EditGiftedTalents();
  gifted.AllGifted[talent->Id] = talent;
  if (int32_t tier = RoleGiftedData::GetGiftedListLevel(talent->Id); tier > 0)
    gifted.CostCount[tier] = talent->LevelCostCount;
  Events.Raise(EventOf(EVENT_ROLE_TALENT_UPGRADE, talent->Id));
});

const OnSuccess resetAllGifted(ResetAllGifted, [] {
  RoleGiftedData& gifted = EditGiftedTalents();
  gifted.AllGifted = kEmpty;
  gifted.CostCount = kEmpty;
  Events.Raise(EVENT_ROLE_TALENT_RESET);
});

}  // namespace
}  // namespace Commands
