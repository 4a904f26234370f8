/*
 * Shows the open funds, one tab for each. A tab's index is its fund's index in funds, so funds is
 * filled first, then the tabs are made, and only then is the first one selected.
 */
#include "features/passes/BusinessFundUIView.h"

#include "engine/ui/Views.h"
#include "features/shop/Spending.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Lookups.h"
#include "progress/redpoints/RedPointDisplay.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Lookup.h"

SCREEN_SOURCE(BusinessFundUI)

void BusinessFundUIView::OnStart() {
  funds = Passes::OpenFunds();
  ShowTabs();
  TabBtns->SetSelectedIndex(0);
}

void BusinessFundUIView::ShowTabs() {
  for (size_t index = 0; index < funds.size(); ++index) {
    auto& pack = *Lookup<RechargeConfig>(funds[index].rechargeId);
    Node* tab = Views::Make("FundTabButton", TabBtns->node);
    // A tab holds a separate node for each of its two looks, so the label and the icon are set in
    // both.
    for (const char* look : {"shownOff", "shownOn"}) {
      tab->Find(look)->Find("label")->Get<Text>()->SetText(PackName(pack));
      if (!pack.Imgs.empty()) tab->Find(look)->Find("icon")->Get<Image>()->SetSprite(pack.Imgs[0]);
    }
    tab->Find("dot")->Get<RedPointDisplay>()->SetRedPointKey(
        RedPointSystem::NameOf(funds[index].point));
    tab->Get<Toggle>()->OnChange([this, index](bool isOn) {
      // The tab being switched off reports too, and is ignored.
      if (isOn) SwitchTab(int32_t(index));
    });
  }
}

void BusinessFundUIView::SwitchTab(int32_t index) {
  auto& fund = funds[size_t(index)];
  // A fund without a valid type leaves the text and the track as they are.
  if (fund.fundType < 1) return;
  FundDesText->SetText(Utils::TextOf("FundConfig", fund.fundType, "00_fund_type_des"));
  FundTabContainer->Choose(fund);
}
