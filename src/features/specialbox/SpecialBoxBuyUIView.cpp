#include "features/specialbox/SpecialBoxBuyUIView.h"

#include "data/DataManager.h"
#include "features/shop/BusinessTipsUIView.h"
#include "features/shop/Spending.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Localize.h"
#include "net/IgnoreRefusal.h"
#include "net/commands/Shop.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"
#include "ui/common/NetLoadingUI.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(SpecialBoxBuyUI)

namespace {

constexpr int32_t kBowlRechargeId = 1601;
constexpr int32_t kLeastSavings = 72;  // a row of GameGlobalConfig

int32_t SavedInBowl() {
  auto& state = DataManager::Instance().specialboxData;
  return state ? state->TreasureNum : 0;
}

}  // namespace

void SpecialBoxBuyUIView::OnStart() {
  auto& state = DataManager::Instance().specialboxData;
  auto& row = Lookup<RechargeConfig>(kBowlRechargeId);
  ValueText->SetText(std::to_string(SavedInBowl()));
  TipText->SetText(Localize("SpecialBox/bowl_tip", GlobalNumber(kLeastSavings)));
  if (state && state->TreasureBowl) {
    BuyText->SetText(Localize("Common/purchased"));
    BuyBtn->SetInteractable(false);
  } else if (row) {
    BuyText->SetText(Format("{0} <sprite=0>", row->NowPrice));
    BuyBtn->OnClick([this] { ConfirmPurchase(); });
  }
}

// Unlike other packs, the bowl always asks, and doesn't look at the player's star diamonds.
void SpecialBoxBuyUIView::ConfirmPurchase() {
  int32_t needed = GlobalNumber(kLeastSavings);
  if (SavedInBowl() < needed) return Toast::Show("SpecialBox/bowl_short", needed);
  auto& row = *Lookup<RechargeConfig>(kBowlRechargeId);
  SpendActions actions;
  actions.ConfirmAction = WhileOpen([this] { NetLoadingUI::RunFor(&*BuyBtn, [this] { Buy(); }); });
  UIManager::Instance().Open<BusinessTipsUIContext>(std::to_string(row.NowPrice), PackName(row),
                                                    actions);
}

void SpecialBoxBuyUIView::Buy() {
  Commands::DragonCrystalPay(kBowlRechargeId, {}, WhileOpen([this] { Close(); }), IgnoreRefusal);
}
