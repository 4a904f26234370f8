#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Toggle.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "net/RequestManager.h"
#include "net/TcpNetworkClient.h"
#include "progress/guide/GuideManager.h"
#include "progress/guide/GuideScript.h"
#include "ui/lists/ScrollIntoView.h"

// The second half of the guide: the steps of a tutorial.

namespace {

constexpr float kStepDelay = 0.3f, kDelayForPotion = 1.3f, kDelayAfterClick = 0.2f;
constexpr float kSearchInterval = 0.1f, kSearchSeconds = 3;
constexpr float kDropSeconds = 60, kDelayForDrop = 1.2f;
constexpr float kUnpressableSeconds = 5, kRankSeconds = 5;
constexpr std::string_view kDrop = "DropItem3(Clone)";

bool IsRankTask(std::string_view name) {
  return name == "TaskItemTupoOne" || name == "TaskItemTupoTwo" || name == "TaskItemTupoThree";
}

bool MayLeadToRanks(Feature feature) {
  return feature == Feature::FirstSteps || feature == Feature::Ranks ||
         feature == Feature::Promotion;
}

// The compare dialog opens only after a monster has dropped a piece.
bool NeedsDrop(std::string_view name) {
  return name == "EquipCommitBtn" || name == "NewEquipmentPower";
}

// Whether the player can see the button, and a touch in its middle would press it.
bool CanBePressed(const Ref<Pressable>& button) {
  if (!button || !button->Active() || !button->Interactable()) return false;
  for (Node* each = button->node; each; each = each->Parent())
    if (auto* group = each->Get<CanvasGroup>(); group && group->Alpha() <= 0) return false;
  Node* node = button->node;
  Graphic* hit = Display::Touched(Display::View() * node->ToWorld(node->LocalRect().Center()));
  return hit && hit->node->GetInParents<Pressable>() == button.Get();
}

}  // namespace

bool GuideManager::IsServerAwaited() {
  return RequestManager::Instance().IsResuming() || TcpNetworkClient::IsReplyDue();
}

Routine GuideManager::ShowGuide(const std::vector<GuideStep>& steps, size_t index) {
  const GuideStep& step = steps[index];
  outcome = Outcome::Passed;
  taps = 0;
  if (step.type == GuideStep::Message) {
    bool followsPotion =
        GuidingId() == Feature::Ranks && index + 1 == guiding_unlockConfig->GuideType.size();
    if (followsPotion) co_await AwaitNewRank();
    if (outcome == Outcome::Passed)
      co_await ShowMessage(step, index, followsPotion ? kDelayForPotion : kStepDelay);
  } else if (step.type == GuideStep::Aperture) {
    co_await ShowAperture(step, index);
  } else if (step.type == GuideStep::Click) {
    co_await FindClickTarget(step.target);
    if (outcome == Outcome::Passed) co_await ShowClickGuideMask(step);
    if (outcome != Outcome::Abandoned) co_await TagetClick(steps, index);
  } else {
    Log::Warning("Step {} of tutorial {} has the unknown type {}", index, int32_t(GuidingId()),
                 step.type);
  }
}

// Messages and apertures

// The pill's request may fail, and then there is no new rank to speak of.
Routine GuideManager::AwaitNewRank() {
  double answeredAt = Time::Game();
  while (CurrentRankId() == rankAtStart && Time::Game() - answeredAt < kRankSeconds) {
    co_await NextFrame();
    if (IsServerAwaited()) answeredAt = Time::Game();
  }
  if (CurrentRankId() == rankAtStart) outcome = Outcome::Abandoned;
}

Routine GuideManager::ShowMessage(const GuideStep& step, size_t index, float delay) {
  co_await Seconds(delay);
  messageGuideController->node->SetActive(true);
  messageGuideController->ShowMessageGuide(step.hint.BubbleMessage);
  co_await AwaitTapAnywhere(index);
}

Routine GuideManager::ShowAperture(const GuideStep& step, size_t index) {
  co_await Seconds(kStepDelay);
  co_await FindTargetInLoop(step.target, step.target.empty() ? 0 : kSearchSeconds);
  if (!found) {
    outcome = Outcome::Abandoned;
    co_return;
  }
  messageGuideController->node->SetActive(true);
  messageGuideController->ShowApertureGuideWithoutDelay(node, found.Get(), step.hint);
  co_await AwaitTapAnywhere(index);
}

Routine GuideManager::AwaitTapAnywhere(size_t index) {
  messageGuideController->m_GuideIndex = int32_t(index);
  messageGuideController->ClickAction = [this](int32_t) { ++taps; };
  while (taps == 0) co_await NextFrame();
  messageGuideController->HideMask();
}

// Clicks

