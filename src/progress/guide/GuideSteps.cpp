#include <cmath>
#include <memory>
#include <utility>

#include "data/DataManager.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/Answer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/StrayTaps.h"
#include "engine/ui/Toggle.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Props.h"
#include "net/RequestManager.h"
#include "net/TcpNetworkClient.h"
#include "progress/guide/GuideManager.h"
#include "progress/guide/GuideScript.h"
#include "records/Player.h"
#include "ui/lists/ScrollIntoView.h"
#include "ui/widgets/PriceLabel.h"

// The second half of the guide: the steps of a tutorial.

namespace {

constexpr float kStepDelay = 0.3f, kDelayForPotion = 1.3f, kDelayAfterClick = 0.2f;
constexpr float kSearchInterval = 0.1f, kSearchSeconds = 3;
constexpr float kDelayForDrop = 1.2f;
constexpr float kUnpressableSeconds = 5, kRankSeconds = 5;
constexpr std::string_view kDrop = "DropItem3(Clone)";

bool IsRankTask(std::string_view name) {
  return name == "TaskItemTupoOne" || name == "TaskItemTupoTwo" || name == "TaskItemTupoThree";
}

// It may have been claimed or taken already.
bool IsOptional(std::string_view name) { return IsRankTask(name) || name == "UseMedicineBtn"; }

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

bool IsTapOn(const Node& node) {
  return node.LocalRect().Contains(node.ToLocal(Display::View().Inverse() * Pointer::Position()));
}

}  // namespace

// The button that a step asks for, or none. A check box or a tab counts as a button while it is
// off.
class GuideManager::AskedButton {
 public:
  explicit AskedButton(Node* target) {
    if (!target) return;
    auto count = [taps = taps](auto...) { ++*taps; };
    if ((button = target->Get<Button>())) {
      listener = button->OnClick(count);
    } else if ((box = target->Get<Toggle>())) {
      listener = box->OnChange(count);
    }
  }
  ~AskedButton() {
    if (button) button->RemoveClick(listener);
    if (box) box->RemoveChange(listener);
  }
  AskedButton(const AskedButton&) = delete;

  int Taps() const { return *taps; }
  void Press() {
    if (button) button->Click();
  }

  // Waits for one interval or a tap. Returns false once the button has been out of reach for five
  // seconds.
  RoutineOf<bool> Watch() {
    int before = Taps();
    auto isOver = [this, before, end = Time::Game() + kSearchInterval] {
      return Taps() != before || Time::Game() >= end;
    };
    co_await Until(isOver);
    bool isInReach = button ? CanBePressed(button) : CanBePressed(box);
    if (Taps() != before || IsServerAwaited() || isInReach) pressableTime = Time::Game();
    co_return Time::Game() - pressableTime < kUnpressableSeconds;
  }

 private:
  Ref<Button> button;
  Ref<Toggle> box;
  int listener = 0;
  // Shared, because the tap itself may end the tutorial.
  std::shared_ptr<int> taps = std::make_shared<int>();
  double pressableTime = Time::Game();  // when the button could last be pressed
};

bool GuideManager::IsServerAwaited() {
  return RequestManager::Instance().IsResuming() || TcpNetworkClient::IsReplyDue();
}

RoutineOf<GuideManager::Outcome> GuideManager::ShowGuide(const std::vector<GuideStep>& steps,
                                                         size_t index) {
  const GuideStep& step = steps[index];
  if (step.type == GuideStep::Click) co_return co_await ShowClickGuideMask(steps, index);
  if (step.type == GuideStep::Aperture) co_return co_await ShowAperture(steps, index);
  if (step.type == GuideStep::Message) {
    bool followsPotion =
        GuidingId() == Feature::Ranks && index + 1 == guiding_unlockConfig->GuideType.size();
    if (followsPotion && !co_await AwaitNewRank()) co_return Outcome::Abandoned;
    co_await ShowMessage(step, index, followsPotion ? kDelayForPotion : kStepDelay);
  } else {
    Log::Warning("Step {} of tutorial {} has the unknown type {}", index, int32_t(GuidingId()),
                 step.type);
  }
  co_return Outcome::Passed;
}

// Messages and apertures

// The pill's request may fail, and then there is no new rank to speak of.
RoutineOf<bool> GuideManager::AwaitNewRank() {
  double answeredAt = Time::Game();
  while (CurrentRankId() == rankAtStart && Time::Game() - answeredAt < kRankSeconds) {
    co_await NextFrame();
    if (IsServerAwaited()) answeredAt = Time::Game();
  }
  co_return CurrentRankId() != rankAtStart;
}

Routine GuideManager::ShowMessage(const GuideStep& step, size_t index, float delay) {
  co_await Seconds(delay);
  ParkCircle();
  messageGuideController->node->SetActive(true);
  messageGuideController->ShowMessageGuide(step.hint.BubbleMessage);
  co_await AwaitTapAnywhere(index);
}

RoutineOf<GuideManager::Outcome> GuideManager::ShowAperture(const std::vector<GuideStep>& steps,
                                                            size_t index) {
  const GuideStep& step = steps[index];
  co_await Seconds(kStepDelay);
  Ref<Node> target = co_await FindTargetInLoop(step.target, kSearchSeconds);
  if (!target) co_return Outcome::Abandoned;
  ParkCircle();
  messageGuideController->node->SetActive(true);
  messageGuideController->ShowApertureGuideWithoutDelay(node, target.Get(), step.hint);
  co_await AwaitTapAnywhere(index);
  // A tap on a lit button is meant for it.
  if (!target || !IsTapOn(*target) || !StrayTaps::WasAimed()) co_return Outcome::Passed;
  if (index + 1 == steps.size()) {
    PassOnTap();
  } else if (steps[index + 1].type == GuideStep::Click) {
    Node* next = Scene::Find(steps[index + 1].target);
    isTappedAhead = next && IsTapOn(*next);
  }
  co_return Outcome::Passed;
}

