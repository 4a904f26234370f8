/*
 * Times the layout of 600 short labels, first only measured, then also fitted and turned into
 * vertices. Labels keeps one layout for each text across all passes, so a layout gets the same
 * text again each time.
 */
#include <benchmark/benchmark.h>
#include <fmt/core.h>

#include <fstream>
#include <iterator>

#include "engine/text/TextLayout.h"

namespace {

// 600 labels as a full list shows them, each with its own text.
struct Labels {
  FontSet fonts;
  TextStyle style;
  std::vector<std::string> texts;
  std::vector<TextLayout> layouts{600};

  Labels() {
    // The font has a single piece, number 0, and any other is empty. The path is relative, so the
    // benchmark has to be started in the directory that holds tests.
    style.font = fonts.Add("latin", [](size_t piece) {
      if (piece > 0) return std::string();
      std::ifstream file("tests/engine/fonts/latin.otf", std::ios::binary);
      return std::string(std::istreambuf_iterator<char>(file), {});
    });
    for (int i = 0; i < 600; ++i) {
      texts.push_back(fmt::format("Level {}, power {}", i % 100, 5069 + i * 37));
    }
  }
  template <class Use>
  void Run(benchmark::State& state, Use use) {
    for (auto _ : state) {
      for (size_t i = 0; i < texts.size(); ++i) use(layouts[i], texts[i]);
    }
    // Counts labels, not passes, so the reported rate is labels per second.
    state.SetItemsProcessed(state.iterations() * int64_t(texts.size()));
  }
};

void Measure(benchmark::State& state) {
  Labels labels;
  labels.Run(state, [&](TextLayout& layout, const std::string& text) {
    layout.SetText(text, labels.style);
    benchmark::DoNotOptimize(layout.PreferredSize());
  });
}
BENCHMARK(Measure);

void MeasureAndDraw(benchmark::State& state) {
  Labels labels;
  // Set before Run, since every SetText takes the style.
  labels.style.ring = float(state.range(0));
  labels.Run(state, [&](TextLayout& layout, const std::string& text) {
    layout.SetText(text, labels.style);
    layout.Fit({400, 50});
    benchmark::DoNotOptimize(layout.Quads().vertices.data());
  });
}
BENCHMARK(MeasureAndDraw)->ArgName("ring")->Arg(0)->Arg(4);

}  // namespace

BENCHMARK_MAIN();
