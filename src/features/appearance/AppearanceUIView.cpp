#include "features/appearance/AppearanceUIView.h"

#include <algorithm>

#include "data/AppearanceHandler.h"
#include "data/EventManager.h"
#include "engine/ui/Layout.h"
#include "features/appearance/AppearanceDots.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Profile.h"
#include "progress/redpoints/SpendingDots.h"
#include "records/Player.h"

SCREEN_SOURCE(AppearanceUI)

namespace {

enum TopTab { kSkinTab, kAvatarTab, kTitleTab };
constexpr int32_t kWeaponsSubTab = 2;  // of the outfits' bar, though it is a page of its own

constexpr const char* kAvatarGroupNames[Looks::kAvatarGroups] = {
    "Appearance/from_the_start", "Appearance/by_level", "Common/dragon_companion", "Common/fairy"};

std::vector<Looks::Cell> CellsOf(const Looks::Page& page) {
  std::vector<Looks::Cell> cells;
  for (auto& row : page.Listed()) cells.push_back({row, row == page.PickAppearanceConfig});
  return cells;
}

// Every group up to the last one with an avatar has its title.
std::vector<Looks::CellGroup> GroupAvatars(const std::vector<Looks::Cell>& cells) {
  std::vector<Looks::CellGroup> groups;
  for (auto& cell : cells) {
    while (groups.size() < size_t(cell.config->AppearanceType))
      groups.push_back({Localize(kAvatarGroupNames[groups.size()]), {}});
    groups.back().cells.push_back(cell);
  }
  return groups;
}

void LogLookAnalytics(const AppearanceConfig& row) {
  bool isLocked = !AppearanceHandler::CheckIsUnLock(row);
  if (row.Type == Looks::kAvatar || row.Type == Looks::kFrame) {
    EventManager::PushEventWithCommon("character_info",
                                      {{"rarity", row.Type}, {"id", row.Id}, {"status", isLocked}});
  } else if (row.Type == Looks::kWeapon) {
    EventManager::PushEventWithCommon("arm_info",
                                      {{"id", row.Id}, {"status", isLocked ? "lock" : "unlock"}});
  }
}

}  // namespace

void AppearanceUIView::OnHide() {
  auto hasCalled = [](auto& look) { return AppearanceHandler::CallsOnceAWeek(*look); };
  if (std::ranges::any_of(ConfigManager::Instance().GetList<AppearanceConfig>(), hasCalled))
    SpendingDots::RestForAWeek(RedPointConst::RoleInfo_Talent_APPEARANCE);
}

void AppearanceUIView::OnStart() {
  TabBtns->OnChange([this](int32_t index) { ShowTopTab(index); });
  skinTabs->OnChange([this](int32_t index) {
    if (index == kWeaponsSubTab) return ShowSubTab(Looks::ArmsTabContainer, 0);
    ShowSubTab(Looks::SkinTabContainer, index);
  });
  avatarTabs->OnChange([this](int32_t index) { ShowSubTab(Looks::AvatarTabContainer, index); });
  titleTabs->OnChange([this](int32_t index) { ShowSubTab(Looks::TitleTabContainer, index); });

  auto pick = [this](const Looks::Cell& cell) { Pick(cell.config); };
  skins.OnTap(pick);
  titles.OnTap(pick);
  avatarGroups.OnFill([pick](AvatarGroup& group, const Looks::CellGroup&) { group.onTap = pick; });

  // What a look has cost may be pushed after the reply.
  for (auto event : {GameEventDef::EVENT_APPEARENCE_UPDATE, GameEventDef::EVNET_UPDATE_ASSETS})
    AddGlobalEvent(event, [this] { UpdataUI(); });

  Asks(Commands::GetAppearanceData, [this](const List<Ptr<AppearanceUnlockData>>& looks) {
    if (looks.IsNone()) return;
    if (std::exchange(hasLooks, true)) return UpdataUI();
    // The opener may have chosen another tab than the first.
    if (!page) return SwitchTab(std::max<int32_t>(TabBtns->SelectedIndex(), kSkinTab));
    // A tab that was tapped before the reply has listed its looks by the old records.
    auto& description = page->description;
    int32_t tab = page->CurSelectTabIndex;
    auto pick = page->PickAppearanceConfig;
    pages.clear();
    ShowSubTab(description, tab);
    page->PickAppearanceConfig = pick;
    UpdataUI();
  });
}

Looks::Page& AppearanceUIView::PageOf(const Looks::PageDescription& description) {
  return pages.try_emplace(&description, description).first->second;
}

void AppearanceUIView::ShowTopTab(int32_t index) {
  TabBarGroup* bars[] = {skinTabs, avatarTabs, titleTabs};
  const Looks::PageDescription* firstPages[] = {
      &Looks::SkinTabContainer, &Looks::AvatarTabContainer, &Looks::TitleTabContainer};
  body->SetActive(true);
  bool showsWeapons = index == kSkinTab && skinTabs->SelectedIndex() == kWeaponsSubTab;
  bars[index]->SetSelectedIndex(showsWeapons ? kWeaponsSubTab
                                             : PageOf(*firstPages[index]).CurSelectTabIndex);
}

void AppearanceUIView::ShowSubTab(const Looks::PageDescription& description, int32_t index) {
  page = &PageOf(description);
  if (index != page->CurSelectTabIndex) page->SwitchTab(index);
  UpdataUI();
  ScrollToDotOrPick();
}

// Scrolls as far through the list as a look stands in it, which brings it into view: the first one
// to which a red dot leads, or else the pick.
void AppearanceUIView::ScrollToDotOrPick() {
  auto& rows = page->Listed();
  auto look = std::ranges::find_if(rows, [](auto& row) { return HasLookDot(*row); });
  if (look == rows.end()) look = std::ranges::find(rows, page->PickAppearanceConfig);
  constexpr int kCellsOfALine = 4;
  int line = look == rows.end() ? 0 : int(look - rows.begin()) / kCellsOfALine;
  int lastLine = std::max(1, (int(rows.size()) - 1) / kCellsOfALine);
  Layout::Finish();
  scroll->Stop();
  scroll->Content()->SetAnchoredPosition({});  // SetPosition leaves a short list where it is
  scroll->SetPosition(1, 1 - float(line) / float(lastLine));
}

void AppearanceUIView::Pick(const Looks::Row& row) {
  page->PickAppearanceConfig = row;
  UpdataUI();
  LogLookAnalytics(*row);
}

void AppearanceUIView::UpdataUI() {
  if (!page) return;
  Looks::Type type = page->ListedType();
  std::vector<Looks::Cell> cells = CellsOf(*page);
  skins->node->SetActive(type == Looks::kOutfit || type == Looks::kWeapon);
  avatarGroups->node->SetActive(type == Looks::kAvatar || type == Looks::kFrame);
  titles->node->SetActive(type == Looks::kTitle);
  emptyState->SetActive(cells.empty());
  switch (type) {
    case Looks::kAvatar: avatarGroups.Show(GroupAvatars(cells)); break;
    case Looks::kFrame: avatarGroups.Show(std::vector{Looks::CellGroup{"", cells}}); break;
    case Looks::kTitle: titles.Show(cells); break;
    default: skins.Show(cells);
  }
  pane->Show(*page);
}
