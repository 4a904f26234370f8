#include <gmock/gmock.h>

#include "driver/Application.h"
#include "driver/Gallery.h"
#include "engine/anim/Tween.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "ui/UIContext.h"

namespace {

class UntidyUIView : public UIView {
  COMPONENT(UntidyUIView, UIView)
 protected:
  void OnStart() override {
    Node::Make("litter");
    Events.Register(Event<>{"litter"}, [] {});
    Tween::LocalX(Scene::Root(), 0, 100);
  }

 private:
  Element<Text> lost{this, "Lost"};
};
SCREEN(UntidyUI)

TEST(Gallery, FindsWhatAScreenLacksAndLeavesBehind) {
  Application application({});
  application.Frame();
  Views::Define("UntidyUIView", "<View><Node/></View>");
  auto visit = Gallery::Open(application, ComponentClass::Of<UntidyUIContext>());
  EXPECT_EQ(visit.missing, 1);
  EXPECT_THAT(
      visit.problems,
      testing::ElementsAre("UntidyUIView: no fitting element Lost", "it leaves 1 objects behind",
                           "it leaves 1 subscriptions behind", "it leaves 1 tweens behind"));
  Events.RemoveAll();
}

bool BelongsToATest(const ComponentClass& screen) {
  std::unique_ptr<Component> made(screen.make());
  return std::string_view(typeid(*made).name()).find("_GLOBAL__N_") != std::string_view::npos;
}

// In the two shapes between which most phones lie.
TEST(Gallery, EveryScreenOpensAndClosesCleanly) {
  for (float height : {1920, 2400}) {
    Application application({.size = {1080, height}});
    Gallery::LogIn(application);
    for (auto* screen : Gallery::Screens()) {
      if (BelongsToATest(*screen)) continue;
      SCOPED_TRACE(std::string(screen->name) + " at height " + std::to_string(height));
      EXPECT_THAT(Gallery::Open(application, *screen).problems, testing::IsEmpty());
    }
  }
}

}  // namespace
