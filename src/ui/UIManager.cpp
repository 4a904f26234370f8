#include "ui/UIManager.h"

#include <algorithm>
#include <optional>
#include <tuple>

#include "engine/assets/Delivery.h"
#include "engine/base/Acting.h"
#include "engine/base/Guard.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/StrayTaps.h"
#include "engine/ui/Views.h"
#include "net/Asker.h"
#include "net/RequestManager.h"
#include "ui/Afterimage.h"
#include "ui/UICanvasBinder.h"
#include "ui/widgets/HollowOutMask.h"

namespace {

void KeepConsole() {
  static Ref<Node> console;
  if (!console) console = Views::Make("LogConsole");
  if (!console) return;
  console->SetName("ConsoleToScreen");
  Scene::Keep(console.Get());
}

const ComponentClass* GetUIContext(std::string_view name) {
  if (UIManager::Exists(name)) return ComponentClass::Find(name);
  Log::Error("UIContext {} not found", std::string(name));
  return nullptr;
}

// Returns the screen that a component or node belongs to, nullptr for the main scene, and nothing
// for what has gone or belongs to neither.
std::optional<const UIContext*> FindHome(const Ref<Object>& place) {
  auto* node = dynamic_cast<Node*>(place.Get());
  if (auto* component = dynamic_cast<Component*>(place.Get())) node = component->node;
  if (!node) return {};
  if (auto* screen = node->GetInParents<UIContext>()) return screen;
  auto& main = UIManager::Instance().MainUI;
  if (main && node->IsUnder(main->Parent())) return nullptr;
  return {};
}

bool IsPartOf(const Node* screen, const Ref<Object>& place) {
  auto* part = dynamic_cast<Component*>(place.Get());
  return part && part->node->IsUnder(screen);
}

// Such a screen outlasts the others. A question that waits doesn't, since it is asked again later.
bool IsUnseenGain(const Ref<UIContext>& screen) {
  return screen && !screen->GetView() && screen->Row().Kind == ScreenKind::Gain;
}

// A plain screen that opens by itself may ask about found equipment.
Turn TurnOf(const UIContext& screen) {
  return screen.Row().Kind == ScreenKind::Gain ? Turn::Gain : Turn::Piece;
}

// Returns what may be opening a page for the player. To whatever comes by itself, that page counts
// as open.
std::optional<std::string_view> FindComingPage() {
  auto taps = [](const Pointer::Finger& each) {
    return !each.ended && Time::Real() - each.since < Pointer::kLongestTap;
  };
  if (std::ranges::any_of(Pointer::Fingers(), taps)) return "a tap";
  bool isAwaited = false;
  RequestManager::Instance().EachCause([&](const Cause& cause) {
    const Button* tapped = Button::Of(cause);
    isAwaited |= cause.kind == Cause::Kind::Tap && tapped && tapped->Waiting();
  });
  if (isAwaited) return "the reply to a tap";
  return {};
}

// The player goes on from what was asked for at this place, except what is still wanted.
template <class IsWanted>
void LeaveRequests(const Node* place, int64_t number, IsWanted isWanted) {
  RequestManager::Instance().EachCause([&](Cause& cause) {
    if (!isWanted(cause) && IsPartOf(place, cause.who)) cause.Leave(number);
  });
}

}  // namespace

void UIManager::Init() {
  Node* root = Scene::Find("UIRoot");
  if (!root) root = Views::Make("UIRoot");
  if (!root) return;
  UIRoot = root;
  UIBinder = root->GetInChildren<UICanvasBinder>();
  BattleContainer = Scene::Find("BattleEffect");
  hollowOutMask = root->Find("HollowOutMask");
  KeepConsole();
}

bool UIManager::Exists(std::string_view name) {
  return name.ends_with("Context") && ComponentClass::Find(name);
}

UIContext* UIManager::Find(std::string_view name) const {
  for (auto& each : contexts)
    if (each && each->Class().name == name) return each.Get();
  return nullptr;
}

bool UIManager::IsInFront(const UIContext* screen, Turn turn) const {
  return !FindComingPage() && !CoverOf(screen, turn);
}

// Returns what lies over a screen, or over the main scene for nullptr.
UIManager::Obstacle UIManager::CoverOf(const UIContext* place, Turn turn) const {
  if (!place && Undisturbed::IsAny()) return "an animation";
  if (!place && UIHooks::IsGuideInFront(turn)) return "a tutorial";
  for (auto& each : contexts)
    if (each && each->state == State::Opening) return each->Class().name;
  const UIContext* top = TopScreen();
  if (top == place) return {};
  return top ? top->Class().name : "the main scene";
}

