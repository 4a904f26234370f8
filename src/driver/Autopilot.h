#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/platform/Input.h"

class Application;
class LogWatch;
namespace Sandbox {
class Player;
class Server;
}  // namespace Sandbox

// Plays the game as a person would: it lets frames pass, and its touches go through the real hit
// test. Whatever can't be done, and every unexpected error in the log, throws std::runtime_error.
// A `target` is a node's name, the end of its path, or a text in quotes (see FindNodes).
// While it exists, features unlock without tutorials, unless a script asks for them.
class Autopilot {
 public:
  static constexpr double kPatience = 30;  // seconds

  Application& application;
  LogWatch& log;
  bool writesFiles = true;  // false: scripts take no pictures
  bool watchesDots = true;  // false: a test changes the player's state in silence

  Autopilot(Application& application, LogWatch& log);
  ~Autopilot();

  // Goes from the login form to the main scene, as a "new" player or the "veteran".
  void StartAs(const std::string& who);
  // Enters the account of the last StartAs.
  void FillLoginForm();

  void Frame();
  void Wait(double seconds);
  // Returns whether the condition came true in time.
  bool WaitUntil(const std::function<bool()>& condition, double seconds = kPatience);
  // Waits until `problem` returns nothing, and fails with its last answer if it never does.
  void Await(const std::function<std::string()>& problem, double seconds = kPatience);
  void ThrowIfErrorLogged();
  // Logs an error for red dots that are lit or dark against their rule, or on a grey button. Random
  // faults of the server leave gaps in the player's state, so it waits until that is sent anew.
  void CheckDots();
  void SetRandomFaults(bool areOrdered);

  // Sends the event and runs the frame that handles it.
  void Send(InputEvent event);
  void Touch(Vec2 at, double seconds = 0);
  // From now on the finger makes each touch three times, so many seconds apart and each up to so
  // many units off, and doesn't wait until the game takes it.
  void Hurry(double seconds, float tremble) { haste = {seconds, tremble}; }
  bool IsHurried() const { return haste.pause > 0; }
  void Drag(Vec2 from, Vec2 way);
  // Moves two fingers, one above the other, until they are `ratio` times as far apart.
  void Pinch(Vec2 middle, float ratio);
  // `place` counts from 1 among the nodes that can be touched, in reading order.
  void Tap(const std::string& target, int place = 1);
  // Types into the control that has the focus; "\n" is the enter key.
  void Type(std::string_view text);
  // Opens a drop-down and taps an option, given by its text in quotes or its place from 1.
  void Choose(const std::string& target, const std::string& option);

  // From now on taps the target whenever it can, or only while `condition` is visible.
  void AlwaysTap(const std::string& target, const std::string& condition);
  void NeverTap(const std::string& target);

  // Does nothing unless `writesFiles` is set.
  void SavePicture(const std::string& file);

  Sandbox::Server& Server() const;
  Sandbox::Player& PlayerOnServer() const;
  // The arguments of each such command that has reached the local server, oldest first.
  std::deque<std::string>& Sent(const std::string& command) { return sent[command]; }
  size_t CountCommands() const { return commands; }

 private:
  struct StandingOrder {
    std::string target, condition;
  };
  struct Haste {
    double pause = 0;  // 0: the finger is calm
    float tremble = 0;
  };
  void FollowStandingOrders();
  void TouchHastily(Vec2 at, double seconds);
  void Press(Vec2 at, double seconds);

  std::map<std::string, std::deque<std::string>> sent;
  size_t commands = 0;
  std::string account = "visitor";
  std::vector<StandingOrder> orders;
  Haste haste;
  double nextTap = 0;
  bool hasRandomFaults = false, hasGaps = false;
  int stateListener;
};
