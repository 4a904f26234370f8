#pragma once

#include <map>
#include <string_view>
#include <type_traits>

#include "engine/base/Object.h"
#include "engine/base/Reflect.h"
#include "engine/scene/Routine.h"

class Node;
class Painter;
struct InputEvent;
struct PointerEvent;
struct ComponentClass;
struct ScreenAccess;

// One behaviour of a node. The hooks run in this order; each may do anything, also destroy its
// own node.
class Component : public Object {
 public:
  template <class Visitor>
  void VisitFields(Visitor&&) {}
  virtual const ComponentClass& Class() const = 0;

  Node* const node = nullptr;

  bool Enabled() const { return enabled; }
  void SetEnabled(bool on);
  // Enabled, and its node active.
  bool Active() const { return active; }

  // Answers a callback of the publisher, which calls it by the name of the node; returns false if
  // this component doesn't know it.
  virtual bool Invoke(std::string_view /*operation*/, std::string_view /*argument*/) {
    return false;
  }
  // Answer a tap on a control below whose view file says operation="Close" or "OpenScreen". True
  // keeps it from the components above.
  virtual bool OnCloseTap() { return false; }
  virtual bool OnOpenScreenTap(std::string_view /*name*/) { return false; }

  // Runs `routine` up to its first wait. It ends when the node is deactivated or destroyed, and
  // doesn't start on a node that already is.
  RoutineHandle Start(Routine routine);
  void StopRoutines();

 protected:
  // Switches OnFrame on or off, so that a component costs nothing while it is idle.
  void SetFrames(bool on);

  virtual void OnBind() {}        // once its node has all children; inactive ones are bound too
  virtual void OnCreate() {}      // once: inside the call that makes an active node
  virtual void OnActivate() {}    // each time it becomes active
  virtual void OnStart() {}       // once, before its first frame
  virtual void OnFrame() {}       // each frame while active
  virtual void OnLateFrame() {}   // each frame, after routines and tweens
  virtual void OnDeactivate() {}  // each time it stops being active
  virtual void Dispose() {}       // at most once, by Node::Dispose
  virtual void OnDestroy() {}     // once, at the end of its last frame
  virtual void OnMoved() {}       // its node's place or size changed; don't read them here

  // Used for drawing and for hit tests. OnDrawSubtree comes first and affects all descendants.
  virtual void OnDrawSubtree(Painter&) {}
  virtual void OnDraw(Painter&) {}

  // Pointer events go to the nearest node above the touched one with a component that overrides
  // the hook.
  virtual void OnPointerDown(PointerEvent&) {}
  virtual void OnPointerUp(PointerEvent&) {}
  virtual void OnPointerClick(PointerEvent&) {}
  virtual void OnPointerEnter(PointerEvent&) {}
  virtual void OnPointerExit(PointerEvent&) {}
  virtual void OnBeginDrag(PointerEvent&) {}
  virtual void OnDrag(PointerEvent&) {}
  virtual void OnEndDrag(PointerEvent&) {}
  virtual void OnDrop(PointerEvent&) {}
  virtual void OnWheel(PointerEvent&) {}
  // A drag goes to the nearest component with OnDrag that can follow the finger this way. Where
  // none can, the finger has only rolled, and still taps.
  virtual bool CanFollow(Vec2 /*way*/) const { return false; }
  // True keeps the finger that goes down from clicking anything.
  virtual bool CatchesTouch() { return false; }

  // Called only on the component that Pointer::Select has chosen.
  virtual void OnSelect() {}
  virtual void OnDeselect() {}
  virtual void OnInput(const InputEvent&) {}  // keys and typed text

  // What this component would like its node to measure along an axis (0 width, 1 height), or a
  // negative number. The width is settled before heights are asked for.
  virtual float OnMeasure(int /*axis*/) { return -1; }
  // Layout groups place their node's children along an axis.
  virtual void ArrangeChildren(int /*axis*/) {}

 private:
  friend class Node;
  friend class Scene;
  friend class Layout;
  friend class Painter;
  friend class Pointer;
  friend class ViewReader;
  friend ComponentClass;

  bool enabled = true;
  bool created = false, started = false, active = false, disposed = false;
  bool hasRoutines = false;
  int32_t frameSlot = -1, lateSlot = -1;
  uint32_t hooks = 0;
};

// What the engine knows of a component's class.
struct ComponentClass {
  enum Hook : uint32_t {
    Frame = 1,
    LateFrame = 2,
    Start = 4,
    Measure = 8,
    Down = 16,
    Up = 32,
    Click = 64,
    Enter = 128,
    Exit = 256,
    BeginDrag = 512,
    Drag = 1024,
    EndDrag = 2048,
    Drop = 4096,
    Wheel = 8192,
    Arrange = 16384,
    DrawSubtree = 1 << 15,
    Draw = 1 << 16,
    Bind = 1 << 17,
    Moved = 1 << 18,
  };

