#pragma once

class Node;

// Scrolls the list in which the node stands until the node is as near to the middle as it gets.
void ScrollIntoView(const Node& node);
