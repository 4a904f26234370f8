/*
 * Shows how far the treasure bowl has filled towards the least savings needed to buy it, and sells
 * it as a recharge pack. Draw repaints the whole popup from the shared specialboxData; Buy checks
 * the savings again before it starts the purchase.
 */
#include "features/specialbox/SpecialBoxBuyUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "features/shop/Spending.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Localize.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"

SCREEN_SOURCE(SpecialBoxBuyUI)

using namespace GameEventDef;

namespace {

constexpr int32_t kBowlRechargeId = 1601;

int32_t SavedInBowl() {
  auto& state = DataManager::Instance().specialboxData;
  return state ? state->TreasureNum : 0;
}

}  // namespace

void SpecialBoxBuyUIView::OnStart() {
  BuyBtn->OnClick([this] { Buy(); });
  AddGlobalEvent(EVENT_SPECIALBOX_BOWL_BUY, [this] { Draw(); });
  Shows(EVENT_SPECIALBOX_GET_RESULT, [this] { Draw(); });
}

void SpecialBoxBuyUIView::Draw() {
  auto& state = DataManager::Instance().specialboxData;
  auto& row = Lookup<RechargeConfig>(kBowlRechargeId);
  bool isBought = state && state->TreasureBowl;
  int32_t saved = SavedInBowl(), needed = GlobalNumber(GlobalSetting::LeastBowlSavings);
  savings->SetActive(!isBought);
  // The casts keep the division from dropping the fraction: 30 saved of 40 fills 0.75 of the bar.
  // Larger savings stop at 1, and a minimum of 0 or less counts as full instead of dividing by
  // zero.
  savingsBar->SetValue(needed > 0 ? std::min(float(saved) / float(needed), 1.f) : 1);
  ValueText->SetText(Format("{0}/{1}", saved, needed));
  TipText->SetText(Localize(isBought ? "SpecialBox/bowl_bought" : "SpecialBox/bowl_tip"));
  Bought->SetActive(isBought);
  // Without the recharge row there is no price to show, so the button is hidden then too.
  BuyBtn->node->SetActive(!isBought && row);
  if (row) BuyText->Show(*row);
  BuyBtn->node->Get<ButtonLook>()->ShowChosen(saved >= needed);
}

void SpecialBoxBuyUIView::Buy() {
  int32_t needed = GlobalNumber(GlobalSetting::LeastBowlSavings);
  if (SavedInBowl() < needed) return Toast::Show("SpecialBox/bowl_short", needed);
  BuyPack(Lookup<RechargeConfig>(kBowlRechargeId), WhileOpen([this] { Close(); }));
}