bool UIManager::IsScreenDue() const {
  return std::ranges::any_of(contexts, [this](auto& each) {
    return each && each->state == State::Waiting && MayShow(*each);
  });
}

bool UIManager::IsHeldBack(const UIContext& screen) const {
  return screen.state == State::Waiting && FateOf(screen) == Fate::Waits;
}

bool UIManager::MayShow(const UIContext& context) const {
  if (FateOf(context) == Fate::Waits) return false;
  // One after the other, but one that is held back doesn't hold up the next.
  bool isEarlier = true;
  return std::ranges::none_of(contexts, [&](auto& each) {
    if (each == &context) isEarlier = false;
    if (!each || each == &context || &each->Class() != &context.Class()) return false;
    return each->HasView() || (isEarlier && !IsHeldBack(*each));
  });
}

Routine UIManager::AwaitShowing(UIContext* screen) {
  std::function<bool()> mayShow = [this, screen] { return MayShow(*screen); };
  if (mayShow()) co_return;
  LogObstacle(*screen);
  co_await Until(mayShow);
  PutOnTop(screen);
}

// What becomes of a screen that is opened, by its kind and its cause:
//
//            Tap                      Left                       Itself
//   Plain    dropped, if the player   dropped, unless its        waits until its place
//            has gone on              place is in front          is in front
//   Gain     waits while the player   waits while the player     waits until its place
//            has gone on              has gone on                is in front
//   Fight    shown                    shown                      shown
//   Notice   shown                    shown                      shown
//
// The player has gone on when a Plain or Fight screen is open that he asked for later. What comes
// by itself is also shown once its place has gone. This is decided again in the frame in which the
// screen would be seen, since he may have tapped meanwhile.
UIManager::Fate UIManager::FateOf(const UIContext& screen) const {
  if (!ObstacleTo(screen)) return Fate::Shown;
  bool isLate = screen.Row().Kind == ScreenKind::Plain && !screen.IsUnasked();
  return isLate ? Fate::Dropped : Fate::Waits;
}

// Returns what is in the screen's way, cell by cell.
UIManager::Obstacle UIManager::ObstacleTo(const UIContext& screen) const {
  ScreenKind kind = screen.Row().Kind;
  if (kind == ScreenKind::Fight || kind == ScreenKind::Notice) return {};
  bool isPlain = kind == ScreenKind::Plain;
  auto place = FindHome(screen.cause.who);
  if (screen.IsUnasked()) {
    if (!place) return {};
    Obstacle coming = FindComingPage();
    return coming ? coming : CoverOf(*place, TurnOf(screen));
  }
  if (!isPlain || screen.cause.kind == Cause::Kind::Tap) return ScreenAskedAfter(screen);
  return place ? CoverOf(*place, TurnOf(screen)) : "its place, which has closed";
}

// Returns the screen to which the player has gone on since he asked for this one.
UIManager::Obstacle UIManager::ScreenAskedAfter(const UIContext& screen) const {
  for (auto& each : contexts) {
    if (!each || each == &screen) continue;
    if (each->state == State::Waiting || each->state == State::Closing) continue;
    ScreenKind kind = each->Row().Kind;
    bool isTurnedTo = kind == ScreenKind::Plain || kind == ScreenKind::Fight;
    if (isTurnedTo && each->cause.number > screen.cause.number) return each->Class().name;
  }
  return {};
}

void UIManager::LogObstacle(const UIContext& screen) const {
  const char* fate = FateOf(screen) == Fate::Dropped ? "isn't opened" : "waits";
  Log::Info("{} {} because of {}", screen.node->Name(), fate,
            ObstacleTo(screen).value_or("another one of its class"));
}

// What opens by itself over another place than its own is a fault of the code that opens it.
void UIManager::ReportIntrusion(const UIContext& screen) const {
  auto place = FindHome(screen.cause.who);
  bool isPlaceClosing = place && *place && (*place)->state == State::Closing;
  if (!screen.IsUnasked() || screen.Row().Kind != ScreenKind::Plain || !place || isPlaceClosing)
    return;
  Obstacle cover = CoverOf(*place, TurnOf(screen));
  if (!cover || TopScreen() == &screen) return;
  Log::Error("{} opens by itself over {}, though it belongs to {}. See ui/Turns.h",
             screen.node->Name(), *cover, *place ? (*place)->node->Name() : "the main scene");
}

