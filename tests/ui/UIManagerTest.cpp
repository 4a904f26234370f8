#include <gmock/gmock.h>

#include "data/Hooks.h"
#include "engine/anim/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/base/Acting.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "tests/Fixture.h"
#include "ui/KeyActions.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;

std::vector<std::string> heard;

class PlainView : public UIView {
  COMPONENT_BASE(PlainView, UIView)
 public:
  void Say(const char* what) { heard.push_back(std::string(1, Class().name[0]) + ":" + what); }
  std::function<void()> onUpdate;

  void OnInitCompleted() override { Say("init"); }
  void OnShow(std::string text = "") { Say(("show " + text).c_str()); }
  void OnHide() override { Say("hide"); }
  void NotifyVisible(bool visible) override { Say(visible ? "seen" : "covered"); }
  void DoUpdate() override {
    if (onUpdate) onUpdate();
  }

 protected:
  void OnStart() override { Say("start"); }
  void Dispose() override { Say("dispose"); }
};

class AView : public PlainView {
  COMPONENT(AView, PlainView)
};
class BView : public PlainView {
  COMPONENT(BView, PlainView)
};
class CView : public PlainView {
  COMPONENT(CView, PlainView)
};
SCREEN(A, .AssetKey = "TestScreen", .ScreenFillRate = 100)
SCREEN_SOURCE(A)
SCREEN(B, .AssetKey = "TestScreen", .ScreenFillRate = 100)
SCREEN_SOURCE(B)
SCREEN(C, .Layer = UILayer::Top, .AssetKey = "TestScreen", .ScreenFillRate = 50)
SCREEN_SOURCE(C)
class DView : public PlainView {
  COMPONENT(DView, PlainView)
};
SCREEN(D, .Layer = UILayer::PopupBox, .AssetKey = "TestScreen", .ScreenFillRate = 0)
SCREEN_SOURCE(D)
class EView : public PlainView {
  COMPONENT(EView, PlainView)
};
SCREEN(E, .AssetKey = "TestScreen", .ScreenFillRate = 1000, .OverrideSorting = true,
       .SortingOrder = 1)
SCREEN_SOURCE(E)
class FView : public PlainView {
  COMPONENT(FView, PlainView)
};
SCREEN(F, .Layer = UILayer::Top, .AssetKey = "TestScreen", .Queues = true)
SCREEN_SOURCE(F)
class GView : public PlainView {
  COMPONENT(GView, PlainView)
};
SCREEN(G, .Layer = UILayer::Top, .AssetKey = "TestScreen", .Queues = true, .Kind = ScreenKind::Gain)
SCREEN_SOURCE(G)
class HView : public PlainView {
  COMPONENT(HView, PlainView)
};
SCREEN(H, .AssetKey = "TestScreen", .ScreenFillRate = 100, .Kind = ScreenKind::Fight)
SCREEN_SOURCE(H)
class IView : public PlainView {
  COMPONENT(IView, PlainView)
};
SCREEN(I, .Layer = UILayer::Top, .AssetKey = "TestScreen", .Kind = ScreenKind::Gain)
SCREEN_SOURCE(I)
class JView : public PlainView {
  COMPONENT(JView, PlainView)
};
SCREEN(J, .Layer = UILayer::PopupBox, .AssetKey = "TestScreen", .Kind = ScreenKind::Notice)
SCREEN_SOURCE(J)

struct UIManagerTest : CleanTest {
  UIManager& ui = UIManager::Instance();
  Ref<Camera> camera;
  Ref<CanvasGroup> grid;

  UIManagerTest() {
    Scene::Clear();
    ui.ClearUIAll();
    heard.clear();
    Views::Define("TestScreen", "<View><Image anchor='fill'/></View>");
    Views::Define("UIRoot", R"(<View><Canvas name="UIRoot"><_UICanvasBinder/>
      <Canvas name="BottomCanvas" anchor="fill"/><Canvas name="MiddleCanvas" anchor="fill"/>
      <Canvas name="TopCanvas" anchor="fill"/><Canvas name="PopupCavas" anchor="fill"/></Canvas></View>)");
    camera = Node::Make("camera")->Add<Camera>();
    camera->SetMain(true);
    ui.MainUI = Node::Make("MainUI", Node::Make("MainScene"));
    grid = ui.MainUI->Add<CanvasGroup>();
    ui.Init();
    ui.DragonGridGroup = grid;
  }

