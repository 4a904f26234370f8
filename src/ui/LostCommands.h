#pragma once

class UIContext;

// A command whose reply is lost may have been carried out. Then what its screen was about is gone
// by the player's own doing, which needs no word. What goes later does.
namespace LostCommands {

// Call this while the cause of the command is acting.
void Note();
// Returns whether that was a moment ago.
bool HaveComeFrom(const UIContext* screen);

// The server itself shows what most claims bring, with a push that may be lost with the reply. So
// the player's counts from before the loss are compared with the new state.
void RememberCounts();   // call this when the connection is lost
void NoteShownGains();   // call this for such a push
void ShowMissedGains();  // call this while the cause of the command is acting

}  // namespace LostCommands
