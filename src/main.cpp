// Plays the game in a window, or without one what a script says.

#include <cstdio>
#include <filesystem>
#include <optional>
#include <stdexcept>

#include "driver/Application.h"
#include "driver/Gallery.h"
#include "driver/Script.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/base/Random.h"
#include "engine/base/Utf8.h"
#include "engine/platform/Platform.h"
#include "engine/ui/Screen.h"

namespace {

const char* const kUsage = R"(Usage: play [OPTIONS]
  --headless           no window; time runs as fast as the work allows
  --script FILE        plays the steps in this file, then ends
  --gallery DIR        writes a picture of every screen into this folder, then ends
  --save DIR           where the game remembers things; without a window it else remembers nothing
  --size WIDTHxHEIGHT  of the screen, in pixels
  --seed N             decides what chance brings; without a window it else is always the same
Steps:
)";

struct Options {
  bool headless = false;
  std::string script, gallery, save;
  int width = 0, height = 0;
  std::optional<uint64_t> seed;

  Options(int count, char** words) {
    for (int i = 1; i < count; ++i) {
      std::string_view name = words[i];
      auto value = [&]() -> std::string {
        if (++i == count) throw std::invalid_argument(std::string(name) + " needs a value");
        return words[i];
      };
      auto require = [&](bool valid) {
        if (!valid) throw std::invalid_argument(fmt::format("{} can't be {}", name, words[i]));
      };
      if (name == "--headless") headless = true;
      else if (name == "--script") script = value();
      else if (name == "--gallery") headless = true, gallery = value();
      else if (name == "--save") save = value();
      else if (name == "--size") require(std::sscanf(value().c_str(), "%dx%d", &width, &height) == 2 && width > 0 && height > 0);
      else if (name == "--seed") require(Utf8::ParseNumber(value(), seed.emplace()));
      else throw std::invalid_argument("there is no option " + std::string(name));
    }
  }
};

// False when the gallery has found faults.
bool Play(const Options& options) {
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  if (options.seed || options.headless) Random::Seed(options.seed.value_or(0));
  Vec2 size = options.headless ? Screen::kDesign : Screen::kDesign / 2;
  if (options.width) size = {float(options.width), float(options.height)};
  Application application(folder / "package", int(size.x), int(size.y), !options.headless);
  Preferences::Open(options.save.empty() && application.HasWindow() ? Platform::DataFolder() : options.save);
  if (!options.gallery.empty()) return Gallery::Show(application, options.gallery);
  std::string file = options.script;
  if (file.empty() && !application.HasWindow()) {
    file = folder.parent_path() / "scripts" / "tour.txt";
    std::printf("There is no window to play in. Playing %s instead.\n", file.c_str());
  }
  if (!file.empty()) {
    auto text = Files::Read(file);
    if (!text) throw std::runtime_error("there is no file " + file);
    Script(file, *text).Play(application);
  } else {
    while (!application.Closed()) application.Frame();
  }
  return true;
}

}  // namespace

int main(int count, char** words) try {
  return Play(Options(count, words)) ? 0 : 1;
} catch (const std::invalid_argument& mistake) {
  std::fprintf(stderr, "%s\n%s%s", mistake.what(), kUsage, Script::Usage().c_str());
  return 2;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
