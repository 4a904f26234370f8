#include <algorithm>
#include <map>

#include "engine/base/Language.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Props.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Items.h"

namespace Sandbox {
namespace {

// The client reads the message of a refusal as the number of its reason.
constexpr const char* kAlreadyRedeemed = "1";
constexpr const char* kNoSuchCode = "2";

const std::map<std::string, Items> kGifts = {
    {"MORNING", {{Props::Gems, 200}, {Props::Stamina, 100}, {Props::Hourglass, 5}}},
    {"HATCHLING", {{Props::DragonLure, 20}, {Props::DragonHoney, 50}, {Props::Feather, 10}}},
};

struct RedeemedCodes {
  List<std::string> Codes = kEmpty;
  FIELDS(Codes)
};

Command redeem("Getgif", [](Player& player, std::string typed) {
  auto gift = kGifts.find(Language::Upper(Utf8::Trim(typed)));
  if (gift == kGifts.end()) throw Refusal(kNoSuchCode);
  auto& redeemed = player.Own<RedeemedCodes>("GiftCodes").Codes;
  if (std::ranges::count(redeemed, gift->first)) throw Refusal(kAlreadyRedeemed);
  redeemed.push_back(gift->first);
  GrantAndShow(player, gift->second);
  return gift->second;
});

}  // namespace
}  // namespace Sandbox
