#pragma once

class UIContext;

// A command whose reply is lost may have been carried out. Then what its screen was about is gone
// by the player's own doing, which needs no word. What goes later does.
namespace LostCommands {

// Call this while the cause of the command is acting.
void Note();
// Returns whether that was a moment ago.
bool HaveComeFrom(const UIContext* screen);

}  // namespace LostCommands
