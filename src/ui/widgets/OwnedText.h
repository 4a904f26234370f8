#pragma once

#include <cstdint>

class Text;

// Shows how many of an item the player has, and follows that count from then on.
void ShowOwned(Text* text, int32_t itemId);

// The same below a question whose answer costs some of them: "You have 24800".
void ShowYouHave(Text* text, int32_t itemId);
