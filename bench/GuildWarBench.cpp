#include <benchmark/benchmark.h>
#include <fmt/core.h>
#include <malloc.h>

#include <algorithm>

#include "data/TileState.h"
#include "data/TileUtil.h"
#include "driver/Application.h"
#include "driver/Autopilot.h"
#include "driver/LogWatch.h"
#include "driver/Script.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Painter.h"
#include "features/kingdom/map/GuildWarWorld.h"
#include "foundation/GameEventDef.h"
#include "net/commands/GuildWar.h"

namespace {

using namespace DezariDozeror::DTO;

// The veteran's main screen, and on request the battle map over it.
class Watcher {
 public:
  Watcher() {
    LogWatch log;
    Autopilot pilot(application, log);
    pilot.StartAs("veteran");
    Commands::DKGetJoinedUnions([](const List<std::string>& ids) {
      EditTiles().UnionIds = {ids[0], ids[1], ids[2], ids[3]};
    });
    pilot.Wait(2);
  }

  // Zoomed out, with every building held and defended, and a hundred marches that outlast the run.
  void OpenMap() {
    Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_ENTER, true);
    Camera::Main()->SetLayerMask(MaskOf(RenderLayer::UI));
    world = GuildWarWorld::Create();
    world->camera->SetSize(MAX_CAMERA_ORTHOGRAPHIC_SIZE);
    minimapCamera = world->node->Find("MiniMapCamera")->Get<Camera>();
    auto& buildings = HexMap::Get().Buildings();
    for (auto& building : buildings) {
      auto tile = New<TileDynamicData>(building.top, 100, 100, GuildAt(building.top));
      tile->Defenders = {New<PlayerInfo>("npc", tile->UnionId, "")};
      status->Tiles.push_back(tile);
    }
    for (size_t i = 0; i < 100; ++i) {
      auto& from = buildings[i % buildings.size()];
      status->Players.push_back(New<PlayerStatus>(
          PlayerInfo{std::to_string(i), GuildAt(from.top), ""}, from.top,
          from.borders[i % from.borders.size()], Time::UnixSeconds(), i % 25 == 0, 100'000));
    }
    ShowStatus();
    for (int i = 0; i < 120; ++i) Frame();
  }

  void HandOverCentre() {
    std::string& owner = TileUtil::GetTileDynamicData({0, 0})->UnionId;
    owner = TileUtil::UnionIds()[owner == TileUtil::UnionIds()[0] ? 2 : 0];
    ShowStatus();
  }

  void Frame() {
    application.Frame();
    drawn.Clear();
    if (minimapCamera) {
      painter.Draw(Scene::Root(), minimapCamera->View(), minimapCamera->Area(),
                   minimapCamera->LayerMask(), drawn);
    }
    Display::Collect(drawn);
  }

 private:
  static std::string GuildAt(Cell cell) {
    return TileUtil::UnionIds()[cell.y < 0 ? (cell.x < 0 ? 0 : 1) : (cell.x < 0 ? 3 : 2)];
  }
  void ShowStatus() {
    TileUtil::SetMapStatus(status);
    world->ShowStatus(*status);
  }

  Application application{{}};
  Ptr<MapStatus> status = New<MapStatus>();
  GuildWarWorld* world = nullptr;
  Camera* minimapCamera = nullptr;
  Painter painter;
  DrawList drawn;
};

// The measure for the two below, which may cost twice and four times as much.
void MainScreenFrame(benchmark::State& state) {
  Watcher watcher;
  for (auto _ : state) watcher.Frame();
}
BENCHMARK(MainScreenFrame)->Iterations(2000)->Unit(benchmark::kMicrosecond);

void BattleMapFrame(benchmark::State& state) {
  Watcher watcher;
  watcher.OpenMap();
  for (auto _ : state) watcher.Frame();
}
BENCHMARK(BattleMapFrame)->Iterations(2000)->Unit(benchmark::kMicrosecond);

void BattleMapFrameWithNewOwner(benchmark::State& state) {
  Watcher watcher;
  watcher.OpenMap();
  for (auto _ : state) {
    watcher.HandOverCentre();
    watcher.Frame();
  }
}
BENCHMARK(BattleMapFrameWithNewOwner)->Iterations(2000)->Unit(benchmark::kMicrosecond);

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
