#pragma once

#include <utility>

#include "records/Common.h"
#include "ui/UIManager.h"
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

// The callback for a draw whose screen reveals the prizes itself. `show` presents them to a player
// who has left that screen before the reply came:
//
//   Commands::GetTreeRewards(count, UnlessOpen("DragonExploringUIContext", ShowWishes));
template <class Call>
auto UnlessOpen(const char* screen, Call show) {
  return [screen, show = std::move(show)](const List<Ptr<AssertUpdate>>& won) {
    if (!won.empty() && !UIManager::Instance().Find(screen)) show(won);
  };
}
