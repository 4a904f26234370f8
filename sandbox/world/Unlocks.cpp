#include "sandbox/world/Unlocks.h"

#include <map>

namespace Sandbox {
namespace {

// Made at first use: hooks register before main, in no particular order.
std::multimap<int32_t, std::function<void(Player&)>>& UnlockHooks() {
  static std::multimap<int32_t, std::function<void(Player&)>> hooks;
  return hooks;
}

}  // namespace

Unlocked::Unlocked(int32_t unlockId, std::function<void(Player&)> run) {
  UnlockHooks().emplace(unlockId, std::move(run));
}

void Unlocked::RunAll(Player& player, int32_t unlockId) {
  auto [first, end] = UnlockHooks().equal_range(unlockId);
  for (auto hook = first; hook != end; ++hook) hook->second(player);
}

}  // namespace Sandbox