  std::vector<std::string> Frames(int count = 2) {
    for (int i = 0; i < count; ++i) Scene::Frame(0.1);
    return std::exchange(heard, {});
  }
  void Open(const std::string& screen, const Cause& cause) {
    Acting acting(cause);
    ui.OpenScreen(screen);
    Frames();
  }
};

TEST_F(UIManagerTest, AScreenGetsItsHooksAndItsFirstArgumentsOnce) {
  AContext* screen = ui.Open<AContext>("first");
  EXPECT_FALSE(screen->GetView());
  screen->OnViewCreatedCallback = [](UIView*) { heard.push_back("created"); };
  screen->CloseAction = [] { heard.push_back("closing"); };
  EXPECT_EQ(ui.Open<AContext>("second"), screen);
  EXPECT_THAT(Frames(), ElementsAre("A:init", "created", "A:show first", "A:start"));
  EXPECT_EQ(screen->node->Parent(), ui.UIBinder->BottomCanvas);
  EXPECT_EQ(screen->node->Size(), Screen::Size());
  EXPECT_EQ(screen->node->LocalScale(), Vec2(1, 1));
  EXPECT_EQ(screen->View()->node->Layer(), RenderLayer::UI);

  ui.Open<AContext>("third");
  EXPECT_THAT(Frames(), ElementsAre());
  screen->View()->Close();
  EXPECT_THAT(Frames(), ElementsAre("closing", "A:hide", "A:dispose"));
  EXPECT_FALSE(ui.Get<AContext>());
}

// The opacity of the first thing that is drawn, or 0.
uint32_t DrawnOpacity() {
  DrawList list;
  Display::Collect(list);
  return list.vertices.empty() ? 0 : list.vertices[0].color >> 24;
}

TEST_F(UIManagerTest, AClosedScreenEndsAtOnceAndOnlyItsPictureFades) {
  ui.Open<CContext>();
  Frames();
  Ref<Node> root = ui.Get<CContext>()->GetView()->node;
  Tween::Scale(root, 2, 0.05f).OnComplete([] { heard.push_back("tween"); });
  Assets::Later(root, [] { heard.push_back("load"); });
  ui.Close<CContext>();
  EXPECT_FALSE(root);
  EXPECT_FALSE(Scene::Find("CContext"));
  EXPECT_FALSE(ui.hasUIOpen());
  EXPECT_FALSE(Display::Touched(Screen::Size() / 2));
  EXPECT_EQ(DrawnOpacity(), 255u);
  Assets::Poll();
  EXPECT_THAT(Frames(1), ElementsAre("C:hide", "C:dispose"));
  EXPECT_NEAR(DrawnOpacity(), 73, 2);
  Frames(1);
  EXPECT_EQ(DrawnOpacity(), 0u);
}

TEST_F(UIManagerTest, TheCallbacksOfAControllerEndWithTheirOwner) {
  Node* owner = Node::Make("opener");
  AContext* screen = ui.Open<AContext>();
  screen->OnViewCreatedCallback.Set(owner, [](UIView*) { heard.push_back("created"); });
  screen->CloseAction.Set(owner, [] { heard.push_back("closing"); });
  owner->Destroy();
  EXPECT_THAT(Frames(), ElementsAre("A:init", "A:show ", "A:start"));
  ui.Close(screen);
  EXPECT_THAT(Frames(), ElementsAre("A:hide", "A:dispose"));
}

TEST_F(UIManagerTest, AScreenThatEndsWhileItOpensLeavesNothingAndOpensAgain) {
  void (*const endings[])(UIView*) = {[](UIView*) { throw std::runtime_error("broken"); },
                                      [](UIView* view) { view->Close(); }};
  ExpectError("broken");
  for (auto end : endings) {
    ui.Open<AContext>()->OnViewCreatedCallback.Set(nullptr, end);
    EXPECT_THAT(Frames(1), ElementsAre("A:init", "A:hide", "A:dispose"));
    EXPECT_FALSE(Scene::Find("AView"));
    EXPECT_EQ(DrawnOpacity(), 0u);
    ui.Open<AContext>();
    EXPECT_THAT(Frames(), testing::Contains("A:start"));
    ui.ClearUIAll();
    Frames();
  }
}

