#pragma once

#include <string>

// Marks a text up with a colour of six hex digits, as tables hold them.
inline std::string Colored(const std::string& color, const std::string& text) {
  return "<color=#" + color + ">" + text + "</color>";
}
