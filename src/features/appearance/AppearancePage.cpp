/*
 * Holds what an appearance page shows: a sorted list of looks for each tab, the selected tab and
 * the picked look. The constructor collects the lists and makes the first pick, and SwitchTab may
 * pick anew. The page descriptions at the top decide which looks a tab takes and whether a switch
 * changes the pick.
 */
#include "features/appearance/AppearancePage.h"

#include <algorithm>
#include <limits>
#include <tuple>

#include "data/AppearanceHandler.h"
#include "data/DataManager.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"

namespace Looks {

// A tab names a type and its first and last group, both included, so {kOutfit, 2, 2} takes group 2
// alone.
const PageDescription SkinTabContainer{.tabs = {{kOutfit, 1, 1}, {kOutfit, 2, 2}}};
const PageDescription ArmsTabContainer{.tabs = {{kWeapon, 1, 1}},
                                       .notSelectedText = "Appearance/weapon_not_selected",
                                       .upgradedText = "Appearance/weapon_upgraded",
                                       .daysLeftText = "Appearance/weapon_days"};
// The range of the frame tab, from 0 to the largest int32_t, takes frames of every group that
// isn't negative.
const PageDescription AvatarTabContainer{
    .tabs = {{kAvatar, 1, kAvatarGroups}, {kFrame, 0, std::numeric_limits<int32_t>::max()}},
    .countsOwned = true,
    .picksWornOnSwitch = true};
const PageDescription TitleTabContainer{.tabs = {{kTitle, 1, 1}, {kTitle, 2, 2}, {kTitle, 3, 3}},
                                        .countsOwned = true};

namespace {

// Avatars stand group by group.
Rows CollectLooks(const PageDescription::Tab& tab) {
  Rows rows;
  for (auto& row : ConfigManager::Instance().GetList<AppearanceConfig>())
    if (row->Type == tab.type && row->AppearanceType >= tab.firstGroup &&
        row->AppearanceType <= tab.lastGroup)
      rows.push_back(row);
  // The parts of the tuple compare from left to right: the group for avatars alone, then unlocked
  // before locked, as false sorts before true, then the id. In one group an unlocked 7 therefore
  // stands before a locked 3.
  std::ranges::sort(rows, {}, [](const Row& row) {
    return std::tuple(row->Type == kAvatar ? row->AppearanceType : 0,
                      !AppearanceHandler::CheckIsUnLock(*row), row->Id);
  });
  return rows;
}

}  // namespace

Page::Page(const PageDescription& description) : description(description) {
  for (auto& tab : description.tabs) lists.push_back(CollectLooks(tab));
  // Needs the lists collected above. It stays the pick if no worn look is found below.
  PickAppearanceConfig = FirstOf(0);
  if (description.picksWornOnSwitch) {
    SwitchTab(0);
    return;
  }
  for (size_t tab = 0; tab < lists.size(); ++tab) {
    // Opens the page on the tab that holds the worn look, not always on the first.
    if (Row worn = FindWorn(tab)) {
      PickAppearanceConfig = worn;
      CurSelectTabIndex = int32_t(tab);
    }
  }
}

void Page::SwitchTab(int32_t index) {
  CurSelectTabIndex = index;
  // On these pages a pick survives the switch and may then be missing from the new tab's list,
  // which IsPickListed tells.
  if (PickAppearanceConfig && !description.picksWornOnSwitch) return;
  Row worn = FindWorn(size_t(index));
  PickAppearanceConfig = worn ? worn : FirstOf(size_t(index));
}

Row Page::FindWorn(size_t tab) const {
  for (auto& row : lists[tab])
    if (row->Id == WornId(Player(), row->Type)) return row;
  return nullptr;
}

bool Page::IsPickListed() const {
  return std::ranges::find(Listed(), PickAppearanceConfig) != Listed().end();
}

int32_t Page::GetUnlockCount() const {
  return int32_t(std::ranges::count_if(
      Listed(), [](auto& row) { return AppearanceHandler::CheckIsUnLock(*row); }));
}

bool IsInUse(const AppearanceConfig& row) {
  // Being worn isn't enough, the look must be unlocked as well; FindWorn compares the id alone.
  return AppearanceHandler::CheckIsUnLock(row) && row.Id == WornId(Player(), row.Type);
}

}  // namespace Looks
