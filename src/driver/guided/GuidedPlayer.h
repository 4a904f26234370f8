#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>

#include "driver/guided/GuidedFinger.h"
#include "driver/guided/Recollection.h"
#include "driver/guided/Trip.h"

// Plays as a person who knows nothing about the game. It reads messages, follows fingers, red dots
// and the quest bar, takes an open screen's gold button, and closes what it has finished with. It
// keeps the automatic mode running, and once in a sitting it looks behind the main screen's
// entries. Beyond that it knows no feature by name, so it plays new ones as they come.
class GuidedPlayer {
 public:
  // A tutorial rightly ends early when the server fails it.
  bool insistsOnTutorials = true;

  // `pictures` begins the names of a file for each step of each tutorial.
  explicit GuidedPlayer(Autopilot& pilot, std::string pictures = "");

  // Plays one sitting of so many seconds of game time, with tutorials on. It starts anywhere after
  // the login. Throws std::runtime_error when the game offers nothing for 20 seconds while neither
  // the automatic mode nor a fight is at work, when that mode stalls, when a tutorial breaks off or
  // comes twice, when one quest takes too long, and when at the end a red dot shows that has led to
  // nothing.
  void Play(double seconds);

  // Closes every screen and stops the automatic mode.
  void PutAway();

  // The quests, features and screens that were met for the first time, each with its time.
  const std::string& Diary() const { return diary; }

 private:
  void Note(const std::string& what);
  void Look();
  // Each of these returns whether there was something to do, or to wait for.
  bool LookAtGame();
  bool LookAtTutorial();
  bool FollowFinger(Vec2 point);
  bool LookAtMainScreen();
  bool StartAutoMode();
  bool ResumeAutoMode();
  bool FollowDot();
  bool MakeRound();

  void BeginTrip(Trip::Cause cause, Node* dot = nullptr);
  void EndTrip();
  void WatchItems();
  void WatchAutoMode();
  void WatchQuest();
  void RejectDeadDots();

  Autopilot& pilot;
  GuidedFinger finger{pilot};
  std::string pictures, diary;
  double lastOffer = 0, questStart = Time::Real(), nextQuestTap = 0, nextAutoStart = 0;
  double nextRound = 0, lastKill = Time::Real();
  int64_t kills = 0;
  bool isPuttingAway = false;
  int32_t quest = 0;
  std::optional<Trip> trip;
  std::string followedDot;  // the path of its control, during its trip
  Recollection memory;
  std::map<int32_t, int64_t> items;
  std::set<int32_t> announced;
  size_t roundsPlace = 0;
  std::set<std::string_view> screensSeen;
};
