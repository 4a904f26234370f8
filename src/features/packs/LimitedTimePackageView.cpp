/*
 * Shows one offer: its tabs, the selected pack and the time left. SetPriceTabs stores the packs
 * and draws the tabs, then calls Select, which fills the page and tells the callback. Taps on the
 * tabs lead to Select too. The countdown runs apart from this and needs SetCountDown before
 * CountDownAction, as it starts from the deadline.
 */
#include "features/packs/LimitedTimePackageView.h"

#include <algorithm>

#include "engine/ui/StrayTaps.h"
#include "features/packs/PackContents.h"
#include "features/shop/Spending.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Times.h"
#include "records/Lookup.h"
#include "records/Shop.h"

COMPONENT_SOURCE(LimitedTimePackageView)

void LimitedTimePackageView::OnBind() {
  ElementHost::OnBind();
  for (Node* tab : PriceTabs->Children())
    tab->Get<Button>()->OnClick([this, index = size_t(tab->Index())] { Select(index); });
}

void LimitedTimePackageView::OnActivate() {
  // Owners ignore reports from hidden pages, so the selection is told again once the page shows.
  if (selectPack && Callback) Callback(selectPack);
}

void LimitedTimePackageView::SetPriceTabs(const List<int32_t>& subRechargeId) {
  List<Ptr<LimitGiftPack>> parts;
  for (int32_t id : subRechargeId) parts.push_back(LimitGiftPack::GetLimitGiftPack(id));
  SetPriceTabs(parts);
}

void LimitedTimePackageView::SetPriceTabs(const List<Ptr<LimitGiftPack>>& data) {
  datas.clear();
  // Packs without a row are dropped before the tabs are numbered, so a tab's index is also the
  // index into datas. Select relies on this.
  for (auto& pack : data)
    if (Lookup<RechargeConfig>(pack->Id)) datas.push_back(pack);
  for (Node* tab : PriceTabs->Children()) {
    size_t index = size_t(tab->Index());
    tab->SetActive(index < datas.size());
    if (index >= datas.size()) continue;
    auto& pack = *datas[index];
    auto* label = tab->Find("PriceTabBtnText")->Get<PackPriceLabel>();
    pack.IsBuy ? label->ShowWord(Localize("Common/purchased"))
               : label->Show(*Lookup<RechargeConfig>(pack.Id));
    ButtonState(index, pack.IsBuy ? State::Disabled : State::Enabled);
  }
  auto unbought = std::ranges::find(datas, false, [](auto& pack) { return pack->IsBuy; });
  // With the first two of three packs bought, index 2 is selected. When all are bought it falls
  // back to 0, and with no packs the earlier selection stays.
  if (!datas.empty()) Select(unbought == datas.end() ? 0 : size_t(unbought - datas.begin()));
}

// The index must be below the size of datas. Tabs beyond it are hidden and can't be tapped.
void LimitedTimePackageView::Select(size_t index) {
  selectPack = datas[index];
  const RechargeConfig& row = *Lookup<RechargeConfig>(selectPack->Id);
  size_t picture = 0;
  for (Image* image : {Icon.Get(), TitleImg.Get(), DiscountImg.Get()}) {
    std::string sprite = PackPicture(row, picture++);
    image->node->SetActive(!sprite.empty());
    image->SetSprite(sprite);
    image->SetNativeSize();
  }
  NameText->SetText(PackName(row));
  WorthText->SetText(PackWorthText(row));
  ShowPackContents(PropsContainer, row.DropItem, PackCellLook::Named);
  BuyButtonText->Show(row);
  StrayTaps::Renew(BuyButton->node);
  ButtonState(index, selectPack->IsBuy ? State::Disabled : State::Selected);
  if (Callback) Callback(selectPack);
}

// Sets the picture of every tab, so selecting one takes the highlight off the others. Whether a
// tab can be tapped changes only for the one meant, which keeps bought packs disabled.
void LimitedTimePackageView::ButtonState(size_t index, State state) {
  for (Node* tab : PriceTabs->Children()) {
    bool isMeant = size_t(tab->Index()) == index;
    tab->Get<Image>()->SetSprite(isMeant && state == State::Selected ? "recharge_btn_switch_00"
                                                                     : "recharge_btn_switch_01");
    if (isMeant) tab->Get<Button>()->SetInteractable(state != State::Disabled);
  }
}

void LimitedTimePackageView::SetCountDown(const LimitGiftPack& data,
                                          std::function<void()> onTimeUp) {
  deadline = Time::UnixSeconds() + data.GetNewTime();
  TimeUpAction = std::move(onTimeUp);
}

Routine LimitedTimePackageView::CountDownAction() {
  if (deadline <= Time::UnixSeconds()) co_return;
  while (true) {
    // Ends one second before the deadline: with a deadline of 100 it shows 2 at 97 and 0 at 99.
    // Reading the clock each round keeps late frames from adding up.
    int64_t left = std::max<int64_t>(deadline - 1 - Time::UnixSeconds(), 0);
    TimeText->SetText(Localize("Common/time_remain", Utils::GetTimeFormat(left)));
    if (left == 0) break;
    co_await Seconds(1);
  }
  if (TimeUpAction) TimeUpAction();
}
