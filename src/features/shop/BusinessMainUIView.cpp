#include "features/shop/BusinessMainUIView.h"

#include "data/DataManager.h"
#include "ui/common/Sounds.h"

SCREEN_SOURCE(BusinessMainUI)

void BusinessMainUIView::OnShow(std::string tab) { DefaultSelectStr = std::move(tab); }

void BusinessMainUIView::OnStart() {
  if (!DataManager::Instance().ShowPurchaseEntrance) {
    SwitchTab(kStoreTab);
    TabBtns->node->SetActive(false);
    return;
  }
  bool isTopUp = DefaultSelectStr.empty() || DefaultSelectStr == ShopTabs::kTopUp ||
                 DefaultSelectStr == ShopTabs::kStarDiamond;
  SwitchTab(isTopUp ? kTopUpTab : kStoreTab);
  node->Add<FieldSilence>();
}
