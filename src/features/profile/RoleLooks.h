#pragma once

#include <string>

#include "engine/base/Shared.h"

// Stage 3 of the ranks is row 20003 of LevelTaskConfig, and its outfit is appearance 3.
constexpr int32_t kStageZero = 20000;

// Tables list what differs between the classes of heroes in the order of the classes.
inline size_t RoleIndex(int32_t roleType) {
  return roleType > 10000 ? size_t(roleType - 10001) : 0;
}

// The entry of a class; empty when the list ends before it.
inline std::string ForRole(const List<std::string>& looks, int32_t roleType) {
  size_t index = RoleIndex(roleType);
  return index < looks.size() ? looks[index] : "";
}
