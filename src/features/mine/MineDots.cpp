#include "features/mine/MineDots.h"

#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/config/TreasureMine.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/modes/TreasureMine.h"

using namespace GameEventDef;

namespace {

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

RED_POINTS(TreasureMinecavesLogic)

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
