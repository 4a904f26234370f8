#pragma once

#include <string>
#include <vector>

#include "engine/base/Shared.h"

struct GamePlayerData;
struct PrivilegeConfig;

// The cards, by their rows of RechargeConfig, and what they give.
namespace Cards {

constexpr int32_t kMonthly = 701;
constexpr int32_t kFirstLifelong = 711, kLastLifelong = 713;
constexpr int32_t kDragonWeekly = 721, kGenieWeekly = 722;

// The values of a row's `Privilege` that the rules read. The others only have a text.
enum Privilege : int32_t {
  kDailyReward = 1,
  kMorePursuits = 4,
  kMoreTickets = 5,
  kMoreSweeps = 6,
  kForgeMultiplier = 7,
};

std::string NameOf(int32_t card);
// In display order. Those that the table lacks are left out.
std::vector<Ptr<PrivilegeConfig>> PrivilegesOf(int32_t card);
List<std::string> DailyRewardOf(int32_t card);
// The second monthly card is sold nowhere, so it has no row of its own.
List<std::string> DailyRewardOfSecondMonthly();

// The lifelong card that the player holds, or else the first.
int32_t CurrentLifelong(const GamePlayerData& player);
// The sum of a privilege's values on the monthly and the lifelong card, as far as they are held.
int32_t HeldValueOf(const GamePlayerData& player, Privilege privilege);

}  // namespace Cards
