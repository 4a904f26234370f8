/*
 * Switches between the hero screen's tabs and shows the two currency bars that belong to each.
 * Requests from the opener and taps on the tab group both end in SelectTabByIndex, which keeps the
 * stored index, the group and the bars in agreement.
 */
#include "features/hero/DragonMasterMainUIView.h"

#include <algorithm>

#include "data/EventManager.h"
#include "progress/UnlockItem.h"

SCREEN_SOURCE(DragonMasterMainUI)

namespace {

constexpr int32_t kRunesTab = 2;
// Indexed by tab, so the rows must keep the order of the tabs. The names are those of the nodes
// under assetBars.
constexpr std::array<std::string_view, 2> kBarsOfTabs[] = {{"talentUpgradeBar", "diamondBar"},
                                                           {"diamondBar", "faZhenUpgradeBar"},
                                                           {"goldBar", "runeYunBar"},
                                                           {"diamondBar", "runeKeyBar"}};

}  // namespace

// The first tab is the default, so that a choice made before this call stays.
void DragonMasterMainUIView::OnShow(std::variant<int32_t, std::string> tab) {
  int32_t index = 0;
  if (auto* number = std::get_if<int32_t>(&tab)) {
    index = *number;
  } else if (std::get<std::string>(tab) == "Runes") {
    index = kRunesTab;
  }
  // A locked tab leaves the current selection, as does an unknown string, whose index stays 0.
  SelectTabByIndex(index == 0 || IsTabLocked(index) ? _selectedIndex : index);
}

bool DragonMasterMainUIView::IsTabLocked(int32_t index) const {
  Node* tab = tabBtnGroups->node->Child(index);
  auto* lock = tab ? tab->Get<UnlockItem>() : nullptr;
  // A tab without a lock, or an index without a tab, counts as open; SelectTabByIndex deals with
  // the latter.
  return lock && !lock->IsUnlock();
}

void DragonMasterMainUIView::OnStart() {
  tabBtnGroups->OnChange([this](int32_t index) {
    // The index is stored before the group is told, so a change that merely echoes it stops here.
    if (index != _selectedIndex) SelectTabByIndex(index);
  });
}

void DragonMasterMainUIView::SelectTabByIndex(int32_t index) {
  // The cast turns -1 into a huge number, so one comparison catches both ends: -1 and 4 each
  // select tab 0.
  _selectedIndex = size_t(index) < std::size(kBarsOfTabs) ? index : 0;
  tabBtnGroups->SetSelectedIndex(_selectedIndex);
  SwitchAssetBar(kBarsOfTabs[_selectedIndex]);
}

void DragonMasterMainUIView::SwitchAssetBar(const std::array<std::string_view, 2>& assetNames) {
  for (Node* bar : assetBars->Children())
    bar->SetActive(std::ranges::count(assetNames, bar->Name()) > 0);
}

bool DragonMasterMainUIView::OnCloseTap() {
  CloseBtnClick();
  return true;
}

void DragonMasterMainUIView::CloseBtnClick() {
  if (TryOverrideCloseBtnClick()) return;
  Close();
  EventManager::PushEventClickBackHome("role");
}
