/*
 * Measures how long it takes to read a large login message from JSON. Fill walks the type
 * descriptions to give a record sample values, GameInit writes such a record as text once and
 * keeps it, and ReadGameInit parses that text in each iteration.
 */
#include <benchmark/benchmark.h>

#include "engine/json/Json.h"
#include "net/Packets.h"
#include "records/Player.h"

namespace {

// Gives every field a value, and every list and map `count` of them.
void Fill(const TypeInfo& type, void* value, int32_t count) {
  switch (type.kind) {
    case Kind::Record:
      for (auto& field : type.fields()) {
        // A field is found by its byte offset from the start of the record.
        Fill(*field.type, static_cast<char*>(value) + field.offset, count);
      }
      break;
    case Kind::Pointer: Fill(type.element(), type.append(value), count); break;
    case Kind::List:
      // Removes what the list holds by default, so that it ends up with exactly the count.
      type.clear(value);
      for (int32_t i = 0; i < count; ++i) Fill(type.element(), type.append(value), count);
      break;
    case Kind::Map:
      for (int32_t i = 0; i < count; ++i) {
        std::string text = "key" + std::to_string(i);
        // The key is passed by address: the text for string keys, otherwise the loop's counter.
        const void* key = type.key().kind == Kind::String ? static_cast<void*>(&text) : &i;
        Fill(type.element(), type.insert(value, key), count);
      }
      break;
    case Kind::String: *static_cast<std::string*>(value) = "65f1c0de9a"; break;
    case Kind::Bool: *static_cast<bool*>(value) = true; break;
    case Kind::Float: *static_cast<float*>(value) = 0.125f; break;
    case Kind::Int64: *static_cast<int64_t*>(value) = 1234567890123; break;
    // All remaining kinds are written as four bytes, so a kind of another size needs a case of its
    // own.
    default: *static_cast<int32_t*>(value) = 10001;
  }
}

// What a player gets at login who has played for years.
const std::string& GameInit() {
  static const std::string text = [] {
    std::string frame;
    // Starts again with one more entry per list and map until the text reaches a million bytes.
    for (int32_t count = 1; frame.size() < 1'000'000; ++count) {
      ResponsePacket<Ptr<GamePlayerData>> push;
      Fill(TypeOf<Ptr<GamePlayerData>>(), &push.Data, count);
      frame = Json::Write(push);
    }
    return frame;
  }();
  return text;
}

void ReadGameInit(benchmark::State& state) {
  for (auto _ : state) {
    // The connection first looks whom it is for.
    Response head;
    Json::Read(GameInit(), head);
    ResponsePacket<Ptr<GamePlayerData>> push;
    Json::Read(GameInit(), push);
    benchmark::DoNotOptimize(push);
  }
  // Counts the text once an iteration although it is read twice, so the rate is that of handling a
  // whole message.
  state.SetBytesProcessed(int64_t(state.iterations() * GameInit().size()));
}
BENCHMARK(ReadGameInit)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
