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
#include "progress/redpoints/RedPointSystem.h"
#include "records/Player.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/lists/RowList.h"
#include "ui/lists/ScrollIntoView.h"
#include "ui/widgets/ButtonLook.h"
#include "ui/widgets/PriceLabel.h"

// The second half of the guide: the steps of a tutorial.

namespace {

constexpr float kStepDelay = 0.3f, kDelayForPotion = 1.3f, kDelayAfterClick = 0.2f;
constexpr float kDelayForDrop = 1.2f;
constexpr float kLookInterval = 0.1f;
// So often a lesson looks for what it is about while nothing is under way that could bring it. It
// counts its looks, since a frame may take long.
constexpr int kIdleLooks = 6;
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

bool IsSeen(const Node& node) {
  for (const Node* each = &node; each; each = each->Parent())
    if (auto* group = each->Get<CanvasGroup>(); group && group->Alpha() <= 0) return false;
  return node.Active();
}

bool IsEmptyList(const Node& node) {
  auto* list = node.GetInChildren<RowList>();
  return list && list->Count() == 0;
}

// A lesson asks nobody to press a grey button or to pay gems.
bool IsWorthATap(const Pressable& button) {
  auto* look = button.node->Get<ButtonLook>();
  return button.Interactable() && !(look && look->IsGrey()) && !Price::TakesGems(*button.node);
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
  const Node* Place() const { return button ? button->node : box ? box->node : nullptr; }

 private:
  Ref<Button> button;
  Ref<Toggle> box;
  int listener = 0;
  // Shared, because the tap itself may end the tutorial.
  std::shared_ptr<int> taps = std::make_shared<int>();
};

bool GuideManager::IsServerAwaited() {
  return RequestManager::Instance().IsResuming() || TcpNetworkClient::IsReplyDue();
}

// Whether something may still bring what a step is about.
bool GuideManager::IsAnythingUnderWay() {
  return IsServerAwaited() || UIManager::Instance().IsScreenDue() || Undisturbed::IsAny() ||
         IsNoticeOpen() || !FindPopUps().empty();
}

// Waits until the player can do what the step asks for. Returns none if he can't, and nothing is
// under way that could change that.
RoutineOf<Ref<Node>> GuideManager::FindTarget(const GuideStep& step) {
  while (true) {
    Ref<Node> found = Scene::Find(step.target);
    if (found && IsScrolledAway(*found)) ScrollIntoView(*found);
    if (found && CanBeDone(step, *found)) co_return found;
    if (!co_await LookAgain()) co_return Ref<Node>();
  }
}

// Waits for a moment. Returns false if there is no use in looking for the target any more. After
// one that is missing, a lesson looks for the next ones only once, until the player does something.
RoutineOf<bool> GuideManager::LookAgain() {
  if (idleLooks >= kIdleLooks) co_return false;
  co_await Seconds(kLookInterval);
  idleLooks = IsAnythingUnderWay() ? 0 : idleLooks + 1;
  co_return true;
}

bool GuideManager::CanBeDone(const GuideStep& step, Node& target) const {
  if (!step.dot.empty() && RedPointSystem::Instance().GetNode(step.dot)->PointNum() < 1)
    return false;
  if (step.type == GuideStep::Aperture) return IsSeen(target) && !IsEmptyList(target);
  return !IsTapDue(target) || IsInReach(target);
}

// Returns whether a touch in its middle would press the button if the blocker let it through.
bool GuideManager::IsInReach(const Node& target) const {
  auto* button = target.Get<Pressable>();
  if (!button || !IsSeen(target) || !IsWorthATap(*button)) return false;
  Vec2 middle = Display::View() * target.ToWorld(target.LocalRect().Center());
  Graphic* hit = guideController->FindBelow(middle);
  return hit && hit->node->GetInParents<Pressable>() == button;
}

RoutineOf<GuideManager::Outcome> GuideManager::ShowGuide(const std::vector<GuideStep>& steps,
                                                         size_t index) {
  const GuideStep& step = steps[index];
  if (step.type == GuideStep::Click) co_return co_await ShowClickGuideMask(steps, index);
  if (step.type == GuideStep::Aperture) co_return co_await ShowAperture(steps, index);
  if (step.type == GuideStep::Message) {
    bool followsPotion =
        GuidingId() == Feature::Ranks && index + 1 == guiding_unlockConfig->GuideType.size();
    if (followsPotion && !co_await AwaitNewRank()) co_return Outcome::PassedOver;
    co_await ShowMessage(step, index, followsPotion ? kDelayForPotion : kStepDelay);
  } else {
    Log::Warning("Step {} of tutorial {} has the unknown type {}", index, int32_t(GuidingId()),
                 step.type);
  }
  co_return Outcome::Done;
}

// Messages and apertures

// The pill's request may fail, and then there is no new rank to speak of.
RoutineOf<bool> GuideManager::AwaitNewRank() {
  bool isComing = true;
  while (isComing && CurrentRankId() == rankAtStart) isComing = co_await LookAgain();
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
  double start = Time::Game();
  Ref<Node> target = co_await FindTarget(step);
  if (!target) co_return Outcome::PassedOver;
  co_await Seconds(start + kStepDelay - Time::Game());
  if (!target) co_return Outcome::PassedOver;
  ParkCircle();
  messageGuideController->node->SetActive(true);
  messageGuideController->ShowApertureGuideWithoutDelay(node, target.Get(), step.hint);
  co_await AwaitTapAnywhere(index);
  // A tap on a lit button is meant for it.
  if (!target || !IsTapOn(*target) || !StrayTaps::WasAimed()) co_return Outcome::Done;
  if (index + 1 == steps.size()) {
    PassOnTap();
  } else if (steps[index + 1].type == GuideStep::Click) {
    Node* next = Scene::Find(steps[index + 1].target);
    isTappedAhead = next && IsTapOn(*next);
  }
  co_return Outcome::Done;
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

// Ends when the player has pressed the button, or needn't.
RoutineOf<GuideManager::Outcome> GuideManager::ShowClickGuideMask(
    const std::vector<GuideStep>& steps, size_t index) {
  const GuideStep& step = steps[index];
  bool isTapped = std::exchange(isTappedAhead, false);
  Ref<Node> target = co_await FindTarget(step);
  if (target) co_await Seconds(DelayBefore(step.target));
  if (!target) co_return IsOptional(step.target) ? Outcome::Done : Outcome::PassedOver;
  bool isDue = IsTapDue(*target);
  AskedButton button(isDue ? target.Get() : nullptr);
  if (isTapped) button.Press();
  if (isDue && button.Taps() == 0) {
    guideController->GuideWithMessage(true, node, target.Get(), GuideType::Circle,
                                      TranslateType::Slow, 0, step.hint);
    while (button.Taps() == 0)
      if (!co_await Watch(button)) co_return Outcome::PassedOver;
  }
  co_return co_await TagetClick(steps, index, button);
}

// The cards of the other rank tasks move up after a claim.
float GuideManager::DelayBefore(std::string_view target) {
  if (!IsRankTask(target)) return kStepDelay;
  bool isFirst = !std::exchange(isRankTaskHighlighted, true) || target == "TaskItemTupoOne";
  return isFirst ? 0.1f : 1;
}

// Waits for a moment or a tap. Returns false once the button is out of reach for good.
RoutineOf<bool> GuideManager::Watch(const AskedButton& button) {
  int before = button.Taps();
  auto isOver = [&button, before, end = Time::Game() + kLookInterval] {
    return button.Taps() != before || Time::Game() >= end;
  };
  co_await Until(isOver);
  bool isInReach = button.Taps() != before || (button.Place() && IsInReach(*button.Place()));
  idleLooks = isInReach || IsAnythingUnderWay() ? 0 : idleLooks + 1;
  if (idleLooks < kIdleLooks) co_return true;
  ParkCircle();
  co_return false;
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
  if (button.Taps() > 0) idleLooks = 0;
  bool isLast = index + 1 == steps.size();
  phase = isLast ? Phase::Ending : Phase::Introducing;
  if (isLast || !NeedsDrop(steps[index + 1].target)) {
    co_await NextGuide(kDelayAfterClick);
    co_return Outcome::Done;
  }
  // The button stays highlighted, because a monster takes several strikes. However long the player
  // is away, the lesson waits for him, unless he has nothing to strike with.
  while (!Scene::Find(kDrop) && CanStrike())
    if (!co_await Watch(button)) co_return Outcome::PassedOver;
  co_await NextGuide(Scene::Find(kDrop) ? kDelayForDrop : kStepDelay);
  co_return Outcome::Done;
}

// What the next step is about may only come with the reply to this one.
Routine GuideManager::NextGuide(float seconds) {
  ParkCircle();
  co_await Until([] { return !IsServerAwaited(); });
  co_await Seconds(seconds);
}
