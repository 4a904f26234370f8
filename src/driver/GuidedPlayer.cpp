#include "driver/GuidedPlayer.h"

#include <fmt/format.h>

#include <algorithm>
#include <deque>
#include <map>
#include <optional>
#include <set>
#include <stdexcept>

#include "data/DataManager.h"
#include "driver/Autopilot.h"
#include "driver/Sight.h"
#include "driver/Tutorials.h"
#include "engine/base/Time.h"
#include "engine/scene/Scene.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Props.h"
#include "progress/guide/GuideManager.h"
#include "progress/quests/TaskManager.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/lists/ScrollIntoView.h"

namespace {

// In seconds.
constexpr double kBetweenLooks = 0.3, kReadingTime = 0.6, kLingering = 1.8;
constexpr double kLongestLack = 10, kLongestQuest = 900, kQuestPauseInAutoMode = 10, kDotPause = 20;
// The limits of one trip, which lasts until the main screen is clear again.
constexpr int kMostTapsOnADot = 12, kMostGuesses = 12, kMostVisitsToAScreen = 12;
constexpr int kMostTapsInARow = 15, kTripsToGiveUpADot = 2;

bool HasSprite(const Node& node, std::string_view name) {
  auto* image = node.Get<Image>();
  return image && image->Sprite() && image->Sprite()->name == name;
}

// The middle of a control, or for a backdrop a corner that its dialog leaves free.
std::optional<Vec2> FindPointToTap(const Node& control) {
  auto* switchable = control.Get<Selectable>();
  Sight sight(control);
  if (sight.hidden || (switchable && (!switchable->Interactable() || switchable->Waiting())))
    return std::nullopt;
  Vec2 at = CoversScreen(control) ? sight.area.Min() + Vec2(8, 8) : sight.area.Center();
  return FindCover(control, at) ? std::nullopt : std::optional(at);
}

struct LitDot {
  Node *dot, *control;
};

void CollectLitDots(const Node& node, Node* control, std::vector<LitDot>& dots) {
  for (Node* child : node.Children()) {
    if (!child->Active()) continue;
    if (control && HasSprite(*child, "badge_dot")) dots.push_back({child, control});
    CollectLitDots(*child, child->Get<Pressable>() ? child : control, dots);
  }
}

std::vector<LitDot> FindLitDots(const Node& root) {
  std::vector<LitDot> dots;
  CollectLitDots(root, nullptr, dots);
  return dots;
}

bool IsFightShown() {
  auto& fighters = UIManager::Instance().BattleContainer;
  return fighters && fighters->ChildCount() > 0;
}

class GuidedPlayer {
 public:
  GuidedPlayer(Autopilot& pilot, std::string pictures)
      : pilot(pilot), pictures(std::move(pictures)) {}

  std::string Play(double seconds) try {
    GuideManager::SkipsTutorials = false;
    while (Time::Real() - start < seconds) {
      Look();
      if (Time::Real() - lastOffer > kLongestLack) throw std::runtime_error("nothing is offered");
      pilot.Wait(kBetweenLooks);
    }
    RejectDeadDots();
    return diary;
  } catch (const std::exception& failure) {
    throw std::runtime_error(fmt::format("{}{} {}\nThe last taps:\n  {}", diary, Clock(),
                                         failure.what(), fmt::join(taps, "\n  ")));
  }

 private:
  // What the player remembers of an open screen.
  struct Visit {
    Ref<UIContext> screen;
    bool isWorthALook;
    double opened = Time::Real();
    double busyUntil = opened + kLingering;  // until then it may yet show something new
    std::map<const Node*, int> taps = {};
  };
  // How a dot of the main screen has turned out so far.
  struct DotRecord {
    int fruitlessTrips = 0;
    double nextTrip = 0;
  };
  // From the main screen and back.
  struct Trip {
    std::string dotPath;  // of the dot that began it, if one did
    Ref<Node> dot;
    std::optional<Ref<Node>> lastInnerDot;
    bool followsQuest = false, isFruitful = false;
    int guesses = 0;
    std::map<std::string_view, int> visits;  // by the screen's class
  };

  std::string Clock() const {
    int seconds = int(Time::Real() - start);
    return fmt::format("{}:{:02}", seconds / 60, seconds % 60);
  }
  void Note(const std::string& what) { diary += fmt::format("{:>6} {}\n", Clock(), what); }

  void TapAt(Vec2 point, const std::string& what) {
    constexpr size_t kTapsReported = 20;
    taps.push_back(fmt::format("{} {}", Clock(), what));
    if (taps.size() > kTapsReported) taps.pop_front();
    pilot.Touch(point);
  }
  bool Tap(Node* control) {
    auto point = control ? FindPointToTap(*control) : std::nullopt;
    if (point) TapAt(*point, PathOf(*control));
    return point.has_value();
  }
  bool TapGoldButton(const Node& root) {
    return std::ranges::any_of(FindControls(root), [this](Node* control) {
      return HasSprite(*control, "button_primary") && Tap(control);
    });
  }

