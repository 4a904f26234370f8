#include "records/modes/BayRules.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "foundation/config/Campaign.h"
#include "foundation/utils/GlobalNumber.h"
#include "records/CountLeft.h"

namespace BayRules {

int64_t GemsForRefresh() {
  constexpr int32_t kWithoutRow = 20;
  int32_t price = GlobalNumber(GlobalSetting::BayRefreshPrice);
  return price > 0 ? price : kWithoutRow;
}

bool IsOnLeft(const CollectionData& node, const std::string& viewer) {
  return node.LeftPlayerId == viewer;
}

bool IsOnRight(const CollectionData& node, const std::string& viewer) {
  return node.RightPlayerId == viewer;
}

bool IsEngaged(const CollectionData& node, const std::string& viewer) {
  return IsOnLeft(node, viewer) || IsOnRight(node, viewer);
}

bool IsCollecting(const CollectionData& node, const std::string& viewer) {
  return LeftLeads(node) ? IsOnLeft(node, viewer) : IsOnRight(node, viewer);
}

bool WouldCollect(const CollectionData& node, const std::string& viewer, int32_t sailors) {
  return node.OwnerId == viewer ? sailors >= node.RightStaffCount : sailors > node.LeftStaffCount;
}

bool LeftLeads(const CollectionData& node) { return node.LeftStaffCount >= node.RightStaffCount; }

int32_t IdleSailors(const ResCollectionData& own) {
  return CountLeft(own.TotalStaffCount, own.WorkingStaffCount);
}

SailorRange RangeOfDispatch(const ResCollectionData& own, const CollectionData& node,
                            const std::string& viewer) {
  auto& row = node.getConfig();
  bool isOwner = node.OwnerId == viewer;
  if (!row || (!isOwner && !node.RightPlayerId.empty() && !IsOnRight(node, viewer))) return {};
  int32_t sent = isOwner ? node.LeftStaffCount : node.RightStaffCount;
  int64_t free = int64_t(IdleSailors(own)) + sent;
  int32_t maxFree = int32_t(std::clamp<int64_t>(free, 0, std::max(row->MaxStaff, 0)));
  return {std::min(std::max(sent, 1), maxFree), maxFree};
}

float SecondsToTake(const CollectionData& node, bool isOwner, float speed, int32_t sailors) {
  constexpr float kContestedFactor = 1.2f;
  auto& row = node.getConfig();
  if (!row) return 0;
  float distance = isOwner ? 1 + node.Progress : 1 - node.Progress;
  float pull = (speed > 0 ? speed : 1) * float(std::max(sailors, 1));
  bool isContested = !(isOwner ? node.RightPlayerId : node.LeftPlayerId).empty();
  return distance * float(row->Time) / pull * (isContested ? kContestedFactor : 1);
}

int64_t MillisecondsLeft(const CollectionData& node, int64_t now) {
  return std::max<int64_t>(node.StartTime + node.NeedTime - now, 0);
}

float ProgressAt(const CollectionData& node, int64_t now) {
  if (node.Direction == 0) return node.Progress;
  float elapsed = node.NeedTime > 0
                      ? float(node.NeedTime - MillisecondsLeft(node, now)) / float(node.NeedTime)
                      : 1;
  float end = node.Direction < 0 ? -1 : 1;
  return std::lerp(node.Progress, end, std::clamp(elapsed, 0.f, 1.f));
}

float PlankPosition(const CollectionData& node, int64_t now, float travel) {
  return ProgressAt(node, now) * travel;
}

// A clock that has been set back must not prolong the cooldown.
int64_t CooldownLeft(int64_t endTime, int64_t now) {
  int64_t left = endTime - now;
  return left > kRefreshCooldownSeconds ? 0 : std::max<int64_t>(left, 0);
}

bool HasRoomForSailor(const ResCollectionData& own) {
  return own.TotalStaffCount < own.MaxStaffCount;
}

bool CanAffordSailor(const ResCollectionData& own, int64_t frogs) {
  return own.StaffBuyCost && frogs >= own.StaffBuyCost->Count && HasRoomForSailor(own);
}

float StrengthLeft(const ResCollectionData& own) {
  int64_t sum = std::accumulate(own.FatigueConfig.begin(), own.FatigueConfig.end(), int64_t(0));
  return sum > 0 ? std::clamp(1 - float(own.CollectFatigue) / float(sum), 0.f, 1.f) : 1;
}

int32_t FatigueStep(const List<int32_t>& thresholds, int32_t fatigue) {
  int32_t step = 0;
  for (size_t i = 0; i < thresholds.size(); ++i)
    if (thresholds[i] < fatigue) step = int32_t(i);
  return step;
}

}  // namespace BayRules
