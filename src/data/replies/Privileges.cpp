#include "data/Editing.h"
#include "data/MonthlyCards.h"
#include "data/StateChanges.h"
#include "data/replies/Agreements.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Shop.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/Shop.h"

namespace Commands {
namespace {

using namespace GameEventDef;

void StoreMonthlyCard(int64_t secondsLeft, int32_t) {
  auto& player = EditState().ServerData;
  if (!player || secondsLeft < 1) return;
  player->MonthlyCardEndTime = secondsLeft;
  StoreFirstMonthlyCardEnd(secondsLeft);
  Events.Raise(EVENT_PURCHASE_RIGHT_CARD, 1);
}
const OnSuccess buyMonthlyCard(BuyMonthlyCard, StoreMonthlyCard);

void StoreLifelongCard(int32_t, int32_t rechargeId) {
  auto& player = EditState().ServerData;
  if (!player) return;
  player->GotLifelongCard = true;
  player->LifelongDailyReward = false;
  player->LifelongCardLevel = rechargeId;
  Events.Raise(EVENT_PURCHASE_RIGHT_CARD_FOREVER_BUY);
  AnnounceChange(&GamePlayerData::LifelongDailyReward);
}
const OnSuccess buyLifelongCard(BuyLifelongCard, IfAgreed(StoreLifelongCard));

auto MarkingCardClaimed(bool GamePlayerData::* isClaimed) {
  return [isClaimed](const List<Ptr<AssertUpdate>>&) {
    if (auto& player = EditState().ServerData) (*player).*isClaimed = true;
  };
}
const OnSuccess claimMonthly(GetMonthlyCardDailyReward,
                             MarkingCardClaimed(&GamePlayerData::MonthlyDailyReward));
const OnSuccess claimSecondMonthly(GetMonthlyXinCardDailyReward,
                                   MarkingCardClaimed(&GamePlayerData::MonthlyXinDailyReward));
const OnSuccess claimLifelong(GetLifelongCardDailyReward,
                              [](const List<Ptr<AssertUpdate>>& granted) {
                                MarkingCardClaimed (&GamePlayerData::LifelongDailyReward)(granted);
                                AnnounceChange(&GamePlayerData::LifelongDailyReward);
                              });

auto MarkingWeeklyClaimed(bool WeeklyCardData::* isClaimed) {
  return IfAgreed([isClaimed] {
    auto& player = EditState().ServerData;
    if (!player || !player->WeeklyCardData) return;
    (*player->WeeklyCardData).*isClaimed = true;
    AnnounceChange(&GamePlayerData::WeeklyCardData);
  });
}
const OnSuccess claimWeeklyGift(GetWeeklyCardDailyFreeReward,
                                MarkingWeeklyClaimed(&WeeklyCardData::DailyFreeReward));
const OnSuccess claimGenieCard(GetGenieCardDailyReward,
                               MarkingWeeklyClaimed(&WeeklyCardData::GenieCardDailyReward));
const OnSuccess claimDragonCard(GetDragonCardDailyReward,
                                MarkingWeeklyClaimed(&WeeklyCardData::DragonCardDailyReward));

}  // namespace
}  // namespace Commands
