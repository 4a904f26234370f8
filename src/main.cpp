// Plays the game in a window, or without one what a script says.

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "driver/Application.h"
#include "driver/Script.h"
#include "engine/base/Random.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Screen.h"

namespace {

const char* const kUsage = R"(Usage: play [OPTIONS]
  --headless           no window; time runs as fast as the work allows
  --script FILE        plays the steps in this file, then ends
  --size WIDTHxHEIGHT  of the screen, in pixels
  --seed N             makes chance repeat itself
Steps:
)";

struct Options {
  bool headless = false;
  std::string script;
  int width = 0, height = 0;
  int64_t seed = 0;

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
      else if (name == "--size") require(std::sscanf(value().c_str(), "%dx%d", &width, &height) == 2 && width > 0 && height > 0);
      else if (name == "--seed") require(Utf8::ParseNumber(value(), seed));
      else throw std::invalid_argument("there is no option " + std::string(name));
    }
  }
};

std::string ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("there is no file " + path);
  return {std::istreambuf_iterator<char>(file), {}};
}

void Play(const Options& options) {
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  if (options.seed) Random::Seed(uint64_t(options.seed));
  Vec2 size = options.headless ? Screen::kDesign : Screen::kDesign / 2;
  if (options.width) size = {float(options.width), float(options.height)};
  std::string file = options.script;
  Application application(folder / "package", int(size.x), int(size.y), !options.headless);
  if (file.empty() && !application.HasWindow()) {
    file = folder.parent_path() / "scripts" / "tour.txt";
    std::printf("There is no window to play in. Playing %s instead.\n", file.c_str());
  }
  if (!file.empty()) return Script(file, ReadFile(file)).Play(application);
  while (!application.Closed()) application.Frame();
}

}  // namespace

int main(int count, char** words) try {
  Play(Options(count, words));
  return 0;
} catch (const std::invalid_argument& mistake) {
  std::fprintf(stderr, "%s\n%s%s", mistake.what(), kUsage, Script::Usage().c_str());
  return 2;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