UIContext* UIManager::OpenScreen(std::string_view name, Arguments arguments) {
  UIContext* open = Find(name);
  if (open && open->state != State::Waiting) Raise(open);
  // What is held back doesn't keep back what has been won since.
  bool isNew = !open || IsHeldBack(*open) || open->Row().Queues;
  return isNew ? Add(name, std::move(arguments)) : open;
}

UIContext* UIManager::OpenUnlessOpen(std::string_view name) {
  UIContext* open = Find(name);
  return open && !IsHeldBack(*open) ? open : Add(name, {});
}

// A screen that is dropped never counts as open. Its opener gets it all the same, until the next
// frame.
UIContext* UIManager::Add(std::string_view name, Arguments arguments) {
  const ComponentClass* type = GetUIContext(name);
  if (!type) return nullptr;
  Node* screen = Node::Make(std::string(name));
  screen->SetLayer(RenderLayer::UI);
  screen->Stretch();
  auto* context = dynamic_cast<UIContext*>(screen->Add(*type));
  if (!context) {
    screen->Destroy();
    return nullptr;
  }
  context->cause = Acting::Now();
  context->canvasGroup = screen->Add<CanvasGroup>();
  Fate fate = FateOf(*context);
  if (fate == Fate::Dropped) {
    LogObstacle(*context);
    context->Start(context->EndUnopened());
    return context;
  }
  if (fate == Fate::Waits) context->state = State::Waiting;
  if (BeforeChange) BeforeChange();
  ReportIntrusion(*context);
  if (context->Row().Kind == ScreenKind::Plain) CloseQuestionAbove();
  contexts.push_back(context);
  PutOnTop(context);
  context->Start(context->Init(std::move(arguments)));
  return context;
}

void UIManager::PutOnTop(UIContext* context) { context->height = ++greatestHeight; }

// Returns the question that has come up, or is about to, while the player's finger was on a button
// already. It is asked again later.
UIContext* UIManager::FindUnseenQuestion() const {
  const Button* tapped = Button::Of(Acting::Now());
  UIContext* top = TopScreen();
  for (auto& each : contexts)
    if (each && each->state < State::Starting && each->IsUnasked() &&
        each->Row().Kind == ScreenKind::Plain)
      top = each.Get();
  bool isUnseen = tapped && top && !tapped->node->IsUnder(top->node);
  return isUnseen && top->Row().Kind == ScreenKind::Plain ? top : nullptr;
}

// Such a question goes with the page that the player leaves.
void UIManager::CloseQuestionOf(const UIContext& page) {
  UIContext* question = FindUnseenQuestion();
  if (question && question != &page && FindHome(question->cause.who) == &page) TearDown(question);
}

// It also makes way for a screen that would open below it.
void UIManager::CloseQuestionAbove() {
  UIContext* question = FindUnseenQuestion();
  if (question && question->Row().OverrideSorting) TearDown(question);
}

// An open screen comes to the front, unless the player has gone on since he asked for it again.
void UIManager::Raise(UIContext* context) {
  Cause former = std::exchange(context->cause, Acting::Now());
  bool isDropped = FateOf(*context) == Fate::Dropped;
  if (isDropped) LogObstacle(*context);
  ReportIntrusion(*context);
  // When it is raised by itself, the player has asked for it all the same.
  if (isDropped || former.number > context->cause.number) context->cause = former;
  if (isDropped) return;
  if (BeforeChange) BeforeChange();
  if (TopScreen() != context) context->HoldOffTouches();
  PutOnTop(context);
  context->node->SetLast();
  context->node->SetActive(true);
  OptimizedDisplay();
}

void UIManager::Close(UIContext* context) {
  if (BeforeChange) BeforeChange();
  if (!context || context->Retired()) return;
  if (Acting::Now().IsTapNow()) CloseQuestionOf(*context);
  TearDown(context);
}

// The player may just be about to tap on what closes by itself, and would hit what it covers. An
// animation that his tap has begun closes it, too. Any later tap is meant for what he sees.
void UIManager::HoldOffUncovered() {
  constexpr double kLongAfter = 1, kTapUnderWay = 0.25;
  const Cause& closing = Acting::Now();
  bool isExpected = Time::Real() - std::max(closing.time, StrayTaps::LastTouch()) < kLongAfter;
  // What the screen covered takes no touch before its first picture in any case.
  StrayTaps::HoldOff(Scene::Root(), isExpected ? 0 : kTapUnderWay);
}

