#pragma once

#include <string>

#include "engine/base/Shared.h"

struct GamePlayerData;

// The scenes, and the way from one to the next.
namespace Scenes {

// What every scene begins with: a camera, and empty layers for screens.
void Prepare();

// Where a player goes who has come to the game server: to the field, or first to a character.
void Enter(const Ptr<GamePlayerData>& player);

}  // namespace Scenes
