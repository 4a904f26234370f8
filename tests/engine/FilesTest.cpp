/*
 * Checks that what is stored on disk survives damage, full disks, kills and late folders. Files
 * writes and reads whole files; Saves builds on that with a backup, a check of the content and a
 * problem that waits to be acknowledged; Preferences keeps its values by the same means. The tests
 * spoil the files behind the back of these classes and then read again. A Saves::FolderLock is
 * taken before saves are written, and its end finishes the writes that still wait.
 */
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/base/Saves.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "tests/Fixture.h"
#include "tests/Until.h"

namespace {

using testing::ElementsAre;

struct FilesTest : CleanTest {
  std::string folder = TempFolder();

  // A text counts as good if it reads as a map of names to numbers without any problem.
  // Saves::Read falls back to the backup when this check refuses the save.
  static std::optional<std::string> ReadSave(const std::string& path) {
    return Saves::Read(path, [](const std::string& text) {
      Map<std::string, int32_t> levels;
      std::vector<std::string> problems;
      return Json::Read(text, levels, {.problems = &problems}) && problems.empty();
    });
  }
};

TEST_F(FilesTest, WritesWholeFilesAndMakesTheirFolders) {
  ExpectError("can't write");
  // The length is given because the text contains a zero byte, at which it would otherwise end.
  std::string bytes("a\0b\r\n", 5);
  EXPECT_TRUE(Files::Write(folder + "/deep/b", bytes));
  EXPECT_TRUE(Files::Write(folder + "/deep/a", "old"));
  EXPECT_TRUE(Files::Write(folder + "/deep/a", ""));
  EXPECT_EQ(Files::Read(folder + "/deep/b"), bytes);
  EXPECT_EQ(Files::Read(folder + "/deep/a"), "");
  EXPECT_EQ(Files::Read(folder + "/deep/c"), std::nullopt);
  EXPECT_EQ(Files::Read(folder + "/deep"), std::nullopt);
  EXPECT_FALSE(Files::Write(folder + "/deep", "over a folder"));
  // The listing also shows that writing leaves no temporary files behind.
  EXPECT_THAT(Files::List(folder + "/deep"), ElementsAre("a", "b"));
  EXPECT_THAT(Files::List(folder), ElementsAre("deep"));
  EXPECT_THAT(Files::List(folder + "/none"), ElementsAre());
}

TEST_F(FilesTest, NamesFromOutsideStayInTheFolder) {
  EXPECT_EQ(Files::Inside("/save", "shots/1.png"), "/save/shots/1.png");
  // The last name goes into a folder first and then climbs two levels, so looking only at its
  // beginning wouldn't stop it.
  for (auto* name : {"", "/etc/passwd", "..", "../x", "a/../../x"}) {
    EXPECT_EQ(Files::Inside("/save", name), "") << name;
  }
}

TEST_F(FilesTest, PreferencesOutliveTheProgramOnceFlushed) {
  Preferences::Open(folder);
  Preferences::SetText("name", "Ann \"\xE2\x98\x85\"");
  // This is -(2^53 + 1), which a double can't hold: it comes back unchanged only if it is stored
  // as an integer.
  Preferences::SetInt("count", -9007199254740993);
  Preferences::SetFloat("volume", 0.1f);
  Preferences::SetInt("gone", 1);
  Preferences::Delete("gone");
  Preferences::Flush();
  Preferences::SetText("name", "never flushed");

  Preferences::Open(folder);
  EXPECT_EQ(Preferences::GetText("name"), "Ann \"\xE2\x98\x85\"");
  EXPECT_EQ(Preferences::GetInt("count"), -9007199254740993);
  EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
  EXPECT_FALSE(Preferences::Has("gone"));
  // A value of another kind counts as absent, so the given default is returned.
  EXPECT_EQ(Preferences::GetInt("name", 7), 7);
  EXPECT_EQ(Preferences::GetText("absent", "x"), "x");

  Preferences::DeleteAll();
  Preferences::Flush();
  Preferences::Open(folder);
  EXPECT_FALSE(Preferences::Has("name"));
}

TEST_F(FilesTest, DamagedPreferencesAreKeptAsideAndTheLastGoodOnesServe) {
  std::string path = folder + "/preferences.json";
  // One text is cut off, one is valid JSON of the wrong shape and one is empty.
  for (auto* damaged : {"{\"name\": \"An", "[1, 2]", ""}) {
    std::filesystem::remove_all(folder);
    Saves::FolderLock lock(folder);
    Files::Write(path, damaged);
    Preferences::Open(folder);
    // There is no backup yet, so the values are lost, but the damaged file is kept under another
    // name.
    EXPECT_EQ(Saves::PendingProblem(), Saves::Problem::Lost);
    EXPECT_FALSE(Preferences::Has("name"));
    EXPECT_EQ(Files::Read(path + ".damaged"), damaged);
    Saves::AcknowledgeProblem();

    // The second flush makes the first file the backup, so after the next damage level 1 returns,
    // not 2.
    for (int level : {1, 2}) {
      Preferences::SetInt("level", level);
      Preferences::Flush();
    }
    Files::Write(path, damaged);
    Preferences::Open(folder);
    EXPECT_EQ(Saves::PendingProblem(), Saves::Problem::Restored);
    Preferences::Open(folder);  // again, before anything was saved
    EXPECT_EQ(Preferences::GetInt("level"), 1);
  }
}

TEST_F(FilesTest, ASaveThatIsMissingOrBlankIsRestoredToo) {
  std::string path = folder + "/save";
  // The plus sign turns each lambda into a plain function pointer, giving both the one type that
  // the list needs.
  for (auto spoil : {+[](const std::string& file) { std::filesystem::remove(file); },
                     +[](const std::string& file) { Files::Write(file, "{}"); }}) {
    std::filesystem::remove_all(folder);
    Saves::FolderLock lock(folder);
    spoil(path);
    EXPECT_EQ(ReadSave(path), std::nullopt);
    // With neither a save nor a backup there is nothing to restore, so no problem is reported.
    EXPECT_EQ(Saves::PendingProblem(), std::nullopt) << "a first start";
    Saves::Write(path, "{\"level\": 1}");
    Saves::Write(path, "{}");
    // An empty map that the game saved itself is valid. The same text put there by plain
    // Files::Write, as spoil does, counts as blank.
    EXPECT_EQ(ReadSave(path), "{}");
    spoil(path);
    EXPECT_EQ(ReadSave(path), "{\"level\": 1}");
    EXPECT_EQ(Saves::PendingProblem(), Saves::Problem::Restored);
  }
}

TEST_F(FilesTest, ARestoredSaveAndItsBackupAreNotOneFile) {
  std::string path = folder + "/save";
  Saves::FolderLock lock(folder);
  for (auto* content : {"{\"level\": 1}", "{\"level\": 2}"}) Saves::Write(path, content);
  for (int round = 0; round < 2; ++round) {
    // If the two were links to one file, cutting the save to 5 bytes would cut the backup as well,
    // and the second round would find nothing to restore.
    std::filesystem::resize_file(path, 5);  // in place
    EXPECT_EQ(ReadSave(path), "{\"level\": 1}");
  }
}

TEST_F(FilesTest, ASingleFlippedBitIsNoticed) {
  std::string path = folder + "/save", text = R"({"Player 7":0})";
  Saves::FolderLock lock(folder);
  Saves::Write(path, text);
  std::string good = *Files::Read(path);
  // Flips each of the 14 x 8 = 112 bits in turn. Bit 72 is the lowest of byte 9 and turns the 7
  // into a 6, which is still valid JSON, so parsing alone wouldn't notice it.
  for (size_t bit = 0; bit < text.size() * 8; ++bit) {
    std::string flipped = good;
    flipped[bit / 8] ^= char(1 << bit % 8);
    Files::Write(path + ".bak", good);
    Files::Write(path, flipped);
    ASSERT_EQ(ReadSave(path), text) << "bit " << bit;
  }
  // A file without the mark that Saves::Write leaves is accepted if its content passes the check.
  Files::Write(path, R"({"older": 1})");
  EXPECT_EQ(ReadSave(path), R"({"older": 1})");
}

TEST_F(FilesTest, RestoringSurvivesAKillAtAnyMoment) {
  std::string path = folder + "/save";
  Saves::FolderLock lock(folder);
  Saves::Write(path, "{\"level\": 1}");
  std::string good = *Files::Read(path);
  // 100 rounds kill the child between 0 and 495 microseconds after the fork, each starting from a
  // cut-off save and a good backup.
  for (int microseconds = 0; microseconds < 500; microseconds += 5) {
    Files::Write(path, "{\"level\": 1");
    Files::Write(path + ".bak", good);
    pid_t child = fork();
    if (child == 0) {
      ReadSave(path);
      // Leaves without running the destructors and exit handlers that the child shares with the
      // test program.
      _exit(0);
    }
    std::this_thread::sleep_for(std::chrono::microseconds(microseconds));
    kill(child, SIGKILL);
    // The child has to be gone before the save is read, or it could still be restoring at the same
    // time.
    waitpid(child, nullptr, 0);
    ASSERT_EQ(ReadSave(path), "{\"level\": 1}") << "after " << microseconds;
  }
}

TEST_F(FilesTest, AFullDiskIsReportedOnceAndSavingResumes) {
  Saves::FolderLock lock(folder);
  std::string path = folder + "/save";
  auto writeToFullDisk = [&] {
    // Each write to this device fails for want of space. The new content goes to the ".new" file
    // first, so the save itself stays whole. Making the link a second time works only because the
    // failed write has removed it.
    std::filesystem::create_symlink("/dev/full", path + ".new");
    EXPECT_FALSE(Saves::Write(path, "lost"));
  };
  for (auto* content : {R"({"first": 1})", R"({"second": 2})"}) {
    EXPECT_TRUE(Saves::Write(path, content));
    writeToFullDisk();
    EXPECT_EQ(Saves::PendingProblem(), Saves::Problem::DiskFull);
    Saves::AcknowledgeProblem();
    // The same trouble isn't reported again once acknowledged. The successful write of the next
    // round makes it worth reporting anew.
    writeToFullDisk();
    EXPECT_EQ(Saves::PendingProblem(), std::nullopt);
    EXPECT_EQ(ReadSave(path), content);
  }
}

TEST_F(FilesTest, WhatCantBeReadIsNeverWrittenOver) {
  std::string path = folder + "/save", best = "{\"level\": 20}";
  Saves::FolderLock lock(folder);
  // Something is there but can't be read as a save, which differs from a first start without any
  // file.
  std::filesystem::create_symlink("/dev/null", path);
  EXPECT_EQ(ReadSave(path), std::nullopt);
  Files::Write(path, best);  // it can be read again, but the game has begun without it
  // The game never saw this save, so writing is refused until it has been read.
  EXPECT_FALSE(Saves::Write(path, "{\"level\": 1}"));
  EXPECT_EQ(Saves::PendingProblem(), Saves::Problem::Unreadable);
  EXPECT_EQ(ReadSave(path), best);
  EXPECT_TRUE(Saves::Write(path, "{\"level\": 21}"));
}

TEST_F(FilesTest, ADamagedSaveThatCantBeKeptAsideStaysInItsPlace) {
  std::string path = folder + "/save", damaged = "{\"level\": 2";
  // A folder that isn't empty can't be replaced by a file, so the damaged save can't be moved to
  // that name.
  std::filesystem::create_directories(path + ".damaged/full");
  Saves::FolderLock lock(folder);
  Files::Write(path + ".bak", "{\"level\": 1}");
  Files::Write(path, damaged);
  EXPECT_EQ(ReadSave(path), "{\"level\": 1}");
  // The backup serves, but a write would destroy the only copy of the damaged save, so it is
  // refused.
  EXPECT_FALSE(Saves::Write(path, "{\"level\": 3}"));
  EXPECT_EQ(Files::Read(path), damaged);
}

TEST_F(FilesTest, AFolderThatCantBeMadeIsUsedAsSoonAsItCan) {
  std::string home = folder + "/home", path = home + "/vale/save", content = "{\"level\": 1}";
  // A plain file stands where the folder should be, so nothing can be made below it.
  Files::Write(home, "");
  Saves::FolderLock lock(home + "/vale");
  EXPECT_EQ(ReadSave(path), std::nullopt);
  EXPECT_FALSE(Saves::Write(path, content));
  EXPECT_EQ(Saves::PendingProblem(), Saves::Problem::WriteFailed);

  std::filesystem::remove(home);
  Files::Write(path, "a save on a disk that was mounted late");
  // The save that turned up was never read, so it isn't written over. Once it is removed, writing
  // works.
  EXPECT_FALSE(Saves::Write(path, content));
  std::filesystem::remove(path);
  EXPECT_TRUE(Saves::Write(path, content));
  // The first lock holds the folder by now, though it couldn't be made when the lock was taken, so
  // a second lock throws.
  EXPECT_THROW(Saves::FolderLock(home + "/vale"), std::runtime_error);
}

TEST_F(FilesTest, BackgroundWritesAreRetriedAndFinishedAtTheEnd) {
  std::string path = folder + "/save";
  {
    Saves::FolderLock lock(folder);
    Saves::WriteInBackground();
    std::filesystem::create_symlink("/dev/full", path + ".new");
    Saves::Write(path, "{\"level\": 1}");
    // In the background a failure can't be returned by Write, so it appears as a pending problem
    // during a poll.
    EXPECT_TRUE(
        Until([] { return Saves::PendingProblem() == Saves::Problem::DiskFull; }, Saves::Poll));
    // Moves the clock on so that the failed write is tried again; the content was kept for that.
    Time::Advance(3);
    EXPECT_TRUE(Until([&] { return ReadSave(path) == "{\"level\": 1}"; }, Saves::Poll));
    Saves::Write(path, "{\"level\": 2}");
    Saves::Write(path, "{\"level\": 3}");
    EXPECT_TRUE(Until([&] { return ReadSave(path) == "{\"level\": 3}"; }, Saves::Poll));
    Saves::Write(path, "{\"level\": 4}");
    // No poll follows. The lock's destructor has to finish the writing, and the later of the two
    // contents must win.
    Saves::Write(path, "{\"level\": 5}");
  }
  EXPECT_EQ(ReadSave(path), "{\"level\": 5}");
}

}  // namespace
