#include "features/shop/BusinessTipsUIView.h"

#include "data/DataManager.h"
#include "data/StarDiamonds.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"

SCREEN_SOURCE(BusinessTipsUI)

void BusinessTipsUIView::OnShow(std::string price, std::string name, SpendActions given) {
  actions = std::move(given);
  int64_t owned = DataManager::Instance().GetPropsCount(Props::StarDiamonds);
  int64_t amount = 0;
  if (!Utf8::ParseNumber(price, amount) || owned < amount) return CloseWith(actions.CancelAction);
  if (IsUsedStarDefault()) return CloseWith(actions.ConfirmAction);
  TipsText->SetText(Localize("Common/diamond_spend_des", price, name));
  CountText->SetText(Utils::NumberToString(owned) + "/" + price);
}

void BusinessTipsUIView::OnStart() {
  CancelBtn->OnClick([this] { CloseWith(actions.CancelAction); });
  ConfirmBtn->OnClick([this] {
    SetUsedStarDefault(NoTipsSelect->IsOn());
    CloseWith(actions.ConfirmAction);
  });
}

void BusinessTipsUIView::CloseWith(std::function<void()> action) {
  if (action) action();
  Close();
}
