/*
 * Checks when progress reaches the disk and what happens if the disk or the file fails. Each test
 * starts with 77 of item 10002 already saved, so a further 700000 shows up in the file as 700077.
 */
#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/base/Saves.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "tests/Fixture.h"

namespace {

struct SavesTest : GameTest {
  std::string file = TempFolder() + "/server.json";

  SavesTest() {
    Launch({.save = TempFolder()});
    Play("start new\ngive 10002 77\nwait 3");
  }
  ~SavesTest() override { Quit(); }
};

TEST_F(SavesTest, ASecondGameOnTheFolderIsToldThatOneRuns) {
  // Builds a second application on the folder the first still uses; the matcher calls this and
  // expects the constructor to throw.
  auto startSecond = [&] { Application({.package = "build/package", .save = TempFolder()}); };
  EXPECT_THAT(startSecond,
              testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("already running")));
  Play("give 10002 1\nexpect synced");
}

TEST_F(SavesTest, EverythingIsSavedWhenTheGameGoesToTheBackground) {
  Play("wait 2\ngive 10002 700000");
  Pilot().Send({.kind = InputEvent::Kind::Blur});
  Play("wait 0.01");
  EXPECT_THAT(*Files::Read(file), testing::HasSubstr("700077"));
}

TEST_F(SavesTest, BesideAWindowWhatThePlayerGetsIsSavedAtOnce) {
  Saves::WriteInBackground();
  Play("give 10002 700000\nwait 0.1");
  auto isSaved = [&] { return Files::Read(file)->find("700077") != std::string::npos; };
  // Writing happens in the background and takes real time, which game time doesn't follow. Gives
  // up after 5000 rounds, at least five seconds.
  for (int i = 0; i < 5000 && !isSaved(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Saves::Poll();
  }
  EXPECT_TRUE(isSaved());
}

TEST_F(SavesTest, WhatTheDeviceRemembersIsSavedAtOnce) {
  Preferences::SetInt("seen", 77);
  Play("wait 0.1");
  EXPECT_THAT(*Files::Read(TempFolder() + "/preferences.json"),
              testing::HasSubstr("\"seen\": \"77\""));
}

TEST_F(SavesTest, ADamagedFileGivesWayToItsLastGoodCopy) {
  Play("give 10001 5");
  Quit();
  // Cuts the file off in the middle after the game has quit, so nothing writes it again before the
  // next start.
  std::filesystem::resize_file(file, 100);
  Launch({.save = TempFolder()});
  Play(R"(until NoticeOKBtn 20
          wait 0.5
          expect NoticeText "last good copy"
          tap NoticeOKBtn
          gone NoticeOKBtn
          start new)");
  EXPECT_EQ(Client().GetPropsCount(Props::Gems), 77);
}

TEST_F(SavesTest, ThePlayerLearnsThatTheDiskIsFull) {
  // Every write to /dev/full fails for want of space. The sum is still in the file at the end, so
  // saving must go on after the failure.
  std::filesystem::create_symlink("/dev/full", file + ".new");
  Play(R"(give 10002 700000
          until NoticeOKBtn
          wait 0.5
          expect NoticeText "disk is full"
          tap NoticeOKBtn
          gone NoticeOKBtn
          wait 3)");
  EXPECT_THAT(*Files::Read(file), testing::HasSubstr("700077"));
}

}  // namespace
