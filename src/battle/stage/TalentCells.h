#pragma once

#include <vector>

#include "battle/bodies/BattleTalent.h"

// The three talent cells of a side, outside a fight. On a stage they are a fighter's `talentItems`.
namespace TalentCells {

using Cells = std::vector<Ref<BattleTalent>>;

// Returns the cells "BattleTalent0" to "BattleTalent2" of a view without a stage.
Cells FindIn(Node* view);
void ShowOfPlayer(const Cells& cells);
void ShowOfMonster(const Cells& cells, const List<int32_t>& ids, const List<int32_t>& levels);

}  // namespace TalentCells
