/*
 * Plays one feature's tutorial by tapping where the guide's finger points, and checks the layout
 * of its steps on the way. MakeTutorialDue comes first: it gets the guide to announce the feature,
 * and FollowTutorial then polls the guide until it no longer runs that tutorial. Both work on the
 * current GuideManager, whose step index tells how far the tutorial has come. A layout fault or a
 * stall throws a plain runtime_error, while a tutorial that ends too early throws
 * TutorialBrokeOff.
 */
#include "driver/Tutorials.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <tuple>
#include <utility>

#include "data/DataManager.h"
#include "data/Editing.h"
#include "driver/Application.h"
#include "driver/Autopilot.h"
#include "driver/LayoutFaults.h"
#include "driver/Sight.h"
#include "engine/base/Time.h"
#include "engine/ui/Screen.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "progress/guide/GuideManager.h"
#include "progress/guide/GuideMessageUI.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"
#include "ui/common/NetLoadingUI.h"
#include "ui/widgets/HollowOutMask.h"

namespace {

constexpr double kGuidePass = 0.6, kLookSeconds = 0.5, kLongestTutorial = 120;
constexpr double kEnding = 0.5;      // that the guide takes after its last step
constexpr double kLongestWait = 15;  // a lesson also waits for a reply that is lost

Node* FindOnGuideCanvas(std::string_view name) {
  auto& binder = UIManager::Instance().UIBinder;
  return binder ? binder->GuideCanvas->Find(name, true) : nullptr;
}

bool IsStepShown() { return FindOnGuideCanvas("MessageGuide") || FindFinger(); }

// A step without a message counts as typed out, so a step with only a finger isn't held up.
bool IsMessageTypedOut() {
  Node* box = FindOnGuideCanvas("GuideMessage");
  return !box || box->Get<GuideMessageUI>()->IsTextEffectFinish();
}

// The frame around a control would cut a picture that stands half out of it. Lights may shine
// farther.
void CheckFrame(const Node& control) {
  // The largest of the four differences is how far the picture stands out on its worst side. With
  // a control from x 100 to 200 and a picture from 90 to 190, below.x is 10 and above.x is -10, so
  // 10 is held against kFrame. A picture wholly outside isn't cut, so it passes too.
  Rect area = ScreenRect(control);
  control.EachInChildren<Image>([&](Image* image) {
    Rect picture = ScreenRect(*image->node);
    Vec2 below = area.Min() - picture.Min(), above = picture.Max() - area.Max();
    bool fits = std::max({below.x, below.y, above.x, above.y}) <= HollowOutMask::kFrame ||
                !picture.Overlaps(area);
    std::string sprite = Print(image->Sprite());
    if (!fits && image->Active() && sprite != "glow" && sprite != "spark")
      throw std::runtime_error("the frame cuts " + PathOf(*image->node));
  });
}

// The picture is saved last, so a step that fails a check leaves none.
void InspectStep(Autopilot& pilot, const std::string& picture) {
  pilot.Wait(kLookSeconds);
  pilot.WaitUntil(IsMessageTypedOut);
  auto faults = FindLayoutFaults(*GuideManager::Current()->node);
  if (!faults.empty()) throw std::runtime_error(faults[0]);
  auto finger = FindFinger();
  if (Node* control = finger ? ControlAt(*finger) : nullptr) CheckFrame(*control);
  if (!picture.empty()) pilot.SavePicture(picture);
}

}  // namespace

std::optional<Vec2> FindFinger() {
  Node* finger = FindOnGuideCanvas("finger");
  return finger ? std::optional(ScreenRect(*finger).Center()) : std::nullopt;
}

bool TapAsGuided(Autopilot& pilot) {
  if (!GuideManager::IsGuiding() || !IsStepShown()) return false;
  // A step that shows a message but no finger is tapped in the middle of the screen.
  pilot.Touch(FindFinger().value_or(Screen::Size() / 2));
  return true;
}

