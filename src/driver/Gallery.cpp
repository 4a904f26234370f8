/*
 * Visits the game's screens by driving the client frame by frame, and gathers what goes wrong as
 * lines of text. Show chooses the screens, saves pictures and prints the results; for a single
 * screen it relies on Open, which runs one Inspection over the screen's samples, so that problems
 * and the longest frame add up in one Visit. Errors reach that Visit by two ways: those taken from
 * the log after a run of frames, and refusals, which a log subscription notes as they are written.
 * The open screens belong to the shared UIManager, so a sample is shown only after the others have
 * been closed.
 */
#include "driver/Gallery.h"

#include <fmt/format.h>
#include <fnmatch.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <stdexcept>

#include "data/DataManager.h"
#include "driver/Application.h"
#include "driver/Autopilot.h"
#include "driver/ContactSheet.h"
#include "driver/LayoutFaults.h"
#include "driver/LogWatch.h"
#include "driver/Script.h"
#include "engine/anim/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/render/Picture.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Views.h"
#include "foundation/utils/Localize.h"
#include "records/Player.h"
#include "sandbox/Sentence.h"
#include "ui/UIManager.h"

namespace {

constexpr int kOpenFrames = 10;      // until a screen has opened or gone
constexpr int kEntranceFrames = 90;  // until its entrance is over
constexpr int kToastFrames = 300;    // until the message of a refusal has gone

// What a closed screen must not leave behind.
std::map<std::string, size_t> CountLiving() {
  return {{"objects", Object::Alive()},
          {"subscriptions", Events.Count()},
          {"routines", Routines::Count()},
          {"tweens", Tweens::Count()}};
}

// The row is asked of an instance, so one is made for this alone and destroyed on return. A
// component that is no UIContext gives an empty key.
std::string ViewKeyOf(const ComponentClass& screen) {
  std::unique_ptr<Component> made(screen.make());
  auto* context = dynamic_cast<UIContext*>(made.get());
  return context ? context->Row().AssetKey : "";
}

// Replaces each $text(KEY) by that text in the player's language. Up to three values, which may be
// keys themselves, can follow the key: $text(KEY,VALUE,KEY). A word that is no key is a name that
// the server gives, in English.
std::string WithSampleTexts(std::string sample) {
  constexpr std::string_view kOpening = "$text(";
  for (size_t at; (at = sample.find(kOpening)) != sample.npos;) {
    // The first closing parenthesis ends the placeholder and commas split it, so a value can
    // contain neither.
    size_t begin = at + kOpening.size(), end = sample.find(')', begin);
    if (end == sample.npos) throw std::runtime_error("the sample's $text isn't closed");
    auto words = Utf8::Split(std::string_view(sample).substr(begin, end - begin), ',');
    // Pads the missing values with empty words, so that words[1] to words[3] can be read below:
    // $text(a/b,5) gives "a/b", "5", "" and "". Values after the third are dropped.
    words.resize(4);
    auto valueOf = [](std::string_view word) {
      return word.find('/') == word.npos ? Sandbox::Localized(std::string(word)) : Localize(word);
    };
    std::string text =
        words[0].find('/') == words[0].npos
            ? valueOf(words[0])
            : Localize(words[0], valueOf(words[1]), valueOf(words[2]), valueOf(words[3]));
    // The text goes in as JSON, so the placeholder stands without quotes in the sample. The length
    // end + 1 - at takes the closing parenthesis along.
    sample.replace(at, end + 1 - at, Json::Write(text));
  }
  return sample;
}

// Opens and closes one screen, and notes what goes wrong.
class Inspection {
 public:
  Gallery::Visit visit;

  Inspection(Autopilot& pilot, const ComponentClass& screen) : pilot(pilot), screen(screen) {}
  // The subscribed callback holds `this`, so it must be gone before the object is.
  ~Inspection() { Log::Unsubscribe(refusals); }

