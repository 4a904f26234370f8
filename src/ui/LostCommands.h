#pragma once

#include <cstdint>
#include <functional>
#include <string>

// A command whose reply is lost may have been carried out. Once the new state is there, the player
// sees what he has got since he sent it: items, dragons and inscriptions. That may include what the
// automatic mode has found meanwhile, but nothing that he has been shown already. New equipment
// asks for itself.
namespace LostCommands {

// Call this when a command is sent for which the player waits.
void Begin(const std::string& command);
// Call this when the player may have got something.
void FollowGains();
// Call this when the answer has been used. It has shown what the command has brought.
void End(const std::string& command);
// Call this when nobody knows any more whether the server carries the command out. If nothing has
// come, the player reads what `describe` returns.
void Lose(const std::string& command, const std::function<std::string()>& describe);
// Returns whether the player has seen a list in place of this answer, which comes late. Another one
// follows if the answer has brought more.
bool ReplacesLateAnswer(const std::string& command);
// Call this when the session or the scene ends.
void Forget();

// Call this when a push of the server brings up a screen that shows this item.
void NoteShown(int32_t item, int64_t count);

}  // namespace LostCommands
