#pragma once

#include "ui/common/RewardList.h"
#include "ui/lists/RowList.h"

// Item cells side by side, for what something gives or costs. A tap on one tells more about its
// item. View files write <RewardRow/>.
class RewardCells : public RowList {
  COMPONENT(RewardCells, RowList)
 public:
  // Rewards that the player has received are ticked off.
  void Show(const RewardList& value, bool received = false);

 protected:
  void OnBind() override;

 private:
  RewardList rewards;
  bool areReceived = false;
};
