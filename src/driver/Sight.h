#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

class Node;

// What somebody in front of the screen makes of a node.
struct Sight {
  Rect area;                     // the part that can be seen, in screen units
  const char* hidden = nullptr;  // why nothing of it can

  explicit Sight(const Node& node);
};

// Every node that goes by this name, or whose path ends like this one, inactive ones too.
std::vector<Node*> FindNodes(std::string_view path);
std::string PathOf(const Node& node);
// All text on a node and below it that is active, without markup.
std::string TextOn(const Node& node);
// The scene, a line for each node: path, components, text, rectangle on the screen.
std::string DescribeScene();