TEST_F(UIManagerTest, AViewOfAnotherClassInTheFileIsNotTakenForTheScreens) {
  Views::Define("TestScreen", "<View><Node><_BView/></Node></View>");
  AContext* screen = ui.Open<AContext>();
  Frames();
  EXPECT_EQ(screen->GetView()->Class().name, "AView");
}

TEST_F(UIManagerTest, TheTopmostFullScreenCoversTheOthersAndNarrowsTheCamera) {
  ui.Open<CContext>();
  Frames();
  EXPECT_EQ(grid->Alpha(), 0);
  uint32_t half = camera->LayerMask();
  EXPECT_NE(half, kAllLayers);
  auto* a = ui.Open<AContext>();
  Frames();
  auto* b = ui.Open<BContext>();
  EXPECT_EQ(a->Group()->Alpha(), 1);
  Frames();
  EXPECT_EQ(a->Group()->Alpha(), 0);
  EXPECT_EQ(camera->LayerMask(), MaskOf(RenderLayer::UI));
  EXPECT_EQ(grid->Alpha(), 1);
  ui.Close(b);
  EXPECT_EQ(a->Group()->Alpha(), 1);
  EXPECT_THAT(Frames(), testing::Contains("A:seen"));
  ui.Close<AContext>();
  EXPECT_EQ(camera->LayerMask(), half);
  ui.ClearUIAll();
  EXPECT_EQ(camera->LayerMask(), kAllLayers);
}

TEST_F(UIManagerTest, OpeningAnOpenScreenRaisesItUnlessATableNamesIt) {
  auto* a = ui.Open<AContext>();
  auto* b = ui.Open<BContext>();
  Frames();
  auto topmost = [&] { return ui.UIBinder->BottomCanvas->Children().back(); };
  ui.OpenUnlessOpen("AContext");
  EXPECT_EQ(topmost(), b->node);
  a->node->SetActive(false);
  ui.Open<AContext>();
  EXPECT_EQ(topmost(), a->node);
  EXPECT_TRUE(a->node->Active());
  EXPECT_EQ(a->Group()->Alpha(), 1);
  EXPECT_EQ(b->Group()->Alpha(), 0);
}

TEST_F(UIManagerTest, AScreenThatQueuesShowsEachContentAfterTheOneBefore) {
  ExpectError("FContext waits because of another one of its class");
  ui.Open<FContext>("first");
  Ref<FContext> second = ui.Open<FContext>("second");
  ui.Open<FContext>("third");
  EXPECT_THAT(Frames(), ElementsAre("F:init", "F:show first", "F:start"));
  ui.Close(second.Get());
  EXPECT_THAT(Frames(), ElementsAre());
  ui.Close<FContext>();
  EXPECT_THAT(Frames(3), ElementsAre("F:hide", "F:dispose", "F:init", "F:show third", "F:start"));
}

TEST_F(UIManagerTest, FillRate1000CoversScreensButLeavesTheBattlefieldToTheCamera) {
  ui.Open<EContext>();
  Frames();
  EXPECT_EQ(camera->LayerMask(), MaskOf(RenderLayer::UI) | MaskOf(RenderLayer::Foreground) |
                                     MaskOf(RenderLayer::Background) | MaskOf(RenderLayer::MainUI));
  ui.Close<EContext>();
  auto* a = ui.Open<AContext>();
  ui.Open<EContext>();
  Frames();
  EXPECT_EQ(a->Group()->Alpha(), 0);
  EXPECT_EQ(camera->LayerMask(), MaskOf(RenderLayer::UI));
}

