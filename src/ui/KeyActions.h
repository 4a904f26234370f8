#pragma once

// What keys do on any screen.
namespace KeyActions {

// Back and Escape: closes the list of a drop-down, ends the line of a dialogue, or presses the
// button that closes the topmost screen, if it has one. Returns false when there is none of them.
bool GoBack();
// Enter and Space: closes the list of a drop-down, ends the line of a dialogue, taps where a
// tutorial points, taps the largest gold button that can be reached or, without any, closes what a
// tap anywhere closes. It passes over what has a price in gems or star diamonds.
void PressMainButton();
// Tab: brings the first text field that can be reached into focus.
void FocusFirstField();

}  // namespace KeyActions
