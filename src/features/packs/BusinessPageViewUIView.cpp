/*
 * Builds a page for each limited-time offer and turns between the pages with two arrows and a row
 * of toggles. OnStart groups the player's packs into offers, and AddPage fills each page either as
 * a step pack, bought whole, or as a plain offer with one tab per pack. On a plain page the
 * selected pack reaches BuyPackData through the tab callback, and the buy button reads it from
 * there. Replies to purchases redraw the page, or close the window when its offer is used up.
 */
#include "features/packs/BusinessPageViewUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/Log.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Views.h"
#include "features/packs/PackContents.h"
#include "features/shop/Spending.h"
#include "foundation/config/Shop.h"
#include "net/commands/Shop.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "ui/common/LimitText.h"
#include "ui/common/RewardList.h"

SCREEN_SOURCE(BusinessPageViewUI)

void BusinessPageViewUIView::OnStart() {
  auto offers = Offers::GroupLimitedPacks(Player().GiftPacks);
  // The first pack's time stands for the whole offer, here and in the countdown. An offer without
  // time left gets no page.
  std::erase_if(offers, [](auto& offer) { return offer[0]->GetNewTime() <= 0; });
  if (!DataManager::Instance().ShowPurchaseEntrance || offers.empty()) return Close();
  left->OnClick([this] { ShowPage(currentIndex - 1); });
  right->OnClick([this] { ShowPage(currentIndex + 1); });
  for (auto& offer : offers) AddPage(offer);
  SetupToggleList();
  ShowPage(0);
  // Last, because an offer in its final second closes the window at once.
  for (Node* page : std::vector(PageContainer->Children()))
    Start(page->Get<LimitedTimePackageView>()->CountDownAction());
}

void BusinessPageViewUIView::AddPage(const Offers::Offer& offer) {
  auto* page = Views::Make("LimitedTimePackageView", PageContainer)->Get<LimitedTimePackageView>();
  page->node->SetActive(false);
  // When the time of one offer runs out, the whole window closes, whichever page shows.
  page->SetCountDown(*offer[0], [this] { Close(); });
  bool isStepPack = offer[0]->Step != 0;
  page->BuyButton->node->SetActive(!isStepPack);
  page->BuyAllButton->node->SetActive(isStepPack);
  page->LimitTimeText->node->SetActive(isStepPack);
  isStepPack ? FillStepPage(page, offer[0]) : FillPlainPage(page, offer);
}

void BusinessPageViewUIView::FillPlainPage(LimitedTimePackageView* page,
                                           const Offers::Offer& offer) {
  // A hidden page also reports, when the reply to its purchase comes late.
  page->SetOnTabSelect([this, page](const Ptr<LimitGiftPack>& pack) {
    if (page->node->ActiveSelf()) BuyPackData = pack;
  });
  // The page is still hidden here, so the callback ignores this first selection. BuyPackData is
  // set when ShowPage activates the page and its OnActivate reports the selection again.
  page->SetPriceTabs(offer);
  page->BuyButton->OnClick([this, page, offer] { BuyOnePack(page, offer); });
}

void BusinessPageViewUIView::BuyOnePack(LimitedTimePackageView* page, const Offers::Offer& offer) {
  if (!BuyPackData) return Log::Debug("No package selected");
  auto& row = Lookup<RechargeConfig>(BuyPackData->Id);
  // Selecting a tab again after the reply changes BuyPackData, so the refresh works from the
  // captured offer and looks up the current state of its packs.
  auto refresh = WhileOpen([this, page, offer] {
    // An offer that is bought up has left the player's state.
    Offers::Offer now;
    for (auto& pack : offer)
      if (auto known = FirstWith(&LimitGiftPack::Id, pack->Id, Player().GiftPacks))
        now.push_back(known);
    now.empty() ? Close() : page->SetPriceTabs(now);
  });
  auto onReply = [refresh](const List<Ptr<AssertUpdate>>& granted) mutable {
    ShowPackRewards("Common/rewards", granted);
    refresh();
  };
  SpendStarDiamonds(row, PackName(*row),
                    [id = row->Id, onReply] { Commands::BuyLimitGiftPack(id, 1, onReply); });
}

void BusinessPageViewUIView::FillStepPage(LimitedTimePackageView* page,
                                          const Ptr<LimitGiftPack>& pack) {
  auto row = Lookup<RechargeConfig>(pack->Id);
  // The tabs only preview the parts. The id that is paid for is that of the step pack itself.
  page->SetPriceTabs(pack->SubRechargeId);
  page->LimitTimeText->SetText(LimitText(LimitPeriod::None, pack->BuyLimitTimes));
  page->BuyAllButtonPriceText->Show(*row);

  // A step pack can be bought several times, so a reply closes the window only once the pack is
  // gone or marked as bought. Otherwise just the count changes.
  auto onReply = WhileOpen([this, page, id = row->Id] {
    auto now = FirstWith(&LimitGiftPack::Id, id, Player().GiftPacks);
    if (!now || now->IsBuy) return Close();
    page->LimitTimeText->SetText(LimitText(LimitPeriod::None, now->BuyLimitTimes));
  });
  auto send = [id = row->Id, onReply] { Commands::DragonCrystalPay(id, {}, onReply); };
  std::string name = PackName(*Lookup<RechargeConfig>(pack->SubRechargeId[0]));
  page->BuyAllButton->OnClick([row, name, send] { SpendStarDiamonds(row, name, send); });
}

void BusinessPageViewUIView::SetupToggleList() {
  while (toggleList->ChildCount() < PageContainer->ChildCount()) toggleObject->Clone(toggleList);
  toggleList->SetActive(toggleList->ChildCount() > 1);
}

void BusinessPageViewUIView::ShowPage(int32_t index) {
  int32_t count = PageContainer->ChildCount();
  // The clamp needs at least one page, which OnStart ensures by closing when there are no offers.
  // With 3 pages, index 3 becomes 2.
  currentIndex = std::clamp(index, 0, count - 1);
  for (int32_t i = 0; i < count; ++i) {
    PageContainer->Child(i)->SetActive(i == currentIndex);
    toggleList->Child(i)->Get<Toggle>()->SetOn(i == currentIndex);
  }
  left->node->SetActive(currentIndex > 0);
  right->node->SetActive(currentIndex < count - 1);
}
