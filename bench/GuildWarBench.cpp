#include <benchmark/benchmark.h>
#include <fmt/core.h>
#include <malloc.h>

#include <algorithm>

#include "driver/Application.h"
#include "driver/Autopilot.h"
#include "driver/LogWatch.h"
#include "driver/Script.h"
#include "engine/scene/Scene.h"

namespace {

double CountHeapBytes() { return double(mallinfo2().uordblks + mallinfo2().hblkhd); }

// The first event fills the caches: chat loads fallback fonts, and the local server makes the
// members of each guild that is met. Later it still keeps histories, and the driver every packet.
void RoundOfGuildWar(benchmark::State& state) {
  Application application{{}};
  LogWatch log;
  Autopilot pilot(application, log);
  auto play = [&](const std::string& steps) { Script("round", steps).Play(pilot); };
  auto playRound = [&](int round) {
    play(
        fmt::format("kingdom battle{} 30\nopen DezariDozerorMainUIContext\nuntil StartBtn\n"
                    "wait 2\ntap StartBtn\nuntil HealingBtn",
                    round));
    for (int minute = 0; minute < 25; ++minute) play("wait 3\nskip 1m");
    play("until DezariDozerorMainUIView\nwait 5");
  };
  pilot.StartAs("veteran");
  playRound(1);
  for (auto _ : state) playRound(2);
  playRound(3);

  constexpr int kLaterRounds = 18;
  constexpr double kMostBytesPerRound = 400'000;
  double bytes = CountHeapBytes();
  std::vector<double> alive;
  for (int i = 0; i < kLaterRounds; ++i) {
    playRound(i % 3 + 1);
    alive.push_back(double(Object::Alive()));
  }
  bytes = (CountHeapBytes() - bytes) / kLaterRounds;
  // A few objects come and go with the time of day, so the lowest counts are compared.
  auto middle = alive.begin() + kLaterRounds / 2;
  double objects =
      *std::min_element(middle, alive.end()) - *std::min_element(alive.begin(), middle);
  state.counters["objectsGrown"] = objects;
  state.counters["bytesGrown"] = bytes;
  if (objects > 0 || bytes > kMostBytesPerRound)
    state.SkipWithError(fmt::format("{} objects and {:.0f} bytes more", objects, bytes).c_str());
}
BENCHMARK(RoundOfGuildWar)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
