/*
 * Reads a whole file byte for byte, into a string sized by the position at its end.
 */
#pragma once

#include <filesystem>
#include <fstream>
#include <string>

// Empty when there is none.
inline std::string ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) return {};
  std::string text(file.tellg(), 0);
  file.seekg(0).read(text.data(), text.size());
  return text;
}
