#pragma once

#include "features/tower/BuffPickView.h"

// Spends the picks of the tower's run. A tap on an offer takes it at once.
class DungeonBuffPickUIView : public BuffPickView {
  COMPONENT(DungeonBuffPickUIView, BuffPickView)
 public:
  void OnShow();

 protected:
  void ShowOffers(const List<DungeonData::Buff>& offers) override;
  void ShowPicksLeft() override;

 private:
  void HandOverToAutoMode();

  Element<Button> SelectBtn{this, "SelectBtn"}, FastBtn{this, "FastBtn"};
  Element<Node> NumView{this, "NumView"};
  Element<Text> NumText{this, "NumText"};
};

SCREEN(DungeonBuffPickUI, .Layer = UILayer::Top)
