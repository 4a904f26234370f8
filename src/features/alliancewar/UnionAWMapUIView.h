/*
 * Declares the map screen of the war: the state loaded by frame drives ShowPhase, which updates
 * the other elements, and hasSummary limits OpenSummary to one start per view.
 */
#pragma once

#include "features/alliancewar/WarFrame.h"
#include "ui/UIContext.h"

// The two castles and the three lanes between them.
class UnionAWMapUIView : public UIView {
  COMPONENT(UnionAWMapUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowPhase(AllianceWarPhaseType phase);
  Routine OpenSummary();

  bool hasSummary = false;
  Element<WarFrame> frame{this, "frame"};
  Element<Text> phaseTxt{this, "PhaseText"}, advice{this, "Advice"};
  Element<Node> conditionWin{this, "ConditionWin"}, conditionSeeInfor{this, "ConditionSeeInfor"};
};
SCREEN(UnionAWMapUI)
