#pragma once

#include "engine/ui/Control.h"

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
  // The button whose handlers are running now, or nullptr.
  static Button* Tapped();
  // Runs what a tap on this button has led to, as if its handlers were still running.
  void RunAsTapped(const std::function<void()>& action);

 protected:
  void OnTap() override;

 private:
  Signal<> clicked;
};
