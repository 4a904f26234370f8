#include "net/commands/Profile.h"

#include "data/Editing.h"
#include "data/StateChanges.h"
#include "data/replies/Counts.h"
#include "foundation/config/Hero.h"
#include "records/Appearance.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/MonsterCards.h"

namespace Commands {
namespace {

const OnSuccess getAppearanceData(GetAppearanceData,
                                  [](const List<Ptr<AppearanceUnlockData>>& looks) {
                                    auto& player = EditState().ServerData;
                                    if (!player || looks.IsNone()) return;
                                    player->AppearanceUnlockDict = kEmpty;
                                    for (auto& look : looks)
                                      player->AppearanceUnlockDict[look->Id] = look;
                                  });

const OnSuccess activateAppearance(ActivateAppearance, [](int32_t id) {
  auto& look = EditPlayer().AppearanceUnlockDict[id];
  if (!look) look = New<AppearanceUnlockData>(id, 1);
  AnnounceChange(&GamePlayerData::AppearanceUnlockDict);
});

auto OwnedLooks() { return EditPlayer().AppearanceUnlockDict; }

const OnSuccess upgradeAppearance(UpgradeAppearance, OwnedLooks, [](auto& sent, int32_t id) {
  CountOnce(sent.Get(id), OwnedLooks().Get(id), &AppearanceUnlockData::Level, 1);
  AnnounceChange(&GamePlayerData::AppearanceUnlockDict);
});

const OnSuccess useAppearance(UseAppearance, [](int32_t id) {
  if (auto& row = Lookup<AppearanceConfig>(id)) Looks::Wear(EditPlayer(), *row);
  AnnounceChange(&GamePlayerData::Avatar);  // all looks share its event
});

const OnSuccess upgradeMonsterCard(UpgradeMonsterCard,
                                   [](const Ptr<MonsterCardDetail>& card, int32_t id) {
                                     auto& manual = EditPlayer().MonsterCardData;
                                     if (!manual) manual = New<MonsterCardsAllData>();
                                     manual->MonsterCards[std::to_string(id)] = card;
                                     manual->UpdateCollectionsOf(id);
                                   });

}  // namespace
}  // namespace Commands
