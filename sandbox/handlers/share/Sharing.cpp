#include "foundation/config/Props.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"

namespace Sandbox {
namespace {

constexpr int32_t kFirstShareId = 10001, kLastShareId = 10008;
constexpr int64_t kShareGems = 20;

struct Sharing {
  int64_t RewardedDay = -1;
  FIELDS(RewardedDay)
};

// Only the first share of a day is rewarded. "ShareTask" counts them for quests.
Command share("Sharing", [](Player& player, int32_t shareId) {
  if (shareId < kFirstShareId || shareId > kLastShareId) throw Refusal("This can't be shared");

  auto& sharing = player.Own<Sharing>("Sharing");
  if (sharing.RewardedDay == Today().number) return Items{};
  sharing.RewardedDay = Today().number;
  Items reward{{Props::Gems, kShareGems}};
  Grant(player, reward);
  return reward;
});

}  // namespace
}  // namespace Sandbox
