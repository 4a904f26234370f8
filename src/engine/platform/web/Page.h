#pragma once

#include <functional>

#include "engine/base/Math.h"

// What the web build's main function and the browser's events need of each other.
namespace Page {

// Reads the kept saves into the folder, and then calls `opened` with whether no other tab plays.
void OpenSaves(const char* folder, void (*opened)(bool isAlone));
// Keeps what has changed in the folder since, without waiting for it.
void KeepSaves();

// Runs each frame when it is due, and keeps the saves every few seconds and when the page is
// hidden. Some things a browser allows only while it reports a touch, such as opening the keyboard,
// so each touch that ends gets a frame of its own before its event has ended.
void RunFrames(std::function<void()> frame);
void RunFrameNow();

// Listens to what the player does.
void Listen();
// Gives the canvas the page's size. This empties it, so only a frame that then draws it anew may
// call.
void FitCanvas();
Vec2 CanvasSize();  // in pixels, as it was last fitted

}  // namespace Page
