#include <fmt/format.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "driver/Application.h"
#include "driver/Script.h"
#include "engine/assets/Assets.h"
#include "engine/base/Files.h"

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

}  // namespace
