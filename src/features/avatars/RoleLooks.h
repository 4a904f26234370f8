#pragma once

#include <string>

#include "engine/base/Shared.h"

constexpr int32_t kFirstRoleType = 10001;

// Tables list what differs between the classes of heroes in the order of the classes.
inline size_t RoleIndex(int32_t roleType) {
  return roleType > kFirstRoleType ? size_t(roleType - kFirstRoleType) : 0;
}

// The entry of a class; empty when the list ends before it.
inline std::string ForRole(const List<std::string>& looks, int32_t roleType) {
  size_t index = RoleIndex(roleType);
  return index < looks.size() ? looks[index] : "";
}
