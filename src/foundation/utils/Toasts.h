#pragma once

#include <string>

class Node;

namespace Utils {

// Shows a short message inside a node, for `duration` seconds or as long as it takes to read, or
// until the node is destroyed.
void ShowToastIn(Node* parent, const std::string& text, float duration);

}  // namespace Utils