TEST_F(UIManagerTest, AScreenMayCloseItselfAnywhere) {
  ui.Open<AContext>()->OnViewCreatedCallback = [](UIView* view) { view->Close(); };
  ui.Open<BContext>();
  Frames();
  EXPECT_FALSE(ui.Get<AContext>());
  auto* b = ui.Get<BContext>();
  b->View()->onUpdate = [&] { ui.Close(b); };
  auto* c = ui.Open<CContext>();
  Frames();
  int ticks = 0;
  c->View()->onUpdate = [&] { ++ticks; };
  ui.DoUpdate();
  EXPECT_EQ(ticks, 1);
  EXPECT_FALSE(ui.Get<BContext>());
  EXPECT_EQ(ui.UIBinder->BottomCanvas->ChildCount(), 0);
}

TEST_F(UIManagerTest, ClosingBeforeTheViewArrivesMakesNone) {
  ui.Open<AContext>();
  ui.Close<AContext>();
  EXPECT_THAT(Frames(), ElementsAre());
  ui.Open<AContext>();
  ui.ClearUIAll();
  EXPECT_THAT(Frames(), ElementsAre());
}

TEST_F(UIManagerTest, AScreenWithoutAViewCanBeTriedAgain) {
  ExpectError("no view");
  ui.Open<AContext>()->NewAssetKey = "NoSuchView";
  Frames();
  EXPECT_FALSE(ui.Get<AContext>());
  ui.Open<AContext>();
  EXPECT_THAT(Frames(), testing::Contains("A:start"));
  EXPECT_FALSE(ui.OpenScreen("NoSuchContext", {}));
  ExpectError("UIContext NoSuchContext not found");
}

TEST_F(UIManagerTest, RemoveAllClosesAndClearAllOnlyDestroys) {
  for (bool remove : {true, false}) {
    bool closed = false;
    ui.Open<AContext>()->CloseAction.Set(nullptr, [&] { closed = true; });
    ui.Open<CContext>();
    Frames();
    remove ? ui.RemoveAll() : ui.ClearUIAll();
    EXPECT_EQ(closed, remove);
    EXPECT_FALSE(ui.hasUIOpen());
  }
}

TEST_F(UIManagerTest, APopupOutlivesAClearingAndStillCloses) {
  auto* popup = ui.Open<DContext>();
  Frames();
  ui.ClearUIAll();
  EXPECT_FALSE(ui.Has<DContext>());
  EXPECT_THAT(Frames(), ElementsAre());
  popup->View()->Close();
  EXPECT_THAT(Frames(), ElementsAre("D:hide", "D:dispose"));
  EXPECT_EQ(ui.UIBinder->PopupCavas->ChildCount(), 0);
}

TEST_F(UIManagerTest, BackClosesTheTopmostScreenThatHasAButtonForIt) {
  EXPECT_FALSE(KeyActions::GoBack());
  ui.Open<AContext>();
  Frames();
  Views::Define("TestScreen", "<View><Node><_Button operation='Close'/></Node></View>");
  ui.Open<CContext>();
  ui.Open<EContext>();
  ui.Open<BContext>();
  Frames();

  EXPECT_TRUE(KeyActions::GoBack());
  EXPECT_FALSE(ui.Has<CContext>());  // on a higher canvas than the others
  EXPECT_TRUE(KeyActions::GoBack());
  EXPECT_FALSE(ui.Has<BContext>());  // hides E, which was opened earlier
  EXPECT_TRUE(KeyActions::GoBack());
  EXPECT_FALSE(ui.Has<EContext>());
  EXPECT_FALSE(KeyActions::GoBack());  // it leaves the game, as with no screen at all
  EXPECT_TRUE(ui.Has<AContext>());

  Views::Define("TestScreen",
                "<View><Node><_Button operation='Close' interactable='false'/></Node></View>");
  ui.Open<CContext>();
  Frames();
  EXPECT_TRUE(KeyActions::GoBack()) << "it closes in a moment";
  ui.Close(ui.Get<CContext>());
  Frames();

  Views::Define("TestScreen", "<View><Image sprite='back'><_Button sound='Close'/></Image></View>");
  auto* screen = ui.Open<CContext>();
  Frames(10);  // nobody can have read it before
  bool isTapped = false;
  screen->node->GetInChildren<Button>()->OnClick([&] { isTapped = true; });
  EXPECT_TRUE(KeyActions::GoBack());
  EXPECT_TRUE(isTapped);

  isTapped = false;
  Views::Define("TestCover",
                "<View><Canvas layer='UI' overrideSorting='true' sortingOrder='9'>"
                "<Image sprite='back' anchor='fill'/></Canvas></View>");
  Ref<Node> video = Views::Make("TestCover");
  Frames();
  EXPECT_TRUE(KeyActions::GoBack());
  EXPECT_FALSE(isTapped);
  video->Destroy();
}

