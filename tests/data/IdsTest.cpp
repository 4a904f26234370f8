/*
 * Checks that the enumerations of ids agree with the game's data. ExpectMembers walks through the
 * names of an enumeration and asks a given predicate whether each number exists: as a row for
 * features and sounds, in the tables or the schedule for activities.
 */
#include <functional>
#include <set>

#include "data/ActivityManager.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "tests/Fixture.h"
#include "tests/data/TableCells.h"

namespace {

struct IdsTest : VeteranTest {
  // Each id has one name, and something stands behind it.
  template <class Id>
  static void ExpectMembers(const std::function<bool(Id)>& exists) {
    std::string_view all = EnumeratorsOf(Id());
    for (std::string_view entry : Utf8::Split(all, ',')) {
      // An entry may carry its value, as in "A = 3"; the name is what stands before the sign.
      auto name = Utf8::Trim(entry.substr(0, entry.find('=')));
      int32_t id = 0;
      ASSERT_TRUE(ParseEnumerator(all, name, id));
      // Fails if two names share a number, as printing it can give only one of them.
      EXPECT_EQ(PrintEnumerator(all, id), name);
      // Zero needs nothing behind it.
      EXPECT_TRUE(id == 0 || exists(Id(id))) << name;
    }
  }

  static std::set<std::string> ActivitiesOfTables() {
    std::set<std::string> ids;
    for (auto* table : ConfigDataCollection::All()) {
      // Tables whose rows have no such field are passed over.
      if (std::ranges::count(table->row.fields(), "ActivityId", &FieldInfo::name) == 0) continue;
      for (auto& cell : TableColumn(table->name, "ActivityId"))
        ids.insert(cell.texts.begin(), cell.texts.end());
    }
    for (auto& cell : TableColumn("ActivityConfig", "Id")) ids.insert(cell.texts[0]);
    return ids;
  }
};

TEST_F(IdsTest, FeaturesAndSoundsHaveRows) {
  ExpectMembers<Feature>([](Feature each) { return bool(Lookup<UnlockConfig>(each)); });
  ExpectMembers<Sound>([](Sound each) { return bool(Lookup<SoundConfig>(each)); });
}

TEST_F(IdsTest, ActivitiesAreInTheTablesOrTheSchedule) {
  // The set is captured by value, so the tables are read once and not for each id. It holds texts,
  // hence the conversion below.
  ExpectMembers<Activity>([ofTables = ActivitiesOfTables()](Activity each) {
    return ofTables.contains(std::to_string(int32_t(each))) ||
           ActivityManager::Instance().ActivityList().contains(each);
  });
}

}  // namespace
