#pragma once

#include <functional>

#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "foundation/config/Ids.h"

// The way into a scheduled activity, locked before its start and after its end. Views write
// <ActivityButton id="Trial" icon="entry_trial" title="Hub/trial" point="OpenServer_HOLIDAY"/>.
class ActivityLockBtn : public ElementHost {
  COMPONENT(ActivityLockBtn, ElementHost, ActivityId)
 public:
  Activity ActivityId{};
  // Runs on a tap, if the player may enter.
  std::function<void()> ClickListener;

  // Shows the activity's phase. Only a change of ActivityId needs a call from outside.
  void updateBtn();

  Element<Text> Title{this, "Title"}, OpenTimeText{this, "OpenTimeText"};
  Element<Button> Btn{this, "Btn"};
  Element<Node> BadgeObject{this, "BadgeObject"}, LockObject{this, "LockObject"},
      Arrow{this, "Arrow"};

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  void TryToEnter();
};
