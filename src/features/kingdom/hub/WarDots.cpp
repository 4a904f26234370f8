/*
 * Keeps the red dots for claimable war rewards up to date. A table pairs each dot with a function
 * that requests the matching list and answers whether something in it is due. Count walks the
 * table for a chosen set of dots: the lit ones at Init, all on entering the war, and a single one
 * after a claim. Claims elsewhere reach it through RecountingDot, which raises the claim event.
 */
#include "features/kingdom/hub/WarDots.h"

#include <algorithm>
#include <utility>

#include "data/TileUtil.h"
#include "features/eventwidgets/BusinessRechargeItem.h"
#include "features/kingdom/WarEvents.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "net/commands/GuildWar.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/guild/GuildWarEvent.h"
#include "records/guild/GuildWarMap.h"
#include "records/guild/GuildWarTreasure.h"
#include "records/guild/TreasureMaps.h"

using namespace GameEventDef;

namespace {

using Answer = std::function<void(bool isDue)>;

bool IsReady(int32_t canReceive) { return StateOfClaim(canReceive) == TaskRow::State::Claimable; }

void AskForFeats(Answer answer) {
  Commands::DKGetAchievementInfo([answer](const Ptr<DKAchievementData>& feats) {
    answer(feats && std::ranges::any_of(feats->Achievement,
                                        [](auto& feat) { return IsReady(feat->CanReceive); }));
  });
}

void AskForBets(Answer answer) {
  Commands::DKGetPredictionRewards([answer](const List<Ptr<DKPredictionRewardData>>& tasks) {
    answer(std::ranges::any_of(tasks, [](auto& task) { return IsReady(task->CanReceive); }));
  });
}

// A tier is due when the points reach its requirement and it is also marked as claimable. With 300
// points, a tier that requires 500 doesn't count, whatever its mark says.
void AskForTopUps(Answer answer) {
  Commands::DKGetAchievementCharged([answer](const Ptr<GuildTopupDataCollection>& topUps) {
    auto isReady = [&](auto& tier) {
      return topUps->CurrentNum >= tier->RequirePoint && IsReady(tier->CanReceive);
    };
    // The null check has to come first, as isReady reads the collection through its reference.
    answer(topUps && std::ranges::any_of(topUps->Achievement, isReady));
  });
}

void AskForFreePack(Answer answer) {
  constexpr int32_t kFreePack = 5001;
  Commands::GetDailyPurchase(PackType::GuildWar, [answer](const Ptr<DailyRechargeData>& packs) {
    // The pack lights the dot while its count is still 0; other packs in the reply are ignored.
    auto isFree = [](auto& pack) { return pack->Id == kFreePack && pack->Num == 0; };
    answer(packs && std::ranges::any_of(packs->List, isFree));
  });
}

void AskForScales(Answer answer) {
  Commands::GetDKMiningResource([answer](const Ptr<MiningResourceDataCollection>& mines) {
    answer(mines && std::ranges::any_of(mines->Tiles, [](auto& mine) { return mine->Amount > 0; }));
  });
}

void AskForMaps(Answer answer) {
  Commands::GetDKTreasureMapHistory([answer](const Ptr<TreasureMapDataCollection>& maps) {
    // The history is looked up by role id, so just the player's own entries count, and among them
    // those not yet received.
    answer(maps && std::ranges::any_of(maps->notiList.Get(Player().RoleId),
                                       [](auto& map) { return !map->isReceive; }));
  });
}

// A new kind of claim needs a row here and a function that calls its answer. Entering, claiming
// and clearing then include it without further changes.
constexpr struct {
  RedPointConst point;
  void (*ask)(Answer);
} kWarClaims[] = {{RedPointConst::DragonKingdom_Feats, AskForFeats},
                  {RedPointConst::DragonKingdom_Bets, AskForBets},
                  {RedPointConst::DragonKingdom_TopUp, AskForTopUps},
                  {RedPointConst::DragonKingdom_Pack, AskForFreePack},
                  {RedPointConst::DragonKingdom_Spoils_Mines, AskForScales},
                  {RedPointConst::DragonKingdom_Spoils_Maps, AskForMaps}};

// The server's reminders light the dots of what the war has paid. Whoever enters the war or claims
// something gets them by the lists.
class WarClaimsLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  void DoUpdate() override;
  void Reset() override;
  void Count(const std::function<bool(RedPointConst)>& isMeant);

  int64_t countedEnd = 0;  // of the last event whose end has been noticed
};

// What is lit at midnight may have ended then.
void WarClaimsLogic::Init() { Count(IsLit); }

void WarClaimsLogic::InitEvents() {
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_ON_ENTER, [this](bool isOpen) {
    if (isOpen) Count([](RedPointConst) { return true; });
  });
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_ON_CLAIM, [this](RedPointConst claimed) {
    Count([claimed](RedPointConst point) { return point == claimed; });
  });
  // Here the dots go out at once, without a request.
  AddGlobalEvent(EVENT_UNION_EXIST, [] {
    for (auto& claim : kWarClaims) SetRedPointNum(claim.point, 0);
  });
}

// What is left in the mines then comes by letter.
void WarClaimsLogic::DoUpdate() {
  auto& schedule = TileUtil::scheduleDetails();
  int64_t end = schedule && schedule->DistributeTime ? schedule->DistributeTime->EndTimestamp : 0;
  // Acts once for an event's end. With an end of 1000, nothing happens at 999; at 1000 the
  // exchange returns the old 0 and the dot is cleared; later updates get 1000 back and do nothing.
  // The time must be tested first, or the end would be noted before it is reached.
  if (Time::UnixSeconds() >= end && std::exchange(countedEnd, end) != end)
    SetRedPointNum(RedPointConst::DragonKingdom_Spoils_Mines, 0);
}

void WarClaimsLogic::Reset() {
  RedPointLogicBase::Reset();
  // Forgetting the noted end lets the same end clear the dot again after a reset.
  countedEnd = 0;
}

void WarClaimsLogic::Count(const std::function<bool(RedPointConst)>& isMeant) {
  // Without a guild nothing is requested, and the dots stay as they are.
  if (Player().UnionId.empty()) return;
  // The requests run independently, and each reply sets its own dot to 1 or 0. The point is copied
  // into the callback because the reply comes after this loop has ended.
  for (auto& claim : kWarClaims)
    if (isMeant(claim.point))
      claim.ask(ForThisPlayer<bool>(
          [point = claim.point](const bool& isDue) { SetRedPointNum(point, isDue); }));
}

RED_POINTS(WarClaimsLogic)

}  // namespace

// The event is raised before `then` runs and doesn't depend on what that does. `then` is called
// unchecked, so it must hold a function.
std::function<void()> GuildWar::RecountingDot(RedPointConst point, std::function<void()> then) {
  return [point, then = std::move(then)] {
    Events.Raise(EVENT_DRAGON_KINGDOM_ON_CLAIM, point);
    then();
  };
}