void MakeTutorialDue(Autopilot& pilot, Feature feature) {
  auto row = Lookup<UnlockConfig>(feature);
  if (!row || !GuideManager::Current()) throw std::runtime_error("there is no such feature here");
  // The old value is kept because the caller may have had tutorials skipped already. It is put
  // back below, whether or not the feature unlocks.
  bool skipped = std::exchange(GuideManager::SkipsTutorials, true);
  pilot.Wait(kGuidePass);

  for (auto* side : {&EditPlayer(), &pilot.PlayerOnServer().data})
    side->UnLockIds.erase(KeyOf(feature));
  // The row is changed in place, so its conditions are saved here and restored before the throw at
  // the end.
  auto conditions = std::tuple(row->UnlockLevel, row->UnlockTask, row->UnlockDays);
  std::tie(row->UnlockLevel, row->UnlockTask, row->UnlockDays) = std::tuple(1, 0, 0);
  GuideManager::SkipsTutorials = false;
  GuideManager::Request(feature);
  bool hasBegun = pilot.WaitUntil([=] { return DataManager::Instance().IsUnlock(feature); }, 5);
  GuideManager::SkipsTutorials = skipped;
  std::tie(row->UnlockLevel, row->UnlockTask, row->UnlockDays) = conditions;
  if (!hasBegun) throw std::runtime_error("it doesn't unlock while a screen is open");
}

void FollowTutorial(Autopilot& pilot, Feature feature, const std::string& pictures) {
  Ref<GuideManager> guide = GuideManager::Current();
  // Both count steps from 0, with -1 for none: the last step inspected, and the last one known to
  // be passed. Messages and picture names add 1.
  int32_t shown = -1, passed = -1;
  double end = Time::Real() + kLongestTutorial, lastOffer = Time::Real(), lastPass = 0;
  auto isRunning = [=] {
    return GuideManager::IsGuiding() && GuideManager::GuidingId() == feature;
  };
  while (isRunning()) {
    if (Time::Real() > end)
      throw std::runtime_error(fmt::format("step {} never ends", guide->GuideIndex() + 1));
    // True once for each new step: at the first, shown goes from -1 to 0 and the step is
    // inspected, and on the next round 0 equals 0.
    if (IsStepShown() && std::exchange(shown, guide->GuideIndex()) != guide->GuideIndex())
      InspectStep(pilot, pictures.empty() ? "" : fmt::format("{}-{}.png", pictures, shown + 1));
    if (IsStepShown() || NetLoadingUI::IsWaiting()) lastOffer = Time::Real();
    if (Time::Real() - lastOffer > kLongestWait) throw std::runtime_error("it asks for nothing");
    // The finger of a quest may already point elsewhere.
    if (shown == guide->GuideIndex() && TapAsGuided(pilot) && !(isRunning() && IsStepShown())) {
      // The tap counts as passing the step only if the tutorial has ended or no step is shown
      // right after it.
      passed = shown;
      lastPass = Time::Real();
    }
    pilot.Wait(0.25);
  }
  // A hurried finger may have passed the last step with the taps that were meant for the one
  // before.
  if (pilot.IsHurried() && Time::Real() < lastPass + kEnding)
    passed = std::max(passed, guide->GuideIndex());
  // Who has been promoted already needs no lesson about it.
  if (guide->GuideIndex() < 0) return;
  // The local server gives the player all that a lesson asks for. Another one may not.
  int32_t passedOver = guide->PassedOver();
  if (pilot.application.Server() && passedOver >= 0)
    throw TutorialBrokeOff(fmt::format("step {} can't be done", passedOver + 1));
  // Without a local server, a step that was passed over counts as passed.
  passed = std::max(passed, passedOver);
  // With three entries in GuideType, passed must have reached 2. If it stopped at 1, then 2
  // differs from 3 and the tutorial broke off.
  if (size_t(passed + 1) != Lookup<UnlockConfig>(feature)->GuideType.size())
    throw TutorialBrokeOff(fmt::format("it broke off at step {}", guide->GuideIndex() + 1));
}
