#pragma once

#include <fmt/core.h>

#include <string>

namespace Sandbox {

// What the server says: an English text with {0}, {1} and so on for the values. It is kept like
// this and translated when it is sent, so that old mails follow when the player changes the
// language. The translations stand in the table Server, by the English text.
template <class... Values>
std::string Sentence(const char* text, const Values&... values) {
  return (text + ... + fmt::format("\x1F{}", values));
}

// Joins sentences that are translated by themselves.
inline std::string Join(const std::string& first, const std::string& second) {
  return first + '\x1E' + second;
}

// In the client's language. A text without a translation stays as it is.
std::string Localized(const std::string& phrases);

}  // namespace Sandbox
