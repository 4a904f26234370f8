#include "features/specialbox/SpecialBoxBuyUIView.h"

#include "data/DataManager.h"
#include "features/shop/Spending.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Localize.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(SpecialBoxBuyUI)

namespace {

constexpr int32_t kBowlRechargeId = 1601;

int32_t SavedInBowl() {
  auto& state = DataManager::Instance().specialboxData;
  return state ? state->TreasureNum : 0;
}

}  // namespace

void SpecialBoxBuyUIView::OnStart() {
  auto& state = DataManager::Instance().specialboxData;
  auto& row = Lookup<RechargeConfig>(kBowlRechargeId);
  ValueText->SetText(std::to_string(SavedInBowl()));
  TipText->SetText(Localize("SpecialBox/bowl_tip", GlobalNumber(GlobalSetting::LeastBowlSavings)));
  bool isBought = state && state->TreasureBowl;
  Bought->SetActive(isBought);
  BuyBtn->node->SetActive(!isBought && row);
  if (row) BuyText->Show(*row);
  BuyBtn->OnClick([this] { Buy(); });
}

void SpecialBoxBuyUIView::Buy() {
  int32_t needed = GlobalNumber(GlobalSetting::LeastBowlSavings);
  if (SavedInBowl() < needed) return Toast::Show("SpecialBox/bowl_short", needed);
  BuyPack(Lookup<RechargeConfig>(kBowlRechargeId), WhileOpen([this] { Close(); }));
}
