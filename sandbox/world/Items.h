#pragma once

#include <string_view>
#include <vector>

#include "records/Common.h"

namespace Sandbox {

class Player;

// Ids with counts: {{Props::Gold, 500}, {Props::Gems, 20}}.
using Items = std::vector<AssertUpdate>;

// From two parallel columns of a table.
Items ItemsOf(const List<int32_t>& ids, const List<int32_t>& counts);
// From texts such as "10002:50", as the global values hold prices.
Items ItemsOf(const List<std::string>& idsWithCounts);

// Adds items to a list, in which each item stands once.
void AddItems(Items& sum, const Items& more);

// Both change all counts with one push, and refuse a negative count. `Pay` takes nothing unless
// the player has enough of everything.
void Grant(Player& player, const Items& items);
void Pay(Player& player, const Items& items);
// For rewards that no screen shows by itself: the client also gets "AssertsGet".
void GrantAndShow(Player& player, const Items& items);

}  // namespace Sandbox
