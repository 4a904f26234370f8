/*
 * Puts the hero on a magic circle by matching the floor sprite and the body's idle animation to
 * one index.
 */
#include "features/hero/HeroOnCircle.h"

#include <fmt/format.h>

#include "battle/bodies/BattleEntityUIBinder.h"
#include "data/DataManager.h"
#include "engine/ui/Canvas.h"
#include "records/Player.h"
#include "records/growth/MagicCircle.h"

COMPONENT_SOURCE(HeroPreview)

namespace {

constexpr int32_t kLastCircleIndex = 6;

}  // namespace

BattleEntityUIBinder* HeroPreview::Binder() const {
  return node->GetInChildren<BattleEntityUIBinder>();
}

void HeroPreview::ShowCircle(int32_t index) {
  // Anything outside 0 to 6, such as -1 or 7, falls back to no circle, so no sprite name is built
  // for it.
  if (index < 0 || index > kLastCircleIndex) index = 0;
  floor->SetSprite(fmt::format("circle_floor_{}", index));
  BattleEntityUIBinder* binder = Binder();
  binder->healthBar->node->SetActive(false);
  binder->PlayCircleIdle(index);
  // With an order of its own the shield would shine through panels and pop-ups.
  if (auto* order = binder->battleBody->GetInChildren<SortingGroup>()) order->node->Remove(order);
}

void HeroPreview::ShowWornCircle() {
  auto& circle = Player().MagicCircle;
  // Id 10003 becomes index 3; a player who wears none gets 0.
  ShowCircle(circle ? circle->BattleCircleId - MagicCircle::kIdOfIndexZero : 0);
}
