#pragma once

#include <cstdint>

// The clocks of the game. Only the main loop advances them, once a frame; whoever drives the loop
// decides how long a frame is, so everything runs the same in a window, in a test and when
// fast-forwarded.
namespace Time {

// Scaled seconds since the start: stands still while the scale is 0.
double Game();
float Delta();
float Scale();
void SetScale(float scale);

// Unscaled seconds since the start.
double Real();
float RealDelta();

int64_t Frame();

// UTC.
int64_t UnixMilliseconds();
inline int64_t UnixSeconds() { return UnixMilliseconds() / 1000; }

// For the main loop and tests.
void Advance(double seconds);
void SetUnixMilliseconds(int64_t now);
// Sets the UTC time from the device's clock, which keeps running while the device sleeps.
void ReadClock();
void Reset();

}  // namespace Time
