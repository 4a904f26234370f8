/*
 * Covers loading views, sprites and skeletons, which are requested now and delivered by a later
 * Assets::Poll. The fixture defines two tiny views, and Note records the name of each node that
 * arrives, or "nothing" for a null one. Poll delivers what is due and empties that record, so
 * every check sees only the latest arrivals.
 */
#include "engine/anim/Figures.h"
#include "engine/ui/Graphic.h"
#include "foundation/utils/Loading.h"
#include "tests/engine/UiTest.h"

namespace {

using testing::ElementsAre;

struct LoadingTest : UiTest {
  std::vector<std::string> arrived;

  LoadingTest() {
    Assets::Open("build/package");
    Views::Define("A", "<View><Node/></View>");
    Views::Define("B", "<View><Node/></View>");
  }
  Utils::OnNode Note() {
    return [this](Node* made) { arrived.push_back(made ? made->Name() : "nothing"); };
  }
  std::vector<std::string> Poll() {
    Assets::Poll();
    return std::exchange(arrived, {});
  }
};

TEST_F(LoadingTest, ViewsArriveLaterAndInOrder) {
  ExpectError("no view Missing");
  Utils::LoadChildPrefab(screen, "B", Note());
  Utils::LoadPrefab("A", screen, Vec3{1, 2}, Note());
  Utils::LoadChildPrefab(screen, "Missing", Note());
  Utils::LoadPrefab("Missing", Note());
  // Nothing is attached during the request itself.
  EXPECT_EQ(screen->ChildCount(), 0);
  // Arrivals keep the order of the requests. The two requests for the missing view report
  // "nothing" only once between them.
  EXPECT_THAT(Poll(), ElementsAre("B", "A", "nothing"));
  EXPECT_EQ(screen->Child(1)->Position(), Vec3(1, 2));
}

TEST_F(LoadingTest, AViewMayKeepItsPlaceInTheWorld) {
  screen->SetLocalScale(2);
  Utils::LoadPrefab("A", screen, false);
  Utils::LoadPrefab("A", screen, true);
  Poll();
  // Without keeping its place the view has local scale 1 and grows with its parent. Keeping it
  // means 1 / 2 = 0.5, which cancels the parent's scale of 2.
  EXPECT_EQ(screen->Child(0)->LocalScale(), Vec2(1, 1));
  EXPECT_EQ(screen->Child(1)->LocalScale(), Vec2(0.5f, 0.5f));
}

TEST_F(LoadingTest, AListThatIsFilledAnewGetsNothingOld) {
  Node* list = Node::Make("List", screen);
  Utils::LoadChildPrefab(list, "A", Note());
  // Clearing the list also cancels the load still pending for it, so A does not turn up beside B.
  // Destroying the list does the same.
  list->DestroyChildren();
  Utils::LoadChildPrefab(list, "B", Note());
  EXPECT_THAT(Poll(), ElementsAre("B"));
  Utils::LoadChildPrefab(list, "A", Note());
  list->Destroy();
  EXPECT_THAT(Poll(), ElementsAre());
}

TEST_F(LoadingTest, TheNewestRequestShows) {
  auto* image = Show<Image>("<Image sprite='close'/>");
  Utils::LoadSpriteAsync(image, "button_primary", true);
  EXPECT_EQ(image->node->Size(), image->Sprite()->size);
  // Replaces the request before it, so "close" is what shows after Poll.
  Utils::LoadSpriteAsync(image, "close");
  Poll();
  EXPECT_EQ(image->Sprite()->name, "close");
  // An image that is null is accepted and ignored.
  Utils::LoadSpriteAsync(nullptr, "close");

  auto* figure = Show<SkeletonAnimation>("<SkeletonAnimation/>");
  int events = 0;
  figure->State().onStart.Add([&](const SkeletonEvent&) { ++events; });
  Utils::LoadSkeleton(figure, "bat", "idle", [&] { arrived.push_back("bat"); });
  Utils::LoadSkeleton(figure, "crab", "idle", [&] { arrived.push_back("crab"); });
  // The bat was overtaken before it arrived, so neither its callback nor its start event runs.
  EXPECT_THAT(Poll(), ElementsAre("crab"));
  EXPECT_EQ(Print(figure->State().Data()), "crab");
  EXPECT_EQ(figure->State().Playing(0), "idle");
  EXPECT_EQ(events, 1);
}

TEST_F(LoadingTest, AssetsStayLoadedWithTheirNode) {
  Node* node = Node::Make("Holder", screen);
  AssetHandle load = Assets::Load("close", node);
  Utils::AutoRelease(node, load);
  // Watches the sprite without keeping it alive; with the local handle cleared, only the node's
  // hold is left.
  std::weak_ptr<const SpriteData> sprite;
  load->Then([&](const AssetLoad& done) { sprite = done.sprite; });
  load = nullptr;
  Poll();
  EXPECT_FALSE(sprite.expired());
  node->DisposeAndDestroy();
  EXPECT_TRUE(sprite.expired());
}

}  // namespace
