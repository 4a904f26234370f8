#pragma once

namespace Sandbox {

class Player;

// Spends the day's one fight with the special boss. Refuses outside its hours.
void SpendSpecialBossTry(Player& player);

}  // namespace Sandbox
