#pragma once

#include <functional>
#include <string>

#include "engine/scene/Routine.h"

// Checks what players write: first with the platform's profanity filter, then against the word
// list "BadWord". Without a filter both routines call back before `Start` returns.
//
//   Start(BadWords::CheckName(name, [this](bool isAllowed) { ... }));
namespace BadWords {

using OnMasked = std::function<void(const std::string& masked)>;

// A platform that has a filter sets both functions.
struct ProfanityFilter {
  std::function<bool()> isReady;
  std::function<void(const std::string& text, OnMasked onMasked)> mask;
};
inline ProfanityFilter Filter;

// Replaces each bad word, whatever its letter case, by as many stars as it has characters.
Routine Mask(std::string text, OnMasked onMasked);
// In a name, the words of the list are only found in their own letter case.
Routine CheckName(std::string name, std::function<void(bool isAllowed)> onChecked);

}  // namespace BadWords
