#include <algorithm>
#include <filesystem>

#include "driver/Script.h"
#include "engine/base/Files.h"
#include "tests/Fixture.h"

namespace {

namespace fs = std::filesystem;

void AddScript(const fs::path& file, const fs::path& name, const char* steps) {
  AddGameTest("Scripts", name, file, [=](GameTest& test) {
    test.Pilot().watchesDots = true;
    test.Play(steps);
    Script::Load(file).Play(test.Pilot());
  });
}

bool IsShort(const fs::path& file) { return !file.filename().string().starts_with("long-"); }

bool OrdersFaults(const fs::path& file) {
  return Files::Read(file).value_or("").find("\nserver ") != std::string::npos;
}

// One test for each file below scripts/: scripts/field/forge.txt is Scripts.FieldForge. The short
// ones are played once more, as FieldForgeReordered, against a server that answers each command
// before it pushes what has changed. Those with faults of their own need these instead.
[[maybe_unused]] const bool scriptsAdded = [] {
  std::error_code noFolder;
  std::vector<fs::path> files(fs::recursive_directory_iterator("scripts", noFolder), {});
  std::ranges::sort(files);
  for (auto& file : files) {
    if (file.extension() != ".txt") continue;
    auto name = file.lexically_relative("scripts").replace_extension();
    AddScript(file, name, "");
    if (IsShort(file) && !OrdersFaults(file))
      AddScript(file, name.concat("-reordered"), "server reorder 100%");
  }
  return true;
}();

}  // namespace
