#pragma once

#include <array>
#include <variant>

#include "ui/ICloseBtnClickOverride.h"
#include "ui/widgets/Tabs.h"

// Hosts the hero's page, the magic circles, the runes and the rune chest. Each page is a view file
// of its own, whose component sets itself up when it is first shown.
class DragonMasterMainUIView : public ICloseBtnClickOverride {
  COMPONENT(DragonMasterMainUIView, ICloseBtnClickOverride)
 public:
  // Works as soon as the view exists. An index without a tab selects the first.
  void SelectTabByIndex(int32_t index);
  bool OnCloseTap() override;

 protected:
  // Takes a tab's index, or "Runes".
  void OnShow(std::variant<int32_t, std::string> tab = 0);
  void OnStart() override;

 private:
  bool IsTabLocked(int32_t index) const;
  void SwitchAssetBar(const std::array<std::string_view, 2>& assetNames);
  void CloseBtnClick();

  int32_t _selectedIndex = 0;
  Element<TabBarGroup> tabBtnGroups{this, "tabs"};
  Element<Node> assetBars{this, "assetBars"};
};

SCREEN(DragonMasterMainUI, .ScreenFillRate = 100)
