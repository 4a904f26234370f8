#pragma once

#include <set>
#include <tuple>

#include "records/modes/Bay.h"
#include "sandbox/Player.h"

namespace Sandbox {

// All times are Unix milliseconds.
struct BaySlot {
  Ptr<CollectionData> Node;  // a collected one stays until the slot refills
  int64_t RefillAt = 0, DefenceAt = 0;
  FIELDS(Node, RefillAt, DefenceAt)
};

struct BayState {
  std::string OwnerId;
  List<Ptr<BaySlot>> Slots = kEmpty;
  List<Ptr<CollectedResource>> Gains = kEmpty;
  List<Ptr<CollectionLog>> Log = kEmpty;
  List<std::string> Nearby = kEmpty, Enemies = kEmpty;  // the latest enemy comes first
  int64_t Day = 0;                                      // of the two daily counts
  int32_t Fatigue = 0, VideoRefreshes = 0;
  int64_t RaidAt = 0;  // 0 in a rival's bay, which nobody raids
  // Each bay has its own random numbers, so what it holds doesn't depend on when it is looked at.
  int64_t Seed = 1;
  FIELDS(OwnerId, Slots, Gains, Log, Nearby, Enemies, Day, Fatigue, VideoRefreshes, RaidAt, Seed)

  int32_t Draw(int32_t limit);  // from 0 to below the limit
};

// All bays, at the present moment: making one plays what has happened since the last, in its order.
// After a change, Publish tells the players and sets the timer for what happens next.
class Harbour {
 public:
  static const List<int32_t> kFatigueThresholds;

  explicit Harbour(Server& server);
  void Publish();

  BayState& BayOf(const std::string& ownerId);
  // The record that the owner gets, and the part of it that visitors get.
  Ptr<ResCollectionData> DescribeOwn(Player& owner);
  Ptr<ResCollectionData> DescribeForVisitor(Player& owner);
  int32_t CountWorkingSailors(const std::string& playerId);

  // Sets the player's sailors on a node; with none the player leaves it.
  void Dispatch(Player& player, BaySlot& slot, int32_t sailors);
  // Replaces the node with new goods.
  void Refill(BayState& bay, int32_t index);
  void Raid(BayState& bay);

 private:
  struct Happening {
    int64_t time;
    std::function<void()> play;
  };
  std::optional<Happening> FindNextHappening();
  void Finish(BayState& bay, BaySlot& slot);
  void Defend(BayState& bay, BaySlot& slot);
  void RestockRivalBay(Player& rival);
  float SpeedOf(const std::string& playerId);
  List<Ptr<CollectionData>> NodesWorkedBy(const std::string& playerId);

  Server& server;
  Map<std::string, Ptr<BayState>>& bays;
  int64_t now = 0;                        // while the past is played, the time of the happening
  std::set<std::string> playersWithNews;  // who get their whole bay anew
  // Who gets them, with their owners and slots.
  std::set<std::tuple<std::string, std::string, int32_t>> newNodes;
};

}  // namespace Sandbox
