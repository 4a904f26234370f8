#pragma once

#include <cstddef>
#include <string>

namespace GuildWar {

// An area without a text is shown as the server names it.
std::string AreaName(const std::string& area);
// The index is the group's place among TileUtil::Groups().
std::string GroupName(size_t index);

}  // namespace GuildWar
