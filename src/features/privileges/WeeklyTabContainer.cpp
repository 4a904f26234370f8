/*
 * Runs the weekly cards' page: a daily free gift and two cards, told apart by their row in
 * RechargeConfig. Each card item fills its goods and prices once in OnStart, while ShowPage passes
 * the player's weekly record to both items for the parts that change. Claims carry no redraw of
 * their own; the page draws again on EVENT_WEEKLY_CARD_DATA_UPDATE.
 */
#include "features/privileges/WeeklyTabContainer.h"

#include "data/DataManager.h"
#include "features/shop/Spending.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Times.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/ClaimDots.h"
#include "records/Lookup.h"
#include "records/Passes.h"
#include "records/Player.h"
#include "records/Privileges.h"
#include "records/Shop.h"

COMPONENT_SOURCE(WeeklyCardItem)
COMPONENT_SOURCE(WeeklyTabContainer)

using GameEventDef::EVENT_WEEKLY_CARD_DATA_UPDATE;

void WeeklyCardItem::OnStart() {
  constexpr size_t kCells = 2;
  // A copy, not a reference, since the click handlers below capture it and run long after this
  // method has returned.
  auto pack = Lookup<RechargeConfig>(card);
  // Without its row the card has nothing to sell, so the whole item is hidden and no button is
  // wired. Show does not turn the node on again.
  if (!pack) return node->SetActive(false);
  BoughtProps->Show(pack->DropItem, {}, kCells);
  ReviceProps->Show(Cards::DailyRewardOf(card), {}, kCells);
  // Buying and renewing are the same purchase at the same price; Show decides which of the two
  // buttons is visible.
  for (PriceLabel* label : {price.Get(), renewalPrice.Get()})
    label->ShowCost(Props::StarDiamonds, pack->NowPrice);
  for (Button* button : {BuyBtn.Get(), RenewalBtn.Get()})
    button->OnClick([pack] { BuyPack(pack); });
  ReviceBtn->OnClick([this] { Claim(); });
}

void WeeklyCardItem::Show(const WeeklyCardData& cards) {
  // Any row other than the genie's is treated as the dragon card, here and in Claim.
  bool isGenie = card == Cards::kGenieWeekly;
  int64_t endTime = isGenie ? cards.GenieCardEndTime : cards.DragonCardEndTime;
  bool isClaimed = isGenie ? cards.GenieCardDailyReward : cards.DragonCardDailyReward;
  bool isHeld = endTime > Time::UnixSeconds();
  BoughtTips->SetActive(isHeld);
  term->SetActive(!isHeld);
  BuyBtn->node->SetActive(!isHeld);
  RenewalBtn->node->SetActive(isHeld);
  GotTips->SetActive(isHeld && isClaimed);
  ReviceBtn->node->SetActive(isHeld && !isClaimed);
  LastDayText->node->SetActive(isHeld);
  if (isHeld) LastDayText->SetText(Localize("Common/days_left", Utils::GetDaysInterval(endTime)));
  // The dot follows the same condition as the claim button, so the two appear and vanish together.
  ShowDot(
      isGenie ? RedPointConst::Priviledge_Weekly_Genie : RedPointConst::Priviledge_Weekly_Dragon,
      isHeld && !isClaimed);
}

void WeeklyCardItem::Claim() {
  if (card == Cards::kGenieWeekly) return Commands::GetGenieCardDailyReward();
  Commands::GetDragonCardDailyReward();
}

void WeeklyTabContainer::OnStart() {
  dailyFreePropsItem->onClaim = [] { Commands::GetWeeklyCardDailyFreeReward(); };
  Shows(EVENT_WEEKLY_CARD_DATA_UPDATE, [this] { ShowPage(); });
}

void WeeklyTabContainer::ShowPage() {
  auto& cards = Player().WeeklyCardData;
  // The record can be absent; the page then stays as it is until a later event brings it.
  if (!cards) return;
  bool isClaimed = cards->DailyFreeReward;
  ShowDot(RedPointConst::Priviledge_Weekly_Free, !isClaimed);
  dailyFreePropsItem->Show(DailyGiftOf(GlobalSetting::WeeklyCardGift),
                           StateOfReward(!isClaimed, isClaimed));
  dragonWeeklyCardItem->Show(*cards);
  geniusWeeklyCardItem->Show(*cards);
}
