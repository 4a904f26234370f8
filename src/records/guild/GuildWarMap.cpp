/*
 * Works out what the war map shows from the server's records. March times and progress are
 * replayed from the start, the duration and the list of accelerations, without stored state. A
 * tile's attackers are put together from those waiting and those fighting, and both the count and
 * the access by index use that one list, so they agree. The rest tests the event's time span and
 * converts a guild card for the guild screens.
 */
#include "records/guild/GuildWarMap.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "records/guild/Guild.h"

namespace DezariDozeror::DTO {
namespace {

std::vector<Ptr<TilePlayerStatus>> ListAttackers(const TileStatus& tile) {
  std::vector<Ptr<TilePlayerStatus>> all(tile.Attackers.begin(), tile.Attackers.end());
  for (auto& fight : tile.FightingPlayers)
    if (fight->Attacker) all.push_back(fight->Attacker);
  // A second pass, so that these opponents come after all the fights' attackers; indexes passed to
  // GetAttackerInfo depend on this order.
  for (auto& fight : tile.FightingPlayers)
    if (fight->Defender && fight->Defender->UnionId != tile.UnionId) all.push_back(fight->Defender);
  return all;
}

// Two missing players count as the same, and a missing one never equals a present one.
bool IsSamePlayer(const Ptr<TilePlayerStatus>& a, const Ptr<TilePlayerStatus>& b) {
  return a && b ? a->RoleId == b->RoleId : a == b;
}

}  // namespace

int32_t PlayerStatus::RemainingTime() const { return RemainingTime(Time::UnixSeconds()); }

int32_t PlayerStatus::RemainingTime(int64_t now) const {
  int64_t duration = Duration, start = Timestamp;
  for (int64_t acceleration : AccelerateTimestamp) {
    // The time left at each acceleration is halved and counted from there, so the list must be in
    // time order. With a start of 0, a duration of 100 and an acceleration at 40, 30 seconds
    // remain from 40 on; at 50 the result is 20.
    duration = (duration - (acceleration - start)) / 2;
    start = acceleration;
  }
  // The inner limit keeps a clock that lags behind the start from showing more than the full
  // duration; the outer one gives 0 after arrival.
  return int32_t(std::max<int64_t>(std::min(start + duration - now, duration), 0));
}

float PlayerStatus::Progress(double now) const {
  double done = 0, duration = Duration, start = double(Timestamp);
  for (int64_t acceleration : AccelerateTimestamp) {
    // The march was over before this acceleration; returning here also avoids a division by zero.
    if (duration <= 0) return 1;
    double elapsed = double(acceleration) - start;
    // Each leg covers its share of the way still open. In the example of 100 seconds accelerated
    // at 40, done is 0.4 there, and at 55 it is 0.4 + 0.6 * 15 / 30 = 0.7.
    done += (1 - done) * elapsed / duration;
    duration = (duration - elapsed) / 2;
    start = double(acceleration);
  }
  if (duration <= 0) return 1;
  return float(std::clamp(done + (1 - done) * (now - start) / duration, 0.0, 1.0));
}

int32_t TileStatus::NumberOfDefenders() const {
  // A fight's Defender may come from another attacking guild; such a player is left out here and
  // listed among the attackers.
  auto fighting = std::count_if(FightingPlayers.begin(), FightingPlayers.end(), [&](auto& fight) {
    return fight->Defender && (fight->Defender->UnionId == UnionId || fight->Defender->IsNpc());
  });
  return int32_t(Defenders.size() + NPCs.size()) + int32_t(fighting);
}

int32_t TileStatus::NumberOfAttackers() const { return int32_t(ListAttackers(*this).size()); }

Ptr<TilePlayerStatus> TileStatus::GetAttackerInfo(int32_t index) const {
  auto all = ListAttackers(*this);
  return index >= 0 && size_t(index) < all.size() ? all[index] : nullptr;
}

bool TileFighting::operator==(const TileFighting& other) const {
  return IsSamePlayer(Attacker, other.Attacker) && IsSamePlayer(Defender, other.Defender);
}

// Without both ranges the answer is false. The start itself counts and the end does not, whereas
// RangeTimestamp::IsInRange excludes both.
bool ScheduleDetails::IsInEvent(int64_t time) const {
  return RegisterTime && DistributeTime && RegisterTime->StartTimestamp <= time &&
         time < DistributeTime->EndTimestamp;
}

// Builds a new record. What isn't set here keeps its default, so SelfJob is 0, the same as
// GuildJob::Member.
Ptr<UnionData> DKUnionInfo::ToUnionData() const {
  auto guild = New<UnionData>();
  guild->Id = UnionId;
  guild->Name = Name;
  guild->Logo = Logo;
  guild->Slogan = Slogan;
  guild->Level = Level;
  guild->BattleValue = BattleValue;
  guild->MaxMemberCount = MaxMemberCount;
  guild->Members = kEmpty;
  for (auto& member : Members) {
    // Designated initializers must follow the order of declaration in UnionMembersData, so
    // reordering its members breaks this.
    guild->Members.push_back(New<UnionMembersData>(UnionMembersData{
        .RoleId = member->RoleId,
        .Job = member->Job,
        .Donate = member->Donate,
        .JoinTime = member->JoinTime,
        .RoleName = member->RoleName,
        .BattleValue = member->BattleValue,
        .LastOnlineTime = member->LastOnlineTime,
        .TodayDonate = member->TodayDonate,
        .RoleType = member->RoleType,
        .Stage = member->Stage,
        .Avatar = member->Avatar,
    }));
  }
  return guild;
}

}  // namespace DezariDozeror::DTO
