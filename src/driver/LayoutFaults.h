#pragma once

#include <string>
#include <vector>

class Node;

// Returns a line for each visible text below `root` that is cut off, leaves its box or lies over
// another, for each control that lies outside the screen, for each button without an action, when
// both a back arrow and a close button lead out, for each "Claim" or "Free" that isn't gold or
// grey, and for each fade over a list that doesn't scroll. What can be scrolled into view is no
// fault.
std::vector<std::string> FindLayoutFaults(const Node& root);
