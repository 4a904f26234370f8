/*
 * Shows the player's upgrade packs as pages of a carousel and sells the current one. OnStart
 * collects the packs into values, whose index is also the page index, and RefreshPage redraws
 * everything around the pictures when the page turns. After a purchase OnBought takes the fresh
 * record from the player's state and either updates the count or closes the screen.
 */
#include "features/packs/BuisinessLimitPack2UIView.h"

#include "data/DataManager.h"
#include "data/Expiry.h"
#include "features/packs/PackContents.h"
#include "features/shop/Spending.h"
#include "foundation/config/Shop.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "ui/common/LimitText.h"

SCREEN_SOURCE(BuisinessLimitPack2UI)

void BuisinessLimitPack2UIView::OnStart() {
  Expiry::RemoveSpentUpgradePacks();
  // Only packs with a row are taken, and no more than there are pages. The lookups below and in
  // RefreshPage dereference their result on the strength of this.
  for (auto& [id, pack] : Player().UpgradeLimitGiftPacks)
    if (Lookup<RechargeConfig>(pack->RechargeId) && std::ssize(values) < pages->ChildCount())
      values.push_back(pack);
  if (values.empty()) return Close();

  for (Node* page : pages->Children()) {
    size_t index = size_t(page->Index());
    page->SetActive(index < values.size());
    if (index >= values.size()) continue;
    auto& row = *Lookup<RechargeConfig>(values[index]->RechargeId);
    page->Get<Image>()->SetSprite(PackPicture(row, 1));
  }
  carousel->SetOnPageChange([this](int32_t index) { RefreshPage(index); });
  btnLeft->OnClick([this] { carousel->ScrollToPreivousImage(); });
  btnRight->OnClick([this] { carousel->ScrollToNextImage(); });
  btnBuy->OnClick([this] { Buy(); });
  RefreshPage(0);
}

void BuisinessLimitPack2UIView::RefreshPage(int32_t index) {
  btnLeft->node->SetActive(index > 0);
  // With three packs the last index is 2, and 2 + 1 < 3 fails, so the button is hidden there.
  btnRight->node->SetActive(size_t(index) + 1 < values.size());
  auto& pack = *values[size_t(index)];
  auto& row = *Lookup<RechargeConfig>(pack.RechargeId);
  imgBg->SetSprite(PackPicture(row, 0));
  txtTitle->SetText(PackName(row));
  txtPrice->Show(row);
  txtTime->RunUntil(pack.EndTime, [this] { Close(); });
  ShowPurchasesLeft();
  ShowPackContents(objPropContainer, row.DropItem, PackCellLook::Plain);
  for (Node* page : pages->Children()) page->Child(0)->SetActive(page->Index() != index);
}

void BuisinessLimitPack2UIView::ShowPurchasesLeft() {
  auto& pack = *values[size_t(carousel->CurrentIndex())];
  txtLimitBuy->SetText(LimitText(LimitPeriod::None, pack.BuyLimitTimes));
}

void BuisinessLimitPack2UIView::Buy() {
  // The index is kept for the reply, since the player may turn the page before it comes.
  size_t index = size_t(carousel->CurrentIndex());
  BuyPack(Lookup<RechargeConfig>(values[index]->RechargeId),
          WhileOpen([this, index] { OnBought(index); }));
}

// The purchase was counted in the player's state, whose records a push may have replaced.
void BuisinessLimitPack2UIView::OnBought(size_t index) {
  auto now = Player().UpgradeLimitGiftPacks.Get(values[index]->RechargeId);
  // A pack that is gone or used up closes the whole screen, whichever others remain.
  if (!now || now->BuyLimitTimes < 1) return Close();
  values[index] = now;
  ShowPurchasesLeft();
}
