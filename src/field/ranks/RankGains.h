#pragma once

#include <cstdint>
#include <functional>
#include <string>

class Node;
struct UpgradeTask;

namespace Ranks {

// Fills the names and attributes of both ranks into the RankGains view below `root`.
void ShowGains(Node* root, const UpgradeTask& rank,
               const std::function<std::string(int64_t)>& formatNumber);

}  // namespace Ranks
