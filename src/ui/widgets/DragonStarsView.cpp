/*
 * Turns a number of stars into a tier's sprite and the count of images to show in it. Both public
 * methods end in DrawStars, and differ in whether zero hides the row.
 */
#include "ui/widgets/DragonStarsView.h"

#include <algorithm>

#include "engine/scene/Node.h"
#include "engine/ui/Graphic.h"

COMPONENT_SOURCE(DragonStarsView)

void DragonStarsView::Stars(int32_t value) {
  node->SetActive(value > 0);
  DrawStars(value);
}

void DragonStarsView::SetZero() {
  node->SetActive(true);
  DrawStars(0);
}

void DragonStarsView::DrawStars(int32_t value) {
  constexpr int32_t kStarsInTier = 5, kLastTier = 12;
  // Subtracting one keeps a full tier in its own colour: 5 stars are five images of the first
  // tier, 6 are one image of the second. Beyond 60 the sprite stays that of tier 12.
  int32_t fullTiers = (std::max(value, 1) - 1) / kStarsInTier;
  std::string sprite = "genie_star_0" + std::to_string(std::min(fullTiers + 1, kLastTier));
  for (int i = 0; i < node->ChildCount(); ++i) {
    Node* star = node->Child(i);
    star->SetActive(i < value - fullTiers * kStarsInTier);
    star->Get<Image>()->SetSprite(sprite);
  }
}
