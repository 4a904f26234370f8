#pragma once

#include <functional>
#include <string>
#include <vector>

#include "records/guild/Guild.h"
#include "sandbox/world/Items.h"

// What the guild boss and the guild trial share.
namespace Sandbox {

class Player;
class Server;

constexpr int32_t kGuildFightRounds = 10;
constexpr int32_t kPointsOfGuildFight = 10;  // that the fighter contributes to the guild

List<Ptr<UnionRewards>> AsGuildRewards(const Items& items);

// A moment at which a rival in a guild does something.
struct RivalTurn {
  int64_t time;
  Ptr<UnionMembersData> member;
  int64_t damage;  // that a fight of theirs would deal
};

// The turns after `from` and up to `until`, the earliest first. Each rival has so many between
// morning and evening, at times that depend on nothing but the rival, the day and the deed.
std::vector<RivalTurn> RivalTurns(Server& server, const UnionData& guild, const std::string& deed,
                                  int32_t turnsADay, int64_t from, int64_t until);

// Runs for a player soon after each login, and then every minute until the player goes offline.
struct WhileOnline {
  explicit WhileOnline(std::function<void(Player&)> run);
};

}  // namespace Sandbox