void UIManager::TearDown(UIContext* context) {
  if (context->state == State::Closing) return;  // its close action closes it again
  bool wasShown = context->state == State::Shown;
  if (wasShown && TopScreen() == context) HoldOffUncovered();
  context->state = State::Closing;
  LeaveRequestsOf(*context);
  // These may open and close other screens, or destroy them all.
  Guarded("close", [&] { context->OnClose(); });
  Guarded("hide", [&] { context->OnHide(); });
  if (context->Retired()) return;
  std::erase(contexts, Ref<UIContext>(context));
  OptimizedDisplay();
  if (context->Row().IsFull()) ReturnToCovered();
  if (wasShown) FadeOut(*context);
  context->node->DisposeAndDestroy();
  Pages::Outdate();
}

// The replies to what a screen has asked for open nothing once it has closed, unless the tap that
// asked has closed it, too, or it closes by itself meanwhile. What was won there is shown unless
// the player has opened something since, and a question that waits to open goes with the screen.
void UIManager::LeaveRequestsOf(const UIContext& screen) {
  const Cause& closing = Acting::Now();
  int64_t number = closing.kind == Cause::Kind::Tap ? closing.number : Acting::NextNumber();
  LeaveRequests(screen.node, number, [&](const Cause& asked) {
    return asked.kind == Cause::Kind::Tap &&
           (closing.kind == Cause::Kind::Itself || closing.number == asked.number);
  });
  auto open = contexts;
  for (auto& each : open) {
    bool waitsUnasked = each && each->state == State::Waiting && each->IsUnasked();
    if (!waitsUnasked || !IsPartOf(screen.node, each->cause.who)) continue;
    if (each->Row().Kind == ScreenKind::Plain)
      TearDown(each.Get());
    else
      each->cause.Leave(number);
  }
}

// A full screen has closed.
void UIManager::ReturnToCovered() {
  Assets::AwaitPictures();  // what it covered may have lost its pictures
  bool isElsewhere =
      std::ranges::any_of(contexts, [](auto& each) { return each && each->Row().IsFull(); });
  if (!isElsewhere) returnTime = Time::Game();
}

// Only the topmost screen of a canvas fades out; the picture of a lower one would jump to the
// front.
void UIManager::FadeOut(const UIContext& closed) {
  Node* canvas = closed.node->Parent();
  if (!UIRoot || !closed.node->Active() || canvas->Children().back() != closed.node) return;
  const ScreenRow& row = closed.Row();
  int order = row.OverrideSorting ? row.SortingOrder : GetSortingOrderByLayer(row.Layer);
  Guarded("afterimage", [&] { Afterimage::Record(closed.node, UIRoot.Get(), order); });
}

void UIManager::LeaveMainSceneRequests() {
  const Cause& tap = Acting::Now();
  LeaveRequests(MainUI->Parent(), tap.number, [&](const Cause& asked) {
    return asked.kind == Cause::Kind::Itself || asked.number == tap.number;
  });
}

UIContext* UIManager::TopScreen() const {
  auto place = [](const UIContext& screen) {
    const ScreenRow& row = screen.Row();
    return std::tuple(row.Layer, row.OverrideSorting ? row.SortingOrder : 0, screen.height);
  };
  UIContext* top = nullptr;
  for (auto& each : contexts) {
    bool isSeen = each && each->HasView() && each->node->Active() && each->Group()->Alpha() > 0;
    if (isSeen && (!top || place(*top) < place(*each))) top = each.Get();
  }
  return top;
}

std::vector<Ref<UIContext>> UIManager::ClosableScreens() const {
  auto screens = contexts;
  std::erase_if(screens, IsUnseenGain);
  return screens;
}

void UIManager::RemoveAll() {
  for (auto& each : ClosableScreens()) {
    if (!each) continue;
    Log::Info("$$$$ Remove All context : {}", std::string(each->Class().name));
    TearDown(each.Get());
  }
}

std::vector<Node*> UIManager::LowerCanvases() const {
  std::vector<Node*> canvases;
  if (UIBinder)
    for (auto& each : {UIBinder->BottomCanvas, UIBinder->MiddleCanvas, UIBinder->TopCanvas})
      if (each) canvases.push_back(each.Get());
  return canvases;
}

