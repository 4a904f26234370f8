#include "progress/redpoints/logics/TerritoryLogics.h"

#include <algorithm>

#include "data/TalentData.h"
#include "engine/base/Log.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/config/TreasureMine.h"
#include "net/commands/Goddesses.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/Goddess.h"
#include "records/growth/Talent.h"
#include "records/modes/TreasureMine.h"

using namespace GameEventDef;

namespace {

Ptr<DragonDetail> FindBattleDragon() {
  auto& owned = Player().DragonData;
  return owned ? owned->Deployed() : nullptr;
}

class TreasureMinecavesMapUnlockLogic : public RedPointLogicBase {
 public:
  TreasureMinecavesMapUnlockLogic(int32_t id, std::string key)
      : RedPointLogicBase(Feature::Mine), id(id), key(std::move(key)) {}

 private:
  void Init() override {
    auto& mine = DataManager::Instance().treasureData;
    auto& row = Lookup<TreasureMapConfig>(id);
    // Only a map beyond the current one is news, or the dot would never go out.
    bool isOpen = IsUnlock() && mine && row && mine->Level >= row->UnlockLevel;
    SetRedPointNum(key, isOpen && id > mine->MapType);
  }
  void InitEvents() override {
    AddGlobalEvent(EVENT_MINECAVES_EXP_UPDATE, Recount());
    AddGlobalEvent(EVENT_MINECAVES_MAP_UPDATE, Recount());
  }

  const int32_t id;
  const std::string key;
};

class TreasureMinecavesCollectionLogic : public RedPointLogicBase {
 public:
  TreasureMinecavesCollectionLogic(size_t index, int32_t configId, std::string key)
      : RedPointLogicBase(Feature::Mine), index(index), configId(configId), key(std::move(key)) {}

 private:
  void Init() override { SetRedPointNum(key, IsUnlock() && CanActivate()); }
  void InitEvents() override { AddGlobalEvent(EVENT_MINECAVES_COLLECTION_UPDATE, Recount()); }

  bool CanActivate() const {
    auto& mine = DataManager::Instance().treasureData;
    auto& row = Lookup<TreasureBondConfig>(configId);
    if (!mine || !row || index >= mine->TreasureBonds.size()) return false;
    auto& bond = *mine->TreasureBonds[index];
    for (size_t member = 0; member < row->TreasureType.size(); ++member)
      if (member >= bond.TreasureReady.size() || !bond.TreasureReady[member]) return false;
    return !bond.Activated;
  }

  const size_t index;
  const int32_t configId;
  const std::string key;
};

}  // namespace

void DragonValleyLogic::InitEvents() {
  for (auto event :
       {EVENT_DRAGON_MAIN_VIEW_REFRESH, EVENT_AD_TIMES_FRESH, EVENT_DRAGON_BATTLE_CHANE})
    AddGlobalEvent(event, CountAll);
  AddPropsEvent(Props::DragonHoney, CountUpgrade);
  AddUnlockEvent(Feature::DragonPartners, CountBond);
  AddGlobalEvent(EVENT_DRAGON_MAIN_WATCH_AD, [] {
    if (auto& owned = Player().DragonData)
      SetRedPointNum(RedPointConst::Territory_Dragon_Catch_AD,
                     owned->AdRefreshTimes < Player().DragonAdTimes);
  });
}

void DragonValleyLogic::CountAll() {
  if (!IsUnlock(Feature::Dragons)) return;
  CountUpgrade();
  CountBond();
  auto dragon = FindBattleDragon();
  SetRedPointNum(RedPointConst::Territory_Dragon_Valley_Eat,
                 dragon && Player().DragonData->SuggestsStarUp(*dragon));
  if (!dragon) return SetRedPointNum(RedPointConst::Territory_Dragon_Catch_AD, 0);
  auto& owned = *Player().DragonData;
  SetRedPointNum(RedPointConst::Territory_Dragon_Catch_Wish, owned.WishDragon < 1);
  if (owned.AdRefreshTimes < Player().DragonAdTimes)
    SetRedPointNum(RedPointConst::Territory_Dragon_Catch_AD, 1);
}

void DragonValleyLogic::CountUpgrade() {
  if (!IsUnlock(Feature::Dragons)) return;
  auto dragon = FindBattleDragon();
  SetRedPointNum(RedPointConst::Territory_Dragon_Valley_Upgrade,
                 dragon && dragon->SuggestsUpgrade(GetPropsCount(Props::DragonHoney)));
}

void DragonValleyLogic::CountBond() {
  if (auto dragon = FindBattleDragon(); dragon && IsUnlock(Feature::DragonPartners))
    SetRedPointNum(RedPointConst::Territory_Dragon_Valley_Bond, dragon->CooperateId < 1);
}

GenieIslandLogic::GenieIslandLogic() {
  RedPointSystem::Instance().AddRedPointNode(GetTenDrawKey());
}

std::string GenieIslandLogic::GetTenDrawKey() {
  return RedPointSystem::NameOf(RedPointConst::Territory_Genie_CALL_STRONG, 10);
}

void GenieIslandLogic::InitEvents() {
  AddPropsEvent(Props::Feather, CountAll);
  AddGlobalEvent(EVENT_GENIE_ISLAND_DATA_REFRESH, CountAll);
  AddGlobalEvent(EVENT_COLLECTION_UPDATE, checkCollectionUpdate);
  AddGlobalEvent(EVENT_AD_TIMES_FRESH, CountAll);
}

