#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

namespace DezariDozeror::DTO {
struct ConsecutiveWinPlayer;
}

// The banner that announces, once and for a few seconds, who holds the winning streak.
class DKWinStreak : public ElementHost {
  COMPONENT(DKWinStreak, ElementHost)
 public:
  void UpdateWinStreak(const Ptr<DezariDozeror::DTO::ConsecutiveWinPlayer>& info);

 private:
  void ShowWinStreak(const Ptr<DezariDozeror::DTO::ConsecutiveWinPlayer>& info);

  Element<Text> playerName{this, "playerName"}, playerUnion{this, "playerUnion"},
      winStreakCount{this, "winStreakCount"};
  Ptr<DezariDozeror::DTO::ConsecutiveWinPlayer> currentInfo;
  int64_t showWinStreakTimestamp = 0;
};
