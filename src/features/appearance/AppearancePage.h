#pragma once

#include <vector>

#include "engine/base/Shared.h"
#include "records/Appearance.h"

namespace Looks {

using Row = Ptr<AppearanceConfig>;
using Rows = std::vector<Row>;

constexpr int32_t kAvatarGroups = 4;

// What sets one page of the appearance screen apart from the others.
struct PageDescription {
  // The rows of a sub-tab: those of a type whose `AppearanceType` lies in a range.
  struct Tab {
    Type type;
    int32_t firstGroup, lastGroup;
  };
  std::vector<Tab> tabs;
  bool countsOwned = false;
  bool picksWornOnSwitch = false;  // otherwise the pick stays when the sub-tab changes
  const char* notSelectedText = "Common/not_selected";
  const char* upgradedText = "Common/upgrade_success";
  const char* daysLeftText = "Common/days_left";
};
extern const PageDescription SkinTabContainer, ArmsTabContainer, AvatarTabContainer,
    TitleTabContainer;

// The lists of a page and what is picked on it. The lists are sorted once, owned looks first, so a
// look keeps its place when it is unlocked.
class Page {
 public:
  explicit Page(const PageDescription& description);

  void SwitchTab(int32_t index);
  Type ListedType() const { return description.tabs[size_t(CurSelectTabIndex)].type; }
  const Rows& Listed() const { return lists[size_t(CurSelectTabIndex)]; }
  bool IsPickListed() const;
  int32_t GetUnlockCount() const;  // among the listed rows

  const PageDescription& description;
  int32_t CurSelectTabIndex = 0;
  Row PickAppearanceConfig;  // absent only when there is nothing to pick

 private:
  Row FindWorn(size_t tab) const;
  Row FirstOf(size_t tab) const { return lists[tab].empty() ? nullptr : lists[tab].front(); }

  std::vector<Rows> lists;  // by sub-tab
};

bool IsInUse(const AppearanceConfig& row);

}  // namespace Looks
