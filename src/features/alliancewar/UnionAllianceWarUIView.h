#pragma once

#include "engine/ui/Graphic.h"
#include "records/guild/AllianceWar.h"
#include "ui/UIContext.h"
#include "ui/widgets/Countdown.h"

// Before the matching: when the war runs, and whether the guild has enough members for it.
class UnionAllianceWarUIView : public UIView {
  COMPONENT(UnionAllianceWarUIView, UIView)
 public:
  void UpdateUI(const UnionAWSignUpPhaseData& signUp);

 protected:
  void OnStart() override;

 private:
  void FollowMatch();

  Element<Text> seasonName{this, "seasonName"}, medalName{this, "medalName"};
  Element<Image> medal{this, "medal"};
  Element<Text> notifyText{this, "NotifyText"}, memberText{this, "MemberText"};
  Element<Countdown> timeLeft{this, "TimeCountDownRegister"};
  Element<Node> desc{this, "Desc"};
};
SCREEN(UnionAllianceWarUI)