void GenieIslandLogic::checkCollectionUpdate() {
  if (!IsUnlock(Feature::Fairies)) return;
  auto& talents = Player().Talent;
  auto isCollectionReady = [&](auto& each) { return each->GetConfig() && talents->IsReady(*each); };
  auto isTalentReady = [](auto& row) { return IsTalentReady(row->Id); };
  auto& rows = ConfigManager::Instance().GetList<TalentConfig>();
  SetRedPointNum(RedPointConst::Territory_Genie_HOME_COLLECTION,
                 talents && std::ranges::any_of(talents->Collections, isCollectionReady));
  SetRedPointNum(RedPointConst::Territory_Genie_HOME_Upgrade,
                 talents && std::ranges::any_of(rows, isTalentReady));
}

void GenieIslandLogic::CountAll() {
  if (!IsUnlock(Feature::Fairies)) return;
  checkCollectionUpdate();
  int64_t feathers = GetPropsCount(Props::Feather);
  SetRedPointNum(RedPointConst::Territory_Genie_CALL_NORM, feathers != 0);
  SetRedPointNum(GetTenDrawKey(), feathers >= 10);
  SetRedPointNum(RedPointConst::Territory_Genie_CALL_STRONG_100, feathers >= 100);

  auto& player = Player();
  if (!player.Talent) return;
  Log::Debug("DataManager.Instance.ServerData.Talent.AdGetTimes: {}", player.Talent->AdGetTimes);
  SetRedPointNum(
      RedPointConst::Territory_Genie_HOME_EMPTY,
      int32_t(player.Talent->InBattleTalents.size()) < GetSeatCounet(player.GameData->Level));
  SetRedPointNum(RedPointConst::Territory_Genie_CALL_AD,
                 player.Talent->AdGetTimes < player.TalentAdTimes);
}

void TerritorySeaLogic::Init() {
  if (!IsUnlock(Feature::WorldTour)) return;
  Commands::GetFairyData(ForThisPlayer<Ptr<FairyData>>([](auto& goddesses) {
    if (goddesses) CountTours();
  }));
}

void TerritorySeaLogic::InitEvents() {
  AddUnlockEvent(Feature::WorldTour, CountTours);
  AddUnlockEvent(Feature::Goddesses, CountGoddesses);
  AddGlobalEvent(EVENT_FAIRY_FRFRESH, CountGoddesses);
}

void TerritorySeaLogic::CountTours() {
  if (auto& goddesses = Player().FairyData)
    SetRedPointNum(RedPointConst::Territory_SeaOut_Count, goddesses->TravelCount > 0);
}

// Each of the two nodes follows the last goddess who writes it.
void TerritorySeaLogic::CountGoddesses() {
  auto& player = Player();
  if (!IsUnlock(Feature::Goddesses) || !player.FairyData) return;
  for (auto& row : ConfigManager::Instance().GetList<GoddessConfig>()) {
    auto goddess = player.FairyData->DetailOf(row->Id);
    if (!goddess->IsUnlock) {
      SetRedPointNum(RedPointConst::Territory_Fairy_Unlock,
                     goddess->UnlockTargetValue >= Goddesses::UnlockNeed(*row).goal);
    } else if (auto date = player.FairyData->GetGoddessDungeonConfig(row->Id)) {
      SetRedPointNum(RedPointConst::Territory_Fairy_Date,
                     goddess->IsReadyFor(*date, player.GameData->Level));
    }
  }
}

TreasureMinecavesLogic::TreasureMinecavesLogic() : RedPointLogicBase(Feature::Mine) {
  for (auto& row : ConfigManager::Instance().GetList<TreasureMapConfig>()) {
    std::string key = GetMinecavesMapUnlockKey(row->Id);
    AddSubLogic(key, std::make_unique<TreasureMinecavesMapUnlockLogic>(row->Id, key));
  }
  size_t index = 0;
  for (auto& row : ConfigManager::Instance().GetList<TreasureBondConfig>()) {
    std::string key = GetMinecavesCollectionActivateKey(row->Id);
    AddSubLogic(key, std::make_unique<TreasureMinecavesCollectionLogic>(index++, row->Id, key));
  }
}

std::string TreasureMinecavesLogic::GetMinecavesMapUnlockKey(int32_t id) {
  return RedPointSystem::NameOf(RedPointConst::Territory_Minecaves_Map_Unlock, id);
}

std::string TreasureMinecavesLogic::GetMinecavesCollectionActivateKey(int32_t id) {
  return RedPointSystem::NameOf(RedPointConst::Territory_Minecaves_Collection_Activate, id);
}

void TreasureMinecavesLogic::Init() {
  InitSubLogic();
  CountItems();
}

void TreasureMinecavesLogic::InitEvents() {
  IntSubLogicEvents();
  AddUnlockEvent();
  for (int32_t item : {Props::Hammer, Props::DarkSteel})
    AddPropsEvent(item, [this] { CountItems(); });
  AddGlobalEvent(EVENT_MINECAVES_SHOVEL_LEVEL_UPDATE, [this] { CountItems(); });
}

void TreasureMinecavesLogic::CountItems() {
  auto& mine = DataManager::Instance().treasureData;
  bool isHammerFinished = mine && mine->MaterialNeeded() < 1;
  SetRedPointNum(RedPointConst::Territory_Minecaves_Hammer,
                 IsUnlock() && GetPropsCount(Props::Hammer) > 0);
  SetRedPointNum(RedPointConst::Territory_Minecaves_Upgrate,
                 IsUnlock() && GetPropsCount(Props::DarkSteel) > 0 && !isHammerFinished);
}
