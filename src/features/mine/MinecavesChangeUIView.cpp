#include "features/mine/MinecavesChangeUIView.h"

#include "features/mine/Mine.h"
#include "features/mine/MineDots.h"
#include "features/mine/MineRequests.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/TreasureMine.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/TreasureMine.h"

COMPONENT_SOURCE(MinecavesChangeItem)
SCREEN_SOURCE(MinecavesChangeUI)

void MinecavesChangeItem::Show(const Ptr<TreasureMapConfig>& map) {
  _redPointDisplayImp->SetRedPointKey(TreasureMinecavesLogic::GetMinecavesMapUnlockKey(map->Id));
  NameText->SetText(Utils::TextOf("Common", map->Id, "_cave_name"));
  BG->SetSprite(map->MapListName);
  bool isLocked = Mine::Owned().Level < map->UnlockLevel;
  bool isCurrent = Mine::Owned().MapType == map->Id;
  Lock->SetActive(isLocked);
  GoBtn->SetActive(!isLocked && !isCurrent);
  LockText->SetText(Localize("Common/mine_unlock_des", map->UnlockLevel));
  currentMark->SetActive(isCurrent);
  Items->Show({map->Reward, map->RewardNum});
}

void MinecavesChangeUIView::OnStart() {
  AddGlobalEvent(GameEventDef::EVENT_MINECAVES_MAP_UPDATE, [this] { Close(); });
  // The other cave may have rock of its own.
  scrollView.OnTap("GoBtn", [](const Ptr<TreasureMapConfig>& map) {
    Commands::SelectTreasureMap(map->Id, [] { MineRequests::Instance().Reload(); });
  });
  Shows(GameEventDef::EVENT_MINECAVES_DATA_UPDATE,
        [this] { scrollView.Show(ConfigManager::Instance().GetList<TreasureMapConfig>()); });
}
