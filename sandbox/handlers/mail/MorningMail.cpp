#include "foundation/config/Props.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Mail.h"

namespace Sandbox {
namespace {

// What a quarter of an hour of play brings, for each level of the player.
constexpr int64_t kGoldOfALevel = 6'000, kHoneyOfALevel = 5;

NewDay sendMorningMail([](Player& player) {
  int64_t level = player.data.GameData->Level;
  if (level == 1) return;  // the character has just been made
  SendMail(player, {.title = "Yesterday's earnings",
                    .content = "The forge never went out while you were away. "
                               "This is what it earned yesterday.",
                    .items = {{Props::Gold, kGoldOfALevel * level},
                              {Props::DragonHoney, kHoneyOfALevel * level}}});
});

}  // namespace
}  // namespace Sandbox
