#pragma once

#include <string>
#include <vector>

#include "engine/render/DrawList.h"

class Node;

namespace Utils {

// Shows a short message inside a node, for `duration` seconds or as long as it takes to read, or
// until the node is destroyed. "<sprite=0>" in the text shows the first of the pictures.
void ShowToastIn(Node* parent, const std::string& text, float duration,
                 std::vector<SpriteRef> pictures = {});

}  // namespace Utils