void UIManager::ClearUIAll() {
  auto open = ClosableScreens();
  std::erase_if(contexts, std::not_fn(IsUnseenGain));
  for (Node* each : LowerCanvases()) ClearUI(each);
  // Screens of these layers that are still loading stand at the top of the scene.
  for (auto& each : open)
    if (each && !each->view && each->Row().Layer <= UILayer::Top) each->node->DisposeAndDestroy();
  OptimizedDisplay();
}

void UIManager::DropAll() {
  auto open = contexts;
  for (auto& each : open)
    if (IsUnseenGain(each)) each->node->DisposeAndDestroy();
  ClearUIAll();
}

void UIManager::ClearUI(Node* canvas) {
  auto children = canvas->Children();
  for (Node* child : children) child->DisposeAndDestroy();
}

bool UIManager::hasUIOpen() const { return hasSpecifiedUIOpen(""); }

bool UIManager::hasSpecifiedUIOpen(std::string_view contextName) const {
  for (Node* canvas : LowerCanvases())
    for (Node* child : canvas->Children())
      if (child->Name().find(contextName) != std::string::npos) return true;
  return false;
}

void UIManager::ShowHollowOutMask(Node* control) {
  if (hollowOutMask) hollowOutMask->Get<HollowOutMask>()->SetHollowOutArea(control);
}

void UIManager::PointAt(Node* control) {
  if (hollowOutMask) hollowOutMask->Get<HollowOutMask>()->SetHollowOutArea(control, false);
}

void UIManager::ClearHollowOutArea() {
  if (hollowOutMask) hollowOutMask->Get<HollowOutMask>()->ClearHollowOutArea();
}

void UIManager::DoUpdate() {
  AskedBy poll(Asker::Poll);
  ticked = contexts;
  for (auto& each : ticked)
    if (each && std::find(contexts.begin(), contexts.end(), each) != contexts.end()) {
      Acting acting(each);
      Guarded("update", [&] { each->DoUpdate(); });
    }
  Pages::DoUpdate();
}

// Returns whether a screen that has come up later hides this one. A full screen hides all others
// of its size, and a fight also the sheets from which it was started, which may lie above it.
bool UIManager::IsHidden(const UIContext& screen) const {
  const ScreenRow& row = screen.Row();
  return std::ranges::any_of(contexts, [&](auto& each) {
    if (!each || !each->HasView() || each->height <= screen.height) return false;
    const ScreenRow& later = each->Row();
    bool isSheetOfFight = later.Kind == ScreenKind::Fight && row.Layer >= later.Layer &&
                          row.Kind != ScreenKind::Notice;
    return later.IsFull() && (row.IsFull() || isSheetOfFight);
  });
}

void UIManager::OptimizedDisplay() {
  auto open = contexts;  // a screen that hears of it may open or close others
  for (auto& each : open)
    if (each && each->HasView()) each->SetSeen(!IsHidden(*each));

  bool isFull = false, isHalf = false, hidesGrid = false;
  for (auto& each : contexts) {
    if (!each || !each->HasView()) continue;
    int rate = each->Row().ScreenFillRate;
    isFull |= rate == FULL_SCREEN;
    if (rate < HALF_SCREEN || rate == FULL_SCREEN) continue;
    isHalf = true;
    hidesGrid |= each->Row().HideDragonGrid;
  }
  Camera* camera = Camera::Main();
  if (!camera) return;
  constexpr uint32_t screens = MaskOf(RenderLayer::UI);
  constexpr uint32_t field = screens | MaskOf(RenderLayer::Foreground) |
                             MaskOf(RenderLayer::Background) | MaskOf(RenderLayer::MainUI);
  camera->SetLayerMask(isFull ? screens : isHalf ? field : kAllLayers);
  if (DragonGridGroup) DragonGridGroup->SetAlpha(!isFull && hidesGrid ? 0 : 1);
}

int32_t UIManager::GetSortingOrderByLayer(UILayer layer) {
  auto known = sortingOrders.find(layer);
  if (known != sortingOrders.end()) return known->second;
  if (!UIBinder || !UIBinder->Of(layer)) return 0;
  auto* canvas = UIBinder->Of(layer)->Get<Canvas>();
  return sortingOrders[layer] = canvas ? canvas->SortingOrder() : 0;
}