  // `suffix` ends the names of the view's attributes: "-empty" for sample-empty and after-empty.
  void InspectSample(const std::string& suffix, const std::function<void()>& whileOpen) {
    // This is a copy, so looking up a missing attribute with [] merely adds an empty one here.
    // Empty steps are then skipped by PlaySteps.
    auto attributes = Views::RootAttributes(ViewKeyOf(screen));
    problemPrefix = suffix.empty() ? "" : "sample" + suffix + ": ";
    wasRefused = false;
    try {
      const std::string& sample = attributes["sample" + suffix];
      PlaySteps("before", attributes["before" + suffix]);
      // The steps before may have left screens open, which would spoil the picture, the layout
      // check and the timing.
      CloseAll();
      double opening = Open(sample);
      // Keeps the maximum over all samples of the screen. The steps played afterwards and the
      // openings in CheckForLeaks don't count.
      visit.milliseconds = std::max({visit.milliseconds, opening, PassFrames(kEntranceFrames)});
      PlaySteps("after", WithSampleTexts(attributes["after" + suffix]));
      CheckLayout();
      whileOpen();
      CloseAll();
      // A refusal puts up a message that outlasts the screen, so the living things aren't counted
      // then.
      if (!wasRefused) CheckForLeaks(sample);
    } catch (const std::runtime_error& failure) {
      // Open and ReadSample throw for a sample that fails; the next sample still gets its turn.
      // Exceptions of other kinds pass through to the caller.
      AddProblem(failure.what());
      CloseAll();
    }
    if (wasRefused) PassFrames(kToastFrames);
  }

 private:
  // A problem noted for the plain sample isn't noted again for the others: "x" blocks
  // "sample-empty: x". Yet "sample-empty: x" doesn't block "sample-full: x".
  void AddProblem(const std::string& problem) {
    // Opening a screen again repeats its problems.
    if (std::ranges::count(visit.problems, problem) == 0 &&
        std::ranges::count(visit.problems, problemPrefix + problem) == 0)
      visit.problems.push_back(problemPrefix + problem);
  }

  double Now() const { return pilot.application.ClientMilliseconds(); }

  // Returns the milliseconds of the longest frame.
  double PassFrames(int count) {
    double longest = 0;
    while (count-- > 0) {
      double start = Now();
      pilot.application.Frame();
      longest = std::max(longest, Now() - start);
    }
    for (auto& error : pilot.log.TakeErrors()) AddProblem(error);
    return longest;
  }

  // Returns the milliseconds of the longest frame. The call that opens counts towards the first.
  double Open(const std::string& sample) {
    // Read before the clock starts, so parsing isn't measured, and read anew at each opening, so
    // $soon still lies ahead.
    Arguments arguments = Gallery::ReadSample(sample);
    double start = Now();
    UIManager::Instance().OpenScreen(screen.name, std::move(arguments));
    PassFrames(1);
    double longest = Now() - start;
    longest = std::max(longest, PassFrames(1));
    // Without a renderer the draw list is collected here once and dropped. This falls between two
    // measured spans, so it adds nothing to the result.
    if (!Display::GetRenderer()) {
      DrawList list;
      Display::Collect(list);
    }
    longest = std::max(longest, PassFrames(kOpenFrames));
    if (!UIManager::Instance().Find(screen.name)) throw std::runtime_error("it closed by itself");
    return longest;
  }

  // Takes the steps by value, since it turns the semicolons of the attribute into the line breaks
  // of a script. The frames afterwards let the entrance of whatever the steps opened finish.
  void PlaySteps(const char* name, std::string steps) {
    if (steps.empty()) return;
    std::ranges::replace(steps, ';', '\n');
    Script(name, steps).Play(pilot);
    PassFrames(kEntranceFrames);
  }

  // Looks at all open screens, so a dialog that the steps opened is checked too.
  void CheckLayout() {
    for (auto& context : UIManager::Instance().Contexts())
      if (context && context->GetView())
        for (auto& fault : FindLayoutFaults(*context->GetView()->node)) AddProblem(fault);
  }

  void CloseAll() {
    // Closing may change the manager's list, so the loop runs over a copy.
    auto contexts = UIManager::Instance().Contexts();
    for (auto& each : contexts) UIManager::Instance().Close(each.Get());
    PassFrames(kOpenFrames);
  }

