#pragma once

#include <string>

#include "engine/base/Shared.h"

struct GamePlayerData;

// Builds the scenes after the login, and decides which one comes next.
namespace Scenes {

// Makes what every scene needs: a camera, and empty layers for screens.
void Prepare();

// Takes a player who has logged in to the main scene, or first to character creation.
void EnterGame(const Ptr<GamePlayerData>& player);

}  // namespace Scenes
