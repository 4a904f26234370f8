/*
 * Measures loading a generated table of 40,000 rows, and finding rows by id in a small and a large
 * one. Both replace ConfigManager::ReadText by a function that returns the generated text for any
 * file, and clear the rows that an earlier benchmark may have left.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "foundation/ConfigManager.h"
#include "foundation/config/Items.h"
#include "records/Lookup.h"

namespace {

std::string Table(int32_t rows) {
  std::string text = "[";
  for (int32_t n = 0; n < rows; ++n) {
    text += fmt::format(
        R"({}{{"Id":{},"Type":"Prop","SubType":"Common","Icon":"icons/items/{}","RareType":{},)"
        R"("Border":"cell_leaf","TxtColor":"#445566","IsDisplay":1,"Merge":"{},{}","Value":"a,b"}})",
        n ? "," : "", 10001 + n * 3, n % 900, n % 9, n, n + 1);
  }
  return text + "]";
}

void LoadTable(benchmark::State& state) {
  ConfigManager::ReadText = [text = Table(40000)](const std::string&) { return text; };
  for (auto _ : state) {
    // Without this, only the first pass would have a table to load.
    ConfigDataList<PropsConfig>::Instance().Clear();
    Lookup<PropsConfig>(10001);
  }
}
BENCHMARK(LoadTable)->Unit(benchmark::kMillisecond);

void LookUp(benchmark::State& state) {
  const int32_t rows = int32_t(state.range());
  ConfigManager::ReadText = [text = Table(rows)](const std::string&) { return text; };
  ConfigDataList<PropsConfig>::Instance().Clear();
  auto& tables = ConfigManager::Instance();
  for (auto _ : state) {
    for (int32_t n = 0; n < 100000; ++n) {
      // Jumps about the table, but only to ids that exist: with 300 rows, n = 1 gives 7919 % 300 =
      // 119 and the id 10001 + 357 = 10358.
      auto row = tables.Get<PropsConfig>(10001 + n * 7919 % rows * 3).Get();
      benchmark::DoNotOptimize(row);
    }
  }
}
BENCHMARK(LookUp)->Arg(300)->Arg(40000)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
