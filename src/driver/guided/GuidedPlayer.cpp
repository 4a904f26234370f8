#include "driver/guided/GuidedPlayer.h"

#include <fmt/format.h>

#include <stdexcept>

#include "data/DataManager.h"
#include "driver/Autopilot.h"
#include "driver/Sight.h"
#include "driver/Tutorials.h"
#include "driver/guided/Cues.h"
#include "engine/base/Calendar.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Props.h"
#include "progress/guide/GuideManager.h"
#include "progress/quests/TaskManager.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIManager.h"

namespace {

// In seconds.
constexpr double kBetweenLooks = 0.3, kBeforeRound = 900;
constexpr double kQuestPauseInAutoMode = 60, kAutoModePause = 10;
constexpr double kLongestLack = 20, kLongestHalt = 30, kLongestStall = 300;
constexpr double kLongestQuest = 900, kQuestTimePerLevel = 60;

constexpr int kMostTapsInARow = 15;
constexpr int32_t kAutoMode = 10005;

// The entries that the player looks behind in each sitting, also without a dot.
constexpr const char* kRound[] = {"EventsBtn",    "ShopBtn",   "AdventureBtn", "CallDevilsBtn",
                                  "RoleInfoBtn",  "DragonBtn", "GenieBtn",     "FaZhenBtn",
                                  "TerritoryBtn", "FuBenBtn",  "PkBtn",        "UnionBtn",
                                  "chatBtn"};

// Returns the lit dots but for mere reminders: a theater ticket and an empty nest have a dot also
// while no fairy or dragon is free for them.
std::vector<Cues::LitDot> FindPromisingDots(const Node& root) {
  auto nodeOf = [](RedPointConst point) {
    return RedPointSystem::Instance().GetNode(RedPointSystem::NameOf(point));
  };
  std::pair<RedPointNode*, int32_t> reminders[] = {
      {nodeOf(RedPointConst::OpenServer_Genie_Threater), 0},
      {nodeOf(RedPointConst::OpenServer_Dragon_Place_Empty), 0}};
  for (auto& [node, count] : reminders) {
    count = node->PointNum();
    node->SetRedPointNum(0);
  }
  auto dots = Cues::FindLitDots(root);
  for (auto [node, count] : reminders) node->SetRedPointNum(count);
  return dots;
}

}  // namespace

GuidedPlayer::GuidedPlayer(Autopilot& pilot, std::string pictures)
    : pilot(pilot), pictures(std::move(pictures)) {
  BeginTrip(Trip::Cause::None);
}

void GuidedPlayer::Play(double seconds) try {
  GuideManager::SkipsTutorials = false;
  lastOffer = Time::Real();
  nextRound = Time::Real() + kBeforeRound;
  roundsPlace = 0;
  memory = {};
  for (double end = Time::Real() + seconds; Time::Real() < end; pilot.Wait(kBetweenLooks)) Look();
  RejectDeadDots();
} catch (const std::exception& failure) {
  throw std::runtime_error(fmt::format("{}\n{}", failure.what(), finger.DescribeLastTaps()));
}

void GuidedPlayer::PutAway() {
  constexpr double kQuietSeconds = 4, kLongestGoodbye = 600;
  isPuttingAway = true;
  trip->CutShort();
  double end = Time::Real() + kLongestGoodbye;
  for (double quiet = Time::Real() + kQuietSeconds; Time::Real() < quiet;
       pilot.Wait(kBetweenLooks)) {
    if (Time::Real() > end)
      throw std::runtime_error("the game doesn't come to rest\n" + finger.DescribeLastTaps());
    if (LookAtGame() || !UIManager::Instance().Contexts().empty())
      quiet = Time::Real() + kQuietSeconds;
  }
  isPuttingAway = false;
}

void GuidedPlayer::Note(const std::string& what) {
  diary += Calendar::Print(Calendar::Now(), "MM-dd HH:mm:ss ") + what + "\n";
}

void GuidedPlayer::Look() {
  bool isOffered = Scene::Name() == "MainScene" ? LookAtGame()
                                                : finger.Tap(Scene::Find("StorySkipBtn")) ||
                                                      finger.TapGoldButton(*Scene::Root());
  if (isOffered) lastOffer = Time::Real();
  if (Time::Real() - lastOffer > kLongestLack) throw std::runtime_error("nothing is offered");
}

