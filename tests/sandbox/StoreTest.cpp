/*
 * Shows through a file on disk that a held record is written by a plain Save, while one merely got
 * waits for SaveAll.
 */
#include "engine/base/Files.h"
#include "sandbox/Store.h"
#include "tests/Fixture.h"

namespace {

struct Tally {
  int32_t Count = 0;
  FIELDS(Count)
};

struct StoreTest : CleanTest {
  std::string file = TempFolder() + "/server.json";
  std::string CountOf(const std::string& name) {
    // A second store on the same file shows what was saved, not what the first store has in
    // memory.
    Sandbox::Store saved(file);
    return name + std::to_string(saved.Get<Tally>(name).Count);
  }
};

TEST_F(StoreTest, OnlyAHeldRecordIsSavedWithoutBeingAskedForAgain) {
  Sandbox::Store store(file);
  store.Get<Tally>("Accounts");  // without them it is no save
  Tally &held = store.Hold<Tally>("held"), &kept = store.Get<Tally>("kept");
  store.Save();
  held.Count = kept.Count = 1;
  store.Save();
  EXPECT_EQ(CountOf("held") + CountOf("kept"), "held1kept0");

  ExpectError("kept has changed through a reference that nobody should keep");
  store.SaveAll();
  EXPECT_EQ(CountOf("kept"), "kept1");
}

}  // namespace
