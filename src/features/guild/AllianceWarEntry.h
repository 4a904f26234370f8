#pragma once

#include "engine/ui/Text.h"
#include "net/Asker.h"
#include "ui/UIContext.h"

struct UnionAWPhaseData;

namespace Guild {

// Remembers the phase, and opens its screen or tells the player why there is none.
void EnterAllianceWar(const UnionAWPhaseData& phase);
// After a phase has run out: opens the map of the next one, if the match goes on.
void FollowAllianceWar(const UnionAWPhaseData& phase);

}  // namespace Guild

// On the hub's button: the name of the phase, a mark when treasures can be collected, and the
// store's dot while the button leads there.
class AllianceWarBtn : public UIView {
  COMPONENT(AllianceWarBtn, UIView)
 public:
  void UpdateUI();
  void ShowPhase(const UnionAWPhaseData& phase);

 protected:
  void OnStart() override {
    Asks(AsPoll([this] { UpdateUI(); }));
  }

 private:
  RoutineHandle nextPhase;
  Element<Text> phaseText{this, "phaseText"};
  Element<Node> treasureImage{this, "treasureImage"}, storeDot{this, "storeDot"};
};
