#include "engine/assets/Assets.h"
#include "engine/base/Time.h"
#include "engine/scene/Pool.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Gestures.h"
#include "engine/ui/Slider.h"
#include "engine/ui/StateSwitcher.h"
#include "engine/ui/StrayTaps.h"
#include "engine/ui/Toggle.h"
#include "tests/engine/UiTest.h"

namespace {

using testing::ElementsAre;

std::vector<std::string> heard;

// Hears the operations and touches of what lies below it.
class Panel : public Component {
  COMPONENT(Panel, Component)
 public:
  bool OnOpenScreenTap(std::string_view name) override {
    heard.push_back("open " + std::string(name));
    return true;
  }

 protected:
  void OnPointerDown(PointerEvent&) override { heard.push_back("down"); }
  void OnPointerUp(PointerEvent&) override { heard.push_back("up"); }
  void OnPointerClick(PointerEvent&) override { heard.push_back("click"); }
};
COMPONENT_SOURCE(Panel)

struct ControlsTest : UiTest {
  ControlsTest() { heard.clear(); }

  // Draws what has changed, and then shows it for so long.
  void Look(double seconds) {
    Frame();
    Frame();
    Frame(seconds);
  }
};

TEST_F(ControlsTest, AClickRunsTheBoundOperationAndThenTheHandlersThatItFound) {
  auto* button = Show<Button>(R"(<Node><_Panel/>
    <TouchArea width="200" height="100"><_Button operation="OpenScreen" argument="Shop"/></TouchArea></Node>)");
  int second = 0;
  button->OnClick([&] {
    heard.push_back("first");
    button->RemoveClick(second);
    button->OnClick([] { heard.push_back("late"); });
  });
  second = button->OnClick([] { heard.push_back("second"); });
  Tap(On(button->node));
  EXPECT_THAT(heard, ElementsAre("open Shop", "first", "second"));
  heard.clear();
  button->RemoveAllClicks();
  Tap(On(button->node));
  EXPECT_THAT(heard, ElementsAre("open Shop"));
}

TEST_F(ControlsTest, AButtonThatIsOffKeepsClicksFromItsNodeAndADisabledOneLetsThemPass) {
  auto* button =
      Show<Button>(R"(<TouchArea width="200" height="100"><_Button/><_Panel/></TouchArea>)");
  button->OnClick([] { heard.push_back("button"); });
  button->SetInteractable(false);
  Tap(On(button->node));
  EXPECT_THAT(heard, ElementsAre("down", "up"));
  heard.clear();
  Look(1);
  button->SetInteractable(true);
  button->SetEnabled(false);
  Tap(On(button->node));
  EXPECT_THAT(heard, ElementsAre("down", "up", "click"));
}

TEST_F(ControlsTest, ATouchThatTheSystemTakesAwayNeitherPressesNorSetsAnything) {
  auto* button = Show<Button>("<TouchArea y='300' width='200' height='100'><_Button/></TouchArea>");
  auto* slider = Show<Slider>(R"(<TouchArea width="200" height="40"><_Slider value="0.5"/>
    <TouchArea name="knob" width="40" height="40"/></TouchArea>)");
  int clicks = 0;
  button->OnClick([&] { ++clicks; });
  for (Kind kind : {Kind::Cancel, Kind::Blur}) {
    for (Vec2 place : {On(button->node), On(slider->node, {80, 0})}) {
      Touch(Kind::Down, place);
      Touch(Kind::Move, place + Vec2(10, 0));
      Touch(kind, place);
      Touch(Kind::Up, place);
    }
    EXPECT_EQ(clicks, 0);
    EXPECT_EQ(slider->Value(), 0.5f);
  }
  Tap(On(button->node));
  EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, APalmThatRestsWhileAnotherFingerTapsPressesNothing) {
  std::vector<std::string> taps;
  Vec2 places[2];
  for (int i : {0, 1}) {
    auto* button = Show<Button>(
        fmt::format("<TouchArea y='{}' width='200' height='100'><_Button/></TouchArea>", i * 300));
    button->OnClick([&taps, i] { taps.push_back(i ? "finger" : "palm"); });
    places[i] = On(button->node);
  }
  Touch(Kind::Down, places[0], 0);
  Frame(2);
  for (Kind kind : {Kind::Down, Kind::Up}) Touch(kind, places[1], 1);
  Touch(Kind::Up, places[0], 0);
  EXPECT_THAT(taps, ElementsAre("finger"));
}

TEST_F(ControlsTest, OnlyAFingerThatNeitherRestsNorSlidesPresses) {
  int clicks = 0;
  auto* button = Show<Button>("<TouchArea width='600' height='100'><_Button/></TouchArea>");
  button->OnClick([&] { ++clicks; });
  constexpr struct {
    Vec2 from, way;  // from its middle
    double seconds;
    int clicks;
  } cases[] = {{{}, {}, 2, 1},
               {{}, {}, 4, 0},
               {{0, 45}, {0, 15}, 0.5, 1},
               {{0, 45}, {0, 40}, 0.5, 0},
               {{}, {100, 0}, 0.5, 1},
               {{-250, 0}, {500, 0}, 0.5, 0}};
  for (auto& each : cases) {
    clicks = 0;
    Touch(Kind::Down, On(button->node, each.from));
    Frame(each.seconds);
    Touch(Kind::Move, On(button->node, each.from + each.way));
    Touch(Kind::Up, On(button->node, each.from + each.way));
    Frame(2);
    EXPECT_EQ(clicks, each.clicks) << each.way.x << " " << each.way.y << " " << each.seconds;
  }
}

TEST_F(ControlsTest, AFingerPressesItsButtonEvenIfSomethingComesOverThatMeanwhile) {
  int clicks = 0;
  auto* button = Show<Button>("<TouchArea width='400' height='100'><_Button/></TouchArea>");
  button->OnClick([&] { ++clicks; });
  Touch(Kind::Down, On(button->node));
  Show("<TouchArea width='400' height='100'/>");
  Frame();
  Touch(Kind::Up, On(button->node));
  EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, AFingerThatTapsOnPressesWhatHasComeBelowItOnceItHasSeenThat) {
  constexpr const char *kPlain = "<_Button/>", *kPays = "<_Button/><Node><_NeedsCalm/></Node>",
                       *kFree = "<_Button/><Node active='false'><_NeedsCalm/></Node>";
  constexpr struct {
    const char* below;
    double pause;
    float wobble;
    int tapsBelow;  // of seven, after the first of which it comes to light
    bool byItself = true;
  } cases[] = {{kPlain, 0.2, 0, 5},       {kPlain, 0.2, 80, 5}, {kPlain, 0.4, 0, 6},
               {kFree, 0.2, 0, 5},        {kPays, 0.2, 0, 0},   {kPays, 0.2, 80, 0},
               {kPays, 0.5, 0, 0},        {kPays, 0.6, 0, 0},   {kPays, 0.8, 0, 6},
               {kPlain, 0.4, 0, 6, false}};
  for (auto& each : cases) {
    Pointer::Reset();
    int tapsBelow = 0;
    auto show = [this](const char* button) {
      return Show<Button>(
          fmt::format("<TouchArea width='400' height='100'>{}</TouchArea>", button));
    };
    auto* below = show(each.below);
    Node* above = Show("<TouchArea width='400' height='100'/>");
    below->OnClick([&] { ++tapsBelow; });
    if (!each.byItself) above->Add<Button>()->OnClick([&] { above->Destroy(); });
    for (int i = 0; i < 7; ++i) {
      Tap(On(below->node, {i % 2 ? each.wobble : 0, 0}));
      if (i == 0 && each.byItself) above->Destroy();
      Look(each.pause);
    }
    EXPECT_EQ(tapsBelow, each.tapsBelow)
        << each.below << each.pause << " " << each.wobble << each.byItself;
    Look(0.8);
    for (int i = 0; i < 3; ++i) Tap(On(below->node));
    EXPECT_EQ(tapsBelow, each.tapsBelow + 3) << "quick taps on one and the same button";
    StrayTaps::Renew(below->node);
    Look(0.1);
    Tap(On(below->node));
    EXPECT_EQ(tapsBelow, each.tapsBelow + 3) << "what the last one has changed there";
    below->node->Destroy();
  }
}

TEST_F(ControlsTest, AQuickFingerRepeatsWhatHasPaidButNoLostFight) {
  for (auto [marks, times] :
       {std::pair("<_ShowsResult/>", 2), {"<_ShowsResult/><_ShowsDefeat/>", 1}}) {
    Pointer::Reset();
    int clicks = 0;
    auto* again = Show<Button>("<TouchArea width='400' height='100'><_Button/></TouchArea>");
    again->OnClick([&] { ++clicks; });
    Tap(On(again->node));
    Look(2);
    auto* result = Show<Button>(
        fmt::format("<TouchArea width='400' height='100'><_Button/>{}</TouchArea>", marks));
    result->OnClick([=] { result->node->Destroy(); });
    for (double pause : {1.0, 0.4}) {
      Look(pause);
      Tap(On(again->node));
    }
    EXPECT_EQ(clicks, times) << marks;
    again->node->Destroy();
  }
}

TEST_F(ControlsTest, AFingerThatTapsOnNothingStillPaysForNothingUnseen) {
  for (auto [mark, isPressed] : {std::pair("", true), {"<_NeedsCalm/>", false}}) {
    Pointer::Reset();
    int taps = 0;
    auto* button = Show<Button>(
        fmt::format("<TouchArea width='400' height='100'><_Button/>{}</TouchArea>", mark));
    button->OnClick([&] { ++taps; });
    Vec2 place = On(button->node);
    for (int i = 0; i < 13; ++i) {
      button->node->SetActive(i >= 6);
      Tap(place);
      Look(0.2);
    }
    EXPECT_EQ(taps > 0, isPressed) << mark;
    button->node->Destroy();
  }
}

TEST_F(ControlsTest, WhoLeavesAResultAndTapsOnPaysAgainAlsoInTheNextRow) {
  Pointer::Reset();
  int paid = 0;
  auto* button =
      Show<Button>("<TouchArea width='400' height='100'><_Button/><_NeedsCalm/></TouchArea>");
  button->node->SetName("Row1");
  button->OnClick([&] { ++paid; });
  for (int i = 0; i < 4; ++i) {
    Tap(On(button->node));
    Look(0.35);
  }
  EXPECT_EQ(paid, 4) << "what he has begun with";
  button->node->SetName("Row2");
  auto* result =
      Show<Button>("<TouchArea width='400' height='100'><_Button/><_ShowsResult/></TouchArea>");
  result->OnClick([&] { result->node->Destroy(); });
  Look(2);
  for (int i = 0; i < 6; ++i) {
    Tap(On(button->node));
    Look(0.35);
  }
  EXPECT_EQ(paid, 9);
}

TEST_F(ControlsTest, ATextThatIsTypedOutSaysTheSameAllTheTime) {
  Pointer::Reset();
  auto* button =
      Show<Button>("<TouchArea width='400' height='100'><_Button/><Text text='Go'/></TouchArea>");
  int taps = 0;
  button->OnClick([&] { ++taps; });
  for (const char* typed : {"Re<color=#00000000>ad on", "Read<color=#00000000> on", "Read on"}) {
    button->node->GetInChildren<Text>()->SetText(typed);
    Look(0.2);
    Tap(On(button->node));
  }
  EXPECT_EQ(taps, 3);
}

TEST_F(ControlsTest, AGreyButtonThatWakesUpIsNewToABusyFinger) {
  Pointer::Reset();
  auto* button = Show<Button>("<TouchArea width='400' height='100'><_Button/></TouchArea>");
  button->SetInteractable(false);
  int pressed = 0;
  button->OnClick([&] { ++pressed; });
  for (int i = 0; i < 8; ++i) {
    Touch(Kind::Down, On(button->node));
    Look(0.1);
    button->SetInteractable(i >= 4);  // the first time below the finger
    Touch(Kind::Up, On(button->node));
    Look(0.15);
    EXPECT_EQ(pressed > 0, i > 5) << i;
  }
}

TEST_F(ControlsTest, ASwitchCanSoonBeSwitchedBackButNotByADoubleTap) {
  auto* box = Show<Toggle>("<TouchArea width='400' height='100'><_Toggle/></TouchArea>");
  for (auto [taps, isOn] : {std::pair(2, true), {3, false}, {5, true}}) {
    box->SetOn(false);
    Pointer::Reset();
    for (int i = 0; i < taps; ++i) {
      Tap(On(box->node));
      Look(0.2);
    }
    EXPECT_EQ(box->IsOn(), isOn) << taps;
  }
}

TEST_F(ControlsTest, WhoeverSlidesOffAButtonHasNotPressedIt) {
  Pointer::Reset();
  auto* button =
      Show<Button>("<TouchArea width='400' height='100'><_Button/><_NeedsCalm/></TouchArea>");
  int pressed = 0;
  button->OnClick([&] { ++pressed; });
  Touch(Kind::Down, On(button->node));
  Touch(Kind::Move, On(button->node, {0, 120}));
  Touch(Kind::Up, On(button->node, {0, 120}));
  Look(2);
  Node* above = Show("<TouchArea width='400' height='100'/>");
  Tap(On(button->node));
  above->Destroy();
  for (int i = 0; i < 5; ++i) {
    Look(0.3);
    Tap(On(button->node));
  }
  EXPECT_EQ(pressed, 0);
}

TEST_F(ControlsTest, ABriskFingerPressesNeighboursThatHaveBeenThereAllAlong) {
  Pointer::Reset();
  std::vector<int> pressed;
  auto show = [&](int number, const char* mark = "") {
    auto* button = Show<Button>(fmt::format(
        "<TouchArea y='{}' width='90' height='90'><_Button/>{}</TouchArea>", number * 90, mark));
    button->node->SetName(std::to_string(number));
    button->OnClick([&, number] { pressed.push_back(number); });
    return button->node;
  };
  Node* const buttons[] = {show(0), show(1), show(2, "<_NeedsCalm/>")};
  for (int each : {0, 1, 0, 1, 2}) {
    Tap(On(buttons[each]));
    Look(0.2);
  }
  EXPECT_THAT(pressed, ElementsAre(0, 1, 0, 1));
}

TEST_F(ControlsTest, TwoThumbsInTurnAreOneBusyPlayerAndWhoTremblesBesideAButtonGetsThrough) {
  constexpr struct {
    const char* mark;
    float width, second;  // where every other tap lands
    double pause;
    bool getsThrough;
  } cases[] = {{"<_NeedsCalm/>", 900, 300, 0.15, false},
               {"<_NeedsCalm/>", 900, 300, 0.28, false},
               {"", 900, 300, 0.15, true},
               {"", 100, 70, 0.15, true}};
  for (auto& each : cases) {
    Pointer::Reset();
    int taps = 0;
    auto show = [&](const char* mark) {
      return Show<Button>(fmt::format("<TouchArea width='{}' height='100'><_Button/>{}</TouchArea>",
                                      each.width, mark));
    };
    auto* below = show(each.mark);
    Node* above = Show("<TouchArea width='900' height='100'/>");
    below->OnClick([&] { ++taps; });
    for (int i = 0; i < 18; ++i) {
      if (i == 6) above->Destroy();
      Tap(On(below->node, {i % 2 ? each.second : 0, 0}));
      Look(each.pause);
    }
    EXPECT_EQ(taps > 0, each.getsThrough) << each.mark << " " << each.second;
    below->node->Destroy();
  }
}

TEST_F(ControlsTest, WhoComesBackFromAnotherPlaceAimsAnew) {
  Pointer::Reset();
  int closings = 0;
  Vec2 corner;
  for (int row : {1, 2, 3}) {
    Node* opens = Show(fmt::format("<TouchArea y='{}' width='200' height='100'/>", row * 200));
    opens->Add<Button>()->OnClick([&] {
      auto* close = Show<Button>("<TouchArea width='200' height='100'><_Button/></TouchArea>");
      corner = On(close->node);
      close->OnClick([&closings, close] {
        close->node->Destroy();
        ++closings;
      });
    });
    Tap(On(opens));
    Frame();
    Frame(0.3);  // the first picture after the tap takes long
    Tap(corner);
    Look(0.3);
  }
  EXPECT_EQ(closings, 3);
}

TEST_F(ControlsTest, AFingerThatIsDownPressesNothingThatHasBeenReplaced) {
  Pointer::Reset();
  int taps = 0;
  auto* button = Show<Button>("<TouchArea width='200' height='100'><_Button/></TouchArea>");
  button->OnClick([&] { ++taps; });
  for (int finger : {0, 1}) {
    Touch(Kind::Down, On(button->node), finger);
    Frame();
    if (finger == 0) StrayTaps::Replace(button->node);
    Touch(Kind::Up, On(button->node), finger);
    Look(1);
  }
  EXPECT_EQ(taps, 1);
}

TEST_F(ControlsTest, TheSecondBeginsOnceAnHourglassIsGone) {
  Pointer::Reset();
  int taps = 0;
  auto* last = Show<Button>("<TouchArea width='200' height='100'><_Button/></TouchArea>");
  Node* hourglass = Show("<TouchArea width='200' height='100'/>");
  last->OnClick([&] { ++taps; });
  for (int i = 0; i < 14; ++i) {
    if (i == 7) hourglass->Destroy();
    Tap(On(last->node));
    Look(0.2);
  }
  EXPECT_EQ(taps, 6);
}

TEST_F(ControlsTest, NewsTakeNoTapBeforeTheyAreReadHoweverBusyTheFingerIs) {
  Pointer::Reset();
  auto* sheet = Show<Button>("<TouchArea width='200' height='100'><_Button/></TouchArea>");
  auto* entry = Show<Button>("<TouchArea y='300' width='200' height='100'><_Button/></TouchArea>");
  std::vector<std::string> taps;
  sheet->OnClick([&] { taps.push_back("sheet"); });
  entry->OnClick([&] { taps.push_back("entry"); });
  StrayTaps::HoldOff(sheet->node);
  for (int i = 0; i < 4; ++i) {
    Look(0.2);
    if (i == 0) StrayTaps::HoldOff(entry->node);
    Tap(On(sheet->node));
    Tap(On(entry->node));
  }
  EXPECT_THAT(taps, ElementsAre("sheet", "entry"));
}

TEST_F(ControlsTest, NewsTakeTheSecondTouchOfWhoeverLooksAlsoWithTwoThumbs) {
  for (float apart : {0, 150}) {
    Pointer::Reset();
    auto* sheet = Show<Button>("<TouchArea width='600' height='100'><_Button/></TouchArea>");
    int taps = 0;
    sheet->OnClick([&] { ++taps; });
    for (int i = 0; i < 5; ++i) {
      if (i == 2) StrayTaps::Replace(sheet->node);
      Look(0.36);
      Tap(On(sheet->node, {i % 2 ? apart : -apart, 0}));
      EXPECT_EQ(taps, i < 2 ? i + 1 : i) << apart;
    }
    sheet->node->Destroy();
  }
}

TEST_F(ControlsTest, WhatIsScaledToNothingTakesNoTouches) {
  auto* button =
      Show<Button>("<TouchArea width='200' height='100' scale='0'><_Button/></TouchArea>");
  for (Vec2 point : {Vec2(0, 0), Vec2(300, 400)})
    EXPECT_FALSE(Display::Touched(On(button->node, point)));
  button->node->SetLocalScale(1);
  EXPECT_TRUE(Display::Touched(On(button->node)));
}

TEST_F(ControlsTest, APressShowsInItsFrameAndMovesNothingThatOthersSee) {
  Assets::Open("build/package");
  auto* button =
      Show<Button>(R"(<Image sprite="button_primary" width="400" height="112"><_Button/></Image>)");
  Node* node = button->node;
  Vec2 middle = On(node);
  auto drawn = [] {
    DrawList list;
    Display::Collect(list);
    return std::pair(list.vertices.front().x, list.vertices.front().u);
  };
  Frame();
  auto [left, rest] = drawn();
  Touch(Kind::Down, middle);
  Frame();
  auto [leftDown, pressed] = drawn();
  EXPECT_GT(leftDown, left);
  EXPECT_NE(pressed, rest) << "another picture";
  EXPECT_EQ(node->LocalScale(), Vec2(1, 1));
  EXPECT_EQ(node->Size(), Vec2(400, 112));
  Frame(0.08);
  EXPECT_NEAR(drawn().first, left + 8, 0.01);
  // A finger that slides off takes its press along.
  Touch(Kind::Move, middle + Vec2(0, 300));
  Frame(0.12);
  EXPECT_EQ(drawn(), std::pair(left, rest));
}

TEST_F(ControlsTest, CodeThatSetsAValueTellsOfItOnlyWhenItDiffers) {
  auto* toggle = Show<Toggle>(R"(<TouchArea><_Toggle/></TouchArea>)");
  auto* slider = Show<Slider>(R"(<TouchArea><_Slider max="5" whole="true"/></TouchArea>)");
  auto* dropdown = Show<Dropdown>(R"(<TouchArea><_Dropdown options="a,b,c"/></TouchArea>)");
  std::vector<float> told;
  toggle->OnChange([&](bool on) { told.push_back(on); });
  slider->OnChange([&](float value) { told.push_back(value); });
  dropdown->OnChange([&](int index) { told.push_back(float(index)); });

  for (bool value : {false, true, true}) toggle->SetOn(value);
  toggle->SetOnSilently(false);
  EXPECT_THAT(told, ElementsAre(1));
  told.clear();
  for (float value : {-3.f, 0.4f, 2.6f, 9.f, 5.f}) slider->SetValue(value);
  slider->SetRange(0, 4);
  slider->SetValueSilently(1);
  EXPECT_THAT(told, ElementsAre(3, 5, 4));
  told.clear();
  for (int index : {0, 2, 7}) dropdown->SetIndex(index);
  dropdown->SetIndexSilently(1);
  dropdown->SetOptions({"only"});
  EXPECT_THAT(told, ElementsAre(2));
  EXPECT_EQ(dropdown->Index(), 0);
}

TEST_F(ControlsTest, HandlersAfterOneThatSetsTheValueBackSeeThatValue) {
  auto* slider =
      Show<Slider>(R"(<TouchArea><_Slider max="9" value="4" whole="true"/></TouchArea>)");
  float shown = -1;
  slider->OnChange([&](float value) {
    if (value == 0) slider->SetValue(1);
  });
  slider->OnChange([&](float value) { shown = value; });
  slider->SetValue(0);
  EXPECT_EQ(slider->Value(), 1);
  EXPECT_EQ(shown, 1);
}

TEST_F(ControlsTest, AHandlerMayDestroyWhatCallsIt) {
  auto* button = Show<Button>(R"(<TouchArea width="100" height="100"><_Button/></TouchArea>)");
  button->OnClick([=] { button->node->Destroy(); });
  Tap(On(button->node));
  Look(0.8);
  Node* group = Show(R"(<Row><_ToggleGroup/>
    <TouchArea width="100" height="100"><_Toggle isOn="true"/></TouchArea>
    <TouchArea width="100" height="100"><_Toggle/></TouchArea></Row>)");
  group->EachInChildren<Toggle>(
      [=](Toggle* each) { each->OnChange([=](bool) { group->Destroy(); }); });
  Tap(On(group->Child(1)));
  Look(0.8);
  auto* slider = Show<Slider>(R"(<TouchArea width="100" height="100"><_Slider/>
    <Node name="knob"/></TouchArea>)");
  slider->OnChange([=](float) { slider->node->Destroy(); });
  Tap(On(slider->node));
  Frame();
  EXPECT_EQ(screen->ChildCount(), 0);
}

TEST_F(ControlsTest, AKnobIsDraggedFromWhereItIsHeld) {
  auto* slider = Show<Slider>(R"(<TouchArea width="1000" height="40"><_Slider value="0.5"/>
    <TouchArea name="knob" width="80" height="80"/></TouchArea>)");
  Node* node = slider->node;
  Touch(Kind::Down, On(node, {30, 0}));
  EXPECT_EQ(slider->Value(), 0.5f);
  Touch(Kind::Move, On(node, {230, 0}));
  EXPECT_NEAR(slider->Value(), 0.7f, 1e-4);
  Touch(Kind::Move, On(node, {2000, 0}));
  Touch(Kind::Up, On(node, {2000, 0}));
  EXPECT_EQ(slider->Value(), 1);
  Tap(On(node, {-250, 0}));
  EXPECT_NEAR(slider->Value(), 0.25f, 1e-4);
}

TEST_F(ControlsTest, OfAGroupOneToggleIsOnWheneverSomebodyHears) {
  Node* view = Show(R"(<Row><_ToggleGroup/>
    <TouchArea width="100" height="100"><_Toggle isOn="true"/></TouchArea>
    <TouchArea width="100" height="100"><_Toggle/></TouchArea>
    <TouchArea width="100" height="100"><_Toggle/></TouchArea></Row>)");
  auto* group = view->Get<ToggleGroup>();
  std::vector<int> values;
  view->EachInChildren<Toggle>(
      [&](Toggle* each) { each->OnChange([&](bool) { values.push_back(group->Value()); }); });
  Tap(On(view->Child(2)));
  Tap(On(view->Child(2)));
  EXPECT_THAT(values, ElementsAre(2, 2)) << "one went off, one on";
  group->First()->SetOn(false);
  EXPECT_EQ(group->Value(), -1);
}

TEST_F(ControlsTest, ADropdownOpensAboveEverythingUntilSomethingIsTouched) {
  Node* view = Show(R"(<Node width="400" height="100"><_Mask/>
    <TouchArea anchor="fill"><_Dropdown options="a,b,c" index="1"/>
      <Node name="list" active="false" anchor="fillx top" y="100" height="500">
        <Column name="rows" anchor="fillx top">
          <TouchArea name="item" height="100" stretch="true"><_Toggle/><Text/></TouchArea>
        </Column>
      </Node>
    </TouchArea></Node>)");
  auto* dropdown = view->GetInChildren<Dropdown>();
  int chosen = -1;
  dropdown->OnChange([&](int index) {
    chosen = index;
    view->Destroy();
  });
  auto rows = [] { return Scene::Find("Options/list/rows"); };
  Tap(On(view));
  ASSERT_TRUE(rows());
  EXPECT_EQ(rows()->Parent()->Size(), Vec2(400, 300)) << "as large as its rows";
  EXPECT_TRUE(rows()->Child(2)->Get<Toggle>()->IsOn());
  Tap(On(view, {0, 400}));
  EXPECT_FALSE(rows()) << "touched beside it";
  Tap(On(view));
  Tap(On(view, {0, -300}));
  EXPECT_EQ(chosen, 2);
  EXPECT_FALSE(rows());
}

TEST_F(ControlsTest, SharedControlsAreLargeEnoughForAFinger) {
  Assets::Open("build/package");
  Views::Forget();
  int log = Log::Subscribe([](LogLevel, const std::string& line) { heard.push_back(line); });
  for (const char* name : {"Switch", "Check", "SliderBar", "InputBox", "DropdownBox", "LockBox"}) {
    Node* view = Views::Make(name, screen);
    ASSERT_TRUE(view) << name;
    for (Vec2 corner : {Vec2(-47, -47), Vec2(-47, 47), Vec2(47, -47), Vec2(47, 47)}) {
      Graphic* hit = Display::Touched(On(view, corner));
      EXPECT_TRUE(hit && hit->node->IsUnder(view)) << name;
    }
    view->Destroy();
  }
  Log::Unsubscribe(log);
  EXPECT_THAT(heard, ElementsAre());
}

TEST_F(ControlsTest, ASwitcherShowsExactlyOneChild) {
  ExpectError("has no state");
  auto* switcher = Show<StateSwitcher>(
      R"(<Node><_StateSwitcher index="1"/><Node name="a"/><Node name="b"/><Node name="c"/></Node>)");
  auto shown = [&] {
    std::string names;
    for (Node* child : switcher->node->Children())
      if (child->ActiveSelf()) names += child->Name();
    return names;
  };
  EXPECT_EQ(shown(), "b");
  switcher->Show("c");
  EXPECT_EQ(shown(), "c");
  switcher->Show(0);
  switcher->Show(7);
  switcher->Show("?");
  EXPECT_EQ(shown(), "a");
}

TEST_F(ControlsTest, APoolUsesNodesAgainAndKeepsNoMoreThanItMay) {
  ExpectError("returned to its pool twice");
  int made = 0;
  Pool pool([&] { return ++made, Node::Make("x", screen); }, 1);
  Ref<Node> first = pool.Take(), second = pool.Take();
  pool.Return(first.Get());
  pool.Return(first.Get());
  pool.Return(second.Get());
  EXPECT_FALSE(first->Active());
  EXPECT_FALSE(second) << "no room for it";
  EXPECT_EQ(pool.Take(), first.Get());
  EXPECT_TRUE(first->Active());
  EXPECT_NE(pool.Take(), first.Get()) << "it was returned twice";
  pool.Return(first.Get());
  first->Destroy();
  EXPECT_TRUE(pool.Take());
  EXPECT_EQ(made, 4);
}

TEST_F(ControlsTest, GesturesLeaveOutFingersThatBeganOnTheUI) {
  Show(R"(<TouchArea width="100" height="100"/>)");
  Touch(Kind::Down, {540, 960}, 0);
  Touch(Kind::Down, {100, 100}, 1);
  Frame();
  Touch(Kind::Move, {300, 100}, 1);
  EXPECT_EQ(Gestures::Center() - Gestures::LastCenter(), Vec2(200, 0));
  EXPECT_EQ(Gestures::Pinch(), 1);
  Touch(Kind::Down, {300, 200}, 2);
  EXPECT_EQ(Gestures::Center() - Gestures::LastCenter(), Vec2(100, 0))
      << "a new finger pulls nothing";
  Frame();
  Touch(Kind::Move, {300, 250}, 2);
  EXPECT_FLOAT_EQ(Gestures::Pinch(), 1.5f);
  for (int finger : {0, 1, 2}) Touch(Kind::Up, {540, 960}, finger);
  EXPECT_TRUE(Gestures::Taps().empty()) << "on the UI, and moved";
  EXPECT_EQ(Gestures::Taps(true).size(), 1u);
  Frame();
  for (double seconds : {0.5, 1.5}) {
    Touch(Kind::Down, {100, 100});
    Frame(seconds);
    Touch(Kind::Up, {110, 100});
    EXPECT_EQ(Gestures::Taps().size(), seconds < 1 ? 1u : 0u);
    Frame();
  }
}

}  // namespace
