#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// The item that shortens the upgrade of the forge.
namespace Hourglass {

constexpr int64_t kSeconds = 300;  // that one of them saves
inline int64_t CountFor(int64_t seconds) { return seconds / kSeconds + 1; }

}  // namespace Hourglass

// How many hourglasses to spend.
class EggUpgradeAccelerateUIView : public UIView {
  COMPONENT(EggUpgradeAccelerateUIView, UIView)
 public:
  void DoUpdate() override;

 protected:
  void OnStart() override;

 private:
  void Spend();

  Element<Text> TimeText{this, "TimeText"}, ReduceTimeText{this, "ReduceTimeText"},
      ItemCountText{this, "ItemCountText"}, OwnItemCountText{this, "OwnItemCountText"};
  Element<Button> CommitBtn{this, "CommitBtn"}, ReduceBtn{this, "ReduceBtn"},
      AddBtn{this, "AddBtn"};
  int64_t currentCount = -1;  // as many as it takes, until the player chooses
  int64_t needItemCount = 0;  // no more than there are
};

SCREEN(EggUpgradeAccelerateUI)
