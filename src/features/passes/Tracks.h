#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Shared.h"
#include "progress/RedPointConst.h"

struct FundConfig;
struct FundData;
struct RechargeConfig;
struct WarOrderData;

// A track is a ladder of steps with two lanes of rewards: a free one, and one that star diamonds
// unlock. The season pass has two tracks, and each fund and each supply is one.
namespace Passes {

struct Track {
  enum class Kind { Levels, CheckIn, Fund, Supply };

  Kind kind = Kind::Levels;
  int32_t rechargeId = 0;  // the pack that unlocks its second lane
  int32_t fundType = 0;    // names a fund or a supply in commands
  RedPointConst point = RedPointConst::None;
};

constexpr Track kLevelTrack{Track::Kind::Levels, 801, 0, RedPointConst::WARORDER_REWARD};
constexpr Track kCheckInTrack{Track::Kind::CheckIn, 821, 0, RedPointConst::WARORDER_CHECKIN};
Track SupplyTrack(int32_t index);
// The funds that the player may see, in the order of their tabs. One without steps has type 0.
std::vector<Track> OpenFunds();

struct Lane {
  bool isClaimed = false, isLocked = true;

  bool IsClaimable() const { return !isClaimed && !isLocked; }
};

struct TrackStep {
  Ptr<FundConfig> row;
  int32_t place = 0;  // in the server's list, from 1
  Lane free, bought;
};

// What the server has said about a track. Steps that the tables don't know are left out.
struct TrackState {
  std::vector<TrackStep> steps;
  bool isBought = false;
  int32_t count = 0;
  int64_t secondsLeft = 0;

  TrackState() = default;
  explicit TrackState(const WarOrderData& reply);
  explicit TrackState(const FundData& reply);
  bool HasClaimableReward() const;
  void MarkClaimed();
};

// A reply without data calls nothing.
void RequestTrack(const Track& track, std::function<void(TrackState)> onState);
// The server pays everything of the track that is due.
void ClaimTrack(const Track& track, std::function<void()> onClaimed);

std::string StepLabel(const Track& track, const TrackStep& step);

// How far the progress line has come at a step.
enum class Reach { Ahead, AtStep, Beyond };
Reach ReachAt(const Track& track, const TrackState& state, const TrackStep& step);

// Where the list scrolls to, from 0 at the top to 1 at the bottom. None leaves it where it is.
std::optional<float> ScrollTarget(Track::Kind kind, const TrackState& state);

}  // namespace Passes
