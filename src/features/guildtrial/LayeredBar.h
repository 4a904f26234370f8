#pragma once

#include <deque>

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "features/guildtrial/TrialRules.h"

// A boss's health as layers of two colours, with the percent of the one in front.
class LayeredHealthBar : public ElementHost {
  COMPONENT(LayeredHealthBar, ElementHost)
 public:
  void Show(const GuildTrial::Layer& layer);
  // The moves follow those that are still waiting.
  void Play(const std::vector<GuildTrial::BarMove>& moves);

 private:
  Routine PlayWaitingMoves();
  void ShowFullLayer(bool isLast);

  // The first two take turns as the layer in front. Behind `yellowBar` lies `whiteBar`.
  Element<Image> hpBar{this, "hpBar"}, yellowBar{this, "yellowBar"}, whiteBar{this, "whiteBar"};
  Element<Text> progressText{this, "ProgressText"};
  Ref<Image> currentHpBar;
  std::deque<GuildTrial::BarMove> waitingMoves;
  RoutineHandle motion;
};
