#include <algorithm>
#include <cmath>
#include <map>
#include <regex>

#include "driver/Gallery.h"
#include "driver/Sight.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Views.h"
#include "net/commands/Session.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"
#include "ui/widgets/Countdown.h"

// An open screen shows what it would show if it were opened now, whatever has happened behind it.

namespace {

using Contents = std::map<std::string, std::string>;

bool OpensWithoutArguments(const ComponentClass& screen) {
  std::unique_ptr<Component> made(screen.make());
  auto* context = dynamic_cast<UIContext*>(made.get());
  return context && Views::RootAttributes(context->Row().AssetKey)["sample"] == "[]";
}

// Times run on between two looks.
std::string WithoutTimes(const std::string& text) {
  static const std::regex time(R"(\d+ ?([dhms]|min)\b|\d+[天时分秒]|\d+(:\d+)+)");
  return std::regex_replace(text, time, "T");
}

// Rivals grow and energy heals in the seconds between two looks, so large numbers may differ a bit.
bool IsSameText(const std::string& one, const std::string& other) {
  static const std::regex number(R"(\d+(\.\d+)?)");
  if (std::regex_replace(one, number, "N") != std::regex_replace(other, number, "N")) return false;
  using Numbers = std::sregex_iterator;
  return std::equal(Numbers(one.begin(), one.end(), number), Numbers(),
                    Numbers(other.begin(), other.end(), number), Numbers(), [](auto& a, auto& b) {
                      constexpr double kGrowth = 0.05;
                      double first = std::stod(a.str()), second = std::stod(b.str());
                      return std::abs(first - second) <= kGrowth * std::max(first, second);
                    });
}

// The texts and buttons of a screen by their paths.
Contents ContentsOf(UIContext& screen) {
  Contents contents;
  screen.node->EachInChildren<Text>([&](Text* text) {
    if (!text->Active() || text->node->GetInParents<TextInput>()) return;
    if (text->node->Name() == "memberCountLabel") return;  // rivals join the lanes all the time
    if (!dynamic_cast<Countdown*>(text))
      contents[PathOf(*text->node)] += WithoutTimes(WithoutMarkup(text->GetText())) + " ";
  });
  screen.node->EachInChildren<Button>([&](Button* button) {
    if (button->Active())
      contents[PathOf(*button->node)] += button->Interactable() ? " (ready)" : " (off)";
  });
  return contents;
}

void ExpectSame(const Contents& kept, const Contents& anew, const std::string& screen) {
  for (auto& [path, text] : anew) {
    auto found = kept.find(path);
    if (found == kept.end())
      ADD_FAILURE() << screen << " lacks " << path << ": " << text;
    else if (!IsSameText(found->second, text))
      ADD_FAILURE() << screen << " still shows " << found->second << " and not " << text << " at "
                    << path;
  }
  for (auto& [path, text] : kept)
    if (!anew.contains(path)) ADD_FAILURE() << screen << " still shows " << path << ": " << text;
}

// What happens behind an open screen: steps of a script, and more of them while the connection is
// away.
struct Happening {
  const char *online, *offline = "";
};

struct OpenPagesLongTest : VeteranTest, testing::WithParamInterface<Happening> {
  // Returns whether the server has refused a request since that line of the log.
  bool WasRefused(size_t line) {
    auto& lines = logWatch.Lines();
    return std::any_of(lines.begin() + std::ptrdiff_t(line), lines.end(),
                       [](auto& each) { return each.find("was refused with code") != each.npos; });
  }
};

TEST_P(OpenPagesLongTest, FollowWhatHappensBehindThem) {
  auto& screens = UIManager::Instance();
  for (auto* screen : Gallery::Screens()) {
    if (Gallery::FeatureOf(*screen).empty() || !OpensWithoutArguments(*screen)) continue;
    std::string name(screen->name);
    screens.OpenScreen(name);
    Pass(2);
    if (!screens.Find(name)) continue;
    Play(GetParam().online);
    Commands::HeartBeat();  // a connection is lost with the next request
    Pass(0.1);
    Play(GetParam().offline);
    Pass(3.9);
    auto* open = screens.Find(name);
    // One without controls is a scene that plays by itself.
    if (!open || !open->node->GetInChildren<Button>()) continue;
    auto kept = ContentsOf(*open);
    screens.Close(open);
    Pass(0.5);
    size_t line = logWatch.Lines().size();
    screens.OpenScreen(name);
    Pass(6);  // as long as the first, so that an animation has come as far
    auto* anew = screens.Find(name);
    // Without an answer a screen keeps what it last knew.
    if (anew && !WasRefused(line)) ExpectSame(kept, ContentsOf(*anew), name);
    screens.RemoveAll();
    Pass(0.5);
  }
}

INSTANTIATE_TEST_SUITE_P(
    After, OpenPagesLongTest,
    testing::Values(Happening{"skip 3h"}, Happening{"skip 1d"}, Happening{"week 1"},
                    Happening{"server disconnect 1",
                              "skip 1d\nfinish rank\ngive 10001 5000\ngive 10002 500"}));

}  // namespace
