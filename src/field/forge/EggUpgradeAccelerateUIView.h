#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// The item that shortens the upgrade of the forge.
namespace Hourglass {

constexpr int64_t kSeconds = 300;  // saved by one hourglass
inline int64_t CountFor(int64_t seconds) { return seconds / kSeconds + 1; }

}  // namespace Hourglass

// Lets the player choose how many hourglasses to spend.
class EggUpgradeAccelerateUIView : public UIView {
  COMPONENT(EggUpgradeAccelerateUIView, UIView)
 public:
  void DoUpdate() override;

 protected:
  void OnStart() override;

 private:
  void SpendHourglasses();

  Element<Text> TimeText{this, "TimeText"}, ReduceTimeText{this, "ReduceTimeText"},
      ItemCountText{this, "ItemCountText"}, OwnItemCountText{this, "OwnItemCountText"};
  Element<Button> CommitBtn{this, "CommitBtn"}, ReduceBtn{this, "ReduceBtn"},
      AddBtn{this, "AddBtn"};
  int64_t currentCount = -1;  // the chosen number; -1 until it is first set
  int64_t needItemCount = 0;  // enough to finish, but no more than the player owns
};

SCREEN(EggUpgradeAccelerateUI)
