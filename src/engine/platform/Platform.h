#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/platform/Input.h"

// Access to the device and its operating system. Everything here may be called without a window.
namespace Platform {

// Returns the input since the last call, on a screen that is `screen` units large. A mouse is a
// finger only while its button is down.
std::vector<InputEvent> Poll(Vec2 screen);

// Text and Composition arrive only between these. Start again when the caret has moved; the
// input method shows its choices beside it. A phone's keyboard doesn't learn what is secret.
void StartText(Rect caret, bool isSecret);
void StopText();

// While any of these exists, the application keeps the device's screen on as long as the game is
// visible. A component makes one when it starts, since views keep a copy of it that never does.
class WakeLock {
 public:
  WakeLock() { ++count; }
  ~WakeLock() { --count; }
  WakeLock(const WakeLock&) = delete;
  WakeLock& operator=(const WakeLock&) = delete;

  static bool IsHeld() { return count > 0; }

 private:
  static inline int count = 0;
};
void KeepAwake(bool awake);

// For errors that end the game: shows a box of the system and waits until it is closed.
void ShowFatalError(const std::string& text);

// Returns the user's data folder for the game, which may not exist yet.
std::string DataFolder();

// Returns the user's folder for pictures, which may not exist yet. Only the desktop has one.
std::string PictureFolder();
inline std::string SharedPictures;  // the folder for them; when empty, that of the saves

// Sleeps until the next frame of so many per second is due. Returns the seconds since the last
// call.
double NextFrame(int perSecond);
inline int FramesPerSecond = 60;  // the target rate

// Hooks that tests and other platforms can replace.
extern std::function<void(const std::string& text)> SetClipboard;
extern std::function<std::string()> GetClipboard;
extern std::function<void(const std::string& address)> OpenLink;
// The system's share sheet, which reports the name of its result. The desktop has none.
struct SharedPost {
  std::string text, picturePath, link;
};
inline std::function<void(const SharedPost&, std::function<void(const std::string& result)>)> Share;
// The system's protected store of passwords, for an account of the service at an address. Without a
// store nothing is kept.
extern std::function<void(const std::string& service, const std::string& account,
                          const std::string& password)>
    KeepPassword;
// The answer comes later, in a frame of its own, and is empty when there is none. It never comes
// while the system waits for the player to unlock the store.
extern std::function<void(const std::string& service, const std::string& account,
                          std::function<void(const std::string& password)> onFound)>
    FindPassword;

}  // namespace Platform
