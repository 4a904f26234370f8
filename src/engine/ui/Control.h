#pragma once

#include "engine/base/Signal.h"
#include "engine/ui/Graphic.h"

// What a control asks of a component above it, without code of its own. Everything else is a
// handler.
ENUM(Operation, None, Close, OpenScreen)

// A control that can be switched off, by itself or by a group above it.
class Selectable : public Component {
  COMPONENT_BASE(Selectable, Component, interactable, picture, operation, argument)
 public:
  bool Interactable() const;
  void SetInteractable(bool value);
  // Swallows touches for so long, or until released.
  void Hold(float seconds);
  void Release();
  // Takes no touches until each BeginWait has had its EndWait, whatever SetInteractable says.
  void BeginWait();
  void EndWait();
  bool Waiting() const { return waits > 0; }
  bool ClosesScreen() const { return operation == Operation::Close; }
  bool HasOperation() const { return operation != Operation::None; }

 protected:
  void OnActivate() override { ShowState(); }
  virtual void ShowState() {}
  bool Ready() const;
  // Shows the picture's variant of that name ending, such as "_down". Returns false if there is
  // none, and then shows the picture itself.
  bool ShowVariant(std::string_view ending);
  Image* Picture() const;

  // Runs the view file's operation, then the handlers that are there now.
  template <class... Args>
  void Raise(Signal<Args...> listed, std::type_identity_t<Args>... args) {
    RunOperation();
    listed(args...);
  }

  bool interactable = true;

 private:
  void RunOperation();

  Ref<Image> picture;     // the node's own image when none is named
  Operation operation{};  // runs before all handlers
  std::string argument;   // the screen to open; without one, handlers do it
  double heldUntil = 0;
  int waits = 0;
};

// Stands on or around a control that answers a question or can't be undone, or in it. A burst of
// touches that began on another control doesn't reach it.
class NeedsCalm : public Component {
  COMPONENT(NeedsCalm, Component)
};

// Stands on a screen that shows what the player has won. Whoever leaves it goes on, and not back.
class ShowsResult : public Component {
  COMPONENT(ShowsResult, Component)
};

// Stands on a screen that shows a lost fight. A finger that taps on doesn't begin it again.
class ShowsDefeat : public Component {
  COMPONENT(ShowsDefeat, Component)
};

// Stands on a control that pays, or in it.
class Price : public Component {
  COMPONENT_BASE(Price, Component)
 public:
  // Whether it takes gems or star diamonds now. A busy finger pays them only once it has agreed.
  virtual bool IsPrecious() const = 0;
  static bool TakesGems(const Node& control);
};

// Handlers for changes of a control's value. Each gets the current value, even if an earlier
// handler has changed it again.
template <class Value>
class ValueControl {
 public:
  int OnChange(std::function<void(const Value&)> handler) {
    return changed.Add(std::move(handler));
  }
  void RemoveChange(int id) { changed.Remove(id); }
  // The view file's `operation` is not removed.

 protected:
  Signal<const Value&> changed;
};

// A control that is tapped. It shrinks while pressed, shows its picture's "_down" and "_off"
// variants, and plays a sound. On an "_off" picture all labels have one colour.
class Pressable : public Selectable {
  COMPONENT_BASE(Pressable, Selectable, sound, pause)
 public:
  // Plays the sound that a view file names with `sound`, or the usual tap if it names none.
  static inline std::function<void(std::string_view sound)> PlaySound;
  // Runs before the handlers of each control that the player taps.
  static inline std::function<void(const Pressable& tapped)> BeforeTap;
  // Where code closes what the player leaves, the button still sounds like it.
  bool LeadsBack() const { return ClosesScreen() || sound == "Close"; }
  // Such as the dimmed screen around a window, which closes that.
  bool IsScreenWide() const;

 protected:
  virtual void OnTap() = 0;

  void OnActivate() override;
  void OnDrawSubtree(Painter& painter) override;
  void OnPointerDown(PointerEvent&) override { Press(held = Ready()); }
  void OnPointerUp(PointerEvent&) override { Press(held = false); }
  void OnPointerEnter(PointerEvent&) override { Press(held); }
  void OnPointerExit(PointerEvent&) override { Press(false); }
  void OnPointerClick(PointerEvent&) override;
  void ShowState() override;

 private:
  void Press(bool down);
  float Depth() const;

  std::string sound;
  float pause = 0;  // seconds after a tap in which further taps are ignored
  bool held = false, pressed = false, isGrey = false;
  double since = 0;       // when it was pressed or let go
  float depthBefore = 0;  // from 0 to 1
};
