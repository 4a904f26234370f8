/*
 * Shows the day's free gift and the packs that can be bought once a day. RefreshUI redraws it all
 * from the player's DailyRechargePack, and runs at the start, after a purchase, after a claim and
 * whenever the daily data changes. The cells are found once in OnStart and then reused, the first
 * of them for the main gift.
 */
#include "features/packs/BusinessDailyChargeUIView.h"

#include "data/DataManager.h"
#include "features/packs/PackContents.h"
#include "features/shop/Spending.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/GlobalNumber.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/ClaimDots.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "ui/common/LimitText.h"

COMPONENT_SOURCE(DailyRechargeItem)
SCREEN_SOURCE(BusinessDailyChargeUI)

void DailyRechargeItem::SetData(int32_t id, bool bought) {
  // Kept even when the cell is hidden, because the buy button reads it at the moment of the tap.
  config = Lookup<RechargeConfig>(id);
  bool isShown = config && IsPackOfUse(*config);
  node->SetActive(isShown);
  if (!isShown) return;
  TitleText->SetText(PackName(*config));
  LimitedTimeText->SetText(LimitText(LimitPeriod::Day, config->BuyNum));
  PriceText->Show(*config);
  SoldoutContainer->SetActive(bought);
  AvailableContainer->SetActive(!bought);
  PropContainer->Show(config->DropItem);
}

void BusinessDailyChargeUIView::OnStart() {
  // Cells are named Item0, Item1 and so on; the search stops at the first number that is missing.
  while (Node* cell = node->Find("Item" + std::to_string(items.size()))) {
    auto* item = cell->Get<DailyRechargeItem>();
    item->BuyBtn->OnClick(
        [this, item] { BuyPack(item->config, WhileOpen([this] { RefreshUI(); })); });
    items.emplace_back(item);
  }
  objFreeProp->ClickListener->OnClick([this] { ClaimFreeGift(); });
  AddGlobalEvent(GameEventDef::EVENT_DAILY_RECHARGE_DATA_UPDATE, [this] { RefreshUI(); });
  RefreshUI();
}

void BusinessDailyChargeUIView::RefreshUI() {
  constexpr int32_t kMainGift = 2001;
  // Stands in for the player's record while there is none, so that the code below needs no null
  // checks.
  static const DailyRechargePack none;
  auto& gifts = Player().DailyRechargePack ? *Player().DailyRechargePack : none;
  ShowFreeGift(gifts.DailyFreeReward);
  items[0]->SetData(kMainGift, gifts.DailyGiftPack.Get(kMainGift));
  size_t next = 1;
  // The main gift already has cell 0 and is skipped here. With three cells, two other gifts fit
  // and further ones are left out; cells that remain unused are hidden below.
  for (auto& [id, bought] : gifts.DailyGiftPack)
    if (id != kMainGift && next < items.size()) items[next++]->SetData(id, bought);
  while (next < items.size()) items[next++]->node->SetActive(false);
}

void BusinessDailyChargeUIView::ShowFreeGift(bool isClaimed) {
  RewardList gift(GlobalTexts(GlobalSetting::DailyPackGift));
  objFreeProp->node->SetActive(!gift.empty());
  // Without a configured gift there is nothing to claim, and gift[0] below would not exist.
  if (gift.empty()) return;
  GoodsState state{.isShowMask = isClaimed};
  if (!isClaimed) state.animatiorEnum = BackpackGoodsAnimatiorEnum::RUN;
  ShowDot(RedPointConst::DailyCharge_Free, !isClaimed);
  objFreeProp->SetGoods(Lookup<PropsConfig>(gift[0]->itemId), gift[0]->itemCount, state);
}

void BusinessDailyChargeUIView::ClaimFreeGift() {
  // The red point outlives this screen, so it follows a late reply too.
  auto refresh = WhileOpen([this] { RefreshUI(); });
  Commands::GetDailyRechargeFreeReward([refresh](Agreement agreement) mutable {
    // A refused claim changes neither the red point nor the screen.
    if (!agreement.isGiven) return;
    ShowDot(RedPointConst::DailyCharge_Free, false);
    refresh();
  });
}
