#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/EventBus.h"
#include "engine/base/Hook.h"
#include "engine/base/Shared.h"
#include "foundation/Lasting.h"
#include "progress/UnlockController.h"
#include "progress/guide/GuideController.h"
#include "progress/guide/MessageGuideController.h"

enum class Feature : int32_t;
struct GuideStep;
struct UnlockConfig;
class UIContext;

namespace GameEventDef {

EVENT(EVENT_SYSTEM_GUIDE, int32_t)  // per unlock id; carries the step
EVENT(EVENT_SYSTEM_GUIDE_FINISH)    // per unlock id

}  // namespace GameEventDef

// What the guide needs from the battlefield. Supplied by field/.
namespace GuideHooks {

inline Hook<void(bool on)> SwitchAutoForging;
// Whether the button lies on the card of a rank task whose reward can be claimed.
inline Hook<bool(Node* button)> CanClaimRankTask;
// What a button of the main screen would tell a player whom it refuses. Empty if it lets him in.
inline Hook<std::string(std::string_view button)> RefusalAt;

}  // namespace GuideHooks

// Unlocks features while the player is on the main screen, one at a time: it announces each and
// plays its tutorial, in which a blocker takes all touches except those that a step asks for.
// Between two tutorials he plays on his own. What he reaches then opens at once, and is announced
// later.
class GuideManager : public Component {
  COMPONENT(GuideManager, Component, DefaultPlaceholder, messageGuideController, unlockController,
            guideController, CheckUnlockAndGuideInLoopTime)
 public:
  // Set for scripts and tests: all features that are due then unlock at once, and unannounced.
  static inline bool SkipsTutorials = false;
  // The feature that is being announced or guided, or was last. None before the first.
  Ptr<UnlockConfig> guiding_unlockConfig;

  // The step that its tutorial has reached, from 0; -1 if the player needed none.
  int32_t GuideIndex() const { return guideIndex; }
  // The last step that the player couldn't do; -1 if there was none.
  int32_t PassedOver() const { return passedOver; }

  // That of the main scene, or nullptr.
  static GuideManager* Current();
  // That of `guiding_unlockConfig`, or None.
  static Feature GuidingId();
  static bool IsGuiding();
  // The player wants to see this feature, whose conditions are met. It comes next, without a pause.
  static void Request(Feature feature);
  // A pop-up that comes by itself awaits this first, so that it never covers a step's target.
  static Wait UntilIdle();

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  // Ending begins with the tap of the last step: what that tap has opened may stay.
  enum class Phase { Idle, Introducing, Ending };
  enum class Outcome { Done, PassedOver };
  class AskedButton;

  // The loop.
  void FinishInterruptedGuides();
  void RunPass();
  static std::vector<Ref<UIContext>> FindPopUps();
  static void CloseView();
  bool IsPausing() const;
  bool UnlockNextFeature();

  // A feature's introduction.
  Routine Introduce(Ptr<UnlockConfig> row);
  Routine Present(Ptr<UnlockConfig> row);
  Routine ClearStage();
  Routine StartGuide(Ptr<UnlockConfig> row);
  RoutineOf<bool> PlaySteps(const UnlockConfig& row);
  void FinishGuide(const UnlockConfig& row, bool resumesForging);
  void RequestSequel(const UnlockConfig& row);
  void ParkCircle();

  // The steps.
  RoutineOf<Outcome> ShowGuide(const std::vector<GuideStep>& steps, size_t index);
  RoutineOf<bool> AwaitNewRank();
  Routine ShowMessage(const GuideStep& step, size_t index, float delay);
  RoutineOf<Outcome> ShowAperture(const std::vector<GuideStep>& steps, size_t index);
  void PassOnTap();
  Routine AwaitTapAnywhere(size_t index);
  RoutineOf<Outcome> ShowClickGuideMask(const std::vector<GuideStep>& steps, size_t index);
  static float DelayBefore(std::string_view target);
  RoutineOf<bool> Watch(const AskedButton& button);
  static bool IsTapDue(Node& target);
  RoutineOf<Outcome> TagetClick(const std::vector<GuideStep>& steps, size_t index,
                                AskedButton& button);
  Routine NextGuide(float seconds);
  static int32_t CurrentRankId();
  // Meanwhile a button may be held or missing, and no time counts against a tutorial.
  static bool IsServerAwaited();
  static bool CanStrike();

  // What can't be done is passed over.
  RoutineOf<Ref<Node>> FindTarget(const GuideStep& step);
  RoutineOf<bool> LookAgain();
  bool CanBeDone(const GuideStep& step, Node& target) const;
  bool IsInReach(const Node& target) const;
  static bool IsAnythingUnderWay();
  static bool IsNoticeOpen();

  // Since the application started. Later steps of the rank tutorials wait less.
  static inline bool isRankTaskHighlighted = false;
  static inline const Lasting lasting{isRankTaskHighlighted};

  Ref<Node> DefaultPlaceholder;  // lies outside the screen, so that no touch passes there
  Ref<MessageGuideController> messageGuideController;
  Ref<UnlockController> unlockController;
  Ref<GuideController> guideController;
  float CheckUnlockAndGuideInLoopTime = 0.5f;

  Phase phase = Phase::Idle;
  Feature requested{};
  // After a tutorial the player is on his own until he has killed so many by hand, or this time.
  int64_t pauseEndKill = 0;
  double pauseEndTime = 0;
  int32_t guideIndex = -1, passedOver = -1;
  int32_t rankAtStart = 0;     // of the tutorial
  bool isTappedAhead = false;  // what the next step asks for
  bool isLineBroken = false;   // since the tutorial has begun
  int idleLooks = 0;           // for a target, since anything was under way
};