// A rank task or the pill that doesn't appear is skipped; any other target ends the tutorial.
Routine GuideManager::FindClickTarget(const std::string& name) {
  bool isOptional = IsRankTask(name) || name == "UseMedicineBtn";
  float timeout = name.empty() ? 0 : kSearchSeconds;
  bool wasThere = Scene::Find(name);
  if (isOptional && !wasThere)
    timeout = std::exchange(rankSteps.isTaskOrPillSearched, true) ? 0.1f : 0.5f;
  co_await FindTargetInLoop(name, timeout);
  if (!found) {
    outcome = isOptional ? Outcome::Skipped : Outcome::Abandoned;
    co_return;
  }
  float delay = kStepDelay;
  // The cards of the other tasks move up after a claim.
  if (IsRankTask(name) || (isOptional && !wasThere)) {
    bool isFirst = !std::exchange(rankSteps.isTaskHighlighted, true) || name == "TaskItemTupoOne";
    delay = isFirst ? 0.1f : 1;
  }
  co_await Seconds(delay);
  if (!found) outcome = Outcome::Abandoned;
}

// Ends when the player has pressed the button, or hasn't been able to for five seconds. A check box
// or a tab counts as a button while it is off.
Routine GuideManager::ShowClickGuideMask(const GuideStep& step) {
  Button* button = found->Get<Button>();
  Toggle* box = found->Get<Toggle>();
  bool isPressable = button || (box && !box->IsOn());
  if (!isPressable || (found->Name() == "TuPoBtn" && !MayLeadToRanks(GuidingId())) ||
      (IsRankTask(found->Name()) && !GuideHooks::CanClaimRankTask(found.Get()))) {
    outcome = Outcome::Skipped;
    co_return;
  }
  Cur_target = found->Get<Pressable>();
  auto countTap = [this](auto...) { ++taps; };
  Cur_onClickListener = button ? button->OnClick(countTap) : box->OnChange(countTap);
  guideController->GuideWithMessage(true, node, found.Get(), GuideType::Circle, TranslateType::Slow,
                                    0, step.hint);
  pressableTime = Time::Game();
  while (taps == 0 && outcome == Outcome::Passed) co_await WatchTarget();
}

// Waits for one interval or a tap, and abandons a tutorial whose button stays out of reach.
Routine GuideManager::WatchTarget() {
  int before = taps;
  auto isOver = [this, before, end = Time::Game() + kSearchInterval] {
    return taps != before || Time::Game() >= end;
  };
  co_await Until(isOver);
  if (taps != before || IsServerAwaited() || CanBePressed(Cur_target)) pressableTime = Time::Game();
  if (Time::Game() - pressableTime >= kUnpressableSeconds) outcome = Outcome::Abandoned;
}

Routine GuideManager::TagetClick(const std::vector<GuideStep>& steps, size_t index) {
  bool isLast = index + 1 == steps.size();
  phase = isLast ? Phase::Ending : Phase::Introducing;
  if (isLast || !NeedsDrop(steps[index + 1].target)) {
    co_await NextGuide(kDelayAfterClick);
    co_return;
  }
  // The button stays highlighted, because a monster takes several strikes. Each renews the wait.
  double tapTime = pressableTime = Time::Game();
  while (!Scene::Find(kDrop) && Time::Game() - tapTime < kDropSeconds) {
    int before = taps;
    co_await WatchTarget();
    if (outcome == Outcome::Abandoned) co_return;
    if (taps != before) tapTime = Time::Game();
  }
  co_await NextGuide(Scene::Find(kDrop) ? kDelayForDrop : kStepDelay);
}

// What the next step is about may only come with the reply to this one.
Routine GuideManager::NextGuide(float seconds) {
  ParkCircle();
  co_await Until([] { return !IsServerAwaited(); });
  co_await Seconds(seconds);
  ClearOneTargetButtonsListener();
}

// The timeout counts lookups, not the clock.
Routine GuideManager::FindTargetInLoop(std::string name, float timeout) {
  found = Scene::Find(name);
  for (long left = std::lround(timeout / kSearchInterval); !found && left > 0;) {
    co_await Seconds(kSearchInterval);
    found = Scene::Find(name);
    if (!IsServerAwaited()) --left;
  }
  if (found && IsScrolledAway(*found)) ScrollIntoView(*found);
}

void GuideManager::ClearOneTargetButtonsListener() {
  if (auto* button = dynamic_cast<Button*>(Cur_target.Get()))
    button->RemoveClick(Cur_onClickListener);
  if (auto* box = dynamic_cast<Toggle*>(Cur_target.Get())) box->RemoveChange(Cur_onClickListener);
  Cur_target = nullptr;
}
