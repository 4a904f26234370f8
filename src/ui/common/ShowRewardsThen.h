#pragma once

#include <utility>

#include "records/Common.h"
#include "ui/common/RewardUIView.h"

// The callback for a reply that brings rewards. They are shown even if the player has left the
// screen meanwhile; what the screen itself needs comes second:
//
//   Commands::GetUnionChallengeReward(ShowRewardsThen(WhileOpen([this] { Load(); })));
template <class Call>
auto ShowRewardsThen(Call afterwards) {
  return [afterwards = std::move(afterwards)](const List<Ptr<AssertUpdate>>& granted) mutable {
    if (!granted.empty()) ShowRewards(granted);
    afterwards();
  };
}
