/*
 * Switches between four children of the node, three medals and then a number, so that at most one
 * is active. The children must stand in that order.
 */
#include "features/rankings/RankBadge.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/scene/Node.h"
#include "engine/ui/Text.h"

COMPONENT_SOURCE(RankBadgeUI)

namespace {

constexpr int32_t kPlacesWithMedal = 3;
constexpr int32_t kNumberBadge = 3;  // the child after the medals

}  // namespace

void RankBadgeUI::Show(int32_t place) {
  if (place > kPlacesWithMedal) return ShowNumber(std::to_string(place));
  // Place 2 turns on child 1. Zero and below become -1, which matches no child and hides all four.
  ShowOnly(std::max(place, 0) - 1);
}

void RankBadgeUI::ShowRange(int32_t first, int32_t last) {
  if (first != last)
    return ShowNumber(last ? Format("{0}-{1}", first, last) : Format("{0}+", first));
  if (first < 1) return ShowNumber(std::to_string(first));
  Show(first);
}

void RankBadgeUI::ShowOnly(int32_t child) {
  for (int32_t index = 0; index <= kNumberBadge; ++index)
    node->Child(index)->SetActive(index == child);
}

void RankBadgeUI::ShowNumber(const std::string& text) {
  ShowOnly(kNumberBadge);
  node->Child(kNumberBadge)->Get<Text>()->SetText(text);
}
