#include "progress/guide/GuideManager.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Delays.h"
#include "net/commands/Field.h"
#include "progress/RedPointConst.h"
#include "progress/UnlockManager.h"
#include "progress/guide/GuideScript.h"
#include "progress/quests/IdleHint.h"
#include "progress/quests/TaskManager.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "ui/AudioManager.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(GuideManager)

namespace {

constexpr int32_t kFirstRank = 20001, kLastRankBeforePromotion = 20003, kKillsBetweenTutorials = 5;
constexpr double kLongestPause = 30;

constexpr std::string_view kFirstPackScreen = "BusinessFirstRechargeUIContext";
constexpr std::string_view kPopUpsClosedByGuide[] = {"ChestOpenUIContext",
                                                     "RewardUIContext",
                                                     "ShanGuRewardUIContext",
                                                     kFirstPackScreen,
                                                     "BusinessPageViewUIContext",
                                                     "BackpackPropsGuideUIContext",
                                                     "BackpackItemDetailPopupUIContext",
                                                     "BusinessMainUIContext"};

Ref<GuideManager> currentGuide;

// The first tutorial is about the pieces that the hero finds.
bool IsGuideInFrontOf(Turn turn) {
  if (TaskManager::Instance().IsShowingTheWay()) return true;
  bool isAboutIt = turn == Turn::Piece && GuideManager::GuidingId() == Feature::FirstSteps;
  return GuideManager::IsGuiding() && !isAboutIt;
}

const OnHook isGuideInFront(UIHooks::IsGuideInFront, IsGuideInFrontOf);

// A report that was lost is sent once more.
void UpdateUnlockId(int32_t id, UnlockStatueEnum status) {
  Commands::SaveUnlockId(id, int32_t(status), {}, [id, status](int32_t code, const std::string&) {
    if (!TcpNetworkClient::IsRefusal(code)) Commands::SaveUnlockId(id, int32_t(status));
  });
}

// Returns whether it was due.
bool Unlock(const UnlockConfig& row) {
  if (!UnlockManager::Instance().UnlockProcessInLoop(Feature(row.Id))) return false;
  UpdateUnlockId(row.Id, UnlockStatueEnum::UnLock);
  Events.Raise(EventOf(GameEventDef::EVENT_SYSTEM_UNLOCK, row.Id));
  if (row.IconOrder >= 0)
    RedPointSystem::Instance().SetRedPointNum(RedPointConst::ActivityPreview, 1);
  return true;
}

// The features that are open, but neither announced nor taught yet.
std::vector<Feature> unannounced;
const Lasting lastingFeatures{unannounced};

// Whoever finds the way to the feature by himself needs no lesson.
void AnnounceLater(const UnlockConfig& row) {
  auto feature = Feature(row.Id);
  unannounced.push_back(feature);
  Node* entry = Scene::Find(row.UnLockUIName);
  auto* button = entry ? entry->Get<Button>() : nullptr;
  if (!button) return;
  button->OnClick([feature] {
    if (!GuideManager::IsGuiding() && std::erase(unannounced, feature) > 0)
      UpdateUnlockId(int32_t(feature), UnlockStatueEnum::FINISH_GUIDE);
  });
}

// Screens that are still loading count, and so do notices above the guide.
bool IsMainScreenClear() {
  auto& screens = UIManager::Instance();
  return !Undisturbed::IsAny() && !screens.hasUIOpen() &&
         std::ranges::none_of(screens.Contexts(), [](auto& each) { return bool(each); });
}

}  // namespace

GuideManager* GuideManager::Current() { return currentGuide.Get(); }

Feature GuideManager::GuidingId() {
  bool isKnown = currentGuide && currentGuide->guiding_unlockConfig;
  return isKnown ? Feature(currentGuide->guiding_unlockConfig->Id) : Feature::None;
}

bool GuideManager::IsGuiding() { return currentGuide && currentGuide->phase != Phase::Idle; }

void GuideManager::Request(Feature feature) {
  if (currentGuide) currentGuide->requested = feature;
}

Wait GuideManager::UntilIdle() {
  return Until([] { return !IsGuiding(); });
}

int32_t GuideManager::CurrentRankId() {
  auto& player = DataManager::Instance().ServerData;
  return player && player->UpgradeTask ? player->UpgradeTask->LevelTaskId : 0;
}

// A notice, such as that the session has ended, lies above the guide and must be answered first.
bool GuideManager::IsNoticeOpen() {
  return std::ranges::any_of(UIManager::Instance().Contexts(), [](auto& each) {
    return each && each->Row().Layer == UILayer::PopupBox;
  });
}

