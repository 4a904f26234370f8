#pragma once

#include "features/packs/RechargePackageItem.h"
#include "foundation/config/Ids.h"
#include "progress/RedPointConst.h"
#include "ui/UIContext.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/Tabs.h"

// The two lists of the daily pack shop: packs with fixed contents, and packs with a choice.
class RechargePackageTabView : public UIView {
  COMPONENT(RechargePackageTabView, UIView)
 protected:
  void OnStart() override;

 private:
  struct Page {
    PackType listType;
    RedPointConst freePackPoint;
    Element<TabButton> tab;
    Element<PackCardList> cards;
    Element<Countdown> refreshTime;
  };

  void Load(Page& page);
  void BuyWithChoice(RechargePackageItem& card);
  // Returns what the reply to this purchase runs.
  std::function<void()> OnBought(Page& page, const RechargeConfig& row);

  Page normal{PackType::Daily,
              RedPointConst::Shop_Pack_Free,
              {this, "NormalBtn"},
              {this, "NormalListContainer"},
              {this, "RefreshTimeTextNormal"}};
  Page selectable{PackType::Selectable,
                  RedPointConst::Shop_Pack_FreeSelect,
                  {this, "SelectBtn"},
                  {this, "SelectListContainer"},
                  {this, "RefreshTimeTextSelect"}};
};

// Packs that are on sale again every day.
class RechargePackageUIView : public UIView {
  COMPONENT(RechargePackageUIView, UIView)
};

SCREEN(RechargePackageUI, .ScreenFillRate = 100)
