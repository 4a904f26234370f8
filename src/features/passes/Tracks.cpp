#include "features/passes/Tracks.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "foundation/utils/Words.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/ClaimDots.h"
#include "records/Lookup.h"
#include "records/Shop.h"

namespace Passes {
namespace {

using Kind = Track::Kind;

enum FundType : int32_t { kLevelFund = 1, kAdventureFund, kMineFund, kTowerFund, kRankFund = 7 };
constexpr int32_t kFirstFundPack = 601, kLastFundPack = 699;
constexpr int32_t kFirstSupplyType = 8, kFirstSupplyPack = 1701, kSupplies = 5;

RedPointConst PointOfFund(int32_t rechargeId) {
  switch (rechargeId) {
    case 601: return RedPointConst::ActivityFund_LEVEL;
    case 611: return RedPointConst::ActivityFund_ADVENTURE;
    case 621: return RedPointConst::ActivityFund_TREASURE;
    case 631: return RedPointConst::ActivityFund_DUNGEON;
    case 641: return RedPointConst::ActivityFund_JINSHENG;
    default: return RedPointConst::None;
  }
}

int32_t TypeOfFund(int32_t rechargeId) {
  for (auto& step : ConfigManager::Instance().GetList<FundConfig>())
    if (step->RechargeId == rechargeId) return step->Type;
  return 0;
}

// A fund whose steps are made in a feature is sold once that is open.
Feature FeatureOfFund(int32_t fundType) {
  switch (fundType) {
    case kMineFund: return Feature::Mine;
    case kTowerFund: return Feature::Tower;
    default: return Feature::FirstSteps;
  }
}

Lane LaneOf(const auto& reward) {
  if (!reward) return {};
  return {int32_t(reward->IsReceive) == 1, int32_t(reward->IsLock) == 1};
}

std::vector<TrackStep> StepsOf(const auto& records) {
  std::vector<TrackStep> steps;
  steps.reserve(records.size());
  int32_t place = 0;
  for (auto& record : records) {
    ++place;
    if (auto& row = Lookup<FundConfig>(record->ConfigId))
      steps.push_back({row, place, LaneOf(record->BasicRewards), LaneOf(record->BuyRewards)});
  }
  return steps;
}

int32_t GoalOf(const TrackStep& step) {
  int32_t goal = 0;
  return Utf8::ParseNumber(step.row->Value, goal) ? goal : 0;
}

std::string FundStepLabel(int32_t fundType, const TrackStep& step) {
  switch (fundType) {
    case kLevelFund:
    case kMineFund: return Utils::LevelText(GoalOf(step));
    case kAdventureFund: return LevelNumberOfId<AdventureLevelConfig>(GoalOf(step));
    case kTowerFund: return LevelNumberOfId<DungeonTowerConfig>(GoalOf(step));
    case kRankFund:
      return Utils::InsertNewLine(
          Utils::TextOf("LevelTaskConfig", GoalOf(step), "_level_task_desc"));
    default: return "";
  }
}

}  // namespace

Track SupplyTrack(int32_t index) {
  auto point = index < kSupplies ? RedPointConst(int32_t(RedPointConst::Supply_Stone) + index)
                                 : RedPointConst::None;
  return {Kind::Supply, kFirstSupplyPack + index, kFirstSupplyType + index, point};
}

std::vector<Track> OpenFunds() {
  std::vector<Ptr<RechargeConfig>> packs;
  for (auto& pack : ConfigManager::Instance().GetList<RechargeConfig>()) {
    if (pack->Id < kFirstFundPack || pack->Id > kLastFundPack) continue;
    if (DataManager::Instance().IsUnlock(FeatureOfFund(TypeOfFund(pack->Id))))
      packs.push_back(pack);
  }
  std::ranges::stable_sort(packs, {}, [](auto& pack) { return pack->Rank; });
  std::vector<Track> funds;
  for (auto& pack : packs)
    funds.push_back({Kind::Fund, pack->Id, TypeOfFund(pack->Id), PointOfFund(pack->Id)});
  return funds;
}

TrackState::TrackState(const WarOrderData& reply)
    : steps(StepsOf(reply.List)),
      isBought(reply.IsBuy != 0),
      count(reply.Count),
      secondsLeft(reply.Countdown) {}

TrackState::TrackState(const FundData& reply)
    : steps(StepsOf(reply.FundList)), isBought(reply.IsBuy) {}

bool TrackState::HasClaimableReward() const {
  return std::ranges::any_of(steps, [this](const TrackStep& step) {
    return step.free.IsClaimable() || (isBought && step.bought.IsClaimable());
  });
}

void TrackState::MarkClaimed() {
  for (TrackStep& step : steps) {
    step.free.isClaimed |= step.free.IsClaimable();
    step.bought.isClaimed |= isBought && step.bought.IsClaimable();
  }
}

void RequestTrack(const Track& track, std::function<void(TrackState)> onState) {
  auto onReply = [onState]<class Reply>(const Ptr<Reply>& reply) {
    if (reply) onState(TrackState(*reply));
  };
  switch (track.kind) {
    case Kind::Levels: return Commands::GetWarOrderData(onReply);
    case Kind::CheckIn: return Commands::GetWarOrderCheckInData(onReply);
    case Kind::Fund: return Commands::GetFundData(track.fundType, onReply);
    case Kind::Supply: return Commands::GetWarFundData(track.fundType, onReply);
  }
}

void ClaimTrack(const Track& track, std::function<void()> onClaimed) {
  auto onReply = ClearingDot(track.point, std::move(onClaimed));
  switch (track.kind) {
    case Kind::Levels: return Commands::ReceiveWarOrderReward(onReply);
    case Kind::CheckIn: return Commands::ReceiveWarLoginReward(onReply);
    case Kind::Fund: return Commands::ReceiveFund(track.fundType, onReply);
    case Kind::Supply: return Commands::ReceiveWarFundReward(track.fundType, onReply);
  }
}

std::string StepLabel(const Track& track, const TrackStep& step) {
  if (track.kind == Kind::Levels) return step.row->Value;
  if (track.kind == Kind::Fund) return FundStepLabel(track.fundType, step);
  return Localize("Common/day_index", step.place);
}

Reach ReachAt(const Track& track, const TrackState& state, const TrackStep& step) {
  if (track.kind == Kind::Fund) return step.free.isLocked ? Reach::Ahead : Reach::Beyond;
  int32_t goal = GoalOf(step);
  if (state.count < goal) return Reach::Ahead;
  return state.count == goal && track.kind != Kind::Supply ? Reach::AtStep : Reach::Beyond;
}

std::optional<float> ScrollTarget(Kind kind, const TrackState& state) {
  bool isPass = kind == Kind::Levels || kind == Kind::CheckIn;
  auto open = std::ranges::find_if_not(state.steps, [&](const TrackStep& step) {
    return step.free.isClaimed || (!isPass && state.isBought && step.bought.isClaimed);
  });
  if (isPass && open == state.steps.end()) return std::nullopt;
  int64_t count = std::ssize(state.steps);
  int64_t index = open == state.steps.end() ? 0 : open - state.steps.begin();
  // A step that is this close to an end shows that end.
  int64_t nearEnd = kind == Kind::Fund ? 3 : kind == Kind::Supply ? 2 : 0;
  if (index == 0 || index < nearEnd) return 0.f;
  if (index >= count - nearEnd) return 1.f;
  return float(index) / float(count - 1);
}

}  // namespace Passes
