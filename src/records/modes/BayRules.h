#pragma once

#include <string>

#include "records/modes/Bay.h"

// A node of a bay is a tug of war: the owner pulls on the left side, one visitor on the right.
// `viewer` is a role id, and times are Unix milliseconds.
namespace BayRules {

constexpr int32_t kSlotCount = 6;
constexpr int64_t kRefreshCooldownSeconds = 300;

int64_t GemsForRefresh();  // of the goods in the own bay

bool IsOnLeft(const CollectionData& node, const std::string& viewer);
bool IsOnRight(const CollectionData& node, const std::string& viewer);
bool IsEngaged(const CollectionData& node, const std::string& viewer);
bool LeftLeads(const CollectionData& node);  // also in a tie
// Whether the viewer's side is the one that leads.
bool IsCollecting(const CollectionData& node, const std::string& viewer);
// Whether it would be, with so many sailors.
bool WouldCollect(const CollectionData& node, const std::string& viewer, int32_t sailors);

struct SailorRange {
  int32_t chosen = 0, maxFree = 0;
};
int32_t IdleSailors(const ResCollectionData& own);
// How many sailors a dispatch starts with, and how many it may take.
SailorRange RangeOfDispatch(const ResCollectionData& own, const CollectionData& node,
                            const std::string& viewer);

// The seconds that these sailors need to pull the node all the way to their side.
float SecondsToTake(const CollectionData& node, bool isOwner, float speed, int32_t sailors);
// Never below 0.
int64_t MillisecondsLeft(const CollectionData& node, int64_t now);
// Where the plank is now, from -1 to 1. The node's own progress is that at the start of the pull.
float ProgressAt(const CollectionData& node, int64_t now);
// Where it is drawn, from -travel to travel.
float PlankPosition(const CollectionData& node, int64_t now, float travel);

// Both times are local seconds.
int64_t CooldownLeft(int64_t endTime, int64_t now);

bool HasRoomForSailor(const ResCollectionData& own);
bool CanAffordSailor(const ResCollectionData& own, int64_t frogs);  // and has room

// The strength that the crew has left, from 0 to 1, and the index of its step of fatigue.
float StrengthLeft(const ResCollectionData& own);
int32_t FatigueStep(const List<int32_t>& thresholds, int32_t fatigue);

}  // namespace BayRules
