#pragma once

namespace Sandbox {

class Player;

// Spends the one fight of the special boss's latest visit, which may be over: once summoned, he
// stays on the battlefield until he falls.
void SpendSpecialBossTry(Player& player);

}  // namespace Sandbox
