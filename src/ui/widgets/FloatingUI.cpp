/*
 * Moves a node up and down around its anchor in an endless loop. StartMove tweens to one side, and
 * on completion waits 0.1 to 0.5 seconds before it calls itself for the other. StartFloating
 * cancels the running move and wait first, so that two loops never compete for the node.
 */
#include "ui/widgets/FloatingUI.h"

#include "engine/base/Random.h"
#include "engine/scene/Node.h"
#include "foundation/utils/Delays.h"

COMPONENT_SOURCE(FloatingUI)
COMPONENT_SOURCE(SpriteLockButton)

void FloatingUI::StartFloating() {
  isStopFloating = false;
  ReturnToAnchor();
  StartMove();
}

void FloatingUI::ReturnToAnchor() {
  moveTween.Stop();
  nextMove.Stop();
  if (placeHold) node->SetPosition(placeHold->Position());
}

void FloatingUI::StartMove() {
  if (isStopFloating || !placeHold) return ReturnToAnchor();
  // The sign flips on each move: from 0.05, the first goes below the anchor and the next above it.
  yFloatRange = -yFloatRange;
  Vec3 anchor = placeHold->Position();
  moveTween = Tween::Position(node, {anchor.x, anchor.y + yFloatRange, 0}, floatSpeed);
  moveTween.OnComplete([this] {
    if (isStopFloating || !Active()) return ReturnToAnchor();
    nextMove = Utils::DelayInvoke(this, Random::Range(0.1f, 0.5f), [this] { StartMove(); });
  });
}
