#pragma once

#include <map>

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
    ListOf<RechargePackageItem> packs;
    Element<Countdown> refreshTime;
  };

  void Load(Page& page);
  void Choose(int32_t packId);
  void BuyWithChoice(const Ptr<DailyRechargeItemData>& pack);
  // Returns what the reply to this purchase runs.
  std::function<void()> OnBought(Page& page, const RechargeConfig& row);

  std::map<int32_t, PackChoice> choices;  // by the ids of their packs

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
