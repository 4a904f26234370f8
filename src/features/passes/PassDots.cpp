#include "engine/scene/Routine.h"
#include "features/passes/BusinessRechargeUIView.h"
#include "features/passes/BusinessWarOrderRechargeContainer.h"
#include "features/passes/BusinessWarOrderTaskContainer.h"
#include "features/passes/Tracks.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Shop.h"

namespace {

// The server lights the dots of passes and ladders but can't clear them, and what they stand for
// may end at midnight. So whatever is lit then is asked for once more.
class PassLogic : public RedPointLogicBase {
  void Init() override {}
  void InitEvents() override;
  void Reset() override;

  Routine CheckDotsSoon();
  void CheckDots();
  // Calls the query if the dot is lit, with a callback that sets it by the reply.
  template <class Reply>
  void Check(RedPointConst point, bool (*isDue)(const Reply&), auto query);

  RoutineHandle waiting;
};

void PassLogic::InitEvents() {
  AddGlobalEvent(GameEventDef::EVENT_NEW_DAY,
                 [this] { waiting = Routines::Start(nullptr, CheckDotsSoon()); });
}

void PassLogic::Reset() {
  RedPointLogicBase::Reset();
  waiting.Stop();
}

// The server's day may begin a little later.
Routine PassLogic::CheckDotsSoon() {
  constexpr double kServerDelay = 5;
  co_await Seconds(kServerDelay);
  CheckDots();
}

template <class Reply>
void PassLogic::Check(RedPointConst point, bool (*isDue)(const Reply&), auto query) {
  auto* node = RedPointSystem::Instance().GetNode(RedPointSystem::NameOf(point));
  if (!node || node->PointNum() == 0) return;
  query(ForThisPlayer<Ptr<Reply>>([point, isDue](const Ptr<Reply>& reply) {
    if (reply) SetRedPointNum(point, isDue(*reply));
  }));
}

void PassLogic::CheckDots() {
  constexpr int32_t kSupplies = 5;
  InBackground quietly;
  std::vector<Passes::Track> tracks{Passes::kLevelTrack, Passes::kCheckInTrack};
  for (int32_t index = 0; index < kSupplies; ++index) tracks.push_back(Passes::SupplyTrack(index));
  for (auto& track : tracks)
    Check<Passes::TrackState>(
        track.point, [](const Passes::TrackState& state) { return state.HasClaimableReward(); },
        [&track](auto onReply) {
          Passes::RequestTrack(track, [onReply](Passes::TrackState state) {
            onReply(New<Passes::TrackState>(std::move(state)));
          });
        });
  Check<WarOrderTaskData>(RedPointConst::WARORDER_TASK, Passes::HasClaimableTask,
                          [](auto onReply) { Commands::GetWarOrderTask(onReply); });
  Check<WarOrderGiftPackData>(RedPointConst::WARORDER_GIFT_REWARD, Passes::IsPackGiftDue,
                              [](auto onReply) { Commands::GetWarOrderGiftPack(onReply); });
  for (auto& ladder : Passes::kLadders)
    Check<AccumulatePayData>(
        RedPointConst(ladder.stepBadge), Passes::HasClaimableStep,
        [&ladder](auto onReply) { Commands::GetAccumulatePayData(ladder.type, onReply); });
}

RED_POINTS(PassLogic, 32)

}  // namespace
