#pragma once

#include "engine/ui/Button.h"
#include "features/talents/TalentGetItem.h"
#include "ui/UIContext.h"
#include "ui/widgets/PriceLabel.h"

// The older, simpler summon: one talent or five, and two free draws that the device counts.
class TalentCallUIView : public UIView {
  COMPONENT(TalentCallUIView, UIView)
 public:
  bool OnCloseTap() override;

 protected:
  void OnStart() override;

 private:
  void updateUI();
  void FreeBtnClick();
  void Summon(int32_t times);

  Element<Button> FreeBtn{this, "FreeBtn"}, CallBtn{this, "CallBtn"},
      StrongCallBtn{this, "StrongCallBtn"}, TipBtn{this, "TipBtn"}, BagBtn{this, "BagBtn"};
  Element<Text> FreeText{this, "FreeText"};
  Element<PriceLabel> freePrice{this, "freePrice"}, callPrice{this, "callPrice"},
      strongCallPrice{this, "strongCallPrice"};
};

SCREEN(TalentCallUI)

// Reveals what the older summon brought, and offers another.
class TalentGetUIView : public UIView {
  COMPONENT(TalentGetUIView, UIView)
 protected:
  void OnShow(List<Ptr<AssertUpdate>> reply);
  void OnStart() override;

 private:
  Routine Reveal(List<Ptr<AssertUpdate>> reply);
  void SetEnded(bool ended);
  void SummonAgain(int32_t times);

  RoutineHandle reveal;
  Element<Node> ItemGrid{this, "ItemGrid"}, CloseTips{this, "CloseTips"};
  Element<Button> CallBtn{this, "CallBtn"}, StrongCallBtn{this, "StrongCallBtn"},
      CloseBtn{this, "CloseBtn"};
  Element<PriceLabel> callPrice{this, "callPrice"}, strongCallPrice{this, "strongCallPrice"};
};

SCREEN(TalentGetUI, .Kind = ScreenKind::Gain)
