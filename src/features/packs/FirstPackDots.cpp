/*
 * Keeps two red dots up to date: one for first-pack rewards that can be claimed, one for the free
 * patron pack. Both recount on EVENT_FIRST_RECHARGE. The first reads the player's state and also
 * polls, while the second has to ask the server what has been bought.
 */
#include <algorithm>

#include "engine/base/Time.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Shop.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Offers.h"
#include "records/Player.h"
#include "records/Shop.h"

namespace {

constexpr double kFirstPackPollSeconds = 2;

// The rewards that a first pack gives on the days after its purchase. No event tells that they have
// fallen due, so this logic polls.
class FirstRechargeLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override { AddGlobalEvent(GameEventDef::EVENT_FIRST_RECHARGE, Recount()); }
  void DoUpdate() override;

  // The game time of the last poll. If it is 10, a frame at 11.5 is skipped and one at 12 counts
  // again.
  double startTime = 0;
};

void FirstRechargeLogic::Init() {
  auto canClaim = [](auto& entry) { return Offers::IsCanReviceAny(Player(), entry.first); };
  SetRedPointNum(RedPointConst::FirstRecharge, std::ranges::any_of(Player().FirstPack, canClaim));
}

void FirstRechargeLogic::DoUpdate() {
  if (Time::Game() - startTime < kFirstPackPollSeconds) return;
  startTime = Time::Game();
  // Init reads the player's state, so the poll waits until the server data is there.
  if (DataManager::Instance().ServerData) Init();
}

// The free one of the patron's packs.
class PatronGiftLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override { AddGlobalEvent(GameEventDef::EVENT_FIRST_RECHARGE, Recount()); }
};

void PatronGiftLogic::Init() {
  bool isOnSale = DataManager::Instance().ShowPurchaseEntrance &&
                  std::ssize(Player().FirstPack) >= Offers::kFirstPackCount;
  // The dot is cleared outright here, without a request, because the packs aren't on sale yet.
  if (!isOnSale) return SetRedPointNum(RedPointConst::PatronGift, 0);
  Commands::GetComGiftReq(ForThisPlayer<List<Ptr<ComGiftLimitData>>>([](auto& bought) {
    // Without a list nothing is known about purchases, so the dot stays as it was.
    if (bought.IsNone()) return;
    // A record of any count rules the pack out, so the dot goes by whether it was ever listed as
    // bought, not by how often.
    auto isWaiting = [&](auto& row) {
      return row->RechargeType == PackType::Patron && row->NowPrice < 1 &&
             !FirstWith(&ComGiftLimitData::Id, row->Id, bought);
    };
    SetRedPointNum(
        RedPointConst::PatronGift,
        std::ranges::any_of(ConfigManager::Instance().GetList<RechargeConfig>(), isWaiting));
  }));
}

RED_POINTS(FirstRechargeLogic)
RED_POINTS(PatronGiftLogic)

}  // namespace
