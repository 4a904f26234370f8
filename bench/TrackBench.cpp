#include <benchmark/benchmark.h>

#include "driver/Application.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Views.h"
#include "features/passes/RewardTrackPage.h"
#include "records/Shop.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"

namespace {

// A third of the steps is claimed, so that the list scrolls.
WarOrderData ReplyWithSteps(int32_t count) {
  WarOrderData reply{kEmpty, 0, 3600, count / 3 + 1};
  for (int32_t index = 0; index < count; ++index) {
    auto free = New<PayRewardData>(index<count / 3, index> count / 3);
    reply.List.push_back(New<WarOrderReward>(5001 + index % 30, free, New<PayRewardData>(0, 1)));
  }
  return reply;
}

// A page is made, and drawn for two replies. With 500 steps that may take twice as long as with 30.
void OpenAndRedrawTrack(benchmark::State& state) {
  Application application({});
  while (!Scene::Find("LoginUI")) application.Frame();
  Views::Define("Page", R"(<View><Node anchor="fill"><_RewardTrackPage/>
    <PassBanner pattern="Common/reset_time_des"><UnlockButton/></PassBanner><TrackSheet/>
  </Node></View>)");
  const WarOrderData reply = ReplyWithSteps(int32_t(state.range(0)));
  DrawList drawn;
  for (auto _ : state) {
    Node* page = Views::Make("Page", UIManager::Instance().UIBinder->TopCanvas.Get());
    for (int draws = 0; draws < 2; ++draws) {
      page->Get<RewardTrackPage>()->Store(Passes::kLevelTrack, Passes::TrackState(reply));
      Scene::Frame(1 / 60.);
      drawn.Clear();
      Display::Collect(drawn);
    }
    if (!page->Find("claimDot", true)) state.SkipWithError("the open step isn't shown");
    page->Destroy();
  }
}
BENCHMARK(OpenAndRedrawTrack)->ArgName("steps")->Arg(30)->Arg(500)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
