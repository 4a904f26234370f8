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
  AnnounceChange(&Talent::GetTalentTimes);
  Events.Raise(EVENT_TALENT_GET, times);
}

void StoreBattleTalents(const List<int32_t>& ids, int32_t) {
  if (ids.IsNone()) return GetTalentData();
  EditTalents().InBattleTalents.Edit().assign(ids.begin(), ids.end());
  AnnounceChange(&Talent::InBattleTalents);
}

const OnSuccess getTalentData(GetTalentData, [](const Ptr<Talent>& talents) {
  talents->AddMissing();
  if (auto& player = EditState().ServerData) StoreAgain(&GamePlayerData::Talent, *player, talents);
});

const OnSuccess getTalent(GetTalent, [](auto&, int32_t times) { CountSummons(times); });
const OnSuccess getTalentByAd(GetTalentByAd, [](auto&, int32_t times) {
  ++EditTalents().AdGetTimes;
  CountSummons(times);
});

const OnSuccess upgradeTalent(UpgradeTalent, [](const Ptr<TalentDetail>& talent, int32_t id) {
  EditTalents().AllTalents[id] = talent;
  AnnounceChange(&Talent::AllTalents);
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
                                          AnnounceChange(&Talent::Collections);
                                        });

const OnSuccess upgradeGifted(UpgradeGifted, [](const Ptr<GiftedDetail>& talent, int32_t) {
  RoleGiftedData& gifted = EditGiftedTalents();
  gifted.AllGifted[talent->Id] = talent;
  if (int32_t tier = RoleGiftedData::GetGiftedListLevel(talent->Id); tier > 0)
    gifted.CostCount[tier] = talent->LevelCostCount;
  AnnounceNumber(&RoleGiftedData::AllGifted, talent->Id);
});

const OnSuccess resetAllGifted(ResetAllGifted, [] {
  RoleGiftedData& gifted = EditGiftedTalents();
  gifted.AllGifted = kEmpty;
  gifted.CostCount = kEmpty;
  AnnounceChange(&GamePlayerData::GiftedData);
});

}  // namespace
}  // namespace Commands
