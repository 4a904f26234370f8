/*
 * Starts the game from the boot and plays until the main scene is reached. The first test follows
 * the expected path by script, then launches again on the folder the first run saved to. The
 * second makes the server refuse, drop and delay requests, and taps until the scene comes or the
 * limit is hit.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "driver/Application.h"
#include "driver/Script.h"
#include "driver/Sight.h"
#include "engine/base/Preferences.h"
#include "engine/base/Random.h"
#include "engine/scene/Scene.h"
#include "engine/ui/TextInput.h"
#include "sandbox/Server.h"
#include "tests/Fixture.h"

namespace {

struct FirstStartTest : GameTest {};

TEST_F(FirstStartTest, OneTapLeadsAReturningPlayerIntoTheGame) {
  Launch({.save = TempFolder()});
  Script::Load("scripts/boot/new-player.txt").Play(Pilot());
  Launch({.save = TempFolder()});
  Play(R"(until ServerMessageBtn 10
          tap ServerMessageBtn
          until MainScene 10
          expect sent Login)");
}

// Half of all requests fail, and the player taps whatever there is.
TEST_F(FirstStartTest, ThereIsNoDeadEnd) {
  constexpr int kMostTaps = 500;
  for (uint64_t seed = 1; seed <= 8; ++seed) {
    SCOPED_TRACE(seed);
    // A folder for each seed keeps a run from starting with the progress of the one before.
    std::string save = fmt::format("{}/{}", TempFolder(), seed);
    // Seeded before the application is built, so that draws made during its start follow the seed
    // too.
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
    // Counts rounds of four attempted taps, so the limit allows 2000 attempts.
    for (; Scene::Name() != "MainScene" && taps < kMostTaps; ++taps) {
      Node* form = Scene::Find("AccountInput");
      // The flag flips only once the form is there, because `&&` skips the exchange before that.
      // The name is thus typed a single time.
      if (form && !std::exchange(isTyped, true)) {
        Preferences::SetInt("COMPLETE_MOVIE", 1);
        form->Get<TextInput>()->SetText("ann");
      }
      for (const char* button : {"OKBtn", "btnConfirm", "ServerMessageBtn", "LoginBtn"})
        tap(button);
    }
    EXPECT_LT(taps, kMostTaps) << DescribeScene();
  }
}

}  // namespace
