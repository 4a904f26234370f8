#pragma once

#include "engine/ui/Control.h"

struct Cause;

class Button : public Pressable {
  COMPONENT(Button, Pressable)
 public:
  int OnClick(std::function<void()> handler) { return clicked.Add(std::move(handler)); }
  void RemoveClick(int id) { clicked.Remove(id); }
  // The view file's `operation` is not removed.
  void RemoveAllClicks() { clicked.Clear(); }
  bool HasAction() const { return HasOperation() || !clicked.Empty(); }
  // Triggers the button as a tap does, without the sound.
  void Click();
  // The button whose tap was the cause, or nullptr if it was none or has gone since.
  static Button* Of(const Cause& cause);

 protected:
  void OnTap() override;

 private:
  Signal<> clicked;
};
