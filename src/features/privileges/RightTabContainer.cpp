/*
 * Draws the two monthly cards from the player's record and sends their claims and the purchase of
 * the first. OnStart wires the buttons and fills what depends on the tables alone, such as the
 * price; ShowCards works out who holds what and passes it to MonthlyCardItem::Show. Claims and
 * purchases hand a redraw to their command, so the page follows the changed record.
 */
#include "features/privileges/RightTabContainer.h"

#include "data/DataManager.h"
#include "data/MonthlyCards.h"
#include "engine/base/Time.h"
#include "features/shop/Spending.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/ClaimDots.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Privileges.h"

COMPONENT_SOURCE(MonthlyCardItem)
COMPONENT_SOURCE(RightTabContainer)

void MonthlyCardItem::Show(bool isHeld, int64_t end, bool isClaimed, const RewardList& daily) {
  UnGetTips->SetActive(!isHeld);
  GotTips->SetActive(isHeld);
  // A held card shows either the claim button or the claimed mark, never both; a card that is not
  // held shows neither.
  ReveiceBtn->node->SetActive(isHeld && !isClaimed);
  Got->SetActive(isHeld && isClaimed);
  LastTimeText->node->SetActive(isHeld);
  if (isHeld) LastTimeText->RunUntil(end, Pages::Outdate);
  dailyGoods->Show(daily, {}, 3);
}

void RightTabContainer::OnStart() {
  // Wrapped in WhileOpen because a command may finish after the page has closed, and ShowCards
  // needs the page's widgets.
  auto redraw = WhileOpen([this] { ShowCards(); });
  Pay1Btn->OnClick([this] { BuyFirstCard(); });
  card1->ReveiceBtn->OnClick([redraw] {
    Commands::GetMonthlyCardDailyReward(
        ClearingDot(RedPointConst::Priviledge_Right_Monthly1, redraw));
  });
  card2->ReveiceBtn->OnClick([redraw] {
    Commands::GetMonthlyXinCardDailyReward(
        ClearingDot(RedPointConst::Priviledge_Right_Monthly2, redraw));
  });
  if (auto& pack = Lookup<RechargeConfig>(Cards::kMonthly)) {
    price->ShowCost(Props::StarDiamonds, pack->NowPrice);
    boughtGoods->Show(pack->DropItem, {}, 1);
  }
  privileges.Show(DescribePrivileges(Cards::kMonthly));
  Shows(GameEventDef::EVENT_PLAYERDATA_INIT, [this] { ShowCards(); });
}

void RightTabContainer::ShowCards() {
  auto& player = Player();
  auto& ends = EndsOfMonthlyCards();
  int64_t now = Time::UnixSeconds();
  // Both tests are needed: without a recorded end time the card is not held, whatever end was
  // computed. At the very second of the end it no longer counts.
  bool holdsFirst = player.MonthlyCardEndTime > 0 && now < ends.first;
  bool holdsSecond = player.MonthlyXinCardEndTime > 0 && now < ends.second;
  Pay1Btn->node->SetActive(!holdsFirst);
  card1->Show(holdsFirst, ends.first, player.MonthlyDailyReward,
              Cards::DailyRewardOf(Cards::kMonthly));
  card2->node->SetActive(holdsSecond);  // nothing sells it any more
  card2->Show(holdsSecond, ends.second, player.MonthlyXinDailyReward,
              Cards::DailyRewardOfSecondMonthly());
}

void RightTabContainer::BuyFirstCard() {
  auto& pack = Lookup<RechargeConfig>(Cards::kMonthly);
  if (!pack) return;
  // The purchase is sent from the callback, so it depends on the spending step going through
  // first.
  SpendStarDiamonds(pack, PackName(*pack), [redraw = WhileOpen([this] { ShowCards(); })] {
    Commands::BuyMonthlyCard(1, redraw);
  });
}
