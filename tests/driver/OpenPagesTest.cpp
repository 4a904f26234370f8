#include <map>
#include <regex>

#include "driver/Gallery.h"
#include "driver/Sight.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Views.h"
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
  static const std::regex time(R"(\d+ ?[dhms]\b|\d+[天时分秒]|\d+(:\d+)+)");
  return std::regex_replace(text, time, "T");
}

// The texts and buttons of a screen by their paths.
Contents ContentsOf(UIContext& screen) {
  Contents contents;
  screen.node->EachInChildren<Text>([&](Text* text) {
    if (!text->Active() || text->node->GetInParents<TextInput>()) return;
    if (!dynamic_cast<Countdown*>(text))
      contents[PathOf(*text->node)] += WithoutTimes(WithoutMarkup(text->GetText()));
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
    else if (found->second != text)
      ADD_FAILURE() << screen << " still shows " << found->second << " and not " << text << " at "
                    << path;
  }
  for (auto& [path, text] : kept)
    if (!anew.contains(path)) ADD_FAILURE() << screen << " still shows " << path << ": " << text;
}

struct OpenPagesLongTest : VeteranTest, testing::WithParamInterface<const char*> {};

TEST_P(OpenPagesLongTest, FollowWhatHappensBehindThem) {
  auto& screens = UIManager::Instance();
  for (auto* screen : Gallery::Screens()) {
    if (Gallery::FeatureOf(*screen).empty() || !OpensWithoutArguments(*screen)) continue;
    std::string name(screen->name);
    screens.OpenScreen(name);
    Pass(2);
    if (!screens.Find(name)) continue;
    Play(GetParam());
    Pass(4);
    auto* open = screens.Find(name);
    if (!open) continue;
    auto kept = ContentsOf(*open);
    screens.Close(open);
    Pass(0.5);
    screens.OpenScreen(name);
    Pass(2);
    if (auto* anew = screens.Find(name)) ExpectSame(kept, ContentsOf(*anew), name);
    screens.RemoveAll();
    Pass(0.5);
  }
}

INSTANTIATE_TEST_SUITE_P(After, OpenPagesLongTest,
                         testing::Values("skip 3h", "skip 1d", "server disconnect 1"));

}  // namespace
