#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

class Node;
class UIContext;

// What a screen suggests to somebody who looks at it.
namespace Cues {

struct LitDot {
  Node *dot, *control;
};

std::vector<LitDot> FindLitDots(const Node& root);
bool IsGoldButton(const Node& control);
bool IsPlainButton(const Node& control);
// A gold button, one that says "Free" or the like, or a chest that shines.
bool IsInviting(const Node& control);
// A few screens ask for a choice that only a person would see, such as a fairy for a show.
std::vector<Node*> FindChoices(const UIContext& screen);
// A player's face, behind which there is nothing to do.
bool IsFace(const Node& control);
bool IsChosenTab(const Node& control);
bool IsOtherTab(const Node& control);
bool IsWayOut(const Node& control);
// A screen whose buttons all lead to other screens.
bool IsMenu(std::string_view screenClass);
bool IsFightIn(const UIContext& screen);
bool IsFightShown();

// The middle of a control, or for a backdrop a corner that its dialog leaves free. Returns none
// when the control can't be tapped now.
std::optional<Vec2> FindPointToTap(const Node& control);

}  // namespace Cues
