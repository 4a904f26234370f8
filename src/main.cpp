// Starts the game for a player, for a script, or for the gallery of all screens.

#include <cstdio>
#include <filesystem>
#include <optional>
#include <stdexcept>

#include "driver/Application.h"
#include "driver/Autopilot.h"
#include "driver/Gallery.h"
#include "driver/LogWatch.h"
#include "driver/Reset.h"
#include "driver/Script.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/base/Random.h"
#include "engine/base/Reflect.h"
#include "engine/base/Saves.h"
#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "engine/platform/Platform.h"
#include "engine/ui/Screen.h"

namespace {

// Ends with a heading, because main prints the steps from Script::Usage() right after it.
constexpr const char* kUsage = R"(Usage: play [OPTIONS]
  --web                builds and serves the game as a web page; only --port N and --account may follow
  --headless           no window; time runs as fast as the work allows
  --script FILE        plays the steps in this file, then ends
  --as WHO             starts as a new player (new) or the veteran; nothing is saved without --save
  --gallery DIR        writes a picture of every screen into this folder, then ends
  --only PATTERN       limits the gallery to screens whose FEATURE/NAME contains this; * is any
  --locale NAME        en or zh
  --size WIDTHxHEIGHT  of the screen, in pixels
  --safe-area T,B      the pixels at the top and the bottom that a notch or a bar covers
  --log LEVEL          the least that is logged: debug (with all packets), info or warning
  --save DIR           the folder for saves; without it a run without a window saves nothing
  --account URL        another account service, in place of the local server
  --resources URL      a server with updates of the assets; else the local one, or none
  --seed N             of the random numbers; without it a run without a window uses 0
Without a window the date is always 2 March 2026.
Keys: Escape goes back, Space or Enter presses the main button, Tab moves through a form; the mouse
wheel scrolls and zooms maps, as does a drag with Ctrl.
Steps of a script:
)";

// The command line, read and checked by the constructor. An empty text or optional means that the
// option wasn't given, and when one is given twice the last counts. Mistakes throw
// std::invalid_argument, which main turns into a hint and exit code 2.
struct Options {
  bool help = false, headless = false;
  std::string script, who, gallery, only, locale, save, account, resources;
  std::optional<Vec2> size;
  Vec2 unsafeEdges;  // top, bottom
  // Starts with the current level, so that Play changes nothing when it writes this back without
  // --log.
  LogLevel logLevel = Log::Lowest;
  std::optional<uint64_t> seed;

  Options(int count, char** words) {
    for (int i = 1; i < count; ++i) {
      std::string_view name = words[i];
      // Takes the next word and moves i past it, so the loop doesn't read it as an option. The
      // word is taken whatever it looks like, even if it starts with dashes.
      auto value = [&]() -> std::string {
        if (++i == count) throw std::invalid_argument(std::string(name) + " needs a value");
        return words[i];
      };
      if (name == "--help")
        help = true;
      else if (name == "--headless")
        headless = true;
      else if (name == "--script")
        script = value();
      else if (name == "--as")
        who = value();
      else if (name == "--gallery")
        gallery = value();
      else if (name == "--only")
        only = value();
      else if (name == "--locale")
        locale = ReadLocale(value());
      else if (name == "--size")
        size = ReadSize(value());
      else if (name == "--safe-area")
        unsafeEdges = ReadEdges(value());
      else if (name == "--log")
        logLevel = ReadLogLevel(value());
      else if (name == "--save")
        save = value();
      else if (name == "--account")
        account = ReadAddress(value());
      else if (name == "--resources")
        resources = ReadAddress(value());
      else if (name == "--seed")
        seed = ReadSeed(value());
      else
        throw std::invalid_argument("Unknown option " + std::string(name));
    }
    // Stands after the loop so that the order of the options doesn't matter.
    if (!gallery.empty()) headless = true;
  }

