#include "field/hud/HudEntries.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "engine/ui/Button.h"
#include "features/arena/ranked/PvPMainUIView.h"
#include "features/backpack/BackpackUIView.h"
#include "features/campaign/AdventureCurtainUIView.h"
#include "features/circles/CircleView.h"
#include "features/dragons/DragonMainUIView.h"
#include "features/dungeons/menu/FuBenMenuUIView.h"
#include "features/fieldbosses/CallDevilsUIView.h"
#include "features/guild/UnionMainUIView.h"
#include "features/guild/joining/UnionAllListUIView.h"
#include "features/hero/DragonMasterMainUIView.h"
#include "features/monstermanual/MonsterManualUIView.h"
#include "features/shop/BusinessMainUIView.h"
#include "features/sidebar/DoingSidebarUIView.h"
#include "features/talents/TalentMainUIView.h"
#include "field/ranks/BreakthroughDialogUIView.h"
#include "field/territory/TerritoryUIView.h"
#include "foundation/config/Campaign.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Campaign.h"
#include "net/commands/Guild.h"
#include "net/commands/Talents.h"
#include "progress/guide/GuideManager.h"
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

struct Entry {
  std::string_view button;
  void (*open)();
  const char* analytics = nullptr;
  bool needsEquipment = false;
};

const Entry kEntries[] = {
    {.button = "MainMenuBtn", .open = OpenScreen<DragonMasterMainUIContext>},
    {.button = "RoleInfoBtn",
     .open = OpenScreen<DragonMasterMainUIContext>,
     .analytics = "click_role"},
    {.button = "ShopBtn", .open = OpenScreen<BusinessMainUIContext>},
    {.button = "BackpackBtn", .open = OpenScreen<BackpackUIContext>},
    {.button = "AttributeDetailBtn", .open = OpenAttributes},
    {.button = "AttributesBtn", .open = OpenAttributes},
    {.button = "TerritoryBtn",
     .open = OpenScreen<TerritoryUIContext>,
     .analytics = "click_button_home"},
    {.button = "AdventureBtn", .open = OpenAdventure, .needsEquipment = true},
    {.button = "FuBenBtn",
     .open = OpenScreen<FuBenMenuUIContext>,
     .analytics = "click_button_challenge",
     .needsEquipment = true},
    {.button = "PkBtn", .open = OpenScreen<PvPMainUIContext>, .needsEquipment = true},
    {.button = "UnionBtn",
     .open = OpenGuild,
     .analytics = "click_alliance",
     .needsEquipment = true},
    {.button = "FaZhenBtn", .open = OpenScreen<FaZhenUIContext>, .needsEquipment = true},
    {.button = "DragonBtn", .open = OpenScreen<DragonMainUIContext>},
    {.button = "GenieBtn", .open = OpenTalents},
    {.button = "TuPoBtn", .open = OpenBreakthrough},
    {.button = "EventsBtn", .open = OpenScreen<DoingSidebarUIContext>},
    {.button = "CallDevilsBtn", .open = OpenScreen<CallDevilsUIContext>},
    {.button = "MonsterCollectionBtn", .open = OpenScreen<MonsterManualUIContext>},
};

std::string RefusalOf(const Entry& entry) {
  bool isRefused = entry.needsEquipment && Player().GameData->Equipments.empty();
  return isRefused ? Localize("Hud/open_egg_first") : "";
}

const OnHook refusalAt(GuideHooks::RefusalAt, [](std::string_view button) -> std::string {
  auto entry = std::ranges::find(kEntries, button, &Entry::button);
  return entry == std::end(kEntries) ? "" : RefusalOf(*entry);
});

void Enter(const Entry& entry) {
  std::string refusal = RefusalOf(entry);
  if (!refusal.empty()) return Toast::ShowToast(refusal);
  entry.open();
  if (entry.analytics) EventManager::PushEventWithCommon(entry.analytics);
}

}  // namespace

void ConnectEntries(Node& mainScreen) {
  for (auto& entry : kEntries)
    mainScreen.Find(entry.button)->Get<Button>()->OnClick([&entry] { Enter(entry); });
}

}  // namespace Hud
