#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/platform/Input.h"
#include "engine/render/Renderer.h"

// Runs the game on a screen: in a window, or without one as fast as the work allows. There is one
// at a time.
class Application {
 public:
  // A window that can't be opened is none.
  Application(const std::string& package, int width, int height, bool window);
  ~Application();

  bool HasWindow() const { return window != nullptr; }
  bool Closed() const { return closed; }
  // Waits until the next frame is due; without a window each is a 60th of a second.
  void Frame();
  // As if it came from the device, in the next frame.
  void Send(InputEvent event) { input.push_back(std::move(event)); }
  Pixels Picture();

 private:
  static void Poll();
  void Handle(const InputEvent& event);

  std::unique_ptr<Renderer> window, offscreen;
  std::vector<InputEvent> input;
  bool closed = false;
};
