/*
 * Declares the window that owns the tab group and the remaining time. The map and wish tree are
 * elements here because the window updates them itself, even while another tab is shown.
 */
#pragma once

#include "features/valley/DragonExploringContent.h"
#include "features/valley/DragonWishTreeContent.h"
#include "features/valley/ValleyListPages.h"
#include "ui/widgets/Tabs.h"

// The dragon valley's window. Its pages are missions, exploring, wish tree, packs and ranking.
class DragonExploringUIView : public UIView {
  COMPONENT(DragonExploringUIView, UIView)
 public:
  void OnShow(std::string page = "");
  void DoUpdate() override;
  void ChangeSelectedIndex(int32_t selectedIndex);

 private:
  int32_t PageOf(std::string_view text) const;
  void ShowRemainingTime();

  // Counts from 0, so this is the second page, the map.
  static constexpr int32_t DefaultIndex = 1;

  Element<DragonExploringContent> exploring{this, "dragonExploringContent"};
  Element<DragonWishTreeContent> wishTree{this, "dragonWishTreeContent"};
  Element<TabBarGroup> contentGroup{this, "contentGroup"};
  Element<Text> timeText{this, "txtActiveTime"};
  // No countdown is negative, so the first one is always drawn.
  int64_t shownSeconds = -1;
};

SCREEN(DragonExploringUI, .ScreenFillRate = 100)
