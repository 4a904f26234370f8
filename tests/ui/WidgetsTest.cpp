#include "data/DataManager.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "foundation/GameEventDef.h"
#include "tests/engine/UiTest.h"
#include "ui/UIContext.h"
#include "ui/widgets/CurveText.h"
#include "ui/widgets/GeneralSkeleton.h"
#include "ui/widgets/HollowOutMask.h"
#include "ui/widgets/ImageCarousel.h"
#include "ui/widgets/Inputs.h"
#include "ui/widgets/Motions.h"
#include "ui/widgets/Tabs.h"

namespace {

using testing::ElementsAre;

struct WidgetsTest : UiTest {
  void Run(int frames, double seconds = 0.1) {
    while (frames-- > 0) Frame(seconds);
  }
};

TEST_F(WidgetsTest, TabsShowTheirPages) {
  auto* tabs = Show<TabBarGroup>(R"(<Node>
    <Row name="tabs"><_TabBarGroup/>
      <TouchArea><_TabButton page="a" isOn="true"/></TouchArea>
      <TouchArea><_TabButton page="b"/></TouchArea>
      <TouchArea><_TabButton page="c" purchase="true"/></TouchArea>
    </Row>
    <Node name="a"/><Node name="b"/><Node name="c"/></Node>)");
  Node* view = tabs->node->Parent();
  auto pages = [&] {
    std::string shown;
    for (const char* name : {"a", "b", "c"})
      if (view->Child(name)->ActiveSelf()) shown += name;
    return shown;
  };
  std::vector<int> told;
  tabs->OnChange([&](int index) { told.push_back(index); });
  EXPECT_EQ(pages(), "a");
  tabs->SetSelectedIndex(1);
  tabs->SetSelectedIndex(1);
  EXPECT_EQ(pages(), "b");
  EXPECT_EQ(tabs->SelectedIndex(), 1);
  EXPECT_THAT(told, ElementsAre(1, 1));

  EXPECT_TRUE(tabs->node->Child(2)->ActiveSelf());
  EditState().ShowPurchaseEntrance = false;
  Node* copy = view->Clone(screen);
  Frame();
  EXPECT_FALSE(copy->Child("tabs")->Child(2)->ActiveSelf());
  EditState().ShowPurchaseEntrance = true;
}

TEST_F(WidgetsTest, ATextInputGoesOnAtItsEnd) {
  auto* input = Show<TextInput>(
      R"(<TouchArea width="300" height="100"><_TextInput text="Rowan"/><_InputFieldExt/><Text name="label" anchor="fill"/></TouchArea>)");
  Tap(On(input->node, {-140, 0}));
  EXPECT_EQ(input->Caret(), 5);
}

TEST_F(WidgetsTest, TheKeyboardStaysUpWhileItsInputHasTheFocus) {
  auto* inputs = Show<PlatformInputs>(R"(<TouchArea width="300" height="100"><_TextInput/>
    <_PlatformInputs/><Text name="label" anchor="fill"/></TouchArea>)");
  auto* input = inputs->node->Get<TextInput>();
  inputs->OnInput("too early");
  EXPECT_EQ(input->GetText(), "");
  Tap(On(inputs->node));
  inputs->OnInput("Rowan");
  EXPECT_EQ(input->GetText(), "Rowan");
  EXPECT_TRUE(inputs->isShowKeyboard);
  Run(2);
  Touch(Kind::Down, On(inputs->node));
  Pointer::Select(nullptr);
  Touch(Kind::Move, {5, 5});
  EXPECT_FALSE(inputs->isShowKeyboard);
}

TEST_F(WidgetsTest, TweensOfAViewRunWhileTheirNodeIsActive) {
  Node* view = Show(R"(<Node>
    <RawImage name="fading"><_ColorTween target="." startColor="#FF0000" endColor="#0000FF"/></RawImage>
    <Node name="turning"><_LocalRotateTween duration="4"/></Node>
    <Node name="shaking" anchor="left" x="7"><_ShakePositionTween strength="30,30" snapping="true"/></Node></Node>)");
  auto* fading = view->Child("fading")->Get<Graphic>();
  Node *turning = view->Child("turning"), *shaking = view->Child("shaking");
  const Vec3 place = shaking->LocalPosition();
  Run(5);
  EXPECT_NEAR(fading->GetColor().b, 0.5, 0.01);
  EXPECT_NEAR(turning->LocalRotation(), 45, 0.1);
  EXPECT_NE(shaking->LocalPosition(), place);
  EXPECT_EQ(shaking->LocalPosition().y, std::round(shaking->LocalPosition().y));
  view->SetActive(false);
  EXPECT_EQ(shaking->LocalPosition(), place);
  Run(5);
  EXPECT_NEAR(turning->LocalRotation(), 45, 0.1);
  view->SetActive(true);
  EXPECT_EQ(fading->GetColor(), Color(1, 0, 0));
}

TEST_F(WidgetsTest, NumbersRollToTheirTarget) {
  auto* roller = Show<NumberRoller>(R"(<Text text="10"><_NumberRoller/></Text>)");
  auto* text = roller->node->Get<Text>();
  std::vector<std::string> shown;
  roller->RollToNumber(13);
  for (int i = 0; i < 4; ++i) {
    Run(1, 0.25);
    shown.push_back(text->GetText());
  }
  EXPECT_THAT(shown, ElementsAre("11", "12", "12", "13"));
  text->SetText("1.2 K");
  roller->RollToNumber(5);
  Run(5);
  EXPECT_EQ(text->GetText(), "1.2 K");
}

TEST_F(WidgetsTest, ANewDragonFliesToItsButton) {
  auto* move = Show<BezierMove>(R"(<Node><_BezierMove times="1"/>
    <SkeletonGraphic name="obj"/><Node name="startObj" x="100" y="300"/>
    <Node name="controlObj" x="200" y="300"/><Node name="endObj" x="300"/></Node>)");
  Node *flying = move->node->Child("obj"), *end = move->node->Child("endObj");
  int unlocked = 0;
  auto handle = Events.Register(GameEventDef::EVENT_DRAGON_BTN_UNLOCK, [&] { ++unlocked; });
  move->DoAnim();
  Run(5);
  EXPECT_NEAR(flying->LocalPosition().y, 225, 0.1);  // the top of the curve
  Run(6);
  EXPECT_EQ(flying->Position(), end->Position());
  EXPECT_EQ(unlocked, 0);
  Run(12);
  EXPECT_EQ(unlocked, 1);
  EXPECT_FALSE(flying->ActiveSelf());
  handle.Unregister();
}

TEST_F(WidgetsTest, TheMaskFollowsTheControlThatItLeavesOpen) {
  Node* button = Show(R"(<RawImage width="100" height="40"/>)");
  auto* mask = Show<HollowOutMask>(
      R"(<HollowOutMask anchor="fill" active="false"><Node name="finger" active="false"/></HollowOutMask>)");
  auto hole = [&] {
    DrawList list;
    Display::Collect(list);
    auto& call = list.calls.back();
    return call.effect == DrawEffect::Hole ? std::vector<float>(call.param, call.param + 4)
                                           : std::vector<float>();
  };
  Node* finger = mask->node->Child("finger");
  mask->SetHollowOutArea(button);
  EXPECT_THAT(hole(), testing::Pointwise(testing::FloatNear(0.01f), {540, 960, 50, 20}));
  button->SetAnchoredPosition({100, 50});
  Frame();
  EXPECT_THAT(hole(), testing::Pointwise(testing::FloatNear(0.01f), {640, 1010, 50, 20}));
  EXPECT_EQ(finger->Position(), button->Position());
  EXPECT_EQ(Display::Touched({640, 1010}), button->Get<Graphic>());
  EXPECT_EQ(Display::Touched({10, 10}), nullptr);

  button->Destroy();
  Frame();
  EXPECT_FALSE(mask->node->ActiveSelf());
  EXPECT_FALSE(finger->ActiveSelf());
}

TEST_F(WidgetsTest, ACarouselGlidesFromPageToPage) {
  auto* carousel = Show<ImageCarousel>(R"(<Node><_ImageCarousel childWidth="600" childSpacing="20"/>
    <Node name="content" x="5"><Node/><Node/><Node active="false"/></Node></Node>)");
  Node* content = carousel->node->Child("content");
  std::vector<int> told;
  carousel->SetOnPageChange([&](int page) { told.push_back(page); });
  carousel->ScrollToPreivousImage();
  carousel->ScrollToNextImage();
  carousel->ScrollToNextImage();
  EXPECT_THAT(told, ElementsAre(1));
  Frame(0.1);
  EXPECT_FLOAT_EQ(content->AnchoredPosition().x, 5 - 310);
  Run(30);
  EXPECT_FLOAT_EQ(content->AnchoredPosition().x, 5 - 620);
}

TEST_F(WidgetsTest, AFigureThatIsHitOftenKeepsItsSizeAndColour) {
  auto* figure = Show<GeneralSkeleton>(R"(<GeneralSkeleton scale="2"/>)");
  int done = 0;
  figure->PlayHitEffect([&] { ++done; });
  Run(1);
  EXPECT_EQ(figure->GetColor(), Color(1, 0, 0));
  figure->PlayHitEffect([&] { ++done; });
  Run(5);
  EXPECT_EQ(done, 2);
  EXPECT_FLOAT_EQ(figure->node->LocalScale().x, 2);
  EXPECT_EQ(figure->GetColor(), Color());
}

TEST_F(WidgetsTest, AFiguresCallbackReplacesOnlyTheOneBefore) {
  auto* figure = Show<GeneralSkeleton>("<GeneralSkeleton/>");
  std::string heard;
  auto& onEvent = figure->State().onEvent;
  onEvent.Add([&](auto&) { heard += "sound "; });
  figure->AddEventCallBack([&](auto&) { heard += "first "; });
  figure->AddEventCallBack([&](auto&) { heard += "second "; });
  onEvent({});
  figure->node->Dispose();
  onEvent({});
  EXPECT_EQ(heard, "sound second sound ");
  Frame();
  EXPECT_EQ(figure->node->Layer(), RenderLayer::UI);
}

class ValuedView : public UIView {
  COMPONENT(ValuedView, UIView)
};
COMPONENT_SOURCE(ValuedView)

TEST_F(WidgetsTest, CodeReadsTheValuesThatAViewNames) {
  auto* view = Show<ValuedView>(R"(<Node><_ValuedView/><_ViewValue name="colorRed" is="#FF0000"/>
    <_ViewValue name="count" is="7"/><_ViewValue name="count" is="8"/>
    <_ViewValue name="half" dataValue="AAAAPw=="/></Node>)");
  EXPECT_EQ(view->GetValue<float>("half"), 0.5f);
  EXPECT_EQ(view->GetValue<Color>("colorRed"), Color(1, 0, 0));
  EXPECT_EQ(view->GetValue<int32_t>("count"), 7);
  EXPECT_EQ(view->GetValue<Color>("lost"), Color());
}

}  // namespace