void GuideManager::OnCreate() { currentGuide = this; }

void GuideManager::OnStart() {
  UnlockManager::Instance().Init();
  guideController->HideMask();
  FinishInterruptedGuides();
  Utils::RepeatInvoke(this, [this] { RunPass(); }, CheckUnlockAndGuideInLoopTime);
}

// A tutorial that the player left in the middle isn't played again.
void GuideManager::FinishInterruptedGuides() {
  auto& player = DataManager::Instance().ServerData;
  unannounced.clear();
  if (!player) return;
  for (auto& [key, status] : player->UnLockIds) {
    int32_t id = 0;
    if (!Utf8::ParseNumber(key, id)) continue;
    auto row = Lookup<UnlockConfig>(id);
    if (row && status == int32_t(UnlockStatueEnum::UnLock)) {
      AnnounceLater(*row);
    } else if (status < int32_t(UnlockStatueEnum::FINISH_GUIDE)) {
      UpdateUnlockId(id, UnlockStatueEnum::FINISH_GUIDE);
    }
  }
}

void GuideManager::RunPass() {
  if (phase == Phase::Introducing) {
    CloseView();
    TaskManager::Instance().ClearCurTargetAndListener();
  }
  node->GetOrAdd<IdleHint>()->CheckIsShouldTaskGuideEgg(phase != Phase::Idle,
                                                        CheckUnlockAndGuideInLoopTime);
  if (phase != Phase::Idle || !IsMainScreenClear()) return;
  // What the player reaches while he is on his own opens at once.
  if (!SkipsTutorials && IsPausing())
    for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>())
      if (Unlock(*row)) AnnounceLater(*row);
  if (SkipsTutorials) {
    while (UnlockNextFeature()) continue;
  } else if (IsPausing() || !UnlockNextFeature()) {
    guideController->HideMaskExceptFinger();
    messageGuideController->HideMask();
  }
}

// Returns the open pop-ups that would be in the way of the steps.
std::vector<Ref<UIContext>> GuideManager::FindPopUps() {
  std::vector<Ref<UIContext>> found;
  Feature feature = GuidingId();
  if (feature <= Feature::FirstSteps) return found;
  for (auto name : kPopUpsClosedByGuide) {
    UIContext* screen = UIManager::Instance().Find(name);
    bool isExplained = feature == Feature::FirstPack && name == kFirstPackScreen;
    if (screen && screen->GetView() && !isExplained) found.push_back(screen);
  }
  return found;
}

void GuideManager::CloseView() {
  for (auto& each : FindPopUps()) UIManager::Instance().Close(each.Get());
  if (GuidingId() > Feature::FirstSteps && GuidingId() != Feature::AutoForging)
    GuideHooks::SwitchAutoForging(false);
}

bool GuideManager::IsPausing() const {
  bool hasFought = !QuestHooks::IsAutoForging() && Player().MonsterIndex >= pauseEndKill;
  return requested == Feature::None && !hasFought && Time::Game() < pauseEndTime;
}

// Returns whether a feature was due.
bool GuideManager::UnlockNextFeature() {
  std::vector<Feature> candidates;
  if (requested != Feature::None) candidates.push_back(std::exchange(requested, Feature::None));
  candidates.insert(candidates.end(), unannounced.begin(), unannounced.end());
  for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>())
    candidates.push_back(Feature(row->Id));
  for (Feature feature : candidates) {
    auto row = Lookup<UnlockConfig>(feature);
    bool isOpen = std::ranges::count(unannounced, feature) > 0;
    // Nobody is led to a button that would refuse him.
    if (isOpen ? !GuideHooks::RefusalAt(row->UnLockUIName).empty() : !Unlock(*row)) continue;
    std::erase(unannounced, feature);
    Start(Introduce(row));
    return true;
  }
  return false;
}

// The presentation is a routine of its own, so that the blocker is lifted even after an error.
Routine GuideManager::Introduce(Ptr<UnlockConfig> row) {
  guiding_unlockConfig = SkipsTutorials ? nullptr : row;
  phase = Phase::Introducing;
  guideIndex = passedOver = -1;
  bool wasForging = QuestHooks::IsAutoForging();
  RoutineHandle presentation = Start(Present(row));
  auto isOver = [presentation] { return !presentation.Running(); };
  co_await Until(isOver);
  FinishGuide(*row, wasForging);
}

