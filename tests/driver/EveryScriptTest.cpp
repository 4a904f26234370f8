#include <algorithm>
#include <filesystem>

#include "driver/Script.h"
#include "tests/Fixture.h"

namespace {

// One test for each file below scripts/: scripts/field/forge.txt is Scripts.FieldForge.
[[maybe_unused]] const bool scriptsAdded = [] {
  namespace fs = std::filesystem;
  std::error_code noFolder;
  std::vector<fs::path> files(fs::recursive_directory_iterator("scripts", noFolder), {});
  std::ranges::sort(files);
  for (auto& file : files) {
    if (file.extension() != ".txt") continue;
    auto name = file.lexically_relative("scripts").replace_extension();
    AddGameTest("Scripts", name, file, [file](GameTest& test) {
      test.Pilot().watchesDots = true;
      test.Pass(0.1);
      Script::Load(file).Play(test.Pilot());
    });
  }
  return true;
}();

}  // namespace
