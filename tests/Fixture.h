#pragma once

#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/Editing.h"
#include "driver/Application.h"
#include "driver/Autopilot.h"
#include "driver/LogWatch.h"

// Before each test, tests/main.cpp resets the game: no scene, no managers, no preferences, a fixed
// date and seed, and the shipped package in English. No test needs to tidy those up.

// The base of all fixtures. An error in the log fails the test, unless the test expects it.
class CleanTest : public testing::Test {
 public:
  ~CleanTest() override;

  // By the end of the test a line with this text must have been logged. It may be an error.
  void ExpectError(const std::string& text);
  // Returns the errors since the last call, which then don't fail the test.
  std::vector<std::string> TakeErrors() { return logWatch.TakeErrors(); }
  // A folder of the test's own, which is removed after it.
  const std::string& TempFolder();

  LogWatch logWatch;

 private:
  std::vector<std::string> expectedErrors;
  std::string tempFolder;
};

// The whole game with its local server. It is launched when a test first uses it.
//
//   struct MailTest : VeteranTest {};
//   TEST_F(MailTest, AReadMailIsMarked) {
//     Play("tap MailBtn\nuntil item\ntap item 2\nexpect sent ReadMail");
//     EXPECT_TRUE(Client().EmailData[1]->IsRead);
//   }
class GameTest : public CleanTest {
 public:
  // Ends the game if it runs, and starts it anew. No frame has passed yet.
  void Launch(Application::Settings settings = {});
  void Quit();

  // Plays steps of a script (`./play --help` lists them). One that fails ends the test.
  void Play(const std::string& steps, const char* file = __builtin_FILE(),
            int line = __builtin_LINE());
  void Pass(double seconds);
  // Doesn't wait until the game takes taps, as `tap` does. The next frame handles the tap, which
  // may have happened at a time before it.
  void TapNow(Vec2 place, double time = InputEvent().time);
  // Returns whether the condition came true in time.
  bool PassUntil(const std::function<bool()>& condition, double seconds = 20);

  Application& App() { return Pilot().application; }
  Autopilot& Pilot();
  // The player's state on either side.
  static GamePlayerData& Client();
  GamePlayerData& Server();
  Sandbox::Player& PlayerOnServer() { return Pilot().PlayerOnServer(); }
  // The arguments of each such command that reached the server, except those that an `expect sent`
  // has met or passed over.
  std::deque<std::string>& Sent(const std::string& command) { return Pilot().Sent(command); }

 private:
  std::unique_ptr<Application> launched;
  std::unique_ptr<Autopilot> autopilot;
};

// A new player stands in the main scene.
struct NewPlayerTest : GameTest {
  NewPlayerTest() { Play("start new"); }
};

// The veteran, who is far along and has everything, stands in the main scene.
struct VeteranTest : GameTest {
  VeteranTest() { Play("start veteran"); }
};

// Adds a test whose name is only known at run time. `file` is what it tests, and decides the
// feature to which it belongs.
void AddGameTest(const char* suite, const std::string& name, const std::string& file,
                 std::function<void(GameTest&)> body);