  void Look() {
    bool isOffered = Scene::Name() == "MainScene" ? LookAtGame() : LookAtOpening();
    if (isOffered) lastOffer = Time::Real();
  }

  // Each of these returns whether there was something to do, or to wait for.

  bool LookAtOpening() { return Tap(Scene::Find("StorySkipBtn")) || TapGoldButton(*Scene::Root()); }

  bool LookAtGame() {
    WatchQuest();
    WatchForFruit();
    // A video is watched to its end.
    if (Node* video = Scene::Root()->Child("StandInVideo")) {
      TapGoldButton(*video);
      return true;
    }
    if (GuideManager::IsGuiding()) return LookAtTutorial();
    if (auto finger = FindFinger()) return FollowFinger(*finger);
    bool isAtWork = QuestHooks::IsAutoForging() || IsFightShown();
    if (!UIManager::Instance().Contexts().empty()) return LookAtScreens() || isAtWork;
    // A screen may open only when the server has answered.
    if (Time::Real() < tripStart + kLingering && trip.visits.empty()) return isAtWork;
    EndTrip();
    return LookAtMainScreen() || isAtWork;
  }

  bool LookAtTutorial() {
    int32_t feature = GuideManager::GuidingId();
    if (!announced.insert(feature).second)
      throw std::runtime_error(fmt::format("feature {} is introduced again", feature));
    bool hasTutorial = Lookup<UnlockConfig>(feature)->IsShowGuide == 1;
    Note(fmt::format("{} {}", hasTutorial ? "tutorial" : "unlock", feature));
    if (!hasTutorial)
      return pilot.WaitUntil(
          [=] { return !GuideManager::IsGuiding() || GuideManager::GuidingId() != feature; });
    FollowTutorial(pilot, feature, pictures.empty() ? "" : fmt::format("{}-{}", pictures, feature));
    return true;
  }

  // A gold button that opens nothing, such as the one that strikes, is tapped on for a while.
  bool FollowFinger(Vec2 finger) {
    auto button = TaskManager::Instance().Cur_target;
    TapAt(finger, "the finger");
    pilot.WaitUntil([] { return !TaskManager::Instance().ActionRoutine.Running(); });
    if (!button || !HasSprite(*button->node, "button_primary")) return true;
    trip.isFruitful = true;
    for (int count = 0; count < kMostTapsInARow && !QuestHooks::IsAutoForging(); ++count) {
      pilot.Wait(kBetweenLooks);
      if (!button || !UIManager::Instance().Contexts().empty() || !Tap(button->node)) break;
    }
    return true;
  }

  // A tap on an unfinished quest counts only by what it brings: a finger or a screen.
  bool LookAtMainScreen() {
    Node* questBar = Scene::Find("TaskMenu");
    if (questBar && questBar->Find("TaskSkel", true)) return Tap(questBar);
    for (auto [dot, control] : FindLitDots(*Scene::Find("MainScene"))) {
      std::string path = PathOf(*control);
      if (Time::Real() < dots[path].nextTrip) continue;
      Ref<Node> followed = dot;
      if (!Tap(control)) continue;
      trip.dotPath = path;
      trip.dot = followed;
      tripStart = Time::Real();
      return true;
    }
    if (Time::Real() < nextQuestTap || !Tap(questBar)) return false;
    trip.followsQuest = true;
    nextQuestTap = Time::Real() + (QuestHooks::IsAutoForging() ? kQuestPauseInAutoMode : 0);
    return false;
  }

  // The screen that opened last comes first. One that lies under another can't be tapped.
  bool LookAtScreens() {
    std::erase_if(visits, [](const Visit& visit) { return !visit.screen; });
    auto screens = UIManager::Instance().Contexts();
    for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen) {
      if (!*screen) continue;
      Visit& visit = VisitOf(screen->Get());
      if (Time::Real() < visit.opened + kReadingTime) return false;
      if (visit.isWorthALook && TakeOffer(visit)) return true;
      if (Time::Real() < visit.busyUntil) return false;
      if (Guess(visit) || Leave(visit)) return true;
    }
    return false;
  }

  Visit& VisitOf(UIContext* screen) {
    for (auto& visit : visits)
      if (visit.screen.Get() == screen) return visit;
    std::string_view name = screen->Class().name;
    if (screensSeen.insert(name).second) Note(std::string(name));
    bool isWorthALook = ++trip.visits[name] <= kMostVisitsToAScreen;
    return visits.emplace_back(Visit{screen, isWorthALook});
  }

  bool TapInScreen(Visit& visit, Node* control, int mostTaps) {
    auto counted = visit.taps.find(control);
    if ((counted != visit.taps.end() && counted->second >= mostTaps) || !Tap(control)) return false;
    ++visit.taps[control];
    pilot.Wait(kReadingTime);
    visit.busyUntil = Time::Real() + kLingering;
    return true;
  }

