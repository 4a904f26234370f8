#include "driver/guided/GuidedPlayer.h"

#include <fmt/format.h>

#include <ranges>
#include <stdexcept>

#include "data/DataManager.h"
#include "driver/Autopilot.h"
#include "driver/Sight.h"
#include "driver/Tutorials.h"
#include "engine/base/Calendar.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "progress/guide/GuideManager.h"
#include "progress/quests/TaskManager.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "ui/UIManager.h"

namespace {

// In seconds.
constexpr double kBetweenLooks = 0.3, kBeforeRound = 900;
constexpr double kQuestPauseInAutoMode = 60, kAutoModePause = 10;

}  // namespace

GuidedPlayer::GuidedPlayer(Autopilot& pilot, std::string pictures)
    : pilot(pilot), pictures(std::move(pictures)) {}

void GuidedPlayer::Play(double seconds) try {
  GuideManager::SkipsTutorials = false;
  patience.WatchOffers(true);
  memory.BeginSitting();
  nextRound = Time::Real() + kBeforeRound;
  for (double end = Time::Real() + seconds; Time::Real() < end; pilot.Wait(kBetweenLooks)) Look();
  RejectDeadDots();
  finger.RejectSilentButtons();
} catch (const std::exception& failure) {
  throw std::runtime_error(Report(failure.what()));
}

void GuidedPlayer::PutAway() {
  constexpr double kQuietSeconds = 4, kLongestGoodbye = 600;
  isPuttingAway = true;
  if (trip) trip->CutShort();
  double end = Time::Real() + kLongestGoodbye;
  for (double quiet = Time::Real() + kQuietSeconds; Time::Real() < quiet;
       pilot.Wait(kBetweenLooks)) {
    if (Time::Real() > end) throw std::runtime_error(Report("the game doesn't come to rest"));
    if (LookAtGame() || !UIManager::Instance().Contexts().empty())
      quiet = Time::Real() + kQuietSeconds;
  }
  isPuttingAway = false;
}

std::string GuidedPlayer::Report(const std::string& failure) const {
  pilot.SavePicture("shots/stuck.png");
  return fmt::format("{}\n{}", failure, finger.DescribeLastTaps());
}

void GuidedPlayer::Note(const std::string& what) {
  diary += Calendar::Print(Calendar::Now(), "MM-dd HH:mm:ss ") + what + "\n";
}

void GuidedPlayer::Look() {
  if (Scene::Name() == "MainScene") return patience.WatchOffers(LookAtGame());
  patience.WatchOffers(finger.Tap(Scene::Find("StorySkipBtn")) ||
                       finger.TapGoldButton(*Scene::Root()));
}

bool GuidedPlayer::LookAtGame() {
  patience.WatchProgress();
  WatchQuest();
  if (itemToDoWithout > 0) {
    auto& onServer = pilot.PlayerOnServer();
    onServer.Add(itemToDoWithout, -onServer.Count(itemToDoWithout));
  }
  if (!trip) BeginTrip(Trip::Cause::None);
  trip->WatchForFruit();
  // A video is watched to its end.
  if (Node* video = Scene::Root()->Child("StandInVideo")) {
    if (finger.TapGoldButton(*video)) trip->AwaitPrize();
    return true;
  }
  if (GuideManager::IsGuiding()) return LookAtTutorial();
  if (auto point = FindFinger()) return FollowFinger(*point);
  bool isAtWork = QuestHooks::IsAutoForging() || Cues::IsFightShown();
  if (auto& screens = UIManager::Instance().Contexts(); !screens.empty()) {
    for (auto& screen : screens)
      if (screen && screensSeen.insert(screen->Class().name).second)
        Note(std::string(screen->Class().name));
    return trip->LookAtScreens() || isAtWork;
  }
  if (trip->IsAwaitingScreen()) return isAtWork;
  EndTrip();
  if (!isPuttingAway) return LookAtMainScreen() || isAtWork;
  if (QuestHooks::IsAutoForging()) finger.Tap(Scene::Find("ChestAutoOpenBtn"));
  return isAtWork;
}

bool GuidedPlayer::LookAtTutorial() {
  Feature feature = GuideManager::GuidingId();
  if (!announced.insert(feature).second)
    throw std::runtime_error(fmt::format("feature {} is introduced again", KeyOf(feature)));
  bool hasTutorial = Lookup<UnlockConfig>(feature)->IsShowGuide == 1;
  Note(fmt::format("{} {}", hasTutorial ? "tutorial" : "unlock", KeyOf(feature)));
  if (!hasTutorial)
    return pilot.WaitUntil(
        [=] { return !GuideManager::IsGuiding() || GuideManager::GuidingId() != feature; });
  try {
    FollowTutorial(pilot, feature,
                   pictures.empty() ? "" : fmt::format("{}-{}", pictures, KeyOf(feature)));
  } catch (const TutorialBrokeOff& how) {
    if (insistsOnTutorials) throw;
    Log::Info("tutorial {}: {}", KeyOf(feature), how.what());
  }
  return true;
}

