/*
 * Declares a card that its owner fills with SetData and SetFrame and then puts into one of three
 * states, each replacing the one before.
 */
#pragma once

#include <functional>
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

// The card of a rank's task: under way, finished, or claimed.
class TaskTimeTupo : public ElementHost {
  COMPONENT(TaskTimeTupo, ElementHost)
 public:
  // The state methods never set both: a claimed card has isFinish false again.
  bool isFinish = false, isDone = false;  // the goal is reached; the reward is claimed

  void SetData(const std::string& desc, const std::string& icon, const std::string& count);
  void SetFrame(const std::string& sprite) { frame->SetSprite(sprite); }
  // Replaces what a tap did before.
  void SetTap(std::function<void()> action);

  void Progressing(float aspect, const std::string& aspectStr);
  // Despite their names, this and the next method ask nothing but put the card into that state.
  void IsFinished();
  // Also replaces the tap with a notice, so a card reused for another task needs SetTap again.
  void IsClaimed();

  void ShowFloatRewards();
  void repeatFadeAnim();

 private:
  void ShowState(bool finished, bool done);

  // The listener that SetTap added last, kept so that the next call can remove it.
  int tapListener = 0;
  Element<Text> DescText{this, "DescText"}, StateText{this, "StateText"},
      CountText{this, "CountText"}, FloatingRewardsText{this, "FloatingRewardsText"};
  Element<Image> Icon{this, "Icon"}, frame{this, "frame"},
      FloatingRewardsIcon{this, "FloatingRewardsIcon"};
  Element<Slider> progress{this, "progress"};
  Element<Node> DoneContainer{this, "DoneContainer"}, NotDoneContainer{this, "NotDoneContainer"},
      LightBackground{this, "LightBackground"}, reddot{this, "reddot"},
      FloatingRewardsObject{this, "FloatingRewardsObject"};
};
