#pragma once

#include <vector>

#include "engine/base/Cell.h"

namespace Sandbox::GuildWar {

constexpr int32_t kNone = -1;  // in place of an index

// The fixed map as the battles need it. A site is a building, known by its index.
struct Board {
  struct Site {
    Cell top;
    int32_t type;
    int32_t guards, guardEnergy, score, scalesPerMinute;
    std::vector<int32_t> borders;
    std::vector<int32_t> marchSeconds;  // to each site
  };

  std::vector<Site> sites;
  std::vector<int32_t> bases;  // in the order of a group's guilds

  static const Board& Get();
  int32_t SiteAt(Cell cell) const;  // kNone on a path
};

}  // namespace Sandbox::GuildWar