  // Taps each dot and gold button once, and further rounds of them while dots stay lit.
  bool TakeOffer(Visit& visit) {
    for (int round = 1; round <= kMostTapsOnADot; ++round) {
      for (auto [dot, control] : FindLitDots(*visit.screen->node)) {
        Ref<Node> followed = dot;
        if (!FindPointToTap(*control)) ScrollIntoView(*control);
        if (!TapInScreen(visit, control, round)) continue;
        trip.lastInnerDot = followed;
        return true;
      }
      if (TakeGoldButton(visit, round)) return true;
      if (!trip.isFruitful || FindLitDots(*visit.screen->node).empty()) break;
    }
    return false;
  }

  bool TakeGoldButton(Visit& visit, int mostTaps) {
    return std::ranges::any_of(FindControls(*visit.screen->node), [&](Node* control) {
      return HasSprite(*control, "button_primary") && TapInScreen(visit, control, mostTaps);
    });
  }

  // Where a dot or the quest has led to nothing yet, the other buttons are tried.
  bool Guess(Visit& visit) {
    bool isLed = trip.dot || trip.followsQuest;
    if (!isLed || trip.isFruitful || trip.guesses >= kMostGuesses) return false;
    for (Node* control : FindControls(*visit.screen->node)) {
      if (!control->Get<Button>() || LooksLikeWayOut(*control) || CoversScreen(*control)) continue;
      if (!TapInScreen(visit, control, 1)) continue;
      ++trip.guesses;
      // The gold button may have been waiting for a choice.
      if (visit.screen) TakeGoldButton(visit, trip.guesses + 1);
      return true;
    }
    return false;
  }

  // Tries the ways out in turn. Failing those, any button may be one.
  bool Leave(Visit& visit) {
    auto controls = FindControls(*visit.screen->node);
    auto reluctance = [&](Node* control) {
      auto counted = visit.taps.find(control);
      int tried = counted == visit.taps.end() ? 0 : counted->second;
      return tried + (LooksLikeWayOut(*control) || CoversScreen(*control) ? 0 : 3);
    };
    std::ranges::stable_sort(controls, {}, reluctance);
    for (Node* control : controls) {
      if (IsFightShown() && reluctance(control) > 2) break;
      if (!control->Get<Button>() || !Tap(control)) continue;
      ++visit.taps[control];
      trip.lastInnerDot.reset();
      // A screen that can't be left offers nothing.
      return visit.taps[control] <= 3;
    }
    return false;
  }

  // A trip has borne fruit when a dot on its way has gone out, or items were spent or won. The
  // automatic mode's stamina and gold don't count.
  void WatchForFruit() {
    auto isOut = [](const Ref<Node>& dot) { return !dot || !dot->Active(); };
    bool hasFruit = (!trip.dotPath.empty() && isOut(trip.dot)) ||
                    (trip.lastInnerDot && isOut(*trip.lastInnerDot));
    for (auto& [id, count] : Player().GameData->Asserts) {
      int64_t gain = count - std::exchange(items[id], count);
      hasFruit |= (gain < 0 && id != Props::Stamina) || (gain > 0 && id != Props::Gold);
    }
    trip.isFruitful |= hasFruit;
  }

  void EndTrip() {
    if (!trip.dotPath.empty()) {
      DotRecord& record = dots[trip.dotPath];
      record.fruitlessTrips = trip.isFruitful ? 0 : record.fruitlessTrips + 1;
      record.nextTrip = Time::Real() + kDotPause * (1 + record.fruitlessTrips);
    }
    trip = {};
  }

  void WatchQuest() {
    int32_t id = Player().CurrentTask ? Player().CurrentTask->TaskId : 0;
    if (std::exchange(quest, id) != id) {
      questStart = Time::Real();
      Note(fmt::format("quest {} at level {}", id, Player().GameData->Level));
    }
    if (id != 0 && Time::Real() - questStart > kLongestQuest)
      throw std::runtime_error(fmt::format("quest {} doesn't end", id));
  }

  void RejectDeadDots() {
    Node* main = Scene::Find("MainScene");
    if (!main) return;
    std::set<std::string> dead;
    for (auto [dot, control] : FindLitDots(*main))
      if (dots[PathOf(*control)].fruitlessTrips >= kTripsToGiveUpADot) dead.insert(control->Name());
    if (!dead.empty())
      throw std::runtime_error(fmt::format("dots lead to nothing: {}", fmt::join(dead, ", ")));
  }

  Autopilot& pilot;
  std::string pictures, diary;
  std::deque<std::string> taps;
  double start = Time::Real(), lastOffer = start, questStart = start, nextQuestTap = 0;
  double tripStart = start - kLingering;
  int32_t quest = 0;
  Trip trip;
  std::vector<Visit> visits;
  std::map<std::string, DotRecord> dots;  // by the path of their control
  std::map<int32_t, int64_t> items;
  std::set<int32_t> announced;
  std::set<std::string_view> screensSeen;
};

}  // namespace

std::string PlayGuided(Autopilot& pilot, double seconds, const std::string& pictures) {
  return GuidedPlayer(pilot, pictures).Play(seconds);
}
