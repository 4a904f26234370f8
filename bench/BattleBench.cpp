#include <benchmark/benchmark.h>
#include <fmt/core.h>
#include <malloc.h>

#include <chrono>

#include "battle/stage/CommonBattleUIView.h"
#include "data/DataManager.h"
#include "driver/Application.h"
#include "driver/Autopilot.h"
#include "driver/LogWatch.h"
#include "engine/base/Preferences.h"
#include "engine/ui/Camera.h"
#include "records/Player.h"
#include "sandbox/fights/Samples.h"
#include "ui/UIManager.h"

namespace {

// The veteran on the main screen, who watches fights at triple speed.
class Spectator {
 public:
  Spectator() {
    {
      LogWatch log;
      Autopilot pilot(application, log);
      pilot.StartAs("veteran");
      pilot.Wait(3);
    }
    Preferences::SetFloat(Player().RoleId + "_BattleSpeed", 4.5f);
  }

  // A frame with all that it draws.
  void Frame() {
    application.Frame();
    drawn.Clear();
    Display::Collect(drawn);
  }

  // Opens the busiest fight, in which both sides have dragons, runes, talents and a circle.
  void OpenFight() {
    screen = UIManager::Instance().Open<CommonBattleUIContext>(busiest);
    while (!screen->View() || !IsFighting()) Frame();
    screen->View()->battleUI->WinAction = nullptr;
  }
  bool IsFighting() const { return screen->View()->battleUI->IsFighting(); }
  void CloseFight() {
    screen->View()->CloseBtnClick();
    for (int i = 0; i < 30; ++i) Frame();
  }
  void WatchFight() {
    OpenFight();
    while (IsFighting()) Frame();
    CloseFight();
  }

  double SecondsOfFrame() {
    auto begin = std::chrono::steady_clock::now();
    Frame();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
  }

 private:
  Application application{{}};
  Ptr<BattleData> busiest = Sandbox::SampleFight("won");
  Ref<CommonBattleUIContext> screen;
  DrawList drawn;
};

// The reported time is that of a fight's mean frame. It may be twice that of the main screen's.
void FightFrame(benchmark::State& state) {
  constexpr int kMainFrames = 600;
  Spectator spectator;
  spectator.WatchFight();
  double mainFrame = 0, fightFrames = 0;
  for (int i = 0; i < kMainFrames; ++i) mainFrame += spectator.SecondsOfFrame() / kMainFrames;

  spectator.OpenFight();
  for (auto _ : state) {
    fightFrames += spectator.SecondsOfFrame();
    if (spectator.IsFighting()) continue;
    state.PauseTiming();
    spectator.CloseFight();
    spectator.OpenFight();
    state.ResumeTiming();
  }
  double ratio = fightFrames / double(state.iterations()) / mainFrame;
  state.counters["timesMainScreen"] = ratio;
  if (ratio > 2) state.SkipWithError(fmt::format("{:.2f} times the main screen", ratio).c_str());
}
BENCHMARK(FightFrame)->Iterations(5000)->Unit(benchmark::kMicrosecond);

void HundredFights(benchmark::State& state) {
  constexpr double kNoise = 64 * 1024;  // bytes; caches and the allocator vary by this much
  Spectator spectator;
  for (int i = 0; i < 10; ++i) spectator.WatchFight();
  double before = double(mallinfo2().uordblks);
  for (auto _ : state) spectator.WatchFight();
  double growth = double(mallinfo2().uordblks) - before;
  state.counters["bytesGrown"] = growth;
  if (growth > kNoise) state.SkipWithError(fmt::format("{} bytes more", growth).c_str());
}
BENCHMARK(HundredFights)->Iterations(100)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
