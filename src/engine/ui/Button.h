#pragma once

#include "engine/base/Signal.h"
#include "engine/ui/Graphic.h"

// A control that can be switched off, by itself or by a group above it.
class Selectable : public Component {
  COMPONENT_BASE(Selectable, Component, interactable)
 public:
  bool Interactable() const;
  void SetInteractable(bool value);
  // Swallows touches until released, at most 3 seconds: while a request is under way a second tap
  // would send it again.
  void Hold();
  void Release();

 protected:
  void OnActivate() override { ShowState(); }
  virtual void ShowState() {}
  bool Ready() const;

  bool interactable = true;

 private:
  double heldUntil = 0;
};

// Shows its picture's "_down" and "_off" variants while it is pressed or can't be.
class Button : public Selectable {
  COMPONENT(Button, Selectable, picture, operation, argument)
 public:
  int OnClick(std::function<void()> handler) { return clicked.Add(std::move(handler)); }
  void RemoveClick(int id) { clicked.Remove(id); }
  // What the view file binds stays.
  void RemoveAllClicks() { clicked.Clear(); }
  // As if it had been tapped.
  void Click();

 protected:
  void OnCreate() override;
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  void OnPointerClick(PointerEvent&) override;
  void ShowState() override;

 private:
  Ref<Image> picture;     // the node's own image when none is named
  std::string operation;  // of a component above, called at each click
  std::string argument;
  Signal<> clicked;
  SpriteRef normal;
  bool pressed = false;
};