TEST_F(UIManagerTest, BackTapsBesideAPanelWithoutAButtonThatClosesIt) {
  Views::Define("TestScreen",
                "<View><Node anchor='fill'><TouchArea anchor='fill'><_Button/></TouchArea>"
                "<TouchArea width='100' height='100'><_Button/></TouchArea></Node></View>");
  auto* screen = ui.Open<CContext>();
  Frames(10);
  int taps = 0;
  screen->node->GetInChildren<Button>()->OnClick([&] { ++taps; });
  EXPECT_TRUE(KeyActions::GoBack());
  EXPECT_EQ(taps, 1);
}

Routine OpenAfter(double seconds, void (*open)()) {
  if (seconds > 0) co_await Seconds(seconds);
  open();
}

// Says its turn, as if it opened a screen and left it at once.
Routine SayInTurn(Component* who, Turn turn, const char* what) {
  co_await AwaitTurn(who, turn);
  heard.push_back(what);
}

TEST_F(UIManagerTest, WhatOpensByItselfWaitsInItsOrderUntilItsPlaceIsInFront) {
  auto* home = ui.Open<AContext>();
  Frames();
  ui.Open<CContext>();
  Frames();
  Component* inScene = grid.Get();
  inScene->Start(SayInTurn(inScene, Turn::Offer, "offer"));
  inScene->Start(SayInTurn(inScene, Turn::News, "news"));
  inScene->Start(SayInTurn(inScene, Turn::Gain, "gain"));
  home->Start(SayInTurn(home, Turn::Offer, "offer in A"));
  Frames(40);
  EXPECT_THAT(Frames(), ElementsAre());
  ui.Close<CContext>();
  EXPECT_THAT(Frames(30), testing::Contains("offer in A"));
  ui.Close<AContext>();
  EXPECT_THAT(Frames(15), ElementsAre("A:hide", "A:dispose", "gain", "news"));
  Pointer::Handle({.kind = InputEvent::Kind::Down});
  Pointer::Handle({.kind = InputEvent::Kind::Up});
  Frames(1);
  Pointer::EndFrame();
  EXPECT_THAT(Frames(15), ElementsAre());
  EXPECT_THAT(Frames(15), ElementsAre("offer"));
  {
    Undisturbed scene;
    inScene->Start(SayInTurn(inScene, Turn::Gain, "gain"));
    EXPECT_THAT(Frames(), ElementsAre());
  }
  EXPECT_THAT(Frames(), ElementsAre("gain"));
}

TEST_F(UIManagerTest, AnUnaskedScreenOverAnotherIsAnErrorUnlessItShowsAGain) {
  ui.Open<AContext>();
  Frames();
  grid->Start(OpenAfter(0.1, [] { UIManager::Instance().Open<GContext>(); }));
  EXPECT_THAT(Frames(5), ElementsAre());
  EXPECT_THAT(TakeErrors(), ElementsAre());
  ui.Get<AContext>()->Start(OpenAfter(0.1, [] { UIManager::Instance().Open<CContext>(); }));
  Frames(5);
  EXPECT_THAT(TakeErrors(), ElementsAre());
  ui.Close<CContext>();
  ui.Close<AContext>();
  EXPECT_THAT(Frames(), testing::Contains("G:start"));

  ExpectError("CContext opens by itself over GContext");
  grid->Start(OpenAfter(0.1, [] { UIManager::Instance().Open<CContext>(); }));
  Frames(5);
}