// A gold button that opens nothing, such as the one that strikes, is tapped on for a while.
bool GuidedPlayer::FollowFinger(Vec2 point) {
  constexpr int kMostTapsInARow = 15;
  auto button = TaskManager::Instance().Cur_target;
  bool leadsOn = bool(button);  // the hint for an idle player offers nothing by itself
  finger.TapAt(point, "the finger");
  pilot.WaitUntil([&guide = TaskManager::Instance()] {
    return guide.Cur_target || !guide.ActionRoutine.Running();
  });
  if (!button || !Cues::IsGoldButton(*button->node)) return leadsOn;
  for (int count = 0; count < kMostTapsInARow && !QuestHooks::IsAutoForging(); ++count) {
    pilot.Wait(kBetweenLooks);
    if (!button || !UIManager::Instance().Contexts().empty() || !finger.Tap(button->node)) break;
  }
  return true;
}

// A tap on an unfinished quest counts only by what it brings: a finger or a screen.
bool GuidedPlayer::LookAtMainScreen() {
  // A box over the main screen closes with a tap anywhere.
  for (Node* control : FindControls(*Scene::Find("MainScene")))
    if (control->Get<Button>() && CoversScreen(*control) && finger.Tap(control)) return true;
  Node* questBar = Scene::Find("TaskMenu");
  if (questBar && questBar->Find("TaskSkel", true)) return finger.Tap(questBar);
  if (KeepAutoModeRunning()) return true;
  bool isQuestDue = Time::Real() >= nextQuestTap;
  // Without the automatic mode the quest is always due, and would leave no time for the rest.
  bool isQuestFirst = isQuestDue && QuestHooks::IsAutoForging();
  if (!isQuestFirst && (MakeRound() || FollowDot())) return true;
  if (isQuestDue && finger.Tap(questBar)) BeginTrip(Trip::Cause::Quest);
  return false;
}

bool GuidedPlayer::KeepAutoModeRunning() {
  if (!DataManager::Instance().IsUnlock(Feature::AutoForging) || Time::Real() < nextAutoTap)
    return false;
  if (QuestHooks::IsAutoForging() || !finger.Tap(Scene::Find("ChestAutoOpenBtn"))) return false;
  nextAutoTap = Time::Real() + kAutoModePause;
  return true;
}

bool GuidedPlayer::FollowDot() {
  for (auto& lit : memory.DotsWorthATry(*Scene::Find("MainScene"))) {
    BeginTrip(Trip::Cause::Dot, &lit);
    if (finger.Tap(lit.control)) return true;
    trip.reset();
  }
  return false;
}

// The tabs at the bottom come first.
bool GuidedPlayer::MakeRound() {
  if (Time::Real() < nextRound) return false;
  auto controls = FindControls(*Scene::Find("MainScene"));
  for (Node* control : controls | std::views::reverse) {
    entry = PathOf(*control);
    if (!Cues::IsDoor(*control) || Cues::IsGoldButton(*control) ||
        memory.doorsTried.contains(entry) || !finger.Tap(control))
      continue;
    BeginTrip(Trip::Cause::Round);
    return true;
  }
  return false;
}

void GuidedPlayer::BeginTrip(Trip::Cause cause, const Cues::LitDot* dot) {
  trip.emplace(pilot, finger, memory, cause, dot);
  if (isPuttingAway) trip->CutShort();
}

void GuidedPlayer::EndTrip() {
  trip->JudgeDots();
  // A menu may close behind the player, so its entry is tapped until all its doors are tried.
  if (trip->Why() == Trip::Cause::Round && !trip->HasTriedDoor()) memory.doorsTried.insert(entry);
  if (trip->Why() == Trip::Cause::Quest && QuestHooks::IsAutoForging())
    nextQuestTap = Time::Real() + kQuestPauseInAutoMode;
  trip.reset();
}

void GuidedPlayer::WatchQuest() {
  int32_t id = Player().CurrentTask ? Player().CurrentTask->TaskId : 0;
  if (std::exchange(quest, id) == id) return;
  nextQuestTap = Time::Real();
  Note(fmt::format("quest {} at level {}", id, Player().GameData->Level));
}

void GuidedPlayer::RejectDeadDots() const {
  Node* main = Scene::Find("MainScene");
  if (!main) return;
  for (auto& lit : Cues::FindLitDots(*main))
    if (memory.IsDead(lit.path))
      throw std::runtime_error(fmt::format("the dot on {} leads to nothing; so did these:\n  {}",
                                           lit.control->Name(),
                                           fmt::join(memory.DeadDots(), "\n  ")));
}