  const std::string_view name;
  Component* (*const make)();
  const TypeInfo* const type;
  const uint32_t hooks;

  // Registers the class. Another one of the same name stops the program.
  ComponentClass(std::string_view name, Component* (*make)(), const TypeInfo* type, uint32_t hooks);
  ComponentClass(const ComponentClass&) = delete;

  bool Has(uint32_t any) const { return hooks & any; }

  static const ComponentClass* Find(std::string_view name);
  static const std::map<std::string_view, const ComponentClass*>& All();

  template <class T>
  static const ComponentClass& Of() {
    return T::definedBySourceLine;
  }
  template <class T>
  static ComponentClass Describe() {
    return {T::kClassName, [] { return static_cast<Component*>(new T); }, &TypeOf<T>(),
            HooksOf<T>()};
  }

 private:
  // A hook counts only where a class overrides it, so that idle components cost nothing.
  template <class T>
  static constexpr uint32_t HooksOf() {
    using Plain = void (Component::*)();
    using Pointer = void (Component::*)(PointerEvent&);
    uint32_t hooks = 0;
    auto count = [&]<class Base, class Own>(Hook hook, Base, Own) {
      if (!std::is_same_v<Base, Own>) hooks |= hook;
    };
    count(Frame, Plain(), decltype (&T::OnFrame)());
    count(LateFrame, Plain(), decltype (&T::OnLateFrame)());
    count(Bind, Plain(), decltype (&T::OnBind)());
    count(Moved, Plain(), decltype (&T::OnMoved)());
    count(Start, Plain(), decltype (&T::OnStart)());
    using Measured = float (Component::*)(int);
    count(Measure, Measured(), decltype (&T::OnMeasure)());
    using Arranged = void (Component::*)(int);
    count(Arrange, Arranged(), decltype (&T::ArrangeChildren)());
    using Drawn = void (Component::*)(Painter&);
    count(DrawSubtree, Drawn(), decltype (&T::OnDrawSubtree)());
    count(Draw, Drawn(), decltype (&T::OnDraw)());
    count(Down, Pointer(), decltype (&T::OnPointerDown)());
    count(Up, Pointer(), decltype (&T::OnPointerUp)());
    count(Click, Pointer(), decltype (&T::OnPointerClick)());
    count(Enter, Pointer(), decltype (&T::OnPointerEnter)());
    count(Exit, Pointer(), decltype (&T::OnPointerExit)());
    count(BeginDrag, Pointer(), decltype (&T::OnBeginDrag)());
    count(Drag, Pointer(), decltype (&T::OnDrag)());
    count(EndDrag, Pointer(), decltype (&T::OnEndDrag)());
    count(Drop, Pointer(), decltype (&T::OnDrop)());
    count(Wheel, Pointer(), decltype (&T::OnWheel)());
    using Followed = bool (Component::*)(Vec2) const;
    static_assert(std::is_same_v<Pointer, decltype(&T::OnDrag)> ||
                      !std::is_same_v<Followed, decltype(&T::CanFollow)>,
                  "a component with OnDrag needs CanFollow, or nothing is ever dragged");
    return hooks;
  }
};

// Keeps a pointer that nothing reads, so that the linker misses what it points to. The web build
// would also export it.
#ifdef __EMSCRIPTEN__
#define KEPT_BY_LINKER
#else
#define KEPT_BY_LINKER [[gnu::used]]
#endif

// First line of a component's class: COMPONENT(Toggle, Selectable, isOn, group) names its base
// class and the fields that view files may set. One source holds the line COMPONENT_SOURCE(Toggle)
// or, for the view of a screen, SCREEN_SOURCE. It registers the class, which can then be made by
// its name. Without that line the program doesn't link.
#define COMPONENT(Type, Base, ...)                      \
 public:                                                \
  static constexpr std::string_view kClassName = #Type; \
  FIELDS_OF(Base, __VA_ARGS__)                          \
  const ComponentClass& Class() const override;         \
                                                        \
 private:                                               \
  friend ComponentClass;                                \
  friend ::ScreenAccess;                                \
  static const ComponentClass definedBySourceLine;      \
  KEPT_BY_LINKER static inline const ComponentClass* const needsSourceLine = &definedBySourceLine;

#define COMPONENT_SOURCE(Type)                                              \
  const ComponentClass& Type::Class() const { return definedBySourceLine; } \
  const ComponentClass Type::definedBySourceLine = ComponentClass::Describe<Type>();

// Takes the place of COMPONENT in a base class that is never made itself.
#define COMPONENT_BASE(Type, Base, ...) \
 public:                                \
  FIELDS_OF(Base, __VA_ARGS__)          \
                                        \
 private:                               \
  friend ComponentClass;