TEST_F(UIManagerTest, ItsKindAndItsCauseDecideWhatBecomesOfAScreen) {
  enum Above { Nothing, AskedBefore, OpenedByItself, AskedSince, PlaceHasGone };
  auto fateOf = [&](const std::string& screen, Cause::Kind kind, Above above) {
    Node* place = Node::Make("place", ui.MainUI->Parent());
    if (above == AskedBefore) Open("AContext", Acting::TapOn(grid));
    if (above == OpenedByItself) Open("AContext", Cause{grid});
    Cause cause{place, kind, kind == Cause::Kind::Itself ? 0 : Acting::NextNumber()};
    if (above == AskedSince) Open("AContext", Acting::TapOn(grid));
    if (above == PlaceHasGone) place->Destroy();
    Frames();
    Open(screen, cause);
    UIContext* opened = ui.Find(screen);
    std::string fate = !opened ? "dropped" : opened->GetView() ? "shown" : "waits";
    ui.RemoveAll();
    ui.DropAll();
    Frames();
    return fate;
  };

  const std::vector<std::string> always(5, "shown");
  const std::string plain = "CContext", gain = "GContext", fight = "HContext", notice = "JContext";
  constexpr auto tap = Cause::Kind::Tap, left = Cause::Kind::Left, itself = Cause::Kind::Itself;
  struct {
    std::string screen;
    Cause::Kind cause;
    std::vector<std::string> fates;
  } const rows[] = {
      // Over its place is: nothing, what he asked for before, what opened by itself, what he asked
      // for since; and at last the place has gone.
      {plain, tap, {"shown", "shown", "shown", "dropped", "shown"}},
      {plain, left, {"shown", "dropped", "dropped", "dropped", "dropped"}},
      {plain, itself, {"shown", "waits", "waits", "waits", "shown"}},
      {gain, tap, {"shown", "shown", "shown", "waits", "shown"}},
      {gain, left, {"shown", "shown", "shown", "waits", "shown"}},
      {gain, itself, {"shown", "waits", "waits", "waits", "shown"}},
      {fight, tap, always},
      {fight, left, always},
      {fight, itself, always},
      {notice, tap, always},
      {notice, left, always},
      {notice, itself, always},
  };
  ExpectError("CContext isn't opened because of AContext");
  ExpectError("GContext waits because of AContext");
  ExpectError("CContext opens by itself over AContext");  // it should have awaited its turn
  for (auto& [screen, cause, fates] : rows) {
    std::vector<std::string> found;
    for (auto above : {Nothing, AskedBefore, OpenedByItself, AskedSince, PlaceHasGone})
      found.push_back(fateOf(screen, cause, above));
    EXPECT_EQ(found, fates) << screen << " with the cause " << int(cause);
  }
}

TEST_F(UIManagerTest, WhatOpensByItselfMakesWayForAPageOfTheSameFrame) {
  ExpectError("CContext opens by itself over AContext");  // where the page came first
  auto openItself = [&] {
    Acting acting(Cause{grid});
    ui.Open<CContext>();
  };
  for (bool isPageFirst : {false, true}) {
    if (!isPageFirst) openItself();
    {
      Acting acting(Acting::TapOn(grid));
      ui.Open<AContext>();
    }
    if (isPageFirst) openItself();
    EXPECT_THAT(Frames(5), ElementsAre("A:init", "A:show ", "A:start")) << isPageFirst;
    ui.Close<AContext>();
    EXPECT_THAT(Frames(), testing::Contains("C:start")) << isPageFirst;
    ui.Close<CContext>();
    Frames();
  }
}

TEST_F(UIManagerTest, WhatOpensByItselfGoesWithThePageThatIsLeftInTheSameFrame) {
  auto* page = ui.Open<AContext>();
  Frames();
  {
    Acting acting(Cause{page->View()});
    ui.Open<CContext>();
  }
  {
    Acting acting(Acting::TapOn(Node::Make("back", page->node)->Add<Button>()));
    ui.Close(page);
  }
  EXPECT_THAT(Frames(5), ElementsAre("A:hide", "A:dispose"));
}

