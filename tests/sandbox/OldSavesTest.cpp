#include <fstream>

#include "engine/base/Saves.h"
#include "sandbox/Store.h"
#include "tests/Fixture.h"

namespace {

struct SavedSample {
  std::string RoleId;
  std::vector<std::string> Helpers;
  Map<std::string, int32_t> Shares = kEmpty, UnLockIds = kEmpty;
  FIELDS(RoleId, Helpers, Shares, UnLockIds)
};

struct OldSavesTest : CleanTest {};

TEST_F(OldSavesTest, ShortRoleIdsGetTheirServerAndIdsOfRowsStay) {
  std::string file = TempFolder() + "/server.json";
  std::ofstream(file) << R"({
    "Accounts": {},
    "Arena 90060": {"RoleId": "90060"},
    "Player 1000010001": {"RoleId": "left by a failed login"},
    "Player 10001": {"RoleId": "10001", "Helpers": ["90001", "20000105", "10002"],
                     "Shares": {"10001": 7}, "UnLockIds": {"10001": 2}}})";
  for (const char* reading : {"as it was", "as it is written back"}) {
    SCOPED_TRACE(reading);
    Sandbox::Store store(file);
    auto& player = store.Get<SavedSample>("Player 1000010001");
    EXPECT_EQ(player.RoleId, "1000010001");
    EXPECT_THAT(player.Helpers, testing::ElementsAre("10000901", "20000105", "10002"));
    EXPECT_EQ(player.Shares.Get("1000010001"), 7);
    EXPECT_EQ(player.UnLockIds.Get("10001"), 2);
    EXPECT_EQ(store.Get<SavedSample>("Arena 10000960").RoleId, "10000960");
    store.Save();
  }
}

TEST_F(OldSavesTest, AFileNestedWithoutEndIsDamaged) {
  std::string file = TempFolder() + "/server.json";
  std::ofstream(file + ".bak")
      << R"({"Accounts": {}, "Player 1000010001": {"RoleId": "1000010001"}})";
  std::ofstream(file) << R"({"Accounts": {}, "Player 1000010001": )" << std::string(3'000'000, '[')
                      << std::string(3'000'000, ']') << '}';
  Saves::FolderLock lock(TempFolder());
  Sandbox::Store store(file);
  EXPECT_EQ(store.Get<SavedSample>("Player 1000010001").RoleId, "1000010001");
}

TEST_F(OldSavesTest, AnotherFileInTheSavesPlaceIsDamaged) {
  std::string file = TempFolder() + "/server.json";
  Saves::FolderLock lock(TempFolder());
  for (auto* content : {R"({"Accounts": {}, "Number": 7})", R"({"Accounts": {}, "Number": 8})"})
    Saves::Write(file, content);
  Saves::Write(file, R"({"local_account": "ann"})");
  EXPECT_EQ(Sandbox::Store(file).Get<int32_t>("Number"), 8);
}

}  // namespace
