/*
 * Checks tweens on nodes, animators written in view markup, particle systems and skeleton figures,
 * driven by whole scene frames. The fixture clears the scene and seeds the random numbers so that
 * runs repeat. Tests then move time on with Run or Scene::Frame and look at the nodes, or at the
 * vertices that Drawn collects.
 */
#include <gmock/gmock.h>

#include "engine/anim/Animator.h"
#include "engine/anim/Figures.h"
#include "engine/anim/Particles.h"
#include "engine/anim/Tween.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Views.h"
#include "tests/Fixture.h"

namespace {

using testing::ElementsAre;

struct AnimationTest : CleanTest {
  AnimationTest() {
    Scene::Clear();
    Random::Seed(1);
  }

  // Frames of 0.1 s.
  static void Run(int frames) {
    while (frames-- > 0) Scene::Frame(0.1);
  }
  static DrawList Drawn() {
    DrawList list;
    Display::Collect(list);
    return list;
  }
};

TEST_F(AnimationTest, TweensMoveNodes) {
  Node* node = Node::Make("node");
  node->SetLocalRotation(350);
  Tween::LocalX(node, 5, 0.2f);
  Tween::LocalY(node, 3, 0.1f);
  // From 350 up to 10 are 20 degrees, so the first of two frames ends at 360, which reads as 0.
  Tween::Rotation(node, 10, 0.2f).Ease(Ease::Linear);
  Run(1);
  EXPECT_EQ(node->LocalRotation(), 0);  // the short way
  Run(1);
  EXPECT_EQ(node->LocalPosition(), Vec3(5, 3));

  // The 370 is an end value: from 10 each turn adds 360 degrees. 1005 frames make 100.5 turns, and
  // the half turn leaves 10 + 180 = 190.
  Tween turning = Tween::Spin(node, 370, 1).Ease(Ease::Linear).Loops(-1, Loop::Incremental);
  Run(1005);
  EXPECT_NEAR(node->LocalRotation(), 190, 0.01);
  turning.Stop();

  Tween::Scale(nullptr, 2, 1).Delay(1).OnComplete([] { FAIL(); });
  // Two seconds cover the delay and the duration, so a tween without a target would have completed
  // by now if it ran.
  Run(20);
}

TEST_F(AnimationTest, PathsTellTheirPointsAndShakesComeBack) {
  Node* node = Node::Make("node");
  std::vector<int> passed;
  // The legs from the origin are 1, 1 and 2 long, so 0.4 s means one unit per frame. Point 0 is
  // the start, which is told together with point 1 in the first frame.
  Tween::Path(node, {{1, 0}, {1, 1}, {3, 1}}, 0.4f, false, [&](int point) {
    passed.push_back(point);
  }).Ease(Ease::Linear);
  Run(1);
  EXPECT_EQ(node->Position(), Vec3(1, 0));
  EXPECT_THAT(passed, ElementsAre(0, 1));
  Run(3);
  EXPECT_THAT(passed, ElementsAre(0, 1, 2, 3));

  Vec3 start = node->Position();
  Tween shake = Tween::Shake(node, 1, {2, 0});
  float widest = 0;
  // Nine of the ten frames, so that the shake is still under way when Finish puts the node back.
  for (int i = 0; i < 9; ++i) {
    Run(1);
    widest = std::max(widest, std::abs(node->Position().x - start.x));
    EXPECT_EQ(node->Position().y, start.y);
  }
  EXPECT_GT(widest, 0.5f);
  EXPECT_LE(widest, 2);
  shake.Finish();
  EXPECT_EQ(node->Position(), start);
}

TEST_F(AnimationTest, AnimatorPlaysTheStatesOfItsView) {
  Views::Define("Panel", R"(<View><Node x="10" y="20">
      <_Animator state="open"/>
      <_Motion state="open" y="0,-80 0.4,0,Linear"/>
      <_Motion state="blink" target="Light" alpha="0,0 0.2,1,Linear" loop="true"/>
      <_Motion state="blink" target="Badge" active="0,0 0.3,1"/>
      <TouchArea name="Light"/>
      <Node name="Badge"/>
    </Node></View>)");
  Node* panel = Views::Make("Panel");
  auto* animator = panel->Get<Animator>();
  auto* light = panel->Find("Light")->Get<Graphic>();
  Node* badge = panel->Find("Badge");
  std::vector<std::string> heard;
  animator->onEnter.Add([&](const std::string& state) { heard.push_back("+" + state); });
  animator->onExit.Add([&](const std::string& state) { heard.push_back("-" + state); });

  // The motion's y is added to the node's own 20: 20 - 80 = -60 as soon as the view is made, and a
  // quarter of the way later 20 - 60 = -40.
  EXPECT_EQ(panel->AnchoredPosition(), Vec2(10, -60));
  Run(1);
  EXPECT_EQ(panel->AnchoredPosition(), Vec2(10, -40));
  // Starts 0.1 s into the state, halfway through the light's 0.2 s. Two more frames reach 0.3 s,
  // where the looping light is at half again and the badge, which does not loop, gets its second
  // key.
  animator->Play("blink", 0.1f);
  EXPECT_NEAR(light->GetColor().a, 0.5f, 1e-5f);
  EXPECT_FALSE(badge->ActiveSelf());
  Run(2);
  EXPECT_NEAR(light->GetColor().a, 0.5f, 1e-5f);
  EXPECT_TRUE(badge->ActiveSelf());
  animator->Play("blink");
  EXPECT_FALSE(badge->ActiveSelf());
  // The handlers were added after "open" had begun, so its start is missing. Playing the current
  // state again leaves it and enters it anew.
  EXPECT_THAT(heard, ElementsAre("-open", "+blink", "-blink", "+blink"));

  panel->SetActive(false);
  panel->SetActive(true);
  // Switching the node off and on returns the animator to the state named in the markup, from its
  // beginning.
  EXPECT_EQ(animator->Playing(), "open");
  Run(10);
  EXPECT_EQ(panel->AnchoredPosition(), Vec2(10, 20));
}

TEST_F(AnimationTest, ParticlesDependOnTimeAndNotOnFrames) {
  Views::Define("Sparks", R"(<View><ParticleSystem burst="3" rate="20" duration="0.5" life="0.3,0.6"
      speed="50,100" gravity="200" spin="0,90" alphaCurve="0,1 1,0,Linear"/></View>)");
  auto fly = [&](double frame, int frames) {
    Scene::Clear();
    // Both flights need the same random numbers, or their particles could not be compared.
    Random::Seed(7);
    auto* system = Views::Make("Sparks")->Get<ParticleSystem>();
    for (int i = 0; i < frames; ++i) Scene::Frame(frame);
    EXPECT_EQ(Drawn().vertices.size(), system->Count() * 4);
    return std::pair{system, Drawn().vertices};
  };
  auto [system, once] = fly(0.41, 1);
  // Has to come before the next flight, whose Scene::Clear removes this system's node.
  EXPECT_GT(system->Count(), 6u);
  // 20 frames of 0.0205 s add up to the same 0.41 s.
  auto [same, often] = fly(0.0205, 20);
  ASSERT_EQ(once.size(), often.size());
  for (size_t i = 0; i < once.size(); ++i) EXPECT_NEAR(once[i].x, often[i].x, 0.01f);

  // Brings the time to 1.11 s, just past the 0.5 s of sending out and the longest life of 0.6 s.
  Run(7);
  EXPECT_FALSE(same->Playing());
  EXPECT_EQ(same->Count(), 0u);
  same->Play();
  // The burst comes with Play itself, without waiting for a frame.
  EXPECT_EQ(same->Count(), 3u);
}

// A box of 192 units whose middle lies on the bone in x. "slide" carries it 192 to the right in
// one second and tells "half" midway, so its centre shows how far the animation has come.
SkeletonRef Square() {
  return SkeletonData::Read("square", R"({"bones": [{"name": "root", "x": 0, "y": 0}],
      "slots": [{"part": "box", "bone": "root", "size": [192, 192], "pivot": [96, 192]}],
      "animations": {"slide": {"duration": 1, "events": [[0.5, "half"]],
        "tracks": {"root": {"x": [[0, 0], [1, 192, "linear"]]}}}}})",
                            [](std::string_view) { return std::make_shared<SpriteData>(); });
}

