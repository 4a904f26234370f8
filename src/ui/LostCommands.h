#pragma once

#include <functional>
#include <string>

class UIContext;

// A command whose reply is lost may have been carried out. Once the new state is there, the player
// sees what he has got since he sent it: items, dragons and inscriptions. That may include what the
// automatic mode has found meanwhile, but nothing that he has been shown already. New equipment
// asks for itself.
namespace LostCommands {

// These follow each command that the player waits for. See net/Hooks.h.
void Begin(const std::string& command);
void FollowGains();
void End(const std::string& command);
void Lose(const std::string& command, const std::function<std::string()>& describe);
bool ListLateGains(const std::string& command);
// Call this when the session or the scene ends.
void Forget();

// Call this when a screen is going to show what has just come.
void NoteShownGains();
// The same, if the server has asked for that screen. It is as good as an answer.
void NoteServersScreen();

// What the screen was about may have gone by a command from there that was lost a moment ago. That
// is the player's own doing, and needs no word.
bool HaveComeFrom(const UIContext* screen);

}  // namespace LostCommands
