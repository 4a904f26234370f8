#include "engine/ui/Button.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/ScrollView.h"
#include "tests/engine/UiTest.h"

namespace {

int steps = 0;

class CountedScroll : public ScrollView {
  COMPONENT(CountedScroll, ScrollView)
 protected:
  void OnFrame() override {
    ++steps;
    ScrollView::OnFrame();
  }
};
COMPONENT_SOURCE(CountedScroll)

// A window 400 units high on ten rows of 100.
struct ScrollViewTest : UiTest {
  ScrollView* scroll;
  Node *rows, *view;
  std::vector<float> told;

  ScrollViewTest() {
    std::string buttons;
    for (int i = 0; i < 10; ++i)
      buttons += R"(<RawImage height="100" stretch="true"><_Button/></RawImage>)";
    scroll = Show<ScrollView>(R"(<CountedScroll width="300" height="400" vertical="true"><_Mask/>
      <Column name="content" anchor="fillx top">)" +
                              buttons + "</Column></CountedScroll>");
    view = scroll->node;
    rows = scroll->Content();
    scroll->OnChange([&](Vec2 position) { told.push_back(position.y); });
    Frames(2);
    told.clear();
  }
  void Frames(int count) {
    while (count-- > 0) Frame();
  }
  float Place() { return rows->AnchoredPosition().y; }
  void Swipe(float units) {
    Vec2 from = On(view);
    Touch(Kind::Down, from);
    for (int i = 0; i <= 6; ++i) {
      Touch(Kind::Move, from + Vec2(0, units * float(i) / 6));
      Frame();
    }
  }
  void LetGo() { Touch(Kind::Up, Pointer::Position()); }
  int RowsDrawn() {
    DrawList list;
    Display::Collect(list);
    return int(list.vertices.size() / 4);
  }
};

TEST_F(ScrollViewTest, TellsOfEveryChangeInTheNextFrameAndThenRests) {
  scroll->SetPosition(1, 0.5f);
  EXPECT_EQ(Place(), 300);
  EXPECT_THAT(told, testing::ElementsAre());
  Frame();
  rows->SetAnchoredPosition({0, 150});
  Frame();
  rows->Child(0)->Destroy();
  Frame();
  EXPECT_THAT(told, testing::ElementsAre(0.5f, 0.75f, 0.7f));
  Frame();
  steps = 0;
  Scene::TakeChanged();
  Frames(3);
  EXPECT_EQ(told.size(), 3u);
  EXPECT_EQ(steps, 0);
  EXPECT_FALSE(Scene::TakeChanged());
}

TEST_F(ScrollViewTest, CodeMayScrollToTheEndOfWhatItHasJustAdded) {
  for (int i = 0; i < 10; ++i) rows->Child(0)->Clone(rows);
  scroll->SetPosition({0, 0});
  EXPECT_EQ(Place(), 1600);
}

TEST_F(ScrollViewTest, KeepsItsPlaceWhenTheScreenChangesItsHeight) {
  view->SetAnchors({0.5f, 0}, {0.5f, 1});
  for (float position : {1.f, 0.5f, 0.f}) {
    view->SetSize(1, 400);
    scroll->SetPosition(1, position);
    Frames(2);
    for (Vec2 size : {Screen::kLargest, Screen::kDesign}) {
      Screen::Resize(size);
      Frame();
      EXPECT_NEAR(scroll->Position().y, position, 0.001f) << size.y;
    }
  }
}

TEST_F(ScrollViewTest, GoesWhereCodeScrollsItThoughTheScreenChangedItsHeightWhileItWasHidden) {
  view->SetAnchors({0.5f, 0}, {0.5f, 1});
  view->SetSize(1, 400);
  Frames(2);
  view->SetActive(false);
  Screen::Resize(Screen::kLargest);
  Frames(2);
  view->SetActive(true);
  scroll->SetPosition(1, 0.25f);
  Frames(2);
  EXPECT_NEAR(scroll->Position().y, 0.25f, 0.001f);
}

TEST_F(ScrollViewTest, GlidesAfterASwipeUntilItIsStoppedOrTouched) {
  for (bool touched : {false, true}) {
    scroll->SetPosition(1, 1);
    Frames(2);
    Swipe(200);
    float before = Place();
    EXPECT_NEAR(before, 200, Pointer::kDragDistance + 10);
    LetGo();
    Frames(5);
    EXPECT_GT(Place(), before + 20);
    touched ? Touch(Kind::Down, On(view)) : scroll->Stop();
    Frame();
    before = Place();
    Frames(5);
    EXPECT_EQ(Place(), before);
    if (touched) LetGo();
  }
}

TEST_F(ScrollViewTest, ComesBackWhenItWasPulledPastItsEnd) {
  Swipe(-300);
  float pulled = Place();
  EXPECT_LT(pulled, -80);
  EXPECT_GT(pulled, -200) << "less than the finger";
  EXPECT_GT(scroll->Position().y, 1.1f);
  LetGo();
  scroll->SetEnabled(false);
  Frames(3);
  EXPECT_EQ(Place(), pulled) << "nobody moves it while the view is off";
  scroll->SetEnabled(true);
  Frames(60);
  EXPECT_NEAR(Place(), 0, 0.01f);
}

