#pragma once

#include <string>

#include "engine/scene/Component.h"

// Beside the player's own row of an event's ranking: opens what the places earn. View files write
// <RankRewardsButton rankType="3"/>.
class RankRewardButton : public Component {
  COMPONENT(RankRewardButton, Component, rankType, rewardScreen)
 public:
  int32_t rankType = 0;      // the RandType of the prizes in RankConfig
  std::string rewardScreen;  // opens in place of the usual list of prizes

 protected:
  void OnBind() override;
};