bool GuidedPlayer::LookAtGame() {
  WatchQuest();
  WatchItems();
  WatchAutoMode();
  trip->WatchDots();
  // A video is watched to its end.
  if (Node* video = Scene::Root()->Child("StandInVideo")) {
    if (finger.TapGoldButton(*video)) trip->CountFruit();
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
  int32_t feature = GuideManager::GuidingId();
  if (!announced.insert(feature).second)
    throw std::runtime_error(fmt::format("feature {} is introduced again", feature));
  bool hasTutorial = Lookup<UnlockConfig>(feature)->IsShowGuide == 1;
  Note(fmt::format("{} {}", hasTutorial ? "tutorial" : "unlock", feature));
  if (!hasTutorial)
    return pilot.WaitUntil(
        [=] { return !GuideManager::IsGuiding() || GuideManager::GuidingId() != feature; });
  try {
    FollowTutorial(pilot, feature, pictures.empty() ? "" : fmt::format("{}-{}", pictures, feature));
  } catch (const TutorialBrokeOff& how) {
    if (insistsOnTutorials) throw;
    Log::Info("tutorial {}: {}", feature, how.what());
  }
  return true;
}

// A gold button that opens nothing, such as the one that strikes, is tapped on for a while.
bool GuidedPlayer::FollowFinger(Vec2 point) {
  auto button = TaskManager::Instance().Cur_target;
  bool leadsOn = bool(button);  // the hint for an idle player offers nothing by itself
  finger.TapAt(point, "the finger");
  pilot.WaitUntil([] { return !TaskManager::Instance().ActionRoutine.Running(); });
  if (!button || !Cues::IsGoldButton(*button->node)) return leadsOn;
  for (int count = 0; count < kMostTapsInARow && !QuestHooks::IsAutoForging(); ++count) {
    pilot.Wait(kBetweenLooks);
    if (!button || !UIManager::Instance().Contexts().empty() || !finger.Tap(button->node)) break;
  }
  return true;
}

// A tap on an unfinished quest counts only by what it brings: a finger or a screen.
bool GuidedPlayer::LookAtMainScreen() {
  Node* questBar = Scene::Find("TaskMenu");
  if (questBar && questBar->Find("TaskSkel", true)) return finger.Tap(questBar);
  if (StartAutoMode() || ResumeAutoMode()) return true;
  bool isQuestDue = Time::Real() >= nextQuestTap;
  // Without the automatic mode the quest is always due, and would leave no time for the rest.
  bool isQuestFirst = isQuestDue && QuestHooks::IsAutoForging();
  if (!isQuestFirst && (MakeRound() || FollowDot())) return true;
  if (isQuestDue && finger.Tap(questBar)) BeginTrip(Trip::Cause::Quest);
  return false;
}

bool GuidedPlayer::StartAutoMode() {
  bool isOff = DataManager::Instance().IsUnlock(kAutoMode) && !QuestHooks::IsAutoForging();
  if (!isOff || Time::Real() < nextAutoStart || !finger.Tap(Scene::Find("ChestAutoOpenBtn")))
    return false;
  nextAutoStart = Time::Real() + kAutoModePause;
  return true;
}

// A piece that was put off halts the automatic mode until a tap on the big button shows it again.
bool GuidedPlayer::ResumeAutoMode() {
  bool isHalted = QuestHooks::IsAutoForging() && Time::Real() > lastKill + kLongestHalt;
  if (!isHalted || Time::Real() < nextAutoStart || !finger.Tap(Scene::Find("Egg"))) return false;
  nextAutoStart = Time::Real() + kAutoModePause;
  return true;
}

bool GuidedPlayer::FollowDot() {
  for (auto [dot, control] : memory.DotsWorthATry(*Scene::Find("MainScene"))) {
    std::string path = PathOf(*control);
    Ref<Node> followed = dot;
    if (!finger.Tap(control)) continue;
    BeginTrip(Trip::Cause::Dot, followed.Get());
    followedDot = path;
    return true;
  }
  return false;
}

bool GuidedPlayer::MakeRound() {
  if (Time::Real() < nextRound || roundsPlace >= std::size(kRound)) return false;
  Node* entry = Scene::Find(kRound[roundsPlace]);
  if (!entry) ++roundsPlace;
  if (!finger.Tap(entry)) return false;
  BeginTrip(Trip::Cause::Round);
  return true;
}

void GuidedPlayer::BeginTrip(Trip::Cause cause, Node* dot) {
  trip.emplace(pilot, finger, memory, cause, dot);
  if (isPuttingAway) trip->CutShort();
}

void GuidedPlayer::EndTrip() {
  trip->JudgeDots();
  // A menu may close behind the player, so its entry is tapped until all its doors are tried.
  if (trip->Why() == Trip::Cause::Round && !trip->HasTriedDoor()) ++roundsPlace;
  if (std::string path = std::exchange(followedDot, {}); !path.empty())
    memory.RememberDot(path, trip->IsFruitful());
  if (trip->Why() == Trip::Cause::Quest && QuestHooks::IsAutoForging())
    nextQuestTap = Time::Real() + kQuestPauseInAutoMode;
  BeginTrip(Trip::Cause::None);
}

// The automatic mode's stamina and gold are no fruit of a trip.
void GuidedPlayer::WatchItems() {
  for (auto& [id, count] : Player().GameData->Asserts) {
    int64_t gain = count - std::exchange(items[id], count);
    if ((gain < 0 && id != Props::Stamina) || (gain > 0 && id != Props::Gold)) trip->CountFruit();
  }
}

void GuidedPlayer::WatchAutoMode() {
  bool hasKilled = std::exchange(kills, Player().MonsterIndex) != Player().MonsterIndex;
  if (hasKilled || !QuestHooks::IsAutoForging()) lastKill = Time::Real();
  if (Time::Real() - lastKill > kLongestStall)
    throw std::runtime_error("the automatic mode stalls");
}

void GuidedPlayer::WatchQuest() {
  int32_t id = Player().CurrentTask ? Player().CurrentTask->TaskId : 0;
  if (std::exchange(quest, id) != id) {
    questStart = nextQuestTap = Time::Real();
    Note(fmt::format("quest {} at level {}", id, Player().GameData->Level));
  }
  if (id != 0 &&
      Time::Real() - questStart > kLongestQuest + kQuestTimePerLevel * Player().GameData->Level)
    throw std::runtime_error(fmt::format("quest {} doesn't end", id));
}

void GuidedPlayer::RejectDeadDots() {
  Node* main = Scene::Find("MainScene");
  if (!main) return;
  for (auto [dot, control] : FindPromisingDots(*main))
    if (memory.IsDead(PathOf(*control)))
      throw std::runtime_error(fmt::format("the dot on {} leads to nothing; so did these:\n  {}",
                                           control->Name(), fmt::join(memory.DeadDots(), "\n  ")));
}