Routine GuideManager::Present(Ptr<UnlockConfig> row) {
  bool isShown = !SkipsTutorials;
  if (isShown) co_await ClearStage();
  if (isShown && row->IsShowUnlockAnimation == 1) {
    auto isDismissed = std::make_shared<bool>(false);
    unlockController->node->SetActive(true);
    unlockController->StartUnlockAnimation(row, [isDismissed] { *isDismissed = true; });
    AudioManager::Instance().PlaySound(Sound::Reward);
    while (!*isDismissed) co_await NextFrame();
    unlockController->node->SetActive(false);
  }
  if (isShown && row->IsShowGuide == 1) co_await StartGuide(row);
}

// Raises the blocker, dark until the first step shows, and closes all screens, also those that an
// earlier tap opens late.
Routine GuideManager::ClearStage() {
  ParkCircle();
  guideController->Darken();
  co_await Until([] { return !IsServerAwaited(); });
  co_await Until([] { return !IsNoticeOpen(); });
  UIManager::Instance().RemoveAll();
  TaskManager::Instance().ClearCurTargetAndListener();
}

Routine GuideManager::StartGuide(Ptr<UnlockConfig> row) {
  UpdateUnlockId(row->Id, UnlockStatueEnum::START_GUIDE);
  co_await ClearStage();
  rankAtStart = CurrentRankId();
  if (rankAtStart > kFirstRank && row->Id == Feature::Ranks) co_return;
  if (rankAtStart > kLastRankBeforePromotion && row->Id == Feature::Promotion) co_return;
  if (row->Id == Feature::FirstDragon && Player().DragonData->Deployed()) co_return;
  isLineBroken = false;
  auto listener =
      Events.Register(GameEventDef::EVENT_NET_RECONNECT, this, [this] { isLineBroken = true; });
  while (!co_await PlaySteps(*row)) {
    phase = Phase::Introducing;
    co_await ClearStage();
  }
  listener.Unregister();
}

// A step that can't be done is passed over. Returns false if that may be so because a tap got lost
// with the connection. Then the lesson begins anew.
RoutineOf<bool> GuideManager::PlaySteps(const UnlockConfig& row) {
  std::vector<GuideStep> steps = ReadGuideSteps(row);
  idleLooks = 0;
  for (size_t index = 0; index < steps.size(); ++index) {
    guideIndex = int32_t(index);
    EventManager::PushEventShowTut(std::to_string(row.Id));
    Events.Raise(EventOf(GameEventDef::EVENT_SYSTEM_GUIDE, row.Id), guideIndex);
    if (co_await ShowGuide(steps, index) == Outcome::Done) continue;
    if (std::exchange(isLineBroken, false)) co_return false;
    passedOver = guideIndex;
  }
  co_return true;
}

void GuideManager::FinishGuide(const UnlockConfig& row, bool resumesForging) {
  guideController->HideMask();
  messageGuideController->HideMask();
  unlockController->node->SetActive(false);
  phase = Phase::Idle;
  // The first steps are about the battlefield itself.
  if (row.IsShowGuide == 1 && GuidingId() > Feature::FirstSteps) {
    pauseEndKill = Player().MonsterIndex + kKillsBetweenTutorials;
    pauseEndTime = Time::Game() + kLongestPause;
    RequestSequel(row);
  }

  EventManager::PushEventCompleteTut(std::to_string(row.Id));
  if (resumesForging) GuideHooks::SwitchAutoForging(true);
  Events.Raise(EventOf(GameEventDef::EVENT_SYSTEM_GUIDE_FINISH, row.Id));
  UpdateUnlockId(row.Id, UnlockStatueEnum::FINISH_GUIDE);
}

// A feature that isn't announced continues the lesson about the one at the same button.
void GuideManager::RequestSequel(const UnlockConfig& row) {
  for (auto& next : ConfigManager::Instance().GetList<UnlockConfig>()) {
    auto feature = Feature(next->Id);
    bool isWaiting =
        UnlockManager::Instance().IsDue(feature) || std::ranges::count(unannounced, feature) > 0;
    if (isWaiting && next->IsShowUnlockAnimation != 1 && next->UnLockUIName == row.UnLockUIName)
      Request(feature);
  }
}

// Raises the blocker with nothing highlighted.
void GuideManager::ParkCircle() {
  guideController->GuideWithMessage(false, node, DefaultPlaceholder.Get(), GuideType::Circle,
                                    TranslateType::Slow, 0, {});
}