TEST_F(UIManagerTest, WhatWaitsToOpenByItselfGoesWithItsPageWhateverClosesThat) {
  ExpectError("CContext opens by itself over BContext");
  auto* page = ui.Open<AContext>();
  Frames();
  Open("BContext", Acting::TapOn(grid));
  Open("CContext", Cause{page->View()});
  ui.Close(page);
  EXPECT_THAT(Frames(5), testing::Not(testing::Contains("C:init")));
}

TEST_F(UIManagerTest, ThePlayerCanOpenWhatStillWaitsToOpenByItself) {
  {
    Acting acting(Cause{grid});
    ui.Open<CContext>();
  }
  Open("AContext", Acting::TapOn(grid));
  Acting acting(Acting::TapOn(grid));
  ui.OpenUnlessOpen("CContext");
  EXPECT_THAT(Frames(), testing::Contains("C:start"));
}

TEST_F(UIManagerTest, ThePlayerGoesOnToPlainScreensAndFightsButNotToGainsAndNotices) {
  for (auto& [later, isGoneTo] : {std::pair("AContext", true), std::pair("HContext", true),
                                  std::pair("GContext", false), std::pair("JContext", false)}) {
    Cause earlier = Acting::TapOn(grid);
    Open(later, Acting::TapOn(grid));
    Open("CContext", earlier);
    EXPECT_EQ(!ui.Has<CContext>(), isGoneTo) << later;
    ui.RemoveAll();
    Frames();
  }
}

TEST_F(UIManagerTest, AScreenThatIsDroppedChangesNothingForWhatOpensInTheSameFrame) {
  const Cause tap = Acting::TapOn(grid);
  const Cause laterInAClosedScreen{nullptr, Cause::Kind::Left, Acting::NextNumber()};
  int changes = 0, ends = 0;
  auto before = std::exchange(ui.BeforeChange, [&] { ++changes; });
  for (const char* dropped : {"AContext", "CContext"}) {
    {
      Acting acting(laterInAClosedScreen);
      ui.OpenScreen(dropped)->CloseAction.Set(nullptr, [&] { ++ends; });
    }
    EXPECT_EQ(changes, 0);
    Acting acting(tap);
    ui.Open<CContext>("asked");
    EXPECT_THAT(Frames(), ElementsAre("C:init", "C:show asked", "C:start"));
    EXPECT_EQ(ends, 1);
    ui.RemoveAll();
    Frames();
    changes = ends = 0;
  }
  ui.BeforeChange = before;
}

TEST_F(UIManagerTest, AScreenThatIsRaisedByItselfIsStillTheOneThatThePlayerAskedFor) {
  Cause earlier = Acting::TapOn(grid);
  Open("AContext", Acting::TapOn(grid));
  Open("AContext", Cause{grid});
  Open("CContext", earlier);
  EXPECT_FALSE(ui.Has<CContext>());
}

TEST_F(UIManagerTest, WhatATapBeganOpensNothingOnceThePlayerHasGoneOn) {
  auto tap = [this](double seconds, void (*open)()) {
    Acting acting(Acting::TapOn(grid));
    grid->Start(OpenAfter(seconds, open));
  };
  tap(0.5, [] { UIManager::Instance().Open<CContext>(); });
  EXPECT_THAT(Frames(8), testing::Contains("C:start"));
  ui.Close<CContext>();
  Frames();

  tap(0.5, [] { UIManager::Instance().Open<CContext>(); });
  tap(0.5, [] { UIManager::Instance().Open<GContext>(); });
  tap(0, [] { UIManager::Instance().Open<AContext>(); });
  EXPECT_THAT(Frames(12), ElementsAre("A:init", "A:show ", "A:start"));
  ui.Close<AContext>();
  EXPECT_THAT(Frames(3), ElementsAre("A:hide", "A:dispose", "G:init", "G:show ", "G:start"));
  EXPECT_FALSE(ui.Has<CContext>());
  ui.RemoveAll();
  Frames();

  tap(0.5, [] { UIManager::Instance().Open<CContext>(); });
  grid->Start(OpenAfter(0, [] { UIManager::Instance().Open<AContext>(); }));
  EXPECT_THAT(Frames(8), testing::Contains("C:start")) << "A has opened by itself";
}

