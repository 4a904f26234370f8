/*
 * Holds what static objects register, one registry per type of handler and one list per type of
 * hook, and runs the hooks in the order that a player's state needs. An arrival runs its hooks,
 * then the day's if a new day has begun, then updates the power, so the state sent afterwards
 * contains all of it. The new day may in turn start the arrivals again.
 */
#include "sandbox/Handler.h"

#include <unordered_map>

#include "records/Player.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/SeededChance.h"

namespace Sandbox {
namespace {

// Made at first use: handlers register before main, in no particular order.
template <class Run>
auto& Registry() {
  static std::unordered_map<std::string, Run> registry;
  return registry;
}

template <class Run>
void Register(const std::string& name, Run run) {
  // emplace leaves an entry that is already there untouched, so a second handler never replaces
  // the first. Thrown while static objects are made, the error ends the program at its start.
  if (!Registry<Run>().emplace(name, std::move(run)).second) {
    throw std::logic_error("two handlers for " + name);
  }
}

template <class Run>
const Run* FindHandler(const std::string& name) {
  auto found = Registry<Run>().find(name);
  // Rehashing moves no elements of an unordered_map, so the pointer stays valid when more handlers
  // register.
  return found == Registry<Run>().end() ? nullptr : &found->second;
}

template <class Kind>
std::vector<std::function<void(Player&)>>& Hooks() {
  static std::vector<std::function<void(Player&)>> all;
  return all;
}

// What a hook draws changes nothing for the others, nor for what comes later.
template <class Kind>
void RunHooks(Player& player, const std::string& luck) {
  SeededChance all(luck);
  for (auto& run : Hooks<Kind>()) {
    SeededChance own(luck);
    run(player);
  }
}

struct LastVisit {
  int64_t Day = 0, DayBefore = 0;
  FIELDS(Day, DayBefore)
};

}  // namespace

void Command::Add(const std::string& name, Run run) { Register(name, std::move(run)); }
const Command::Run* Command::Find(const std::string& name) { return FindHandler<Run>(name); }

void Service::Add(const std::string& path, Run run) { Register(path, std::move(run)); }
const Service::Run* Service::Find(const std::string& path) { return FindHandler<Run>(path); }

Arrival::Arrival(std::function<void(Player&)> run) { Hooks<Arrival>().push_back(std::move(run)); }
void Arrival::RunAll(Player& player) {
  auto line = std::exchange(player.line, nullptr);  // no pushes: the whole state follows
  RunHooks<Arrival>(player, std::to_string(Random::Next()));
  NewDay::RunIfDue(player);
  if (player.data.IsRoleInit) UpdatePower(player);
  player.line = line;
}

NewDay::NewDay(std::function<void(Player&)> run) { Hooks<NewDay>().push_back(std::move(run)); }
void NewDay::RunIfDue(Player& player) {
  // Returns without recording the day, so the hooks still get their turn on the day that the
  // character is made.
  if (!player.data.IsRoleInit) return;
  auto& [lastDay, dayBefore] = player.Own<LastVisit>("LastVisit");
  int64_t today = DayNumber();
  // Suppose day 10 is followed by a wrong date, day 20. Back on day 10, 10 <= 20 holds, but if day
  // 20 counts as lying ahead, the run goes on. dayBefore is 10 then, so isBack is true.
  if (today <= lastDay && !LiesAhead(lastDay)) return;
  FollowOpening(player.server);
  bool isBack = today == dayBefore;
  // Recorded before anything runs, because Arrival::RunAll below calls this method again and must
  // find the day done.
  dayBefore = std::exchange(lastDay, today);
  if (!isBack) return RunHooks<NewDay>(player, std::to_string(Random::Next()));
  // The date was wrong meanwhile, and this day's gifts have been given.
  Arrival::RunAll(player);
  // Arrival::RunAll silenced the single pushes, so an online player gets the result here. Within a
  // login's arrivals the line is null and nothing is sent.
  player.PushAll();
}

int64_t NewDay::LastRun(Player& player) { return player.Own<LastVisit>("LastVisit").Day; }

StateRefresh::StateRefresh(std::function<void(Player&)> run) {
  Hooks<StateRefresh>().push_back(std::move(run));
}
void StateRefresh::RunAll(Player& player) {
  for (auto& run : Hooks<StateRefresh>()) run(player);
}

Veteran::Veteran(std::function<void(Player&)> run) { Hooks<Veteran>().push_back(std::move(run)); }
// The id as the seed gives the same account the same draws each time.
void Veteran::RunAll(Player& player) { RunHooks<Veteran>(player, player.id); }

}  // namespace Sandbox
