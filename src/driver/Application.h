#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Saves.h"
#include "engine/platform/Input.h"
#include "engine/render/Renderer.h"

class AudioDevice;
namespace Sandbox {
class Server;
}

// Runs the game, with a server beside it: in a window, or without one as fast as the work allows.
// There is one at a time.
class Application {
 public:
  struct Settings {
    std::string package = "build/package";
    std::unique_ptr<Renderer> window = nullptr;
    Vec2 size = {1080, 1920};  // of the screen without a window, in pixels
    std::string save = {};     // the folder of what the game and its server remember; none: nothing
    std::string account = {};  // address of another account service, in place of the own server
    std::string resources = {};  // address of a server with updates of the package
  };
  explicit Application(Settings settings);
  ~Application();

  // Registers the fonts of the open package, once.
  static void AddFonts();

  bool Closed() const { return closed; }
  // Waits until the next frame is due. Without a window each counts as a 60th of a second.
  void Frame();
  // Moves the date of the client and the local server ahead without frames, as if the device slept.
  void SkipTime(int64_t seconds);
  // As if it came from the device, in the next frame.
  void Send(InputEvent event) { input.push_back(std::move(event)); }
  // With everything on it, even if that takes some more frames.
  Pixels Picture();
  Sandbox::Server* Server() const { return server.get(); }

 private:
  static void Poll();
  void Handle(const InputEvent& event);

  std::unique_ptr<Renderer> window, offscreen;
  std::unique_ptr<AudioDevice> speaker;  // beside a window
  Saves::FolderLock saveLock;            // outlives the server, which saves when it ends
  std::unique_ptr<Sandbox::Server> server;
  std::vector<InputEvent> input;
  int64_t skippedMilliseconds = 0;
  bool closed = false;
};
