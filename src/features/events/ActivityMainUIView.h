#pragma once

#include "features/eventwidgets/ActivityLockBtn.h"
#include "ui/UIContext.h"

// The hub, with a button for each scheduled activity.
class ActivityMainUIView : public UIView {
  COMPONENT(ActivityMainUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void FollowSchedule();
  static void TrainingRoomBtnClick();

  Element<ActivityLockBtn> Jinling{this, "Jinling"};      // the theater
  Element<ActivityLockBtn> leichong{this, "leichong"};    // the top-up rewards
  Element<ActivityLockBtn> longgu{this, "longgu"};        // the dragon valley
  Element<ActivityLockBtn> kaifu{this, "kaifu"};          // the trial
  Element<ActivityLockBtn> qiandao{this, "qiandao"};      // the check-in
  Element<ActivityLockBtn> chongbang{this, "chongbang"};  // the rank race
};

SCREEN(ActivityMainUI, .ScreenFillRate = 100)
