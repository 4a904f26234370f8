/*
 * Times reading a table of 40,000 records from JSON, into plain values and into pointers, and
 * writing it back. All benchmarks start from the same text, which Json::Write itself makes once
 * per process.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "engine/json/Json.h"

namespace {

struct Item {
  int32_t Id = 0;
  std::string Name, Icon;
  int32_t Kind = 0, Quality = 0, Level = 0, Attack = 0, Defence = 0, Health = 0, Speed = 0,
          Price = 0, Stack = 0, Order = 0;
  float Chance = 0;
  int32_t Unlock = 0;
  std::string Reward, Note;
  FIELDS(Id, Name, Icon, Kind, Quality, Level, Attack, Defence, Health, Speed, Price, Stack, Order,
         Chance, Unlock, Reward, Note)
};

// Built by the first call and kept. The benchmarks call it before their timed loops, so its cost
// isn't counted.
const std::string& Table() {
  static const std::string text = [] {
    List<Ptr<Item>> items;
    for (int32_t n = 0; n < 40000; ++n) {
      auto item = New<Item>();
      item->Id = 1001 + n * 3;
      item->Name = fmt::format("item_name_{}", item->Id);
      item->Icon = fmt::format("icons/items/{}", n % 900);
      // The largest product, 39999 * 7919 = 316,752,081, still fits int32_t.
      for (auto* field : {&item->Attack, &item->Defence, &item->Health, &item->Price}) {
        *field = n * 7919 % 99991;
      }
      item->Kind = n % 12;
      item->Chance = float(n) / 40000;
      item->Reward = fmt::format("{},{};{},{};{},{}", n, n % 50, n * 2, 7, n + 1001, 12);
      item->Note = fmt::format("item_note_{}", item->Id);
      items.push_back(item);
    }
    return Json::Write(items);
  }();
  return text;
}

template <class Rows>
void ReadTable(benchmark::State& state) {
  const auto& text = Table();
  for (auto _ : state) {
    // Declared inside the loop, so that every pass fills an empty container, and freeing the rows
    // is timed too.
    Rows rows;
    Json::Read(text, rows);
    benchmark::DoNotOptimize(rows);
  }
  state.SetBytesProcessed(int64_t(state.iterations() * text.size()));
}
BENCHMARK(ReadTable<std::vector<Item>>)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadTable<List<Ptr<Item>>>)->Unit(benchmark::kMillisecond);

void WriteTable(benchmark::State& state) {
  std::vector<Item> rows;
  // Read once, outside the timing, so that only the writing is measured.
  Json::Read(Table(), rows);
  for (auto _ : state) benchmark::DoNotOptimize(Json::Write(rows));
}
BENCHMARK(WriteTable)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
