#include "features/passes/BusinessRechargeUIView.h"
#include "features/passes/BusinessWarOrderRechargeContainer.h"
#include "features/passes/BusinessWarOrderTaskContainer.h"
#include "features/passes/Tracks.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Shop.h"

namespace {

// The server lights the dots of passes and ladders but can't clear them, and what they stand for
// may end at midnight. So whatever is lit then is asked for once more.
class PassLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override {}
  // Calls the query if the dot is lit, with a callback that sets it by the reply.
  template <class Reply>
  void Check(RedPointConst point, bool (*isDue)(const Reply&), auto query);
};

template <class Reply>
void PassLogic::Check(RedPointConst point, bool (*isDue)(const Reply&), auto query) {
  if (!IsLit(point)) return;
  query(ForThisPlayer<Ptr<Reply>>([point, isDue](const Ptr<Reply>& reply) {
    if (reply) SetRedPointNum(point, isDue(*reply));
  }));
}

void PassLogic::Init() {
  constexpr int32_t kSupplies = 5;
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

RED_POINTS(PassLogic)

}  // namespace
