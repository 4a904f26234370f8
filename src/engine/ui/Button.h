#pragma once

#include "engine/ui/Control.h"

class Button : public Pressable {
  COMPONENT(Button, Pressable)
 public:
  int OnClick(std::function<void()> handler) { return clicked.Add(std::move(handler)); }
  void RemoveClick(int id) { clicked.Remove(id); }
  // What the view file binds stays.
  void RemoveAllClicks() { clicked.Clear(); }
  // As if it had been tapped.
  void Click();
  // The button whose handlers are running now, or nullptr.
  static Button* Tapped();

 protected:
  void OnTap() override;

 private:
  Signal<> clicked;
};
