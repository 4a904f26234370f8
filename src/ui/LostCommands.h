#pragma once

class UIContext;

// A command whose reply is lost may have been carried out. Then what its screen was about is gone
// by the player's own doing, which needs no word.
namespace LostCommands {

// Call this while the cause of the command is acting.
void Note();
bool HaveComeFrom(const UIContext* screen);

}  // namespace LostCommands