TEST_F(AnimationTest, FiguresAreAsLargeOnACanvasAsInTheWorld) {
  auto* free = Node::Make("free")->Add<SkeletonAnimation>();
  free->SetFigure(Square());
  std::vector<Vertex> inWorld = Drawn().vertices;
  // Otherwise the next list would hold the vertices of both figures.
  free->node->Destroy();

  Node* canvas = Node::Make("canvas");
  canvas->Add<Canvas>();
  canvas->SetLocalScale(1 / 192.f);
  auto* above = Node::Make("above", canvas)->Add<SkeletonAnimation>();
  above->SetFigure(Square());
  std::vector<Vertex> onCanvas = Drawn().vertices;
  ASSERT_EQ(inWorld.size(), 4u);
  ASSERT_EQ(onCanvas.size(), 4u);
  EXPECT_NEAR(inWorld[2].x - inWorld[0].x, 192, 0.01);
  for (int i = 0; i < 4; ++i) EXPECT_NEAR(inWorld[i].x, onCanvas[i].x, 0.01);
}

TEST_F(AnimationTest, HiddenFiguresMoveOnWithoutBeingPosed) {
  auto* figure = Node::Make("figure")->Add<SkeletonGraphic>();
  figure->SetFigure(Square());
  int halves = 0;
  figure->State().onEvent.Add([&](const SkeletonEvent&) { ++halves; });
  figure->State().Play(0, "slide", true);
  // Poses the figure once while it can be seen, so that a change found later comes from the hidden
  // frames.
  Drawn();
  figure->SetAlpha(0);
  Scene::TakeChanged();
  Run(6);
  EXPECT_EQ(halves, 1);
  Drawn();
  // Time went on and told its event, but collecting left the transparent figure unposed. Draw then
  // catches up: 0.6 of 192 is 115.2.
  EXPECT_TRUE(figure->State().Changed());
  EXPECT_NEAR(figure->State().Draw().bounds.Center().x, 115.2, 0.01);

  // The handler outlives the rebuild, so 0.6 s of a new run counts one more half.
  figure->Rebuild(true);
  figure->State().Play(0, "slide", true);
  Run(6);
  EXPECT_EQ(halves, 2);
}

}  // namespace
