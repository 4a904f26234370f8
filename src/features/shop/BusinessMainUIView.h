#pragma once

#include "ui/UIContext.h"
#include "ui/widgets/Tabs.h"

// The names that open the shop on its top-up tab, in every language. So does no name at all; any
// other name opens the store.
namespace ShopTabs {
constexpr const char *kTopUp = "Top up", *kStarDiamond = "Star Diamond";
}  // namespace ShopTabs

// The shop: a store that sells goods for gems, and a top-up tab that sells gems for star diamonds.
class BusinessMainUIView : public UIView {
  COMPONENT(BusinessMainUIView, UIView)
 public:
  void SwitchTab(int32_t index) { TabBtns->SetSelectedIndex(index); }

 protected:
  void OnShow(std::string tab = {});
  void OnStart() override;

 private:
  static constexpr int32_t kStoreTab = 0, kTopUpTab = 1;

  Element<TabBarGroup> TabBtns{this, "TabBtns"};
  std::string DefaultSelectStr;
};

SCREEN(BusinessMainUI, .Layer = UILayer::Top, .ScreenFillRate = 100)
