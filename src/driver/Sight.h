#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

class Node;

// How much of a node the player can see.
struct Sight {
  Rect area;                     // the visible part, in screen units
  const char* hidden = nullptr;  // the reason, if nothing of it is visible

  explicit Sight(const Node& node);
};

// The node's bounding box in screen units, whether it is visible or not.
Rect ScreenRect(const Node& node);
// Whether a component of the node itself takes taps or drags.
bool HandlesTouches(const Node& node);
// Returns what a touch at this point would hit in place of the node, or nullptr.
const Node* FindCover(const Node& node, Vec2 point);
// Whether a touch in the middle of its visible part would reach the node.
bool CanBeTouched(const Node& node);
bool CoversScreen(const Node& node);
// Returns the control that a touch at this point would reach, or nullptr.
Node* ControlAt(Vec2 point);
// The active nodes below this one that take taps or drags.
std::vector<Node*> FindControls(const Node& root);
// Whether its name suggests that the control closes its screen.
bool LooksLikeWayOut(const Node& control);

// Returns every node with this name or whose path ends like this, inactive ones too. A target in
// quotes stands for the active labels that say exactly that, or else for those that contain it.
std::vector<Node*> FindNodes(std::string_view target);
Node* FindVisible(std::string_view target);
// `place` counts from 1 among the nodes that can be touched, in reading order. Both throw
// std::runtime_error with the reason when there is no such node.
Node* FindTouchable(std::string_view target, int place = 1);
Vec2 TouchPoint(std::string_view target, int place = 1);
// Both return an empty text when there is no obstacle.
std::string WhyHidden(std::string_view target);
std::string WhyUntouchable(std::string_view target);

std::string PathOf(const Node& node);
// All active text on a node and below it, without markup.
std::string TextOn(const Node& node);
std::string WithoutMarkup(std::string_view text);
// Reads a JSON string; any other word is returned as it is.
std::string Unquoted(std::string_view word);
// The scene, a line for each node: path, components, text, rectangle on the screen.
std::string DescribeScene();
