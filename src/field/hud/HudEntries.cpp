#include "field/hud/HudEntries.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "features/arena/ranked/PvPMainUIView.h"
#include "features/backpack/BackpackUIView.h"
#include "features/bosses/CallDevilsUIView.h"
#include "features/campaign/AdventureCurtainUIView.h"
#include "features/circles/CircleView.h"
#include "features/dragons/DragonMainUIView.h"
#include "features/dungeons/menu/FuBenMenuUIView.h"
#include "features/guild/UnionMainUIView.h"
#include "features/guild/joining/UnionAllListUIView.h"
#include "features/manual/MonsterManualUIView.h"
#include "features/master/DragonMasterMainUIView.h"
#include "features/shop/BusinessMainUIView.h"
#include "features/sidebar/DoingSidebarUIView.h"
#include "features/talents/TalentMainUIView.h"
#include "field/ranks/BreakthroughDialogUIView.h"
#include "field/territory/TerritoryUIView.h"
#include "foundation/config/Campaign.h"
#include "net/commands/Campaign.h"
#include "net/commands/Guild.h"
#include "net/commands/Talents.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "records/modes/Campaign.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/attributes/AttributeDetailUIView.h"
#include "ui/common/Toast.h"

namespace Hud {
namespace {

void OpenAttributes() { UIManager::Instance().Open<AttributeDetailUIContext>(0); }

void OpenAdventure() {
  Commands::GetAdventureLevelInfo([](const Ptr<AdventureLevelInfo>& level) {
    if (!level) return Toast::Show("Hud/no_more_levels");
    UIManager::Instance().Open<AdventureCurtainUIContext>(level);
    if (Lookup<AdventureLevelConfig>(level->LevelId))
      EventManager::PushEventClickAdventure(level->LevelId);
  });
}

void OpenGuild() {
  Commands::GetSelfUnionData([](const Ptr<UnionData>& guild) {
    if (IsGuild(guild))
      UIManager::Instance().Open<UnionMainUIContext>();
    else
      UIManager::Instance().Open<UnionAllListUIContext>();
  });
}

void OpenTalents() {
  auto open = OpenScreen<TalentMainUIContext>;
  if (Player().Talent) return open();
  Commands::GetTalentData(open);
}

void OpenBreakthrough() {
  UIManager::Instance().Open<BreakthroughDialogUIContext>();
  EventManager::PushEventClickAntidote();
}

void SayNotOpen() { Toast::Show("Hud/function_not_open"); }

struct Entry {
  std::string_view handler;
  void (*open)();
  const char* analytics = nullptr;
  bool needsEquipment = false;
  int32_t feature = 0;  // that must be unlocked
};

const Entry kEntries[] = {
    {.handler = "MainMenuBtnClick", .open = OpenScreen<DragonMasterMainUIContext>},
    {.handler = "RoleInfoBtnClick",
     .open = OpenScreen<DragonMasterMainUIContext>,
     .analytics = "click_role"},
    {.handler = "BusinessMainBtnClick", .open = OpenScreen<BusinessMainUIContext>},
    {.handler = "BackpackBtnClick", .open = OpenScreen<BackpackUIContext>},
    {.handler = "AttributeDetailBtnClick", .open = OpenAttributes},
    {.handler = "AttributeDetailUIBtnClick", .open = OpenAttributes},
    {.handler = "TerritoryBtnClick",
     .open = OpenScreen<TerritoryUIContext>,
     .analytics = "click_button_home"},
    {.handler = "OnClickAdventureBtn", .open = OpenAdventure, .needsEquipment = true},
    {.handler = "FuBenBtnClick",
     .open = OpenScreen<FuBenMenuUIContext>,
     .analytics = "click_button_challenge",
     .needsEquipment = true},
    {.handler = "PkBtnClick", .open = OpenScreen<PvPMainUIContext>, .needsEquipment = true},
    {.handler = "UnionBtnClick",
     .open = OpenGuild,
     .analytics = "click_alliance",
     .needsEquipment = true},
    {.handler = "FaZhenBtnClick", .open = OpenScreen<FaZhenUIContext>, .needsEquipment = true},
    {.handler = "DragonBtnClick", .open = OpenScreen<DragonMainUIContext>, .feature = 10014},
    {.handler = "GenieBtnClick", .open = OpenTalents, .feature = 10017},
    {.handler = "DragonSoulBtnClick", .open = SayNotOpen},
    {.handler = "ShenqiBtnClick", .open = SayNotOpen},
    {.handler = "UpBtnClick", .open = OpenBreakthrough},
    {.handler = "OnAvatarBtnClick", .open = OpenScreen<DoingSidebarUIContext>},
    {.handler = "CallDevilsBtnClick", .open = OpenScreen<CallDevilsUIContext>},
    {.handler = "MonsterCollectionBtnClick", .open = OpenScreen<MonsterManualUIContext>},
};

void Enter(const Entry& entry) {
  if (entry.feature && !DataManager::Instance().IsUnlock(entry.feature)) return;
  if (entry.needsEquipment && Player().GameData->Equipments.empty())
    return Toast::Show("Hud/open_egg_first");
  entry.open();
  if (entry.analytics) EventManager::PushEventWithCommon(entry.analytics);
}

}  // namespace

bool EnterFeature(std::string_view handler) {
  for (auto& entry : kEntries) {
    if (entry.handler != handler) continue;
    Enter(entry);
    return true;
  }
  return false;
}

}  // namespace Hud