  // The first opening has filled the caches. The rest of the scene may grow by chance meanwhile,
  // so only what grows three times in a row is a leak.
  void CheckForLeaks(const std::string& sample) {
    // Holds the findings of the latest round only. One round without growth ends the check;
    // otherwise the third round's list is reported.
    std::vector<std::string> leaks;
    for (int round = 0; round < 3; ++round) {
      auto before = CountLiving();
      Open(sample);
      CloseAll();
      leaks.clear();
      for (auto& [what, count] : CountLiving())
        if (count > before[what])
          leaks.push_back(fmt::format("it leaves {} {} behind", count - before[what], what));
      if (leaks.empty() || wasRefused) return;
    }
    for (auto& each : leaks) AddProblem(each);
  }

  Autopilot& pilot;
  const ComponentClass& screen;
  std::string problemPrefix;
  bool wasRefused = false;
  // Declared last, so that the fields which the callback writes exist before it can be called.
  int refusals = Log::Subscribe([this](LogLevel, const std::string& line) {
    if (!line.starts_with("sandbox: ") || line.find(" refused: ") == line.npos) return;
    // The server refuses the status of a check-in whose days have all been claimed.
    if (line.starts_with("sandbox: Get7thStatus ")) return;
    wasRefused = true;
    AddProblem(line);
  });
};

// The order of the values is the visiting order, since ScreensInVisitingOrder sorts by them.
enum class TimeSkip { None, Hours, Weeks };

// Weeks outranks Hours, so it returns at once, while after an Hours step the search goes on: "skip
// 2; week 1" gives Weeks. A screen without a feature counts as None.
TimeSkip TimeSkippedBy(const ComponentClass& screen) {
  TimeSkip skip = TimeSkip::None;
  if (Gallery::FeatureOf(screen).empty()) return skip;
  for (auto& [name, steps] : Views::RootAttributes(ViewKeyOf(screen))) {
    if (!name.starts_with("before") && !name.starts_with("after")) continue;
    for (auto part : Utf8::Split(steps, ';')) {
      std::string_view step = Utf8::Trim(part);
      if (step.starts_with("week ")) return TimeSkip::Weeks;
      for (auto* skipping : {"skip ", "phase ", "kingdom "})
        if (step.starts_with(skipping)) skip = TimeSkip::Hours;
    }
  }
  return skip;
}

void PrintVisit(const std::string& name, const Gallery::Visit& visit) {
  std::printf("%-50s %7.2f ms\n", name.c_str(), visit.milliseconds);
  for (auto& each : visit.problems) std::printf("    %s\n", each.c_str());
}

}  // namespace

Arguments Gallery::ReadSample(std::string sample) {
  auto replace = [&](std::string_view word, const std::string& value) {
    // Searches from the front until the word is gone, so the value must not contain the word
    // itself.
    for (size_t at; (at = sample.find(word)) != sample.npos;)
      sample.replace(at, word.size(), value);
  };
  replace("$soon", std::to_string(Time::UnixSeconds() + 5000));
  auto& player = DataManager::Instance().ServerData;
  replace("$me", Json::Write(player ? player->RoleId : ""));
  sample = WithSampleFights(WithSampleTexts(sample));
  std::string_view list = Utf8::Trim(sample);
  std::vector<std::string> anyList, wrongTypes;
  // This read only tests the syntax; the arguments are made from the text itself below.
  if (!list.starts_with('[') || !Json::Read(list, anyList, {.problems = &wrongTypes}))
    throw std::runtime_error("the sample is no JSON list");
  // Cuts off the brackets: of "[1,2]", five characters long, the three in "1,2" remain.
  return ReadArguments(SplitValues(list.substr(1, list.size() - 2)));
}

std::vector<const ComponentClass*> Gallery::Screens() {
  std::vector<const ComponentClass*> screens;
  for (auto& [name, each] : ComponentClass::All())
    if (UIManager::Exists(name)) screens.push_back(each);
  return screens;
}

