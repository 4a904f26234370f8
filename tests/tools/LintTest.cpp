/*
 * Writes a small source tree with known mistakes into a temporary folder, runs tools/lint on it
 * and compares the places that it reports. Just the part of each line before the first space
 * counts, so messages may be reworded but files and line numbers must stay. The lint and the
 * format rules are found by relative paths, so the test must run in the project's root folder.
 */
#include <fmt/format.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "tests/Fixture.h"

namespace {

struct LintTest : CleanTest {
  void WriteSource(const std::string& name, const std::string& text) {
    auto path = std::filesystem::path(TempFolder()) / name;
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path) << text;
  }
};

TEST_F(LintTest, NamesTheFileAndLineOfEachProblem) {
  std::filesystem::copy_file(".clang-format", TempFolder() + "/.clang-format");
  // Mail and chat are listed here but shop is not, which the report notes for the folder
  // src/features/shop.
  WriteSource("docs/architecture.md", "| `mail` | Mail |\n| `chat` | Chat |\n");
  WriteSource("src/net/Up.h", "#pragma once\n#include \"data/Down.h\"\n");
  WriteSource("src/data/Down.h", "#include \"net/Up.h\"\n");
  WriteSource("src/boot/Knows.h", "#include \"sandbox/Server.h\"\n");
  // The same include is accepted here in boot and reported below in driver.
  WriteSource("src/boot/Starts.h", "#include \"offline/Quests.h\"\n");
  WriteSource("src/driver/Reads.h", "#include \"offline/Quests.h\"\n");
  WriteSource("sandbox/Server.h", "#include \"data/Down.h\"\n");
  WriteSource("src/features/mail/Mail.h", "#include \"features/shop/Shop.h\"\n");
  WriteSource("src/features/shop/Shop.h", "#include \"features/mail/Mail.h\"\n");
  // One feature may include another: this is not reported, whereas mail and shop include each
  // other and both are.
  WriteSource("src/features/chat/Chat.h", "#include \"features/mail/Mail.h\"\n");
  WriteSource("src/features/chat/Talk.h", "#include \"field/Hud.h\"\n");
  WriteSource("tests/Untidy.cpp", "int tidy;\nint   untidy;\n");
  // The files are empty, so what is reported for src/ui is their number in one folder.
  for (int i = 0; i < 30; ++i) WriteSource(fmt::format("src/ui/View{}.h", i), "");

  std::string report = TempFolder() + "/report.txt";
  EXPECT_NE(std::system(fmt::format("tools/lint {} > {}", TempFolder(), report).c_str()), 0);
  std::vector<std::string> places;
  std::ifstream lines(report);
  for (std::string line; std::getline(lines, line);)
    places.push_back(line.substr(0, line.find(' ')));
  EXPECT_THAT(places, testing::UnorderedElementsAre(
                          "src/net/Up.h:2:", "src/boot/Knows.h:1:", "src/driver/Reads.h:1:",
                          "sandbox/Server.h:1:", "src/features/mail/Mail.h:1:",
                          "src/features/shop/Shop.h:1:", "src/features/chat/Talk.h:1:",
                          "tests/Untidy.cpp:2:", "src/ui:", "src/features/shop:"));
}

}  // namespace