// After the last step nothing else will ask for what it has hit. It presses nothing with a price.
void GuideManager::PassOnTap() {
  phase = Phase::Ending;
  guideController->HideMask();
  Node* tapped = Pointer::ControlAt(Pointer::Position());
  auto* button = tapped ? tapped->Get<Button>() : nullptr;
  auto* price = tapped ? tapped->GetInChildren<PriceLabel>() : nullptr;
  if (button && !(price && price->Active())) button->Click();
}

Routine GuideManager::AwaitTapAnywhere(size_t index) {
  Answer<bool> tap;
  messageGuideController->m_GuideIndex = int32_t(index);
  messageGuideController->ClickAction = [tap](int32_t) { tap(true); };
  co_await tap.Come();
  messageGuideController->HideMask();
}

// Clicks

bool GuideManager::CanStrike() {
  return IsServerAwaited() || Player().GetPropsCount(Props::Stamina) > 0;
}

// Ends when the player has pressed the button. A target that he needn't press is skipped, and so is
// a rank task or the pill that doesn't appear; any other that is missing ends the tutorial.
RoutineOf<GuideManager::Outcome> GuideManager::ShowClickGuideMask(
    const std::vector<GuideStep>& steps, size_t index) {
  const GuideStep& step = steps[index];
  bool isTapped = std::exchange(isTappedAhead, false);
  Ref<Node> target = co_await FindClickTarget(step.target);
  if (target.Expired() || (!target && !IsOptional(step.target))) co_return Outcome::Abandoned;
  bool isDue = target && IsTapDue(*target);
  AskedButton button(isDue ? target.Get() : nullptr);
  if (isTapped) button.Press();
  if (isDue && button.Taps() == 0) {
    guideController->GuideWithMessage(true, node, target.Get(), GuideType::Circle,
                                      TranslateType::Slow, 0, step.hint);
    while (button.Taps() == 0)
      if (!co_await button.Watch()) co_return Outcome::Abandoned;
  }
  co_return co_await TagetClick(steps, index, button);
}

// The result has expired if the target was found but has gone since.
RoutineOf<Ref<Node>> GuideManager::FindClickTarget(const std::string& name) {
  bool wasThere = Scene::Find(name);
  float timeout = kSearchSeconds;
  if (IsOptional(name) && !wasThere)
    timeout = std::exchange(rankSteps.isTaskOrPillSearched, true) ? 0.1f : 0.5f;
  Ref<Node> target = co_await FindTargetInLoop(name, timeout);
  if (!target) co_return target;
  float delay = kStepDelay;
  // The cards of the other tasks move up after a claim.
  if (IsRankTask(name) || (IsOptional(name) && !wasThere)) {
    bool isFirst = !std::exchange(rankSteps.isTaskHighlighted, true) || name == "TaskItemTupoOne";
    delay = isFirst ? 0.1f : 1;
  }
  co_await Seconds(delay);
  co_return target;
}

bool GuideManager::IsTapDue(Node& target) {
  auto* box = target.Get<Toggle>();
  bool isPressable = target.Get<Button>() || (box && !box->IsOn());
  bool leadsElsewhere = target.Name() == "TuPoBtn" && !MayLeadToRanks(GuidingId());
  bool isUnclaimable = IsRankTask(target.Name()) && !GuideHooks::CanClaimRankTask(&target);
  return isPressable && !leadsElsewhere && !isUnclaimable;
}

RoutineOf<GuideManager::Outcome> GuideManager::TagetClick(const std::vector<GuideStep>& steps,
                                                          size_t index, AskedButton& button) {
  bool isLast = index + 1 == steps.size();
  phase = isLast ? Phase::Ending : Phase::Introducing;
  if (isLast || !NeedsDrop(steps[index + 1].target)) {
    co_await NextGuide(kDelayAfterClick);
    co_return Outcome::Passed;
  }
  // The button stays highlighted, because a monster takes several strikes. However long the player
  // is away, the lesson waits for him, unless he has nothing to strike with.
  while (!Scene::Find(kDrop) && CanStrike())
    if (!co_await button.Watch()) co_return Outcome::Abandoned;
  co_await NextGuide(Scene::Find(kDrop) ? kDelayForDrop : kStepDelay);
  co_return Outcome::Passed;
}

// What the next step is about may only come with the reply to this one.
Routine GuideManager::NextGuide(float seconds) {
  ParkCircle();
  co_await Until([] { return !IsServerAwaited(); });
  co_await Seconds(seconds);
}

// The timeout counts lookups, not the clock.
RoutineOf<Ref<Node>> GuideManager::FindTargetInLoop(std::string name, float timeout) {
  if (name.empty()) co_return Ref<Node>();
  Ref<Node> found = Scene::Find(name);
  for (long left = std::lround(timeout / kSearchInterval); !found && left > 0;) {
    co_await Seconds(kSearchInterval);
    found = Scene::Find(name);
    if (!IsServerAwaited()) --left;
  }
  if (found && IsScrolledAway(*found)) ScrollIntoView(*found);
  co_return found;
}
