#pragma once

#include <functional>
#include <string>

#include "engine/base/Shared.h"

class UIContext;
struct AssertUpdate;

// A command whose reply is lost may have been carried out. The player then sees what it has
// brought: items, dragons and inscriptions. New equipment asks for itself.
namespace LostCommands {

// These follow each command from its sending to its answer, or to its loss. See net/Hooks.h.
void Begin(const std::string& command);
void FollowGains();
void End(const std::string& command);
void Lose(const std::string& command, bool isAwaited, const std::function<std::string()>& describe);
bool HasShownGains(const std::string& command);
// Call this when the session or the scene ends.
void Forget();

// Call this for gains that the server has asked to show.
void NoteShownGains(const List<Ptr<AssertUpdate>>& gains);
void NoteSale(int64_t gold);

// What the screen was about may have gone by a command from there that was lost a moment ago. That
// is the player's own doing, and needs no word.
bool HaveComeFrom(const UIContext* screen);

}  // namespace LostCommands
