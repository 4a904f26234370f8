/*
 * Lets a veteran dig automatically for an hour of game time, and fails if objects or heap bytes
 * have piled up by then. Miner drives the application frame by frame, and Dig ends by stopping the
 * digger and closing the window of finds. A first, shorter dig therefore leaves the same state as
 * the measured one, and the counts after both can be compared.
 */
#include <benchmark/benchmark.h>
#include <fmt/core.h>
#include <malloc.h>

#include "data/DataManager.h"
#include "data/Editing.h"
#include "driver/Application.h"
#include "driver/Autopilot.h"
#include "driver/LogWatch.h"
#include "engine/base/Time.h"
#include "engine/ui/Camera.h"
#include "features/mine/MinecavesAutoDigManager.h"
#include "features/mine/MinecavesMapUIView.h"
#include "features/mine/MinecavesOpenUIView.h"
#include "features/mine/MinecavesShaft.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "sandbox/Player.h"
#include "ui/UIManager.h"

namespace {

// The veteran digs with the best card and acceleration, and keeps what makes the hero stronger.
class Miner {
 public:
  Miner() {
    LogWatch log;
    Autopilot pilot(application, log);
    pilot.StartAs("veteran");
    // The client and the server each hold a record of the player, so the card goes into both.
    for (GamePlayerData* each : {&EditPlayer(), &pilot.PlayerOnServer().data}) {
      each->GotLifelongCard = true;
      each->LifelongCardLevel = 713;
    }
    // The stock has to last for both digs, 4,200 seconds together.
    pilot.PlayerOnServer().Add(Props::Hammer, 100'000);
    auto& setting = *EditSettings().treasureAutoSetting;
    setting.isPowerUpChecked = setting.isAccerlationChecked = true;
    UIManager::Instance().Open<MinecavesMapUIContext>();
    pilot.Wait(1);
  }

  // Afterwards all that flew or faded has gone. Returns whether the digging lasted.
  bool Dig(double seconds) {
    auto& digger = MinecavesAutoDigManager::Instance();
    UIManager::Instance().Get<MinecavesMapUIContext>()->node->EachInChildren<MinecavesShaft>(
        [&](MinecavesShaft* shaft) { digger.StartAuto(*shaft); });
    // Time may run out while a part is still pending, so frames go on until it is settled or the
    // digging has ended by itself.
    Pass(seconds);
    while (digger.IsAuto() && Mine::PendingPart()) Frame();
    // Asked before StopAuto, after which it would no longer tell whether the digging lasted.
    bool hasLasted = digger.IsAuto();
    digger.StopAuto();
    Pass(5);
    UIManager::Instance().Close<MinecavesOpenUIContext>();
    Pass(1);
    return hasLasted;
  }

 private:
  void Pass(double seconds) {
    for (double end = Time::Game() + seconds; Time::Game() < end;) Frame();
  }

  void Frame() {
    application.Frame();
    drawn.Clear();
    Display::Collect(drawn);
    auto* reveal = UIManager::Instance().Get<MinecavesOpenUIContext>();
    // Finds are committed only during automatic digging. Dig closes a window that is still open
    // after it.
    if (reveal && reveal->View() && MinecavesAutoDigManager::Instance().IsAuto())
      reveal->node->Find("btnCommit")->Get<Button>()->Click();
  }

  Application application{{}};
  DrawList drawn;
};

void HourOfDigging(benchmark::State& state) {
  constexpr double kNoise = 64 * 1024;  // bytes; caches and the allocator vary by this much
  Miner miner;
  // Ten minutes of digging fill the caches before the first counts are taken.
  miner.Dig(600);
  double objects = double(Object::Alive()), bytes = double(mallinfo2().uordblks);
  double hammers = double(Player().GetPropsCount(Props::Hammer));
  for (auto _ : state)
    if (!miner.Dig(3600)) state.SkipWithError("the digging stopped");
  // From here on the variables hold the growth, no longer the starting counts.
  objects = double(Object::Alive()) - objects;
  bytes = double(mallinfo2().uordblks) - bytes;
  state.counters["digs"] = hammers - double(Player().GetPropsCount(Props::Hammer));
  state.counters["objectsGrown"] = objects;
  state.counters["bytesGrown"] = bytes;
  if (objects > 0 || bytes > kNoise)
    state.SkipWithError(fmt::format("{} objects and {} bytes more", objects, bytes).c_str());
}
BENCHMARK(HourOfDigging)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
