#pragma once

class Node;

namespace Hud {

// Connects the buttons of the main screen that do more than open a screen.
void ConnectEntries(Node& mainScreen);

}  // namespace Hud
