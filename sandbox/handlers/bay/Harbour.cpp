/*
 * Simulates the bays as a series of timed happenings: raids, defences, finished pulls and refills.
 * Nothing runs in between; the constructor replays in order of time whatever has come due, with
 * `now` set to the moment of each happening, and then returns `now` to the present. Changes are
 * noted in newNodes and playersWithNews until Publish sends them and arranges a timer, which
 * builds the next Harbour. The state of each bay lives in a map shared through the server, so it
 * outlasts any single Harbour.
 */
#include "sandbox/handlers/bay/Harbour.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>
#include <random>

#include "engine/base/Calendar.h"
#include "engine/base/Time.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "records/modes/BayRules.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rankings.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Sailors.h"

namespace Sandbox {
namespace {

constexpr int64_t kMinuteMs = 60'000, kHourMs = 60 * kMinuteMs;
constexpr int64_t kRefillDelay = 5 * kMinuteMs, kDefenceDelay = 15'000;
constexpr int64_t kShortestPeace = 3 * kHourMs;  // between raids; the longest is twice that
constexpr int64_t kRaidsCaughtUp = 72 * kHourMs;
constexpr size_t kLogLength = 30, kEnemyCount = 5;
// SpeedOf indexes this with the step found in kFatigueThresholds, so both lists need the same
// length.
constexpr float kSpeedByFatigue[] = {1.5f, 1, 0.6f, 0.3f};
constexpr int32_t kFrogsPerSailor = 5;  // each sailor costs that much more than the last

// Holds the bays of players and rivals alike. Since the map stores pointers, references to a
// BayState survive when BayOf adds another bay.
struct AllBays {
  Map<std::string, Ptr<BayState>> ByOwner = kEmpty;
  FIELDS(ByOwner)
};

// The moment for which Publish last set a timer, which keeps it from setting one on each call.
struct BayTimer {
  int64_t DueAt = 0;
  FIELDS(DueAt)
};

// Picks an index with a chance proportional to its weight. With weights 1 and 3, a draw of 200
// leaves 0.8 and picks index 0, while 500 leaves 2 and picks index 1. The last index takes
// whatever rounding leaves over.
size_t DrawIndex(BayState& bay, const List<float>& weights) {
  float left = std::accumulate(weights.begin(), weights.end(), 0.f) * float(bay.Draw(1000)) / 1000;
  size_t index = 0;
  while (index + 1 < weights.size() && (left -= weights[index]) >= 0) ++index;
  return index;
}

// Item and level are drawn independently, so the tables need an entry for each pair that can come
// up.
int32_t DrawGoods(BayState& bay) {
  auto& tables = ConfigManager::Instance();
  auto& weights = *tables.GetList<CollectableWeightsConfig>()[0];
  int32_t item = weights.PropsIds[DrawIndex(bay, weights.PropsWeights)];
  int32_t level = weights.Level[DrawIndex(bay, weights.LevelWeights)];
  return tables.GetCollectableProps(item, level)->Id;
}

// Rivals never fill a node, so that a full crew always beats them.
int32_t DrawRivalSailors(BayState& bay, const CollectionData& node) {
  // With a MaxStaff of 5 this gives 1 to 4. The lower bound keeps Draw from dividing by zero.
  return 1 + bay.Draw(std::max(node.getConfig()->MaxStaff - 1, 1));
}

// Moves the plank to where it is now, and starts the pull of the sailors that are on the node.
void RestartPull(CollectionData& node, int64_t now) {
  // Has to come first, because the lines below overwrite the pull from which the position is
  // worked out.
  node.Progress = BayRules::ProgressAt(node, now);
  node.StartTime = now;
  // A direction of 0 marks a node that nobody pulls, for which no finish is ever due.
  node.Direction = node.NeedTime = 0;
  if (node.LeftStaffCount + node.RightStaffCount == 0) return;
  bool ownerWins = BayRules::LeftLeads(node);
  node.Direction = ownerWins ? -1 : 1;
  float seconds = ownerWins
                      ? BayRules::SecondsToTake(node, true, node.LeftSpeed, node.LeftStaffCount)
                      : BayRules::SecondsToTake(node, false, node.RightSpeed, node.RightStaffCount);
  node.NeedTime = int32_t(seconds * 1000);
}

// A clock that was ahead may have put what comes next into a distant future.
void BringForward(BayState& bay, int64_t present) {
  // The limits are the longest delays that are ever set, so times from a correct clock pass
  // unchanged. An unset time of 0 also stays 0.
  bay.RaidAt = std::min(bay.RaidAt, present + 2 * kShortestPeace);
  for (auto& slot : bay.Slots) {
    slot->Node->StartTime = std::min(slot->Node->StartTime, present);
    slot->RefillAt = std::min(slot->RefillAt, present + kRefillDelay);
    slot->DefenceAt = std::min(slot->DefenceAt, present + kDefenceDelay);
  }
}

// The latest enemy comes first and nobody is listed twice: when B wins again, A, B, C becomes B,
// A, C.
void RememberEnemy(BayState& bay, const std::string& enemyId) {
  auto& enemies = bay.Enemies.Edit();
  std::erase(enemies, enemyId);
  enemies.insert(enemies.begin(), enemyId);
  if (enemies.size() > kEnemyCount) enemies.pop_back();
}

}  // namespace

const List<int32_t> Harbour::kFatigueThresholds = {0, 6, 12, 18};

// Gives a number from 0 to limit - 1, so `limit` must be positive. The generator's output is
// stored as the next seed, which continues the sequence across calls: from a Seed of 1 it yields
// 48271, and Draw(4) returns 3.
int32_t BayState::Draw(int32_t limit) {
  std::minstd_rand generator{uint32_t(Seed)};
  Seed = int64_t(generator());
  return int32_t(Seed % limit);
}

Harbour::Harbour(Server& server) : server(server), bays(server.Shared<AllBays>("Bays").ByOwner) {
  int64_t present = Time::UnixMilliseconds();
  for (auto& [id, bay] : bays) {
    BringForward(*bay, present);
    // Caps the raids to replay after a long absence. A RaidAt of 0 means that the bay is not
    // raided, and must not be lifted to a real time.
    if (bay->RaidAt) bay->RaidAt = std::max(bay->RaidAt, present - kRaidsCaughtUp);
  }
  // The search starts anew after each happening, as one can cause or cancel others. Goods finished
  // at 10:00 are refilled at 10:05, even if the bay is next looked at by noon. For the loop to
  // end, each happening must clear or postpone its own time.
  for (auto next = FindNextHappening(); next && next->time <= present; next = FindNextHappening()) {
    now = next->time;
    next->play();
  }
  now = present;
  Publish();
}

// A time of 0 means that nothing is planned. Of two happenings at the same time, the one
// considered first wins.
std::optional<Harbour::Happening> Harbour::FindNextHappening() {
  std::optional<Happening> next;
  auto consider = [&](int64_t time, auto play) {
    if (time && (!next || time < next->time)) next = Happening{time, play};
  };
  for (auto& entry : bays) {
    BayState& bay = *entry.second;
    consider(bay.RaidAt, [this, &bay] { Raid(bay); });
    for (auto& each : bay.Slots) {
      BaySlot& slot = *each;
      if (slot.Node->Direction != 0)
        consider(slot.Node->StartTime + slot.Node->NeedTime,
                 [this, &bay, &slot] { Finish(bay, slot); });
      consider(slot.DefenceAt, [this, &bay, &slot] { Defend(bay, slot); });
      if (!IsRivalId(bay.OwnerId))
        consider(slot.RefillAt, [this, &bay, &slot] { Refill(bay, slot.Node->Index); });
    }
  }
  return next;
}

void Harbour::Publish() {
  // Players with news get their whole bay below, so single nodes are not sent to them as well.
  // Both sets are emptied before they are walked, since describing a bay may add to them.
  for (auto& [playerId, ownerId, index] : std::exchange(newNodes, {}))
    if (!playersWithNews.contains(playerId))
      server.FindPlayer(playerId).Push("ResCollectionUpdate",
                                       BayOf(ownerId).Slots[size_t(index)]->Node);
  for (auto& id : std::exchange(playersWithNews, {}))
    if (Player& player = server.FindPlayer(id); player.line)
      player.Push("ResCollectFinish", DescribeOwn(player));

  auto next = FindNextHappening();
  int64_t& dueAt = server.Unsaved<BayTimer>("BayTimer").DueAt;
  // A pending timer that fires early enough is kept. Otherwise an earlier one is added, and the
  // old one, when it fires, merely builds another Harbour.
  if (!next || (dueAt > now && dueAt <= next->time)) return;
  dueAt = next->time;
  // One millisecond more, because the delay is rounded down.
  server.After(double(dueAt - now + 1) / 1000, [&server = server] { Harbour caughtUp(server); });
}

// Returns the owner's bay and creates it when it is first asked for, so looking at a bay can
// change the shared state.
BayState& Harbour::BayOf(const std::string& ownerId) {
  auto& bay = bays[ownerId];
  if (!bay) {
    bay = New<BayState>(ownerId);
    // The modulus keeps the seed below 2^31, so the product fits into 64 bits and Draw's cast
    // loses nothing.
    for (char each : ownerId) bay->Seed = (bay->Seed * 7919 + each) % std::minstd_rand::modulus;
    if (!IsRivalId(ownerId)) bay->RaidAt = now + kShortestPeace;
    for (int32_t index = 0; index < BayRules::kSlotCount; ++index) {
      bay->Slots.push_back(New<BaySlot>());
      Refill(*bay, index);
      // Whoever caused the new bay to be made is not the one to notify: its first nodes are no
      // change to announce.
      newNodes.erase({ownerId, ownerId, index});
    }
  }
  // With a stored day of 10, day 11 resets the counters and day 9 does not, so replaying last
  // night's happenings grants no second quota. Day 8 resets them, or a clock that was far ahead
  // would block resets for long.
  if (int64_t day = Calendar::Local(now / 1000).Days(); day > bay->Day || day < bay->Day - 1) {
    bay->Day = day;
    bay->Fatigue = bay->VideoRefreshes = 0;
  }
  return *bay;
}

void Harbour::Refill(BayState& bay, int32_t index) {
  auto node = New<CollectionData>();
  node->ConfigId = DrawGoods(bay);
  // Draws 0 to 20, so the plank starts between -0.1 and 0.1.
  node->Progress = float(bay.Draw(21) - 10) / 100;
  // The seed has moved on with the draws above, which gives the new node an id unlike that of its
  // predecessor.
  node->Id = fmt::format("{}-{}", index, bay.Seed);
  node->Index = index;
  node->OwnerId = bay.OwnerId;
  // Assigns into the existing slot, so references to it stay valid, while its former refill and
  // defence times are dropped.
  BaySlot& slot = *bay.Slots[size_t(index)] = {node};
  newNodes.insert({bay.OwnerId, bay.OwnerId, index});
  if (IsRivalId(bay.OwnerId) && bay.Draw(4) == 0)
    Dispatch(FindCharacter(server, bay.OwnerId), slot, DrawRivalSailors(bay, *node));
}

// A rival's slots refill only when somebody looks, so that its bay costs nothing meanwhile.
void Harbour::RestockRivalBay(Player& rival) {
  BayState& bay = BayOf(rival.id);
  for (auto& slot : bay.Slots)
    if (slot->RefillAt && slot->RefillAt <= now) Refill(bay, slot->Node->Index);
}

// Dispatch stores the result in the node, so fatigue gained later does not slow a pull that is
// already running.
float Harbour::SpeedOf(const std::string& playerId) {
  if (IsRivalId(playerId)) return 1;
  return kSpeedByFatigue[BayRules::FatigueStep(kFatigueThresholds, BayOf(playerId).Fatigue)];
}

// Sets the number of sailors on the player's side rather than adding to it; 0 withdraws them. The
// owner is on the left, a visitor on the right.
void Harbour::Dispatch(Player& player, BaySlot& slot, int32_t sailors) {
  CollectionData& node = *slot.Node;
  bool isOwner = node.OwnerId == player.id;
  // Must be read before the visitor's id is written below.
  bool isNewVisitor = !isOwner && node.RightPlayerId.empty();
  Ptr<CollectionAppearanceData> looks;
  if (sailors > 0) {
    looks = New<CollectionAppearanceData>();
    FillFace(*looks, player);
  }
  (isOwner ? node.LeftPlayerId : node.RightPlayerId) = sailors > 0 ? player.id : "";
  (isOwner ? node.LeftPlayerName : node.RightPlayerName) = sailors > 0 ? player.data.Name : "";
  (isOwner ? node.LeftStaffCount : node.RightStaffCount) = sailors;
  (isOwner ? node.LeftSpeed : node.RightSpeed) = sailors > 0 ? SpeedOf(player.id) : 0;
  (isOwner ? node.LeftAppearance : node.RightAppearance) = looks;
  RestartPull(node, now);
  if (isNewVisitor && IsRivalId(node.OwnerId)) slot.DefenceAt = now + kDefenceDelay;

  // The other side learns of it.
  const std::string& other = isOwner ? node.RightPlayerId : node.OwnerId;
  if (!other.empty() && !IsRivalId(other)) newNodes.insert({other, node.OwnerId, node.Index});
}

void Harbour::Defend(BayState& bay, BaySlot& slot) {
  // Cleared first, or the constructor's loop would play this defence forever.
  slot.DefenceAt = 0;
  CollectionData& node = *slot.Node;
  bool isWorthIt = node.getConfig()->Level > 1;
  // The visitor may have left, or the owner may have come, since the defence was planned.
  if (isWorthIt && node.LeftPlayerId.empty() && !node.RightPlayerId.empty())
    Dispatch(FindCharacter(server, bay.OwnerId), slot, DrawRivalSailors(bay, node));
}

void Harbour::Raid(BayState& bay) {
  // The next raid, 3 to just under 6 hours away, is planned before the early return, so that a
  // raid without effect still moves the time on.
  bay.RaidAt = now + kShortestPeace + bay.Draw(int32_t(kShortestPeace));
  BaySlot& slot = *bay.Slots[size_t(bay.Draw(BayRules::kSlotCount))];
  if (slot.Node->IsFinish || !slot.Node->RightPlayerId.empty()) return;
  Player& raider = FindCharacter(server, RivalId(bay.Draw(kRivalCount)));
  Dispatch(raider, slot, DrawRivalSailors(bay, *slot.Node));
}

void Harbour::Finish(BayState& bay, BaySlot& slot) {
  // A copy, because the slot is overwritten before the log and the rewards are written.
  CollectionData node = *slot.Node;
  Player& winner =
      FindCharacter(server, node.Direction < 0 ? node.LeftPlayerId : node.RightPlayerId);
  // The finished node keeps its id and place until the refill, so the client can show it as done.
  slot = {New<CollectionData>(node.Id, node.Index, node.OwnerId, node.ConfigId),
          now + kRefillDelay};
  slot.Node->IsFinish = true;
  playersWithNews.insert(node.OwnerId);
  if (!node.RightPlayerId.empty()) playersWithNews.insert(node.RightPlayerId);

  auto entry =
      New<CollectionLog>(now / 1000, winner.id, winner.data.Name, node.OwnerId, node.ConfigId);
  FillFace(*entry, winner);
  bay.Log.push_back(entry);
  if (bay.Log.size() > kLogLength) bay.Log.Edit().erase(bay.Log.begin());
  if (winner.id != node.OwnerId) RememberEnemy(bay, winner.id);
  if (IsRivalId(winner.id)) return;

  // The goods go to the winner's own bay, wherever the node was, and wait there for
  // GetCollectRewards.
  BayState& home = BayOf(winner.id);
  home.Gains.push_back(New<CollectedResource>(node.getConfig()->PropsId, node.getConfig()->Count));
  ++home.Fatigue;
  CountProgress(winner, TaskTypeEnum::CollectResTimes);
  if (winner.id != node.OwnerId) CountProgress(winner, TaskTypeEnum::CollectOtherResTimes);
}

// Searches all bays, since a player's sailors may also be at work in those of others.
List<Ptr<CollectionData>> Harbour::NodesWorkedBy(const std::string& playerId) {
  List<Ptr<CollectionData>> nodes = kEmpty;
  for (auto& [id, bay] : bays)
    for (auto& slot : bay->Slots)
      if (BayRules::IsEngaged(*slot->Node, playerId)) nodes.push_back(slot->Node);
  return nodes;
}

int32_t Harbour::CountWorkingSailors(const std::string& playerId) {
  int32_t count = 0;
  for (auto& node : NodesWorkedBy(playerId))
    count += node->OwnerId == playerId ? node->LeftStaffCount : node->RightStaffCount;
  return count;
}

Ptr<ResCollectionData> Harbour::DescribeForVisitor(Player& owner) {
  // Has to precede the listing, as a rival's overdue slots are not refilled by the constructor.
  if (IsRivalId(owner.id)) RestockRivalBay(owner);
  auto record = New<ResCollectionData>(owner.id, owner.data.Name);
  FillFace(*record, owner);
  for (auto& slot : BayOf(owner.id).Slots) record->Collections[slot->Node->Index] = slot->Node;
  return record;
}

// Extends the visitor's view by what concerns the owner alone. BayRules also judges from this
// record whether sailors can be sent or hired.
Ptr<ResCollectionData> Harbour::DescribeOwn(Player& owner) {
  auto record = DescribeForVisitor(owner);
  BayState& bay = BayOf(owner.id);
  record->Speed = record->CollectSpeed = SpeedOf(owner.id);
  record->CollectFatigue = bay.Fatigue;
  record->FatigueConfig = kFatigueThresholds;
  record->CollectedResources = bay.Gains;
  record->CollectingResource = NodesWorkedBy(owner.id);
  record->Log = bay.Log;
  record->TotalStaffCount = SailorsOf(owner);
  record->WorkingStaffCount = CountWorkingSailors(owner.id);
  record->MaxStaffCount = Crew::kMost;
  // The first sailor beyond Crew::kFirst costs 5, the second 10, the third 15.
  record->StaffBuyCost =
      New<StaffBuyCost>(Props::SeaFrog, (SailorsOf(owner) - Crew::kFirst + 1) * kFrogsPerSailor);
  return record;
}

}  // namespace Sandbox
