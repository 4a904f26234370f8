#include "tests/Fixture.h"

#include <fmt/format.h>
#include <unistd.h>

#include <cctype>
#include <filesystem>
#include <utility>

#include "data/DataManager.h"
#include "driver/Script.h"
#include "engine/base/EventBus.h"
#include "engine/base/Preferences.h"
#include "engine/base/Time.h"
#include "engine/scene/Scene.h"
#include "sandbox/Player.h"

namespace {

// "field/bad-network" becomes "FieldBadNetwork".
std::string ToTestName(const std::string& text) {
  std::string name;
  bool startsWord = true;
  for (unsigned char letter : text) {
    if (std::isalnum(letter)) name += char(startsWord ? std::toupper(letter) : letter);
    startsWord = !std::isalnum(letter);
  }
  return name;
}

struct AddedTest : GameTest {
  std::function<void(GameTest&)> body;

  explicit AddedTest(std::function<void(GameTest&)> body) : body(std::move(body)) {}
  void TestBody() override { body(*this); }
};

}  // namespace

CleanTest::~CleanTest() {
  Events.RemoveAll();
  Scene::Clear();  // what is destroyed may log errors too
  for (auto& error : TakeErrors()) ADD_FAILURE() << "The log has an error: " << error;
  for (auto& text : expectedErrors) {
    EXPECT_TRUE(logWatch.Contains(text)) << "The log lacks the error: " << text;
  }
  if (tempFolder.empty()) return;
  Preferences::Open("");  // they may be kept in that folder
  std::filesystem::remove_all(tempFolder);
}

void CleanTest::ExpectError(const std::string& text) {
  logWatch.Allow(text);
  expectedErrors.push_back(text);
}

const std::string& CleanTest::TempFolder() {
  if (tempFolder.empty()) {
    tempFolder = std::filesystem::temp_directory_path() / fmt::format("vale-test-{}", getpid());
    std::filesystem::remove_all(tempFolder);
    std::filesystem::create_directories(tempFolder);
  }
  return tempFolder;
}

void GameTest::Launch(Application::Settings settings) {
  Quit();
  launched = std::make_unique<Application>(std::move(settings));
  autopilot = std::make_unique<Autopilot>(*launched, logWatch);
  autopilot->writesFiles = autopilot->watchesDots = false;
}

void GameTest::Quit() {
  autopilot = nullptr;
  launched = nullptr;
}

Autopilot& GameTest::Pilot() {
  if (!autopilot) Launch();
  return *autopilot;
}

void GameTest::Play(const std::string& steps, const char* file, int line) {
  Script script(fmt::format("{}:{}", file, line), steps);
  if (!launched || Scene::Name().empty()) Pass(0.1);  // the first frame loads the first scene
  script.Play(Pilot());
}

void GameTest::Pass(double seconds) {
  PassUntil([] { return false; }, seconds);
}

void GameTest::TapNow(Vec2 place, double time) {
  for (auto kind : {InputEvent::Kind::Down, InputEvent::Kind::Up})
    App().Send({.kind = kind, .time = time, .position = place});
}

// Unlike a script it goes on after an error in the log, so that the test can look at it.
bool GameTest::PassUntil(const std::function<bool()>& condition, double seconds) {
  for (double end = Time::Real() + seconds - 1e-6; !condition(); App().Frame())
    if (Time::Real() >= end) return false;
  return true;
}

GamePlayerData& GameTest::Client() { return EditPlayer(); }
GamePlayerData& GameTest::Server() { return PlayerOnServer().data; }

void AddGameTest(const char* suite, const std::string& name, const std::string& file,
                 std::function<void(GameTest&)> body) {
  testing::RegisterTest(suite, ToTestName(name).c_str(), nullptr, nullptr, file.c_str(), 1,
                        [body]() -> GameTest* { return new AddedTest(body); });
}
