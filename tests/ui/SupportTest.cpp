#include "engine/anim/Animator.h"
#include "engine/ui/Button.h"
#include "tests/engine/UiTest.h"
#include "ui/support/AnimationCarriers.h"
#include "ui/support/DataConverter.h"
#include "ui/support/UGUITool.h"
#include "ui/support/UIListener.h"

namespace {

struct SupportTest : UiTest {};

TEST_F(SupportTest, AListenerHearsThePointerButNoClickOnADisabledButton) {
  Node* area = Show(R"(<TouchArea width="400" height="400"><_Button/></TouchArea>)");
  std::string heard;
  auto note = [&](const char* what) {
    return [&heard, what](const UIEventData& data) {
      heard += what + std::to_string(std::any_cast<int>(data.OtherData)) + " ";
    };
  };
  UIListener* listener = UIListener::Get(area, 1);
  listener->OnClickDown = note("down");
  listener->OnClick = note("click");
  listener->OnDraging = note("drag");
  listener->OnOverDrag = note("end");
  Tap(On(area));
  Frame();
  EXPECT_EQ(UIListener::Get(area, 2), listener);
  Pointer::Reset();
  area->Get<Button>()->SetInteractable(false);
  Tap(On(area));
  Pointer::Reset();
  Touch(Kind::Down, On(area));
  Touch(Kind::Move, On(area, {100, 0}));
  Touch(Kind::Up, On(area, {100, 0}));
  EXPECT_EQ(heard, "down1 click1 down2 down2 drag2 end2 ");
}

TEST_F(SupportTest, AnOutlineIsEightCopiesBelowThePicture) {
  Show(R"(<Outline8 width="100" height="100" effectColor="#FF0000" effectDistance="2,3"/>)");
  DrawList list;
  Display::Collect(list);
  ASSERT_EQ(list.vertices.size(), 9u * 4);
  const Vertex &copy = list.vertices[0], &own = list.vertices[8 * 4];
  EXPECT_NEAR(copy.x, own.x - 2, 0.01);
  EXPECT_NEAR(copy.y, own.y - 3, 0.01);
  EXPECT_EQ(copy.color, Color(1, 0, 0).Packed());
  EXPECT_EQ(own.color, Color().Packed());
}

TEST_F(SupportTest, AnAnimatorsStateCallsBackOnceThatIsEnabled) {
  auto* watch =
      Show<AnimatorBehaviour>(R"(<Node><_Animator/><_AnimatorBehaviour state="open"/></Node>)");
  std::string heard;
  watch->OnEnter = [&] { heard += "in "; };
  watch->OnExit = [&] { heard += "out"; };
  for (bool enabled : {false, true}) {
    watch->EnableCallBack = enabled;
    for (const char* state : {"open", "shut"}) watch->node->Get<Animator>()->Play(state);
  }
  EXPECT_EQ(heard, "in out");
}

TEST_F(SupportTest, ValuesHaveAnExactTextForm) {
  using namespace DataConverter;
  EXPECT_EQ(GetString(int32_t(-2)), "/v///w==");
  EXPECT_EQ(GetString(true), "AQ==");
  EXPECT_EQ(To<Rect>(GetString(Rect{1, 2, 3, 4})), (Rect{1, 2, 3, 4}));
  EXPECT_EQ(To<std::string>(GetString(std::string("龙"))), "龙");
  EXPECT_FALSE(To<bool>("AAE="));
  for (const char* unreadable : {"", "AQ==", "?!"}) EXPECT_EQ(To<Color>(unreadable), Color());
}

TEST_F(SupportTest, RectanglesArePlacedAndMeasured) {
  using namespace UGUITool;
  Node* box = Show(R"(<Node width="400" height="200"><Node pivot="0.25,1"/></Node>)");
  Node* rect = box->Child(0);
  auto expectNear = [](Rect got, Rect wanted) {
    EXPECT_LT((got.Min() - wanted.Min()).Length() + (got.Max() - wanted.Max()).Length(), 0.01f);
  };
  SetMarginRight(rect, 10, 100);
  SetMarginBottom(rect, 20, 50);
  expectNear(CalculateBounds(box, rect), {90, -80, 100, 50});
  expectNear(GetScreenRect(rect), {630, 880, 100, 50});
  Zoom(box, rect, 800, 100);
  EXPECT_EQ(rect->Size(), Vec2(400, 50));
  Zoom(box, rect, 800, 800);
  EXPECT_EQ(rect->Size(), Vec2(200, 200));
  EXPECT_EQ(FindRootCanvas(rect), screen->Get<Canvas>());

  const Pixels redOverBlue{1, 2, {255, 0, 0, 255, 0, 0, 255, 255}};
  EXPECT_EQ(GetLocalPixel(rect, {0, 50}, redOverBlue).Packed(), Color(1, 0, 0).Packed());

  auto* camera = Node::Make("camera")->Add<Camera>();
  EXPECT_TRUE(WithInScreen({0, 0, 1}, camera));
  EXPECT_FALSE(WithInScreen({0, 0, -1}, camera));
  EXPECT_FALSE(WithInScreen({99, 0, 1}, camera));
}

TEST_F(SupportTest, TheScreenAndATargetCanBeReadBack) {
  auto renderer = MakeOffscreen(108, 192);
  if (!renderer) GTEST_SKIP() << "no driver that draws without a display";
  Display::SetRenderer(renderer.get());
  Pixels shot = UGUITool::CaptureScreenRect(
      Show(R"(<Image anchor="top left" width="200" height="100" color="#FF0000"/>)"));
  Texture target;
  target.width = target.height = 1;
  target.target = true;
  renderer->Draw({.size = {1, 1}, .clear = {0, 0, 1, 1}}, &target);
  Pixels drawn = UGUITool::ConvertTexture2D(target);
  Display::SetRenderer(nullptr);

  EXPECT_EQ(Vec2(float(shot.width), float(shot.height)), Vec2(20, 10));
  EXPECT_THAT(std::vector(shot.rgba.end() - 4, shot.rgba.end()),
              testing::ElementsAre(255, 0, 0, 255));
  EXPECT_THAT(drawn.rgba, testing::ElementsAre(0, 0, 255, 255));
}

TEST_F(SupportTest, OnlyAShortPressIsAClick) {
  for (double held : {0.1, 0.25}) {
    Touch(Kind::Down, {5, 5});
    EXPECT_FALSE(UGUITool::IsPointerClick());
    Frame(held);
    Touch(Kind::Up, {5, 5});
    EXPECT_EQ(UGUITool::IsPointerClick(), held < 0.2);
    Frame();
  }
}

TEST_F(SupportTest, TextsAndPathsAreCut) {
  using namespace UGUITool;
  EXPECT_EQ(OverflowFormat("abcdef", 2), "abcd...");
  EXPECT_EQ(OverflowFormat("一二三四", 2), "一二...");
  EXPECT_EQ(OverflowFormat("abc", 2), "abc");
  EXPECT_EQ(ReplaceFileName(TrimFilePrefix("file:///shots/a.png"), "b"), "/shots/b.png");
}

}  // namespace
