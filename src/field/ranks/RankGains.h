#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "field/ranks/Ranks.h"

class Image;
class Node;

namespace Ranks {

void ShowInsignia(Image* image, const Ptr<LevelTaskConfig>& rank);

// Fills the names and attributes of both ranks into the RankGains view below `root`.
void ShowGains(Node* root, const UpgradeTask& rank,
               const std::function<std::string(int64_t)>& formatNumber);

}  // namespace Ranks
