#include <utility>

#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/packs/Packs.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Unlocks.h"

// Star diamonds are never sold. These gifts are where they come from.
namespace Sandbox {
namespace {

constexpr int64_t kWelcomeGift = 200, kDailyGift = 30, kRatingGift = 60;
constexpr int64_t kVeteransStarDiamonds = 30'000;

struct RatingGift {
  bool IsGiven = false;
  FIELDS(IsGiven)
};

Unlocked welcomeToShop(Feature::Shop, [](Player& player) {
  SendMail(player, {"The shop is open",
                    "These fell into our yard last night. Bring them to the shop and trade them "
                    "for gems. We will send you more on every day that you play.",
                    {{Props::StarDiamonds, kWelcomeGift}}});
});

NewDay mailStarDiamonds([](Player& player) {
  if (!IsShopOpen(player)) return;
  SendMail(player, {"Today's star diamonds",
                    "The night sky has been generous again. Here is your share.",
                    {{Props::StarDiamonds, kDailyGift}}});
});

Command rating("Rating", [](Player& player) -> int32_t {
  if (std::exchange(player.Own<RatingGift>("RatingGift").IsGiven, true)) return 0;
  GrantAndShow(player, {{Props::StarDiamonds, kRatingGift}});
  return kRatingGift;
});

Veteran saveUpStarDiamonds([](Player& player) {
  player.data.GameData->Asserts[Props::StarDiamonds] = kVeteransStarDiamonds;
});

}  // namespace
}  // namespace Sandbox