TEST_F(ScrollViewTest, ADragTakesTheTouchFromTheButtonBelow) {
  int clicks = 0;
  rows->EachInChildren<Button>([&](Button* each) { each->OnClick([&] { ++clicks; }); });
  Tap(On(view));
  Swipe(60);
  LetGo();
  EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollViewTest, ATapThatStopsAGlideClicksNothingAndTheNextOneEvenWhatHasAPrice) {
  int clicks = 0;
  rows->EachInChildren<Button>([&](Button* each) {
    each->node->Add<NeedsCalm>();
    each->OnClick([&] { ++clicks; });
  });
  Swipe(200);
  LetGo();
  Frames(5);
  Tap(On(view));
  EXPECT_EQ(clicks, 0);
  float stopped = Place();
  Frames(25);
  EXPECT_EQ(Place(), stopped);
  Tap(On(view));
  EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollViewTest, AListInAListLeavesItTheSwipesOfItsDirection) {
  Node* row = rows->Child(1);
  auto* across = Show<ScrollView>(R"(<ScrollView width="300" height="100" horizontal="true">
      <Row name="content" anchor="filly left"><Image width="900" stretch="true"/></Row></ScrollView>)");
  across->node->SetParent(row);
  across->node->SetAnchoredPosition({});
  Frames(2);
  for (Vec2 way : {Vec2{10, 120}, Vec2{-120, 10}}) {
    Vec2 from = On(row);
    Touch(Kind::Down, from);
    for (int i = 1; i <= 3; ++i) Touch(Kind::Move, from + way * float(i) / 3);
    Touch(Kind::Up, from + way);
    EXPECT_EQ(Place() > 40, way.y > 40);
    EXPECT_EQ(across->Content()->AnchoredPosition().x < -40, way.x < -40);
    scroll->SetPosition(1, 1);
    scroll->Stop();
    Frames(2);
  }
}

TEST_F(ScrollViewTest, AFingerThatRollsTapsAndOneThatScrollsDoesNotEvenWhereAllIsInSight) {
  int clicks = 0;
  rows->EachInChildren<Button>([&](Button* each) { each->OnClick([&] { ++clicks; }); });
  auto countClicks = [&](Vec2 way) {
    clicks = 0;
    Vec2 from = On(rows->Child(2), {0, -20});
    Touch(Kind::Down, from);
    Touch(Kind::Move, from + way);
    Touch(Kind::Up, from + way);
    Frames(40);
    return clicks;
  };
  auto expectTapsOnlyByRolling = [&] {
    for (Vec2 way : {Vec2{30, 0}, {0, 30}}) EXPECT_EQ(countClicks(way), 1) << way.y;
    for (Vec2 way : {Vec2{50, 0}, {0, 50}}) EXPECT_EQ(countClicks(way), 0) << way.y;
  };
  expectTapsOnlyByRolling();
  while (rows->ChildCount() > 3) rows->Child(0)->Destroy();
  Frames(40);
  expectTapsOnlyByRolling();
  view->SetSizeDelta({300, 290});  // hides an edge
  expectTapsOnlyByRolling();
  Swipe(150);
  EXPECT_GT(Place(), 9) << "who really drags sees it";
}

TEST_F(ScrollViewTest, FollowsTheFingerThatHasBegunLastAndThenTheOther) {
  auto move = [&](int finger, float way) {
    Touch(Kind::Move, On(view, {finger * 100.f, finger * 90 - 150.f + way}), finger);
    Frame();
    return Place();
  };
  for (int finger : {0, 1})
    Touch(Kind::Down, On(view, {finger * 100.f, finger * 90 - 150.f}), finger);
  for (int finger : {0, 1}) EXPECT_NEAR(move(finger, 30), 0, 0.01f);
  EXPECT_NEAR(move(0, 50), 0, 0.01f);
  EXPECT_NEAR(move(1, 50), 20, 0.01f);
  Touch(Kind::Up, On(view), 1);
  EXPECT_NEAR(move(0, 70), 20, 0.01f);
  EXPECT_NEAR(move(0, 90), 40, 0.01f);
}

TEST_F(ScrollViewTest, StaysWhereItIsWhenTheSystemTakesTheFingerAway) {
  for (Kind kind : {Kind::Cancel, Kind::Blur, Kind::Down}) {
    Swipe(100);
    float before = Place();
    Touch(kind, On(view));
    Frames(5);
    EXPECT_EQ(Place(), before);
  }
}

TEST_F(ScrollViewTest, TheWheelTurnsTheOuterListUnlessTheInnerOneMovesThatWay) {
  auto* inner = Show<ScrollView>(R"(<ScrollView width="300" height="100" horizontal="true">
      <Row name="content" anchor="filly left"><Image width="900" stretch="true"/></Row></ScrollView>)");
  auto turn = [&](Vec2 scroll) {
    Pointer::Handle({.kind = Kind::Wheel, .position = On(inner->node), .scroll = scroll});
    Frame();
    return std::pair(Place(), inner->Content()->AnchoredPosition().x);
  };
  EXPECT_EQ(turn({0, -1}), std::pair(0.f, -120.f)) << "most wheels turn only one way";
  inner->node->SetParent(rows->Child(1));
  inner->node->SetAnchoredPosition({});
  EXPECT_EQ(turn({0, -1}), std::pair(120.f, -120.f));
}

TEST_F(ScrollViewTest, DrawsOnlyRowsNearItsWindow) {
  for (int i = 0; i < 200; ++i) rows->Child(0)->Clone(rows);
  EXPECT_LE(RowsDrawn(), 6);
  scroll->SetPosition(1, 0.5f);
  EXPECT_LE(RowsDrawn(), 7);
  EXPECT_GE(RowsDrawn(), 4);
}

TEST_F(ScrollViewTest, AHandlerMayCloseTheView) {
  scroll->OnChange([&](Vec2) { view->Destroy(); });
  Swipe(200);
  EXPECT_EQ(screen->ChildCount(), 0);
}

}  // namespace
