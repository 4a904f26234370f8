#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Node.h"

class UIContext;

// What a screen suggests to somebody who looks at it.
namespace Cues {

// A red dot and the control that it belongs to, which may be gone after the next frame.
struct LitDot {
  Ref<Node> dot;
  Node* control;
  std::string path;  // of the control
};

std::vector<LitDot> FindLitDots(const Node& root);
bool IsGoldButton(const Node& control);
bool IsPlainButton(const Node& control);
// A button that can't do anything now.
bool IsGreyButton(const Node& control);
// A gold button, one that says "Free" or the like, or a chest that shines.
bool IsInviting(const Node& control);
// Empty text fields, and on a few screens what only a person would see, such as a fairy for a show.
// Out of a chest it is the best, and so it is among the dragons.
std::vector<Node*> FindChoices(const UIContext& screen);
// A button that may lead on. A red one destroys something, behind a player's face there is nothing
// to do, one button hands the player's guild to somebody else, and a dragon is a choice.
bool IsDoor(const Node& control);
bool IsChosenTab(const Node& control);
bool IsOtherTab(const Node& control);
bool IsWayOut(const Node& control);
// A screen whose buttons all lead to other screens.
bool IsMenu(std::string_view screenClass);
// False for the settings, where one leaves the game.
bool IsPartOfPlay(const UIContext& screen);
// A fight, or the race for a treasure.
bool IsFightIn(const UIContext& screen);
bool IsFightShown();

// The middle of a control, or for a backdrop a corner that its dialog leaves free. Returns none
// when the control can't be tapped now.
std::optional<Vec2> FindPointToTap(const Node& control);

}  // namespace Cues
