/*
 * Keeps one state that moves when Advance is called, so the clocks stand still within a frame. UTC
 * is the start time plus unscaled seconds, and therefore ignores the scale.
 */
#include "engine/base/Time.h"

#include <chrono>

namespace Time {
namespace {

int64_t SystemMilliseconds() {
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

struct State {
  double game = 0, real = 0;
  double delta = 0, realDelta = 0;
  double unixAtStart = double(SystemMilliseconds());
  float scale = 1;
  int64_t frame = 0;
};
State state;

}  // namespace

double Game() { return state.game; }
float Delta() { return float(state.delta); }
float Scale() { return state.scale; }
void SetScale(float scale) { state.scale = scale; }
double Real() { return state.real; }
float RealDelta() { return float(state.realDelta); }
int64_t Frame() { return state.frame; }
int64_t UnixMilliseconds() { return int64_t(state.unixAtStart + state.real * 1000); }

void Advance(double seconds) {
  state.realDelta = seconds;
  state.delta = seconds * state.scale;
  state.real += state.realDelta;
  state.game += state.delta;
  ++state.frame;
}

// Moves the start instead of the real clock: at 10 real seconds, a now of 50000 stores 40000, and
// UnixMilliseconds adds the 10000 back.
void SetUnixMilliseconds(int64_t now) { state.unixAtStart = double(now) - state.real * 1000; }
void ReadClock() { SetUnixMilliseconds(SystemMilliseconds()); }
// A fresh State also takes its start from the system clock again.
void Reset() { state = {}; }

}  // namespace Time