TEST_F(UIManagerTest, AGainThatIsHeldBackStaysSoWhileTheNextOnesAreShown) {
  Cause earlier = Acting::TapOn(grid);
  auto open = [&](const Cause& cause, const char* what) {
    Acting acting(cause);
    return Ref<UIContext>(ui.Open<GContext>(what));
  };
  {
    Acting acting(Acting::TapOn(grid));
    ui.Open<AContext>();
  }
  Frames();
  open(earlier, "late");
  open(earlier, "later");
  EXPECT_THAT(Frames(), ElementsAre());
  Cause now = Acting::TapOn(grid);
  auto first = open(now, "first");
  open(now, "second");
  EXPECT_THAT(Frames(), ElementsAre("G:init", "G:show first", "G:start"));
  ui.Close(first.Get());
  EXPECT_THAT(Frames(3), ElementsAre("G:hide", "G:dispose", "G:init", "G:show second", "G:start"));
  ui.Close<AContext>();
  // The first of the line comes when the place is free, and not over the one that is open.
  EXPECT_THAT(Frames(), ElementsAre("A:hide", "A:dispose"));
  ui.Close(ui.TopScreen());
  EXPECT_THAT(Frames(3), ElementsAre("G:hide", "G:dispose", "G:init", "G:show late", "G:start"));
}

TEST_F(UIManagerTest, WhatWasWonOutlastsAllOtherScreensButNotTheSession) {
  const struct {
    void (*closeAll)();
    bool isSessionOver = false;
  } cases[] = {{[] { UIManager::Instance().RemoveAll(); }},
               {[] { UIManager::Instance().ClearUIAll(); }},
               {[] { DataHooks::CloseAllScreens(); }, true}};
  for (auto& each : cases) {
    Open("AContext", Acting::TapOn(grid));
    {
      Acting acting(Cause{grid});
      ui.Open<GContext>("first");
      ui.Open<GContext>("second");
    }
    Frames();
    each.closeAll();
    if (each.isSessionOver) {
      EXPECT_THAT(Frames(5), ElementsAre("A:dispose"));
      continue;
    }
    EXPECT_THAT(Frames(), testing::Contains("G:show first"));
    ui.Close(ui.TopScreen());
    EXPECT_THAT(Frames(3), testing::Contains("G:show second"));
    ui.Close(ui.TopScreen());
    Frames();
  }
}

TEST_F(UIManagerTest, AResultIsShownThoughAnEarlierOneIsHeldBack) {
  for (int framesBetween : {2, 0}) {
    Cause earlier = Acting::TapOn(grid);
    auto open = [&](const Cause& cause, const char* what) {
      Acting acting(cause);
      ui.Open<IContext>(what);
    };
    {
      Acting acting(Acting::TapOn(grid));
      ui.Open<AContext>();
    }
    Frames();
    open(earlier, "late");
    EXPECT_THAT(Frames(framesBetween), ElementsAre());
    open(Acting::TapOn(grid), "new");
    EXPECT_THAT(Frames(), ElementsAre("I:init", "I:show new", "I:start"));
    ui.Close(ui.TopScreen());
    ui.Close<AContext>();
    EXPECT_THAT(Frames(3), testing::Contains("I:show late"));
    ui.RemoveAll();
    Frames();
  }
}

TEST_F(UIManagerTest, AFightHidesTheSheetsFromWhichItWasStarted) {
  auto* sheet = ui.Open<CContext>();
  Frames();
  ui.Open<HContext>();
  Frames();
  EXPECT_EQ(sheet->Group()->Alpha(), 0);
  EXPECT_EQ(ui.TopScreen(), ui.Get<HContext>());
  ui.Open<CContext>();
  EXPECT_EQ(ui.TopScreen(), sheet) << "opened again over the fight";
  ui.Open<HContext>();
  ui.Open<GContext>();
  Frames();
  EXPECT_EQ(ui.TopScreen(), ui.Get<GContext>());
  ui.Close<GContext>();
  ui.Close<HContext>();
  EXPECT_EQ(sheet->Group()->Alpha(), 1);
  EXPECT_EQ(ui.TopScreen(), sheet);
}

}  // namespace
