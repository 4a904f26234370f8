#pragma once

class Node;

// Scrolls the list in which the node stands until the node is as near to the middle as it gets.
void ScrollIntoView(const Node& node);
// Whether the middle of the node lies outside the window of the list in which it stands.
bool IsScrolledAway(const Node& node);
