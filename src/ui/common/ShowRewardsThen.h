#pragma once

#include <utility>

#include "records/Common.h"
#include "ui/UIManager.h"
#include "ui/common/ClaimMemory.h"
#include "ui/common/RewardUIView.h"

// Gives the reply of a claim or a draw to `show`. If it is lost, the usual pop-up shows what has
// come.
template <class Show>
struct ShownOnReply {
  mutable Show show;
  ClaimMemory memory = {};

  template <class Granted>
  void operator()(const Granted& granted) const {
    show(memory.HasShownGains() ? Granted() : granted);
  }
  void OnLoss() const { memory.ShowGains(); }
};

// The callback for a reply that brings rewards. They are shown even if the player has left the
// screen meanwhile; what the screen itself needs comes second:
//
//   Commands::GetUnionChallengeReward(ShowRewardsThen(WhileOpen([this] { Load(); })));
template <class Call>
auto ShowRewardsThen(Call afterwards) {
  auto show = [afterwards = std::move(afterwards)](const List<Ptr<AssertUpdate>>& granted) mutable {
    if (!granted.empty()) ShowRewards(granted);
    afterwards();
  };
  return ShownOnReply{std::move(show)};
}

// The callback for a draw whose screen reveals the prizes itself. `show` presents them to a player
// who has left that screen before the reply came:
//
//   Commands::GetTreeRewards(count, UnlessOpen("DragonExploringUIContext", ShowWishes));
template <class Call>
auto UnlessOpen(const char* screen, Call show) {
  auto showIfClosed = [screen, show = std::move(show)](const List<Ptr<AssertUpdate>>& won) {
    if (!won.empty() && !UIManager::Instance().Find(screen)) show(won);
  };
  return ShownOnReply{std::move(showIfClosed)};
}
