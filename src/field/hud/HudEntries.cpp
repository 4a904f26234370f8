#include "field/hud/HudEntries.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "features/campaign/AdventureCurtainUIView.h"
#include "features/guild/UnionMainUIView.h"
#include "features/guild/joining/UnionAllListUIView.h"
#include "features/talents/TalentMainUIView.h"
#include "field/popups/AttributeDetailUIView.h"
#include "foundation/config/Campaign.h"
#include "net/commands/Campaign.h"
#include "net/commands/Guild.h"
#include "net/commands/Talents.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "records/modes/Campaign.h"
#include "ui/UIManager.h"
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
  auto open = [] { UIManager::Instance().Open<TalentMainUIContext>(); };
  if (Player().Talent) return open();
  Commands::GetTalentData(open);
}

void SayNotOpen() { Toast::Show("Hud/function_not_open"); }

struct Entry {
  std::string_view handler;
  const char* screen = nullptr;
  void (*action)() = nullptr;
  const char* analytics = nullptr;
  bool needsEquipment = false;
  int32_t feature = 0;  // that must be unlocked
};

const Entry kEntries[] = {
    {.handler = "MainMenuBtnClick", .screen = "DragonMasterMainUIContext"},
    {.handler = "RoleInfoBtnClick",
     .screen = "DragonMasterMainUIContext",
     .analytics = "click_role"},
    {.handler = "BusinessMainBtnClick", .screen = "BusinessMainUIContext"},
    {.handler = "BackpackBtnClick", .screen = "BackpackUIContext"},
    {.handler = "AttributeDetailBtnClick", .action = OpenAttributes},
    {.handler = "AttributeDetailUIBtnClick", .action = OpenAttributes},
    {.handler = "TerritoryBtnClick",
     .screen = "TerritoryUIContext",
     .analytics = "click_button_home"},
    {.handler = "OnClickAdventureBtn", .action = OpenAdventure, .needsEquipment = true},
    {.handler = "FuBenBtnClick",
     .screen = "FuBenMenuUIContext",
     .analytics = "click_button_challenge",
     .needsEquipment = true},
    {.handler = "PkBtnClick", .screen = "PvPMainUIContext", .needsEquipment = true},
    {.handler = "UnionBtnClick",
     .action = OpenGuild,
     .analytics = "click_alliance",
     .needsEquipment = true},
    {.handler = "FaZhenBtnClick", .screen = "FaZhenUIContext", .needsEquipment = true},
    {.handler = "DragonBtnClick", .screen = "DragonMainUIContext", .feature = 10014},
    {.handler = "GenieBtnClick", .action = OpenTalents, .feature = 10017},
    {.handler = "DragonSoulBtnClick", .action = SayNotOpen},
    {.handler = "ShenqiBtnClick", .action = SayNotOpen},
    {.handler = "UpBtnClick",
     .screen = "BreakthroughDialogUIContext",
     .action = EventManager::PushEventClickAntidote},
    {.handler = "OnAvatarBtnClick", .screen = "DoingSidebarUIContext"},
    {.handler = "CallDevilsBtnClick", .screen = "CallDevilsUIContext"},
    {.handler = "MonsterCollectionBtnClick", .screen = "MonsterManualUIContext"},
};

void Enter(const Entry& entry) {
  if (entry.feature && !DataManager::Instance().IsUnlock(entry.feature)) return;
  if (entry.needsEquipment && Player().GameData->Equipments.empty())
    return Toast::Show("Hud/open_egg_first");
  if (entry.screen) UIManager::Instance().OpenScreen(entry.screen);
  if (entry.analytics) EventManager::PushEventWithCommon(entry.analytics);
  if (entry.action) entry.action();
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
