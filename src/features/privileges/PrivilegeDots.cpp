#include "data/Expiry.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "ui/Pages.h"

using namespace GameEventDef;

namespace {

// The daily rewards of the privilege cards.
class PrivilegeLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  void DoUpdate() override;
  static void CountWeeklyCards();
};

void PrivilegeLogic::Init() {
  CountWeeklyCards();
  auto countCard = [](RedPointConst point, const char* name, bool isDue) {
    SetRedPointNum(point, isDue);
    Log::Debug("right {} : {}", name, isDue ? "True" : "False");
  };
  auto& player = Player();
  countCard(RedPointConst::Priviledge_Right_Monthly1, "isMonth1",
            player.MonthlyCardEndTime >= 1 && !player.MonthlyDailyReward);
  countCard(RedPointConst::Priviledge_Right_Monthly2, "isMonth2",
            player.MonthlyXinCardEndTime >= 1 && !player.MonthlyXinDailyReward);
  countCard(RedPointConst::Priviledge_Lifelong_Revice, "isLife",
            player.GotLifelongCard && !player.LifelongDailyReward);
}

void PrivilegeLogic::InitEvents() {
  AddGlobalEvent(EVENT_WEEKLY_CARD_DATA_UPDATE, CountWeeklyCards);
  AddUnlockEvent(Feature::WeeklyCards, CountWeeklyCards);
  AddGlobalEvent(EVENT_PURCHASE_RIGHT_CARD, Recount());
  AddGlobalEvent(EVENT_PURCHASE_RIGHT_CARD_FOREVER_REWARD, Recount());
}

// No event tells that a card has ended.
void PrivilegeLogic::DoUpdate() {
  if (!DataManager::Instance().ServerData || !Expiry::EndMonthlyCards()) return;
  Init();
  Pages::Outdate();
}

void PrivilegeLogic::CountWeeklyCards() {
  auto& cards = Player().WeeklyCardData;
  if (!IsUnlock(Feature::WeeklyCards) || !cards) return;
  int64_t now = Time::UnixSeconds();
  SetRedPointNum(RedPointConst::Priviledge_Weekly_Free, !cards->DailyFreeReward);
  SetRedPointNum(RedPointConst::Priviledge_Weekly_Genie,
                 cards->GenieCardEndTime > now && !cards->GenieCardDailyReward);
  SetRedPointNum(RedPointConst::Priviledge_Weekly_Dragon,
                 cards->DragonCardEndTime > now && !cards->DragonCardDailyReward);
}

RED_POINTS(PrivilegeLogic)

}  // namespace
