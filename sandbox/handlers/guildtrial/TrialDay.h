#pragma once

#include <string>

#include "foundation/config/Guild.h"
#include "records/guild/Guild.h"
#include "records/guild/GuildTrial.h"
#include "sandbox/world/Items.h"

// A guild's trial begins anew each midnight with the first boss. It is fought until ten in the
// evening, and its rewards can be claimed until the day ends.
namespace Sandbox {

class Server;

constexpr int32_t kTrialFightsADay = 2, kMostInspirations = 5;
constexpr float kBonusOfInspiration = 0.05f;  // to the attack

// What a member has done and claimed.
struct TrialShare {
  int64_t Damage = 0, InspireTime = 0;
  int32_t Fights = 0, ClaimedKills = 0, ClaimedTargets = 0;
  FIELDS(Damage, InspireTime, Fights, ClaimedKills, ClaimedTargets)

  int32_t ReachedTargets() const;
  Items TargetRewardsDue() const;
};

struct TrialDay {
  int64_t Day = 0, PlayedUntil = 0;
  int32_t Kills = 0;
  int64_t Wounds = 0;
  int32_t Layers = 0;
  int64_t InspiredUntil = 0;
  Map<std::string, TrialShare> Shares = kEmpty;  // by role id
  List<Ptr<UnionLogs>> Log = kEmpty;
  FIELDS(Day, PlayedUntil, Kills, Wounds, Layers, InspiredUntil, Shares, Log)

  // Who joins a guild sits out the trial of that day.
  bool IsOpenTo(const UnionMembersData& member) const;
  int64_t FightsEnd() const;
  bool IsCleared() const;
  // Once all have fallen it is the last one, without health.
  const UnionChallengeLevelConfig& Boss() const;
  int64_t Health() const { return IsCleared() ? 0 : Boss().Hp - Wounds; }
  int32_t LayersAt(int64_t time) const { return time < InspiredUntil ? Layers : 0; }
  Items KillRewardsDue(const TrialShare& share) const;

  // Adds a layer, and lets all layers last their full time again.
  void Inspire(UnionData& guild, const UnionMembersData& member, int64_t time);
  // The damage is no more than the boss's health. Returns the boxes that it has knocked loose.
  int32_t Wound(UnionData& guild, const UnionMembersData& member, int64_t damage, int64_t time);
};

// Today's trial, with what the rivals have done up to now. Whoever left rewards of an earlier one
// unclaimed first gets them by mail.
TrialDay& TrialOf(Server& server, UnionData& guild);

}  // namespace Sandbox
