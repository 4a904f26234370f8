#include <fmt/format.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "driver/Application.h"
#include "driver/Script.h"
#include "driver/Sight.h"
#include "engine/assets/Assets.h"
#include "engine/base/Files.h"
#include "engine/base/Random.h"
#include "engine/scene/Scene.h"
#include "engine/ui/TextInput.h"
#include "sandbox/Server.h"

namespace {

// A device with its server, which both remember what was played.
struct ScriptsTest : testing::Test {
  std::string save = std::filesystem::temp_directory_path() / fmt::format("vale-{}", getpid());

  ~ScriptsTest() override {
    Assets::Open("build/package");
    std::filesystem::remove_all(save);
  }

  void Play(const std::string& name) {
    Application application({.save = save});
    auto file = "scripts/" + name + ".txt";
    EXPECT_NO_THROW(Script(file, Files::Read(file).value()).Play(application));
  }
};

TEST_F(ScriptsTest, ANewPlayerAndTheSameOneAgain) {
  Play("new-player");
  Play("returning-player");
}

TEST_F(ScriptsTest, ABadNetworkOnlyTakesLonger) { Play("bad-network"); }

// Half of all requests fail, and the player taps whatever there is.
TEST_F(ScriptsTest, ThereIsNoDeadEnd) {
  constexpr int kMostTaps = 500;
  for (uint64_t seed = 1; seed <= 8; ++seed) {
    SCOPED_TRACE(seed);
    std::filesystem::remove_all(save);
    Random::Seed(seed);
    Application application({.save = save});
    for (const char* order : {"refuse 20%", "drop 20%", "delay 1 20%"})
      application.Server()->Fault(order);
    auto tap = [&](const std::string& button) {
      try {
        Script(button, "tap " + button).Play(application);
      } catch (const std::runtime_error&) {  // it isn't there
      }
    };
    bool isTyped = false;
    int taps = 0;
    for (; Scene::Name() != "MainScene" && taps < kMostTaps; ++taps) {
      Node* form = Scene::Find("AccountInput");
      if (form && !std::exchange(isTyped, true)) {
        form->Get<TextInput>()->SetText("ann");
        Scene::Find("PasswordInput")->Get<TextInput>()->SetText("secret");
      }
      for (const char* button : {"OKBtn", "ServerMessageBtn", "LoginBtn"}) tap(button);
    }
    EXPECT_LT(taps, kMostTaps) << DescribeScene();
  }
}

}  // namespace
