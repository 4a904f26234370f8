// Runs the tests from the project's folder. Beside the options of GoogleTest it takes:
//   --feature NAME   only the tests, scripts and screens in folders of this name, what follows them
//                    while they are open, and the tests of all tables, texts and red points
//   --log            prints the game's log as it is written, not only that of a failed test

#include <gmock/gmock.h>

#include <cstdio>
#include <filesystem>
#include <optional>
#include <string_view>

#include "boot/package/GamePackage.h"
#include "driver/Gallery.h"
#include "driver/LogWatch.h"
#include "driver/Reset.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Texts.h"
#include "engine/text/FontSet.h"
#include "engine/text/PackageFonts.h"
#include "engine/ui/Screen.h"
#include "foundation/ConfigManager.h"

namespace {

void StartPackage() { GamePackage::Start("build/package", ""); }

// Gives every test the same start, and prints the log of those that fail.
class TestIsolation : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    StartAtFixedDate();
    Random::Seed(0);
    StartPackage();
    AddPackageFonts(Fonts());
    Texts::SetLocales({"en", "zh"});
    Screen::Resize(Screen::kDesign);
    log.emplace();
  }

  void OnTestEnd(const testing::TestInfo& test) override {
    if (test.result()->Failed() && !Log::Printed) PrintLog();
    log.reset();
    ConfigManager::ReadText = readTable;
    ResetGame();
  }

  void PrintLog() const {
    constexpr size_t kMostLines = 20;
    auto& lines = log->Lines();
    for (size_t i = lines.size() - std::min(lines.size(), kMostLines); i < lines.size(); ++i)
      std::printf("  log: %s\n", lines[i].c_str());
  }

  std::optional<LogWatch> log;
  decltype(ConfigManager::ReadText) readTable = ConfigManager::ReadText;
};

// Returns false when the feature has no tests.
bool SelectFeature(const std::string& feature) {
  std::string filter, project = std::filesystem::current_path();
  bool isKnown = false;
  auto& all = *testing::UnitTest::GetInstance();
  for (int i = 0; i < all.total_test_suite_count(); ++i) {
    auto& suite = *all.GetTestSuite(i);
    for (int j = 0; j < suite.total_test_count(); ++j) {
      auto& test = *suite.GetTestInfo(j);
      std::string file = test.file();
      if (file.starts_with(project)) file.erase(0, project.size());
      bool isOwn = file.find("/" + feature + "/") != file.npos;
      bool isOfAll =
          file.find("tests/data/") != file.npos || file.ends_with("/RedPointRulesTest.cpp");
      isKnown |= isOwn;
      if (isOwn || isOfAll) filter += std::string(suite.name()) + "." + test.name() + ":";
    }
  }
  StartPackage();
  for (auto* screen : Gallery::Screens())
    if (Gallery::FeatureOf(*screen) == feature)
      for (std::string suite : {"OpenPagesLongTest", "HeightLongTest"})
        filter += "*/" + suite + ".*/" + std::string(screen->name) + "*:";
  std::string given = GTEST_FLAG_GET(filter), chosen = given.substr(0, given.find('-'));
  // A test that expects its process to end runs alone in a new one, which gets that test's name.
  if (chosen.empty() || chosen == "*") GTEST_FLAG_SET(filter, filter + given.substr(chosen.size()));
  return isKnown;
}

}  // namespace

int main(int count, char** words) {
  testing::InitGoogleMock(&count, words);
  Log::Printed = false;
  for (int i = 1; i < count; ++i) {
    std::string_view option = words[i];
    if (option == "--log") {
      Log::Printed = true;
    } else if (option == "--feature" && i + 1 < count) {
      if (SelectFeature(words[++i])) continue;
      std::fprintf(stderr, "No test, script or screen lies in a folder %s.\n", words[i]);
      return 2;
    } else if (option != "--help") {
      std::fprintf(stderr, "Unknown option %s\n", words[i]);
      return 2;
    }
  }
  testing::UnitTest::GetInstance()->listeners().Append(new TestIsolation);
  return RUN_ALL_TESTS();
}
