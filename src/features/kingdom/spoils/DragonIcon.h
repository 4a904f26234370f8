#pragma once

#include "data/TileUtil.h"
#include "engine/scene/Node.h"
#include "engine/ui/Graphic.h"

namespace GuildWar {

// Shows the dragon that guards a building, and nothing at a cell that has none.
inline void ShowDragonIcon(Image* image, Cell building) {
  std::string name = TileUtil::GetDragonName(building, false);
  image->node->SetActive(!name.empty());
  if (!name.empty()) image->SetSprite(name + " Icon");
}

}  // namespace GuildWar