std::vector<const ComponentClass*> Gallery::ScreensInVisitingOrder() {
  auto screens = Screens();
  // The sort is stable, so screens of equal rank stay in the order of Screens.
  std::ranges::stable_sort(screens, {}, [](auto* each) { return TimeSkippedBy(*each); });
  return screens;
}

std::string Gallery::FeatureOf(const ComponentClass& screen) {
  auto* view = Assets::Current().Find(ViewKeyOf(screen));
  if (!view) return "";
  // Assets/views/FEATURE/.../NAME.xml
  auto parts = Utf8::Split(Assets::Current().Contents().Read(view->path), '/');
  // Assets/views/shop/Bag.xml has four parts and gives "shop"; a view directly in Assets/views has
  // three and gives none.
  return parts.size() > 3 ? std::string(parts[2]) : "";
}

Gallery::Visit Gallery::Open(Autopilot& pilot, const ComponentClass& screen,
                             const OnShown& onShown) {
  constexpr std::string_view kSample = "sample";
  auto attributes = Views::RootAttributes(ViewKeyOf(screen));
  if (!attributes.contains("sample"))
    return {.problems = {"its view has no sample; without arguments that is sample=\"[]\""}};
  Inspection inspection(pilot, screen);
  for (auto& attribute : attributes) {
    if (attribute.first != kSample && !attribute.first.starts_with("sample-")) continue;
    // Keeps the hyphen, as in "-empty", because InspectSample appends it to "before" and "after".
    // The callback gets the name without it.
    std::string suffix = attribute.first.substr(kSample.size());
    inspection.InspectSample(suffix, [&] {
      if (onShown) onShown(suffix.empty() ? "" : suffix.substr(1));
    });
  }
  return inspection.visit;
}

bool Gallery::Show(Autopilot& pilot, const std::string& folder, const std::string& pattern) {
  std::filesystem::create_directories(folder);
  std::map<std::string, ContactSheet> sheets;  // by feature
  int shown = 0, problems = 0;
  auto isWanted = [&](const std::string& feature, const std::string& name) {
    // Without flags, * matches a slash too, so a pattern can span the feature and the name.
    return fnmatch(("*" + pattern + "*").c_str(), (feature + "/" + name).c_str(), 0) == 0;
  };
  auto savePicture = [&](const std::string& feature, const std::string& name) {
    Pixels picture = pilot.application.TakePicture();
    if (picture.rgba.empty()) return;
    SavePng(picture, folder + "/" + name + ".png");
    sheets[feature].Add(name, picture);
  };
  auto report = [&](const std::string& feature, const std::string& name, const Visit& visit) {
    PrintVisit(feature + "/" + name, visit);
    ++shown;
    problems += int(visit.problems.size());
  };

  // The main scene isn't among the screens, so it is handled apart: no sample, no timing, only its
  // layout.
  if (isWanted("field", "MainScene")) {
    pilot.Wait(1);
    savePicture("field", "MainScene");
    report("field", "MainScene", {.problems = FindLayoutFaults(*Scene::Find("MainScene"))});
  }
  for (auto* screen : ScreensInVisitingOrder()) {
    std::string feature = FeatureOf(*screen);
    // BagContext becomes "Bag". A name without "Context" stays whole, since rfind then gives npos.
    std::string name(screen->name.substr(0, screen->name.rfind("Context")));
    if (!isWanted(feature, name)) continue;
    // The pictures are saved while Open still runs; the report follows when it has returned.
    report(feature, name, Open(pilot, *screen, [&](const std::string& sample) {
             savePicture(feature, sample.empty() ? name : name + "-" + sample);
           }));
  }
  if (shown == 0) throw std::invalid_argument("No screen matches " + pattern);

  for (auto& [feature, sheet] : sheets) {
    std::string file = fmt::format("{}/sheet-{}.png", folder, feature);
    if (SavePng(sheet.Draw(), file)) std::printf("%s\n", file.c_str());
  }
  std::printf("%d screens, %d problems\n", shown, problems);
  return problems == 0;
}
