#pragma once

#include <optional>
#include <set>
#include <string>

#include "driver/guided/GuidedFinger.h"
#include "driver/guided/Patience.h"
#include "driver/guided/Recollection.h"
#include "driver/guided/Trip.h"
#include "foundation/config/Ids.h"

// Plays as a person who knows nothing about the game. It reads messages, follows fingers, red dots
// and the quest bar, takes an open screen's gold button, and closes what it has finished with. It
// keeps the automatic mode running, and once in a sitting it looks behind everything on the main
// screen. It knows hardly any feature by name, so it plays new ones as they come.
class GuidedPlayer {
 public:
  // A tutorial rightly ends early when the server fails it.
  bool insistsOnTutorials = true;
  // An item that is taken from the player as soon as it comes. 0 is none.
  int32_t itemToDoWithout = 0;

  // `pictures` begins the names of a file for each step of each tutorial.
  explicit GuidedPlayer(Autopilot& pilot, std::string pictures = "");

  // Plays one sitting of so many seconds of game time, with tutorials on. It starts anywhere after
  // the login. Throws std::runtime_error when the player's patience ends (see Patience.h), when a
  // tutorial breaks off or comes twice, when at the end a red dot shows that has led to nothing,
  // and when a button has never done anything.
  void Play(double seconds);

  // Closes every screen and stops the automatic mode.
  void PutAway();

  // The quests, features and screens that were met for the first time, each with its time.
  const std::string& Diary() const { return diary; }

 private:
  void Note(const std::string& what);
  // Saves a picture of the screen, and adds the last taps to the text.
  std::string Report(const std::string& failure) const;
  void Look();
  // Each of these returns whether there was something to do, or to wait for.
  bool LookAtGame();
  bool LookAtTutorial();
  bool FollowFinger(Vec2 point);
  bool LookAtMainScreen();
  bool KeepAutoModeRunning();
  bool FollowDot();
  bool MakeRound();

  void BeginTrip(Trip::Cause cause, const Cues::LitDot* dot = nullptr);
  void EndTrip();
  void WatchQuest();
  void RejectDeadDots() const;

  Autopilot& pilot;
  GuidedFinger finger{pilot};
  Patience patience;
  Recollection memory;
  std::optional<Trip> trip;
  std::string entry;  // the button of the main screen that the daily round has reached
  double nextRound = 0, nextQuestTap = 0, nextAutoTap = 0;
  bool isPuttingAway = false;

  std::string pictures, diary;
  int32_t quest = 0;
  std::set<Feature> announced;
  std::set<std::string_view> screensSeen;
};
