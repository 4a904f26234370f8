#pragma once

#include "engine/ui/Button.h"
#include "features/talents/TalentGetItem.h"
#include "ui/UIContext.h"

// The older, simpler summon: one talent or five, and two free draws that the device counts.
class TalentCallUIView : public UIView {
  COMPONENT(TalentCallUIView, UIView)
 public:
  bool Invoke(std::string_view operation, std::string_view argument) override;

 protected:
  void OnStart() override { updateUI(); }

 private:
  void updateUI();
  void FreeBtnClick();
  void Summon(int32_t times);

  Element<Text> FreeText{this, "FreeText"};
};

SCREEN(TalentCallUI)

// Reveals what the older summon brought, and offers another.
class TalentGetUIView : public UIView {
  COMPONENT(TalentGetUIView, UIView)
 public:
  bool Invoke(std::string_view operation, std::string_view argument) override;

 protected:
  void OnShow(List<Ptr<AssertUpdate>> reply);

 private:
  Routine Reveal(List<Ptr<AssertUpdate>> reply);
  void SetEnded(bool ended);
  void SummonAgain(int32_t times);

  RoutineHandle reveal;
  Element<Node> ItemGrid{this, "ItemGrid"}, CloseTips{this, "CloseTips"};
  Element<Node> CallBtn{this, "CallBtn"}, StrongCallBtn{this, "StrongCallBtn"};
  Element<Button> CloseBtn{this, "CloseBtn"};
};

SCREEN(TalentGetUI)