 private:
  static uint64_t ReadSeed(const std::string& text) {
    uint64_t seed = 0;
    if (Utf8::ParseNumber(text, seed)) return seed;
    throw std::invalid_argument("A seed is a number, not " + text);
  }
  static std::string ReadAddress(const std::string& text) {
    // The scheme alone is refused, as it names no server. What follows it isn't checked here.
    for (std::string_view scheme : {"http://", "https://"})
      if (text.starts_with(scheme) && text != scheme) return text;
    throw std::invalid_argument("An address is written like http://localhost:8080, not " + text);
  }
  static LogLevel ReadLogLevel(const std::string& text) {
    if (text == "debug") return LogLevel::Debug;
    if (text == "info") return LogLevel::Info;
    if (text == "warning") return LogLevel::Warning;
    throw std::invalid_argument("A log level is debug, info or warning, not " + text);
  }
  static std::string ReadLocale(const std::string& text) {
    if (text == "en" || text == "zh") return text;
    throw std::invalid_argument("A locale is en or zh, not " + text);
  }
  static Vec2 ReadEdges(const std::string& text) {
    Vec2 edges;
    // Zero is allowed for an edge that nothing covers. "90,40" leaves out 90 pixels at the top and
    // 40 at the bottom.
    if (Parse(text, edges) && edges.x >= 0 && edges.y >= 0) return edges;
    throw std::invalid_argument("A safe area is written like 90,40, not " + text);
  }
  static Vec2 ReadSize(const std::string& text) {
    Vec2 size;
    auto parts = Utf8::Split(text, 'x');
    // Both sides must be from 1 to 16384. "1080x1920x2" has three parts and is refused.
    if (parts.size() == 2 && Utf8::ParseNumber(parts[0], size.x) &&
        Utf8::ParseNumber(parts[1], size.y) && std::min(size.x, size.y) >= 1 &&
        std::max(size.x, size.y) <= 16384)
      return size;
    throw std::invalid_argument("A size is written like 1080x1920, not " + text);
  }
};

constexpr const char* kWindowPlace = "window_place";

// Where the player has left the window. A new one has only a size.
Rect FindWindowPlace() {
  Rect place;
  // Parse fails when nothing has been stored yet. A stored place without an area is ignored too,
  // since such a window couldn't be seen.
  if (Parse(Preferences::GetText(kWindowPlace), place) && place.width >= 1 && place.height >= 1)
    return place;
  return {0, 0, Screen::kDesign.x / 2, Screen::kDesign.y / 2};
}

// Returns what becomes the exit code. The pilot refers to the log watch, which therefore has to be
// created first and outlives it.
bool ShowGallery(Application& application, const Options& options) {
  LogWatch log;
  Autopilot pilot(application, log);
  pilot.StartAs(options.who.empty() ? "veteran" : options.who);
  return Gallery::Show(pilot, options.gallery, options.only);
}

// Follows the link to the running program, so the package is found from whatever folder the game
// is started.
std::filesystem::path BuildFolder() {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path();
}

// Also opens the window, unless there can't be one.
Application::Settings MakeSettings(const Options& options) {
  Application::Settings settings{
      .package = BuildFolder() / "package", .save = options.save, .account = options.account};
  settings.resources = options.resources;
  if (options.size) settings.size = *options.size;
  // Without a window, the save folder stays the one given with --save, and the stored window place
  // is neither read nor written.
  if (options.headless) return settings;

  // A run with --as must not touch the player's own saves, so it has no default folder.
  std::string ownSaves = options.who.empty() ? Platform::DataFolder() : "";
  std::string save = options.save.empty() ? ownSaves : options.save;
  // Has to come before FindWindowPlace and Has, which read from the preferences.
  Preferences::Open(save);
  Rect place = options.size ? Rect{0, 0, options.size->x, options.size->y} : FindWindowPlace();
  // Tells MakeWindow that the position in place is no wish of the player's, because none is
  // stored.
  bool isNew = !options.size && !Preferences::Has(kWindowPlace);
  settings.window = MakeWindow("Morning Vale", place, isNew);
  // If no window could be made, the run goes on like a headless one and must not write into the
  // player's own folder.
  if (settings.window) settings.save = save;
  if (settings.window && save == ownSaves) Platform::SharedPictures = Platform::PictureFolder();
  return settings;
}

