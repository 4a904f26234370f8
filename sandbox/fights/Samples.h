#pragma once

#include <string_view>

#include "records/Battle.h"

namespace Sandbox {

// A fight between made-up fighters, with the right side's look and rewards, for scripts, the
// gallery and tests. Between them they hold every kind of action. Throws for another name.
//   won      against a player                    lost     against a monster
//   rounds   the rounds run out                  damage   the right side only counts damage
//   chain    three monsters, of which two or more fall
Ptr<BattleData> SampleFight(std::string_view name);

}  // namespace Sandbox
