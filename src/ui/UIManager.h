#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "foundation/Singleton.h"
#include "ui/Turns.h"
#include "ui/UIContext.h"

class UICanvasBinder;

// Opens, finds, ticks and closes every screen, and decides which of them are seen.
class UIManager : public Singleton<UIManager> {
 public:
  static constexpr int32_t FULL_SCREEN = 100;
  static constexpr int32_t HALF_SCREEN = 50;

  // Runs before any screen opens or closes. The quest guide sets it, to drop its target.
  std::function<void()> BeforeChange;
  Ref<Node> UIRoot;
  Ref<UICanvasBinder> UIBinder;
  Ref<Node> BattleContainer;
  Ref<Node> MainUI;
  Ref<CanvasGroup> DragonGridGroup;

  // Finds the UI root of the scene, or makes it.
  void Init();

  // The arguments must fit the view's OnShow. An open screen comes to the front and keeps its own,
  // unless its row says that it queues.
  template <class T, class... Values>
    requires(ScreenAccess::Takes<typename T::ViewType, Values...>())
  T* Open(Values&&... values) {
    auto arguments = ScreenAccess::Pack<typename T::ViewType>(std::forward<Values>(values)...);
    return static_cast<T*>(OpenScreen(T::kClassName, std::move(arguments)));
  }
  // The same by the controller's class name, for a screen whose header can't be included. An
  // unknown name, or arguments that don't fit, are a logged error.
  UIContext* OpenScreen(std::string_view name, Arguments arguments = {});
  static bool Exists(std::string_view name);
  // The same, but a screen that is open already isn't raised.
  UIContext* OpenUnlessOpen(std::string_view name);

  template <class T>
  T* Get() const {
    return static_cast<T*>(Find(T::kClassName));
  }
  template <class T>
  bool Has() const {
    return Get<T>();
  }
  UIContext* Find(std::string_view name) const;
  const std::vector<Ref<UIContext>>& Contexts() const { return contexts; }
  // The same without what was won and hasn't been shown yet. Whatever closes many screens at once
  // takes them from here, so that the player sees his gains on the way back.
  std::vector<Ref<UIContext>> ClosableScreens() const;
  // Returns false while nothing may open by itself from this screen, or from the main scene for
  // nullptr, because something lies over it. `turn` is what would open.
  bool IsInFront(const UIContext* screen, Turn turn) const;
  // Returns whether a screen that has waited is about to be shown.
  bool IsScreenDue() const;
  // When the player last came back to the main scene from a full screen, by the game's clock.
  double ReturnTime() const { return returnTime; }
  // Ends when a new screen needn't wait for others any more.
  Routine AwaitShowing(UIContext* screen);

  void Close(UIContext* context);
  template <class T>
  void Close() {
    Close(Get<T>());
  }
  // Call this when a tap goes on with the main scene itself. What earlier taps have asked for there
  // then opens only if nothing lies over it.
  void LeaveMainSceneRequests();
  // Closes every closable screen, one after the other.
  void RemoveAll();
  // Destroys the closable screens of the three lower layers at once, without their close actions.
  // The manager forgets those of the upper layers, which can still close themselves.
  void ClearUIAll();
  // The same at the end of the session, after which no gain is shown any more.
  void DropAll();
  void ClearUI(Node* canvas);
  // The screen that no other one covers.
  UIContext* TopScreen() const;
  bool hasUIOpen() const;
  bool hasSpecifiedUIOpen(std::string_view contextName) const;

  // The guide's mask, with a hole around a control or only a finger at a point of the mask.
  void ShowHollowOutMask(Node* control);
  // Points at the control without dimming the rest.
  void PointAt(Node* control);
  void ClearHollowOutArea();

  void DoUpdate();
  void OptimizedDisplay();
  int32_t GetSortingOrderByLayer(UILayer layer);

 private:
  friend class Singleton<UIManager>;
  UIManager() = default;

  using State = UIContext::State;
  enum class Fate { Shown, Waits, Dropped };
  Fate FateOf(const UIContext& screen) const;
  using Obstacle = std::optional<std::string_view>;  // its name, or none
  Obstacle ObstacleTo(const UIContext& screen) const;
  Obstacle ScreenAskedAfter(const UIContext& screen) const;
  Obstacle CoverOf(const UIContext* place, Turn turn) const;
  void LogObstacle(const UIContext& screen) const;
  void ReportIntrusion(const UIContext& screen) const;

  UIContext* Add(std::string_view name, Arguments arguments);
  void Raise(UIContext* context);
  void PutOnTop(UIContext* context);
  UIContext* FindUnseenQuestion() const;
  void CloseQuestionOf(const UIContext& page);
  void CloseQuestionAbove();
  bool MayShow(const UIContext& context) const;
  bool IsHeldBack(const UIContext& screen) const;
  bool IsHidden(const UIContext& screen) const;

  // The steps of a screen's end.
  void TearDown(UIContext* context);
  void HoldOffUncovered();
  void LeaveRequestsOf(const UIContext& screen);
  void ReturnToCovered();
  void FadeOut(const UIContext& closed);
  std::vector<Node*> LowerCanvases() const;

  std::vector<Ref<UIContext>> contexts;  // in the order of their opening
  int64_t greatestHeight = 0;            // among them
  double returnTime = 0;
  Ref<Node> hollowOutMask;
  std::map<UILayer, int32_t> sortingOrders;
  std::vector<Ref<UIContext>> ticked;  // kept, so that a tick allocates nothing
};
