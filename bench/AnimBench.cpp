/*
 * Measures what a frame of animation costs, for a skeleton and for a group of tweens. The skeleton
 * is read from JSON text put together here, then advanced by 16 ms an iteration while its clip
 * loops. It runs once without drawing and once with it, so the difference is the price of the
 * drawing.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "engine/anim/Skeleton.h"
#include "engine/anim/Tween.h"

namespace {

// 24 bones in chains of 4, 30 parts, every bone turned and half of them moved.
SkeletonRef MakeFigure() {
  std::string bones, slots, tracks;
  for (int i = 0; i < 24; ++i) {
    const char* comma = i > 0 ? "," : "";
    // Every fourth bone starts a new chain: b4 has no parent, while b5 hangs from b4.
    std::string parent = i % 4 ? fmt::format(R"(,"parent":"b{}")", i - 1) : "";
    bones += fmt::format(R"({}{{"name":"b{}","x":3,"y":9{}}})", comma, i, parent);
    tracks +=
        fmt::format(R"({}"b{}":{{"rotate":[[0,0],[0.3,9],[0.6,-9,"out"],[1,0]]{}}})", comma, i,
                    i % 2 ? R"(,"x":[[0,0],[0.5,4],[1,0]],"y":[[0,0],[0.5,4],[1,0]])" : "");
  }
  // There are more parts than bones, so p24 to p29 share b0 to b5.
  for (int i = 0; i < 30; ++i)
    slots += fmt::format(R"({}{{"part":"p{}","bone":"b{}"}})", i > 0 ? "," : "", i, i % 24);
  auto sprite = std::make_shared<SpriteData>();
  sprite->size = {20, 20};
  return SkeletonData::Read(
      "figure",
      fmt::format(
          R"({{"bones":[{}],"slots":[{}],"animations":{{"run":{{"duration":1,"tracks":{{{}}}}}}}}})",
          bones, slots, tracks),
      [&](std::string_view) { return sprite; });
}

void SkeletonFrame(benchmark::State& state) {
  Skeleton figure;
  figure.Reset(MakeFigure());
  figure.Play(0, "run", true);
  for (auto _ : state) {
    figure.Update(0.016f);
    if (state.range(0)) benchmark::DoNotOptimize(figure.Draw().vertices.data());
  }
}
BENCHMARK(SkeletonFrame)->ArgName("visible")->Arg(0)->Arg(1);

void TwentyTweens(benchmark::State& state) {
  Object target;
  float values[20] = {};
  // Each pair of closures refers to its own element, so the tweens never write to the same float.
  for (float& value : values)
    Tween::To(
        &target, [&] { return value; }, [&](float to) { value = to; }, 1, 1)
        .Loops(-1, Loop::Yoyo);
  for (auto _ : state) Tweens::Update(0.016f);
}
BENCHMARK(TwentyTweens);

}  // namespace

BENCHMARK_MAIN();
