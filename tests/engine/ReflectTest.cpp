/*
 * Checks that the macros for fields and enumerators describe types correctly at run time, and that
 * Map keeps its order and shares its content. The types declared first are the material: Derived
 * inherits a field and has a pointer to its own type, and Side mixes given and implied values. The
 * tests need no scene and no fixture.
 */
#include <gmock/gmock.h>

#include "engine/base/Reflect.h"

namespace {

ENUM(Side, Left, Right = 5, Far)

struct Ancestor {
  int32_t Id = 3;
  FIELDS(Id)
};
struct Derived : Ancestor {
  Ptr<Derived> Next;
  List<std::string> Names;
  Side Where = Side::Right;
  FIELDS_OF(Ancestor, Next, Names, Where)
};

TEST(Reflect, ListsInheritedFieldsFirstAndReachesValuesByOffset) {
  const auto& fields = TypeOf<Derived>().fields();
  std::vector<std::string> names;
  for (auto& field : fields) names.push_back(field.name);
  EXPECT_THAT(names, testing::ElementsAre("Id", "Next", "Names", "Where"));

  Derived record;
  // Ancestor is the first base, and its field comes first in the list, so this offset leads to Id
  // with its initial 3.
  EXPECT_EQ(*reinterpret_cast<int32_t*>(reinterpret_cast<char*>(&record) + fields[0].offset), 3);
  EXPECT_EQ(&fields[1].type->element(), &TypeOf<Derived>());
}

TEST(Reflect, KnowsEnumeratorsWithTheirValues) {
  int32_t value = 0;
  EXPECT_TRUE(ParseEnumerator(EnumeratorsOf(Side()), "Far", value));
  // Far has no value of its own and follows Right = 5.
  EXPECT_EQ(value, 6);
  EXPECT_FALSE(ParseEnumerator(EnumeratorsOf(Side()), "Near", value));
  EXPECT_EQ(PrintEnumerator(EnumeratorsOf(Side()), 5), "Right");
}

TEST(Map, KeepsTheOrderOfArrivalAndIsShared) {
  Map<int32_t, int64_t> counts, other;
  EXPECT_TRUE(counts.IsNone());
  counts[7] = 1;
  counts[2] = 5;
  other = counts;
  // Erasing 7 and adding it again moves it behind 2. Both changes are made through other and must
  // show in counts.
  other.erase(7);
  other[7] = 9;
  std::vector<int32_t> keys;
  for (auto& [key, count] : counts) keys.push_back(key);
  EXPECT_THAT(keys, testing::ElementsAre(2, 7));
  EXPECT_EQ(counts.Get(7), 9);
  EXPECT_EQ(counts.Find(1), nullptr);
}

}  // namespace