// Runs frames until the game is closed, then remembers where the window was. A size given with
// --size is for this run only and isn't stored.
void PlayInWindow(Application& application, Renderer& window, const Options& options) {
  // Kept to find out at the end whether the player has resized the window.
  const Vec2 openedSize = window.Place().Size();
  while (!application.Closed()) application.Frame();
  Rect place = window.Place();
  if (options.size || place.width == 0) return;
  // A window that was only made to fit a smaller desktop gets its own size back on a larger one.
  if (place.Size() == openedSize) {
    // The stored place is still the old one here. If it was 540x960 and the desktop only had room
    // for 540x700, 540x960 is stored again.
    const Rect wanted = FindWindowPlace();
    place.width = std::max(place.width, wanted.width);
    place.height = std::max(place.height, wanted.height);
  }
  Preferences::SetText(kWindowPlace, Print(place));
}

void TakeSomePictures(Application& application) {
  std::printf("There is no window to play in. These pictures show a few moments:\n");
  // The scripts lie beside the build folder, while the package lies inside it.
  Script::Load(BuildFolder().parent_path() / "scripts/tour.txt").Play(application);
}

// Returns false when the gallery has found problems.
bool Play(const Options& options) {
  Log::Lowest = options.logLevel;
  Screen::SetUnsafeEdges(options.unsafeEdges.x, options.unsafeEdges.y);
  Application::Settings settings = MakeSettings(options);
  // Taken before the settings move into the application. From then on this pointer tells whether
  // there is a window.
  Renderer* window = settings.window.get();
  // A run without a window repeats itself, as its seed is 0 by default. With a window the seed is
  // set only on request, so that games differ.
  if (!window || options.seed) Random::Seed(options.seed.value_or(0));
  if (!window && options.account.empty()) StartAtFixedDate();

  Application application(std::move(settings));
  if (window) Saves::WriteInBackground();
  // The first frames already ask the server for names and notices.
  if (!options.locale.empty()) Texts::Select(options.locale);
  // Returns before the steps for --as, because the gallery starts its player itself.
  if (!options.gallery.empty()) return ShowGallery(application, options);
  // Tutorials are switched on only for somebody who plays by hand. "--as new" alone plays the two
  // steps "tutorials on" and "start new", while with --script it is just "start new".
  std::string start = options.script.empty() ? "tutorials on\nstart " : "start ";
  if (!options.who.empty()) Script("--as", start + options.who).Play(application);
  // A script is played even when there is a window, and the game ends with it instead of waiting
  // to be closed.
  if (!options.script.empty()) {
    Script::Load(options.script).Play(application);
  } else if (window) {
    PlayInWindow(application, *window, options);
  } else if (options.who.empty()) {
    TakeSomePictures(application);
  } else {
    throw std::invalid_argument("Without a window --as needs a --script");
  }
  return true;
}

}  // namespace

// The exit code is 0 for success, 1 for a failure or a gallery with problems, and 2 for a wrong
// command line. A std::invalid_argument thrown while playing, as for --as without a script, also
// gives 2: it is no runtime_error, so the inner handler lets it pass.
int main(int count, char** words) try {
  Options options(count, words);
  if (options.help) {
    std::printf("%s%s", kUsage, Script::Usage().c_str());
    return 0;
  }
  try {
    return Play(options) ? 0 : 1;
  } catch (const std::runtime_error& error) {
    // A player who started the game from the desktop sees no terminal.
    if (!options.headless && options.script.empty()) Platform::ShowFatalError(error.what());
    // Goes on to the handlers of the whole function, which print the message and choose the exit
    // code.
    throw;
  }
} catch (const std::invalid_argument& mistake) {
  std::fprintf(stderr, "%s\nplay --help lists the options.\n", mistake.what());
  return 2;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
