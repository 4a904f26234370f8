/*
 * Changes a player's name for one card, within a yearly allowance that is logged per calendar year
 * and turned into the player's remaining renames on arrival.
 */
#include "sandbox/handlers/backpack/Rename.h"

#include "engine/base/Calendar.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Words.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

constexpr int32_t kRenamesAYear = 12;  // the shop sells a card each month

struct RenameLog {
  int64_t Year = 0;
  int32_t Done = 0;
  FIELDS(Year, Done)
};

const PeriodRecord<RenameLog> renames("Renames", &RenameLog::Year,
                                      [] { return Period{.number = Calendar::Now().Year()}; });

Arrival countRenames([](Player& player) {
  // After three renames this year, 12 - 3 leaves 9.
  player.data.ModifyNameTimes = kRenamesAYear - renames.Of(player).Done;
});

}  // namespace

void Rename(Player& player, const std::string& name) {
  // All checks come before Pay, so a refused name costs no card.
  if (player.data.ModifyNameTimes < 1) throw Refusal("No name changes are left");
  if (!Utils::CheckCharacters(name) || Utf8::Length16(name) > Utils::kLongestName)
    throw Refusal("This name can't be used");
  for (Player* each : Everybody(player.server))
    if (each->data.Name == name) throw Refusal("This name is taken");
  Pay(player, {{Props::RenameCard, 1}});
  player.data.Name = name;
  // The remainder and the log move together, so the next arrival computes the same number again.
  --player.data.ModifyNameTimes;
  ++renames.Of(player).Done;
}

}  // namespace Sandbox
