#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "driver/Gallery.h"
#include "driver/Reset.h"
#include "driver/Sight.h"
#include "engine/base/Random.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Views.h"
#include "tests/Fixture.h"
#include "ui/UIContext.h"
#include "ui/UIManager.h"

// When a phone unfolds or a window is resized, everything stands where it would stand if the screen
// were opened only then.

namespace {

// Between which heights something moves while it is watched.
struct Reach {
  float lowest = INFINITY, highest = -INFINITY;

  void Add(float y) {
    lowest = std::min(lowest, y);
    highest = std::max(highest, y);
  }
  float DistanceTo(const Reach& other) const {
    return std::max({0.f, lowest - other.highest, other.lowest - highest});
  }
};
using Places = std::map<std::string, Reach>;  // by path

// Rows are measured from the top of their list, which the player may have scrolled.
float HeightOf(const Node& node) {
  float height = ScreenRect(node).Center().y;
  for (const Node* each = &node; each->Parent(); each = each->Parent())
    if (auto* list = each->Parent()->Get<ScrollView>(); list && list->Content() == each)
      return height - ScreenRect(*each).Top();
  return height;
}

struct HeightLongTest : GameTest, testing::WithParamInterface<const ComponentClass*> {
  const ComponentClass& screen = *GetParam();

  // Plays the same in each call.
  void Begin(Vec2 size) {
    Quit();
    StartAtFixedDate();
    Random::Seed(0);
    Launch({.size = size});
    Play("start veteran");
  }

  Places Watch() {
    Places places;
    for (int i = 0; i < 10; ++i, Pass(0.1)) {
      std::map<std::string, int> counts;
      Scene::Root()->EachInChildren<Component>([&](Component* part) {
        const Node& node = *part->node;
        if (!part->Active() || part != node.Components().front() || node.Get<Camera>()) return;
        std::string path = PathOf(node);
        places[fmt::format("{} {}", path, ++counts[path])].Add(HeightOf(node));
      });
    }
    return places;
  }

  void OpenAnew(const std::string& sample) {
    std::unique_ptr<Component> made(screen.make());
    auto attributes = Views::RootAttributes(dynamic_cast<UIContext&>(*made).Row().AssetKey);
    UIManager::Instance().RemoveAll();
    Pass(0.5);
    UIManager::Instance().OpenScreen(
        screen.name,
        Gallery::ReadSample(attributes[sample.empty() ? "sample" : "sample-" + sample]));
  }

  // Returns what stands where on the tall screen, for each sample, when the game has begun on one
  // of the given size, and the screen has changed once while the sample was open and once while it
  // opened.
  std::map<std::string, Places> Visit(Vec2 size) {
    Begin(size);
    std::map<std::string, Places> visited;
    Gallery::Open(Pilot(), screen, [&](const std::string& sample) {
      Screen::Resize(Screen::kLargest);
      Pass(0.5);
      visited["open " + sample] = Watch();
      Screen::Resize(size);
      OpenAnew(sample);
      Pass(0.2);
      Screen::Resize(Screen::kLargest);
      Pass(1.5);
      visited["opening " + sample] = Watch();
      Screen::Resize(size);
    });
    return visited;
  }
};

TEST_P(HeightLongTest, LeavesNothingBehind) {
  if (Gallery::FeatureOf(screen).empty()) return;
  auto kept = Visit(Screen::kDesign);
  for (auto& [sample, places] : Visit(Screen::kLargest)) {
    std::string astray;
    for (auto& [path, place] : places) {
      constexpr float kTolerance = 20;
      auto found = kept[sample].find(path);
      if (found == kept[sample].end())
        astray += "\n  missing: " + path;
      else if (float distance = found->second.DistanceTo(place); distance > kTolerance)
        astray += fmt::format("\n  {:.0f} off: {}", distance, path);
    }
    EXPECT_EQ(astray, "") << sample;
  }
}

INSTANTIATE_TEST_SUITE_P(Each, HeightLongTest, testing::ValuesIn(Gallery::Screens()),
                         [](auto& test) { return std::string(test.param->name); });

}  // namespace
