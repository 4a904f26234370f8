/*
 * Drives a scene by hand, one frame at a time, and checks the order of hooks, the life of
 * routines, cloning, destruction and layout. Probe writes a word to heard in its hooks and
 * routines, and SceneTest::Frame empties that record, runs a frame and returns what was said.
 * Words said between two frames, for example by Start or SetActive, are in heard until the next
 * Frame or clear. The layout tests use no record and compare sizes and places instead.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/base/Time.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/Views.h"
#include "tests/Fixture.h"

namespace {

using testing::ElementsAre;

std::vector<std::string> heard;

class Probe : public Component {
  // The fields named here are the ones a clone takes over. The handlers below are left out, so a
  // copy starts without them.
  COMPONENT(Probe, Component, label, other, friends, shared)
 public:
  std::string label;
  Ref<Probe> other;
  std::vector<Ref<Node>> friends;
  List<Ref<Node>> shared;
  std::function<void()> onFrame, onStart, onDispose, onDeactivate;

  void Say(const char* what) { heard.push_back(label + what); }
  // Says 1 within the call of Start and one more number in each frame after it, so the first Frame
  // after Start hears 2.
  Routine Count(int to) {
    for (int i = 1; i <= to; ++i) {
      Say(std::to_string(i).c_str());
      co_await NextFrame();
    }
  }
  Routine Nested() {
    // Count waits once more after its last number, so "after" comes one frame later than 2.
    co_await Count(2);
    Say("after");
    throw std::runtime_error("broken");
  }
  // Calls itself for the other letters and then waits a frame, so a word takes as many frames as
  // it has letters. Zero letters fail before the first wait.
  RoutineOf<std::string> Spell(int letters) {
    if (letters == 0) throw std::runtime_error("no letters");
    std::string rest;
    if (letters > 1) rest = co_await Spell(letters - 1);
    co_await NextFrame();
    co_return rest + "a";
  }
  Routine SpellAloud(int letters) {
    std::string word = co_await Spell(letters);
    Say(word.c_str());
  }

 protected:
  void OnCreate() override { Say("create"); }
  void OnActivate() override { Say("activate"); }
  void OnStart() override {
    Say("start");
    if (onStart) onStart();
  }
  void OnFrame() override {
    Say("frame");
    if (onFrame) onFrame();
  }
  void OnDeactivate() override {
    Say("rest");
    if (onDeactivate) onDeactivate();
  }
  void Dispose() override {
    Say("dispose");
    if (onDispose) onDispose();
  }
  void OnDestroy() override { Say("destroy"); }
};
COMPONENT_SOURCE(Probe)

struct SceneTest : CleanTest {
  SceneTest() {
    // The scene goes first, because clearing it may call hooks that still write to heard.
    Scene::Clear();
    heard.clear();
  }
  std::vector<std::string> Frame(double seconds = 0.1) {
    heard.clear();
    Scene::Frame(seconds);
    return heard;
  }
};

TEST_F(SceneTest, HooksRunInOrderAndOnce) {
  Node* node = Node::Make("a");
  // A component added to an inactive node is not created until the node becomes active, so heard
  // stays empty at first.
  node->SetActive(false);
  auto* probe = node->Add<Probe>();
  EXPECT_THAT(heard, ElementsAre());
  node->SetActive(true);
  EXPECT_THAT(heard, ElementsAre("create", "activate"));
  EXPECT_THAT(Frame(), ElementsAre("start", "frame"));
  node->SetActive(false);
  node->SetActive(true);
  // The words of the last Frame are still in the record. What is new is "rest" and "activate":
  // creation and start are not repeated.
  EXPECT_THAT(heard, ElementsAre("start", "frame", "rest", "activate"));
  Ref<Probe> watched = probe;
  heard.clear();
  node->DisposeAndDestroy();
  // The reference counts as empty at once, but the object itself lasts until the frame ends. Only
  // then does access through the reference throw.
  EXPECT_FALSE(watched);
  EXPECT_EQ(watched->label, "");  // readable to the end of the frame
  EXPECT_THAT(heard, ElementsAre("dispose", "rest"));
  EXPECT_THAT(Frame(), ElementsAre("destroy"));
  EXPECT_THROW((void)watched->label, AbsentObject);
}

TEST_F(SceneTest, WhatAFrameAddsHasItsFirstFrameBeforeDrawing) {
  auto* probe = Node::Make("a")->Add<Probe>();
  probe->onFrame = [&] {
    // The label is set after Add has returned, so "create" and "activate" are heard without it and
    // "start" with it.
    if (!Scene::Find("b")) Node::Make("b")->Add<Probe>()->label = "b:";
  };
  // The new part starts in the frame that made it, but its own OnFrame waits for the next.
  EXPECT_THAT(Frame(), ElementsAre("start", "frame", "create", "activate", "b:start"));
  EXPECT_THAT(Frame(), ElementsAre("frame", "b:frame"));
}

TEST_F(SceneTest, ACloneRefersToItselfAndKeepsFields) {
  Node* original = Node::Make("row");
  auto* first = original->Add<Probe>();
  auto* second = Node::Make("child", original)->Add<Probe>();
  Node* outside = Node::Make("outside");
  first->label = "x";
  first->other = second;
  first->friends = {second->node, outside};
  // Fails the test if the clone runs it. The original would run it too, so it is removed before
  // the frame.
  first->onFrame = [] { FAIL() << "a handler was copied"; };

  Node* copy = original->Clone();
  auto* made = copy->Get<Probe>();
  EXPECT_EQ(copy->Name(), "row(Clone)");
  EXPECT_EQ(made->label, "x");
  // References to something within the cloned tree lead to its counterpart in the copy, while
  // those to nodes outside stay as they are.
  EXPECT_EQ(made->other, copy->Child(0)->Get<Probe>());
  EXPECT_EQ(made->friends[0], copy->Child(0));
  EXPECT_EQ(made->friends[1], outside);
  first->onFrame = nullptr;
  Frame();
}

TEST_F(SceneTest, RoutinesWaitNestFailAndEndWithTheirOwner) {
  ExpectError("routine: broken");
  auto* probe = Node::Make("a")->Add<Probe>();
  // Gets "start" out of the way, so that later frames hear only "frame" and the routines.
  Frame();
  auto counting = probe->Start(probe->Count(9));
  auto nested = probe->Start(probe->Nested());
  EXPECT_THAT(Frame(), ElementsAre("frame", "2", "2"));
  EXPECT_THAT(Frame(), ElementsAre("frame", "3", "after"));
  EXPECT_FALSE(nested.Running());
  EXPECT_TRUE(counting.Running());
  // Switching the node off ends its routines, though counting has numbers left.
  probe->node->SetActive(false);
  EXPECT_FALSE(counting.Running());
}

TEST_F(SceneTest, ARoutineReturnsItsValueOrItsErrorToTheOneThatAwaitsIt) {
  ExpectError("routine: no letters");
  auto* probe = Node::Make("a")->Add<Probe>();
  Frame();
  auto spelling = probe->Start(probe->SpellAloud(2));
  // The inner Spell waits through this frame, the outer one through the next, and only then is the
  // word complete.
  EXPECT_THAT(Frame(), ElementsAre("frame"));
  EXPECT_THAT(Frame(), ElementsAre("frame", "aa"));
  EXPECT_FALSE(spelling.Running());
  // The error comes before the first wait, so the routine is over when Start returns.
  EXPECT_FALSE(probe->Start(probe->SpellAloud(0)).Running());
}

TEST_F(SceneTest, ARoutineThatDestroysItsOwnerEndsTheOthersToo) {
  auto* probe = Node::Make("a")->Add<Probe>();
  // The probe is a parameter because a coroutine keeps its parameters for as long as it lives, but
  // not the captures of the lambda that made it.
  auto leave = [](Probe* probe) -> Routine {
    co_await NextFrame();
    probe->node->Destroy();
  };
  auto leaving = probe->Start(leave(probe));
  auto counting = probe->Start(probe->Count(9));
  Frame();
  EXPECT_FALSE(leaving.Running());
  EXPECT_FALSE(counting.Running());
}

TEST_F(SceneTest, ARoutineMayBeStoppedByItsConditionAndRunsOnAPartThatIsSwitchedOff) {
  auto* probe = Node::Make("a")->Add<Probe>();
  int asked = 0;
  auto wait = [](std::function<bool()> done) -> Routine { co_await Until(done); };
  auto waiting = probe->Start(wait([&] {
    // The condition stays false even when it destroys the node, so only the end of the owner can
    // end this routine.
    if (++asked == 3) probe->node->Destroy();
    return false;
  }));
  // Switching off the component, unlike its node, leaves its routines running.
  probe->SetEnabled(false);
  Frame();
  EXPECT_TRUE(waiting.Running());
  Frame();
  Frame();
  EXPECT_FALSE(waiting.Running());
  EXPECT_EQ(asked, 3);

  // One that has never been active ends as well.
  Node* hidden = Node::Make("b");
  hidden->SetActive(false);
  waiting = hidden->Add<Probe>()->Start(wait([] { return false; }));
  hidden->Destroy();
  EXPECT_FALSE(waiting.Running());
}

TEST_F(SceneTest, AViewMayRefillItsListAfterClosingItself) {
  Node* view = Node::Make("view");
  Node* row = Node::Make("row", view);
  view->Destroy();
  // The view is marked as destroyed but may be used until the end of the frame. A child made under
  // it now must not be found in the scene, and the closing Frame has to clear it away too.
  view->DestroyChildren();
  Node::Make("late", view);
  EXPECT_FALSE(Ref<Node>(row));
  EXPECT_FALSE(Scene::Find("late"));
  Frame();
}

TEST_F(SceneTest, DisposingPartsMayDestroyOthers) {
  Node* node = Node::Make("a");
  auto* first = node->Add<Probe>();
  for (const char* name : {"b", "c"}) Node::Make(name, node)->Add<Probe>()->label = name;
  // Destroys a child while node->Dispose is still working through the tree. That child must be
  // disposed of once, and its sibling must not be missed.
  first->onDispose = [&] { node->Child("b")->DisposeAndDestroy(); };
  node->Dispose();
  EXPECT_THAT(heard, testing::IsSupersetOf({"dispose", "bdispose", "cdispose"}));
  EXPECT_EQ(std::ranges::count(heard, "bdispose"), 1);
}

TEST_F(SceneTest, APathPassesOverHiddenTemplates) {
  Node* list = Node::Make("list", Node::Make("view"));
  // The first row is hidden like a template, the second is shown.
  for (bool shown : {false, true}) {
    Node* row = Node::Make("row", list);
    Node::Make("button", row);
    row->SetActive(shown);
  }
  EXPECT_EQ(Scene::Find("view/list/row/button"), list->Child(1)->Child(0));
  EXPECT_EQ(Scene::Find("/list/row"), list->Child(1));
  // Find on a node takes the first match even if it is hidden, unlike Scene::Find above.
  EXPECT_EQ(list->Find("row/button"), list->Child(0)->Child(0));
  // A path has to name each step, and "list" is missing here.
  EXPECT_EQ(Scene::Find("view/row"), nullptr);
}

TEST_F(SceneTest, WaitsCountGameTimeAndFrameEndsComeInTheSameFrame) {
  auto* probe = Node::Make("a")->Add<Probe>();
  auto run = [](Probe* probe) -> Routine {
    co_await EndOfFrame();
    probe->Say("end");
    // Starts at the end of the first frame. With frames of 0.1 seconds the sum is 0.1, 0.2, 0.3,
    // so the third frame after it is the first to reach 0.25.
    co_await Seconds(0.25);
    probe->Say("waited");
    // Even a wait of no time lasts until the next frame.
    co_await Seconds(0);
    probe->Say("next");
  };
  probe->Start(run(probe));
  EXPECT_THAT(Frame(), ElementsAre("start", "frame", "end"));
  Frame();
  EXPECT_THAT(Frame(), ElementsAre("frame"));
  EXPECT_THAT(Frame(), ElementsAre("frame", "waited"));
  EXPECT_THAT(Frame(), ElementsAre("frame", "next"));
}

TEST_F(SceneTest, AnErrorInAHookStopsNobodyElse) {
  ExpectError("no object behind a reference");
  Ref<Probe> gone;
  // The reference is empty, so writing through it throws inside the hook. The frame must go on to
  // the second node.
  Node::Make("a")->Add<Probe>()->onFrame = [&] { gone->label = "?"; };
  Node::Make("b")->Add<Probe>()->label = "b:";
  EXPECT_THAT(Frame(), ElementsAre("start", "b:start", "frame", "b:frame"));
}

Node* Box(Node* parent, float width, float height) {
  Node* box = Node::Make("box", parent);
  box->MakeRect();
  box->SetSizeDelta({width, height});
  return box;
}

TEST_F(SceneTest, AnchorsPlaceARectangleInItsParent) {
  Node* parent = Box(nullptr, 200, 100);
  Node* child = Box(parent, 0, 0);
  // The order is left, bottom, right, top: the width is 200 - 10 - 30 = 160 and the height 100 -
  // 20 - 5 = 75. The centre moves by half the difference of opposite margins, (10 - 30) / 2 = -10
  // and (20 - 5) / 2 = 7.5.
  child->Stretch(10, 20, 30, 5);
  EXPECT_EQ(child->Size(), Vec2(160, 75));
  EXPECT_EQ(Vec2(child->LocalPosition()), Vec2(-10, 7.5f));
  // The margins stay, so the child grows with its parent by 100 and keeps its centre.
  parent->SetSizeDelta({300, 100});
  EXPECT_EQ(child->Size(), Vec2(260, 75));
  child->SetParent(Scene::Root(), true);
  EXPECT_EQ(Vec2(child->Position()), Vec2(-10, 7.5f));
}

TEST_F(SceneTest, AMovedNodeKeepsItsSizeOnTheScreenEvenIfAHookAsksForItsPlace) {
  Node* larger = Box(nullptr, 400, 100);
  larger->SetLocalScale(2);
  larger->SetActive(false);
  Node* moved = Box(nullptr, 50, 50);
  // Reading the position makes the node work out its place in the middle of the move, because the
  // new parent is inactive. A value kept from that moment must not survive the move.
  moved->Add<Probe>()->onDeactivate = [moved] { moved->Position(); };
  moved->SetParent(larger, true);
  // The new parent doubles its content, so the local scale must have been halved for the scale on
  // the screen to stay 1.
  EXPECT_FLOAT_EQ(moved->World().a, 1);
}

TEST_F(SceneTest, GroupsFitTheirContentAndShareTheirRoom) {
  Node* row = Box(nullptr, 400, 0);
  row->SetHints({.fitHeight = true});
  auto* group = row->Add<Layouts::Row>();
  group->SetPadding({10, 10, 10, 10});
  group->SetSpacing({20, 0});
  Node* fixed = Box(row, 80, 50);
  Node* growing = Box(row, 0, 30);
  growing->SetHints({.grow = 1, .stretch = true});
  // The height is the tallest child plus padding: 10 + 50 + 10 = 70.
  EXPECT_EQ(row->Size(), Vec2(400, 70));
  // The child that grows takes what is left: 400 - 20 of padding - 20 of spacing - 80 = 280. It is
  // stretched from 30 to the line's height of 50.
  EXPECT_EQ(growing->Size(), Vec2(280, 50));
  // Measured from the middle of the row: -200 + 10 of padding + 40 for half its own width.
  EXPECT_EQ(fixed->LocalPosition().x, -150);
  fixed->SetActive(false);
  // An inactive child takes neither room nor spacing, which leaves 400 - 20 = 380. The stretched
  // child adds no height of its own, so only the padding of 20 remains.
  EXPECT_EQ(growing->Size().x, 380);
  EXPECT_EQ(row->Size().y, 20);
}

TEST_F(SceneTest, AGridFillsItsLinesOrAsManyColumnsAsItIsTold) {
  for (auto [columns, second, third] :
       {std::tuple{"", Vec2(25, 75), Vec2(-75, 25)},
        {"count='1' constraint='FixedColumns'", Vec2(-75, 25), Vec2(-75, -25)}}) {
    Views::Define("Cells", fmt::format("<View><Grid width='250' height='200' cell='100,50' {}>"
                                       "<Node/><Node/><Node/></Grid></View>",
                                       columns));
    Node* grid = Views::Make("Cells");
    EXPECT_EQ(Vec2(grid->Child(1)->LocalPosition()), second);
    EXPECT_EQ(Vec2(grid->Child(2)->LocalPosition()), third);
  }
}

TEST_F(SceneTest, NoRoutineStartsOnADestroyedOrInactiveNode) {
  void (*const endings[])(Probe*) = {[](Probe* probe) { probe->node->Destroy(); },
                                     [](Probe* probe) { probe->node->Remove(probe); },
                                     [](Probe* probe) { probe->node->SetActive(false); }};
  for (auto end : endings) {
    auto* probe = Node::Make("a")->Add<Probe>();
    end(probe);
    heard.clear();
    // Not even "1" may be heard: the body of a routine must not begin when Start refuses it. The
    // probe can still be called here because it lasts until the end of the frame.
    EXPECT_FALSE(probe->Start(probe->Count(3)).Running());
    EXPECT_THAT(heard, ElementsAre());
    EXPECT_THAT(Frame(), testing::Not(testing::Contains("2")));
  }
}

TEST_F(SceneTest, AHookMayRepeatTheDestructionThatCalledIt) {
  using Ending = void (*)(Probe*);
  struct Case {
    std::function<void()> Probe::* hook;
    Ending end;
    std::vector<std::string> expected;
  } const cases[] = {
      {&Probe::onDeactivate,
       [](Probe* probe) { probe->node->Destroy(); },
       {"rest", "child:rest", "destroy", "child:destroy"}},
      {&Probe::onDeactivate,
       [](Probe* probe) { probe->node->Remove(probe); },
       {"rest", "child:start", "child:frame", "destroy"}},
      {&Probe::onDispose,
       [](Probe* probe) { probe->node->DisposeAndDestroy(); },
       {"dispose", "child:dispose", "rest", "child:rest", "destroy", "child:destroy"}}};
  for (auto& each : cases) {
    Scene::Clear();
    auto* probe = Node::Make("a")->Add<Probe>();
    Node::Make("b", probe->node)->Add<Probe>()->label = "child:";
    // Asks for the same ending again from within the hook it calls. Each word must still be heard
    // once, and the call must not go round forever.
    probe->*each.hook = [&] { each.end(probe); };
    heard.clear();
    each.end(probe);
    Scene::Frame(0.1);
    EXPECT_EQ(heard, each.expected);
  }
}

TEST_F(SceneTest, ACloneGetsItsOwnListOfReferences) {
  auto* probe = Node::Make("a")->Add<Probe>();
  Node* child = Node::Make("b", probe->node);
  probe->shared.push_back(child);
  Node* copy = probe->node->Clone();
  EXPECT_EQ(probe->shared[0].Get(), child);
  // If both had the same list, leading the copy's reference to its own child would change the
  // original as well.
  EXPECT_EQ(copy->Get<Probe>()->shared[0].Get(), copy->Child(0));
}

class LateProbe : public Component {
  COMPONENT(LateProbe, Component)
 protected:
  void OnStart() override { heard.push_back("late:start"); }
  void OnLateFrame() override { heard.push_back("late:frame"); }
};
COMPONENT_SOURCE(LateProbe)

TEST_F(SceneTest, TheFirstFrameComesBeforeTheFirstLateFrame) {
  Node::Make("a")->Add<Probe>()->onFrame = [] { Node::Make("b")->Add<LateProbe>(); };
  // A part added during the frame must catch up on its start before the late hooks run.
  EXPECT_THAT(Frame(), ElementsAre("start", "frame", "late:start", "late:frame"));
  Scene::Clear();
}

TEST_F(SceneTest, EveryReaderOfAPlaceSeesPendingLayout) {
  // Each reader gets a row of its own and is the first to ask, so none profits from a layout that
  // another has brought about.
  Vec2 (*const readers[])(Node*) = {[](Node* item) { return item->Parent()->SizeDelta(); },
                                    [](Node* item) { return item->AnchoredPosition(); },
                                    [](Node* item) { return item->ToWorld({}); },
                                    [](Node* item) { return item->ToLocal({}); }};
  for (auto read : readers) {
    Node* row = Node::Make("row");
    row->MakeRect();
    row->Add<Layouts::Row>();
    row->SetHints({.fitWidth = true});
    for (int i = 0; i < 2; ++i) {
      Node* item = Node::Make("item", row);
      item->MakeRect();
      item->SetSizeDelta({40, 20});
    }
    // Read before any frame has run. The layout still pending has to be done for this call, or the
    // value would differ from the one after Frame.
    Vec2 early = read(row->Child(1));
    Frame();
    EXPECT_EQ(early, read(row->Child(1)));
  }
}

}  // namespace
