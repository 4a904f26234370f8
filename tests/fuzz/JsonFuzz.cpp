/*
 * Feeds arbitrary bytes to the JSON reader through a type that has fields of many kinds, nested
 * and recursive ones included. The result is written, read again and written once more, and the
 * two texts must agree.
 */
#include <cstdlib>

#include "engine/json/Json.h"

namespace {

// The gap before 7 makes numbers possible that name no shape.
ENUM(Shape, Round, Square = 7)

struct Everything {
  bool Flag = true;
  int32_t Int = 0;
  uint32_t Unsigned = 0;
  int64_t Long = 0;
  uint64_t Seed = 0;
  float Float = 0;
  double Double = 0;
  std::string Text;
  Shape Form = Shape::Round;
  Vec3 Place;
  Ptr<Everything> Next;
  List<Ptr<Everything>> Parts;
  std::vector<std::vector<int32_t>> Grid;
  List<Vec2> Path;
  Map<std::string, List<std::string>> Names;
  Map<Shape, Map<int64_t, float>> Counts;
  FIELDS(Flag, Int, Unsigned, Long, Seed, Float, Double, Text, Form, Place, Next, Parts, Grid, Path,
         Names, Counts)
};

}  // namespace

// Whatever the text, reading survives it, and what was read is written so that it reads the same.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  std::vector<std::string> problems;
  Everything read, again;
  Json::Read({reinterpret_cast<const char*>(data), size}, read,
             {.strict = true, .problems = &problems});
  auto text = Json::Write(read, Json::Style::Indented);
  // Problems with the raw input are expected. Only those of the second reading count.
  problems.clear();
  if (!Json::Read(text, again, {.strict = true, .problems = &problems}) || !problems.empty() ||
      Json::Write(again, Json::Style::Indented) != text) {
    // The fuzzer takes an abort for a crash and keeps the input that caused it.
    std::abort();
  }
  return 0;
}
