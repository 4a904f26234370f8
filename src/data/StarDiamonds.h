#pragma once

// Whether the player has chosen to spend star diamonds without being asked. The server isn't told,
// so the choice ends when it next sends the player's state.
bool IsUsedStarDefault();
void SetUsedStarDefault(bool value);
