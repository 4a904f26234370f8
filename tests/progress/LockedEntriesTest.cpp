#include <cmath>
#include <memory>
#include <set>

#include "driver/Gallery.h"
#include "driver/Sight.h"
#include "engine/base/EventBus.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Views.h"
#include "foundation/GameEventDef.h"
#include "progress/UnlockItem.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/world/Dragons.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

struct LockedEntriesTest : NewPlayerTest {
  static UIManager& Screens() { return UIManager::Instance(); }

  // Returns a point on each part that a finger can hit, also on those beside the picture.
  static std::vector<Vec2> FindPointsOfParts(const Node& entry) {
    constexpr float kStep = 12;
    std::vector<Vec2> points;
    std::set<Node*> found;
    entry.EachInChildren<Graphic>([&](Graphic* each) {
      if (!each->Active()) return;
      Rect area = ScreenRect(*each->node);
      for (float y = area.y + 1; y < area.Top(); y += kStep) {
        for (float x = area.x + 1; x < area.Right(); x += kStep) {
          Graphic* hit = Display::Touched({x, y});
          if (hit && hit->node->IsUnder(&entry) && found.insert(hit->node).second)
            points.push_back({x, y});
        }
      }
    });
    return points;
  }

  // Taps every part of whatever is locked there. Returns how many parts that were.
  size_t TapLocked(const Node& place) {
    std::vector<Node*> locked;
    place.EachInChildren<UnlockItem>([&](UnlockItem* each) {
      if (each->Active() && !each->IsUnlock()) locked.push_back(each->node);
    });
    size_t taps = 0;
    auto open = Screens().Contexts();
    for (Node* entry : locked) {
      auto points = FindPointsOfParts(*entry);
      EXPECT_FALSE(points.empty()) << PathOf(*entry);
      for (Vec2 point : points) {
        std::string part = PathOf(*Display::Touched(point)->node);
        while (Node* toast = Scene::Find("ToastUIView")) toast->Destroy();
        Pilot().Touch(point);
        Pass(0.6);
        EXPECT_TRUE(FindVisible("ToastUIView")) << part << " doesn't say why";
        EXPECT_EQ(Screens().Contexts(), open) << part << " opens something";
        ++taps;
      }
    }
    return taps;
  }
};

TEST_F(LockedEntriesTest, EveryPartOfALockedButtonTellsWhyAndOpensNothing) {
  EXPECT_GT(TapLocked(*Scene::Find("MainScene")), 12u);
  constexpr int32_t kPip = 10001;  // a dragon, whose partner is locked
  Sandbox::PutIntoBag(PlayerOnServer(), Sandbox::MakeDragon(kPip));
  PlayerOnServer().Push("DragonDataUpdate", Server().DragonData);
  Node* shelf = Node::Make("Shelf");
  shelf->SetActive(false);
  std::set<std::string_view> screensWithLocks;
  for (auto* screen : Gallery::Screens()) {
    std::unique_ptr<Component> made(screen->make());
    std::string view = dynamic_cast<UIContext&>(*made).Row().AssetKey;
    if (Gallery::FeatureOf(*screen).empty()) continue;
    if (!Views::Make(view, shelf)->GetInChildren<UnlockItem>()) continue;
    SCOPED_TRACE(view);
    screensWithLocks.insert(screen->name);
    Screens().OpenScreen(screen->name, Gallery::ReadSample(Views::RootAttributes(view)["sample"]));
    Pass(1.5);
    EXPECT_GT(TapLocked(*Screens().Find(screen->name)->node), 0u);
    Screens().RemoveAll();
    Pass(0.5);
  }
  EXPECT_GE(screensWithLocks.size(), 4u);
}

TEST_F(LockedEntriesTest, AnOpenedFeaturesNameWorksAtOnce) {
  Play("tap \"Shop\"\nuntil \"Reach level 11\"\nwait 1");
  Client().SetUnlockStatus(Feature::Shop, 0);
  Events.Raise(EventOf(GameEventDef::EVENT_SYSTEM_UNLOCK, Feature::Shop));
  Play("tap \"Shop\"\nuntil BusinessMainUIView");
}

}  // namespace
