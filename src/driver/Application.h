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

// Runs the game and its local server, in a window or, without one, as fast as possible. Only one
// application can exist at a time.
class Application {
 public:
  struct Settings {
    std::string package = "build/package";
    std::unique_ptr<Renderer> window = nullptr;
    Vec2 size = {1080, 1920};    // of the screen without a window, in pixels
    std::string save = {};       // folder for the saves of both sides; empty: nothing is saved
    std::string account = {};    // address of another account service, in place of the local server
    std::string resources = {};  // address of a server with updates of the package
  };
  explicit Application(Settings settings);
  ~Application();

  bool Closed() const { return closed; }
  // Runs the next frame when it is due. Without a window that is at once.
  void Frame();
  // How many frames make a second without a window. Few of them let long scripts run faster.
  void SetFramesPerSecond(int count) { framesPerSecond = count; }
  // Moves the date of the client and the local server ahead without frames, as if the device slept.
  void SkipTime(int64_t seconds);
  // The next frame handles the event as if it came from the device.
  void Send(InputEvent event) { input.push_back(std::move(event)); }
  // Captures the screen, after more frames if pictures are still loading.
  Pixels TakePicture();
  Sandbox::Server* Server() const { return server.get(); }

  // The processor time that this thread has used so far, without the local server's share.
  double ClientMilliseconds() const;
  // Whether the local server's code is running at this moment, and not the client's.
  static bool IsServing();

 private:
  static void Poll();
  void PollServer();
  void HandleInput(const InputEvent& event);

  std::unique_ptr<Renderer> window, offscreen;
  std::unique_ptr<AudioDevice> speaker;  // only with a window
  Saves::FolderLock saveLock;            // outlives the server, which saves when it ends
  std::unique_ptr<Sandbox::Server> server;
  std::vector<InputEvent> input;
  int64_t skippedMilliseconds = 0;
  int framesPerSecond = 60;
  double serverMilliseconds = 0;
  bool isServing = false;
  bool isAwake = false;  // the device's screen is kept on
  bool closed = false;
};
