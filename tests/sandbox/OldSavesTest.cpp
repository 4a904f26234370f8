/*
 * Writes or copies save files to a temporary folder, opens them through the store or a whole
 * server and checks what the records then hold. The store tests cover ids that change their form
 * on loading and files that cannot be used, where older content must come back. The server tests
 * log a player in from a stored save at a fixed date and follow its unfinished day and its
 * letters.
 */
#include <filesystem>
#include <fstream>
#include <map>
#include <memory>

#include "driver/Reset.h"
#include "engine/base/Calendar.h"
#include "engine/base/Saves.h"
#include "engine/base/Texts.h"
#include "foundation/config/Props.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Mail.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "sandbox/Accounts.h"
#include "sandbox/Sentence.h"
#include "sandbox/Server.h"
#include "sandbox/Store.h"
#include "sandbox/world/Mail.h"
#include "tests/Clock.h"
#include "tests/Fixture.h"
#include "tests/Serving.h"

namespace {

// Shares and UnLockIds have the same type, but only the keys of Shares are role ids that change on
// loading.
struct SavedSample {
  std::string RoleId;
  std::vector<std::string> Helpers;
  Map<std::string, int32_t> Shares = kEmpty, UnLockIds = kEmpty;
  FIELDS(RoleId, Helpers, Shares, UnLockIds)
};

struct OldSavesTest : CleanTest {};

// A short role id gains its server's number: 10001 becomes 1000010001, while 90060 becomes
// 10000960 and 90001 becomes 10000901. Ids that are already long stay, and so does 10002 among the
// helpers. The record under the short name replaces the one already stored under the long name.
TEST_F(OldSavesTest, ShortRoleIdsGetTheirServerAndIdsOfRowsStay) {
  std::string file = TempFolder() + "/server.json";
  std::ofstream(file) << R"({
    "Accounts": {},
    "Arena 90060": {"RoleId": "90060"},
    "Player 1000010001": {"RoleId": "left by a failed login"},
    "Player 10001": {"RoleId": "10001", "Helpers": ["90001", "20000105", "10002"],
                     "Shares": {"10001": 7}, "UnLockIds": {"10001": 2}}})";
  // The second round opens what the first one saved, so converting again must change nothing:
  // 1000010001 may not gain another prefix.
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
  // The brackets are balanced, so only the depth of three million levels makes this file unusable;
  // a parser that recurses for each level would run out of stack.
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
  // This is valid JSON but has no accounts. Getting 8 afterwards, not 7, shows that the latest
  // good content is restored.
  Saves::Write(file, R"({"local_account": "ann"})");
  EXPECT_EQ(Sandbox::Store(file).Get<int32_t>("Number"), 8);
}

// What an earlier version saved at ten in the morning, cut down to what these tests look at.
struct EarlierVersionTest : CleanTest {
  // Held by the fixture because LogIn returns a reference to a player of this server; the next
  // LogIn replaces the server, so older references must not be used after it.
  std::unique_ptr<Sandbox::Server> server;

  Sandbox::Player& LogIn(const std::string& save) {
    std::string file = TempFolder() + "/server.json";
    // The path is relative, so the tests must run from the folder that contains tests. Overwriting
    // is needed because one test logs in twice in the same temporary folder.
    std::filesystem::copy_file("tests/sandbox/saves/" + save + ".json", file,
                               std::filesystem::copy_options::overwrite_existing);
    // The date is set before the server exists, so that loading already sees it.
    StartAtFixedDate();
    server = std::make_unique<Sandbox::Server>(file, "");
    auto& player = *Sandbox::PlayersWithCharacters(*server).at(0);
    Sandbox::Arrival::RunAll(player);
    return player;
  }
};

TEST_F(EarlierVersionTest, ItsDayGoesOnAndIsPaidByMail) {
  constexpr struct {
    const char *save, *place;
    int64_t gems;
  } kPlayers[] = {{"veteran", "in place 18.", 45}, {"member", "in place 27.", 30}};
  for (auto& each : kPlayers) {
    SCOPED_TRACE(each.save);
    auto& player = LogIn(each.save);
    auto tasks = ServeFor<Ptr<UnionData>>(player, "GetUnionTaskList")->Tasks;
    EXPECT_EQ(tasks[0]->CurrentValue, 100);
    // The progress of 100 came from the save; only after this skip does the next arrival find the
    // day over and pay for it.
    SkipSeconds(kSecondsOfDay);
    Sandbox::Arrival::RunAll(player);

    std::map<std::string, Ptr<EmailData>> letters;
    for (auto& mail : Sandbox::MailsOf(player)) letters[Sandbox::Localized(mail->Title)] = mail;
    auto countIn = [&](const char* title, int32_t item) {
      // Looking up a missing title inserts an empty pointer, which counts as 0 and fails the
      // expectation.
      auto& mail = letters[title];
      return mail ? FirstWith(&AssertUpdate::Id, item, mail->Props)->Count : 0;
    };
    EXPECT_EQ(countIn("World Boss: your rewards", Props::Gems), each.gems);
    EXPECT_THAT(Sandbox::Localized(letters["World Boss: your rewards"]->Content),
                testing::HasSubstr(each.place));
    EXPECT_GE(countIn("Alliance Tasks: your rewards", Props::GuildCoin), 70);
  }
}

TEST_F(EarlierVersionTest, ItsLettersAreStillTranslated) {
  auto& player = LogIn("veteran");
  // Selected after the login, so letters already in the mailbox must follow the language when they
  // are read. A small Latin letter then betrays untranslated text; capitals alone would pass.
  Texts::Select("zh");
  for (auto& mail : Sandbox::MailsOf(player))
    for (auto& text : {mail->Title, mail->Content, mail->FromManagerName})
      EXPECT_THAT(Sandbox::Localized(text), testing::Not(testing::ContainsRegex("[a-z]"))) << text;
}

}  // namespace
