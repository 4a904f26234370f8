#pragma once

#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// The pop-ups keep their first sentence when they are opened again.

// Tells that the player has taken a building.
class DKBattleResultWinUIView : public UIView {
  COMPONENT(DKBattleResultWinUIView, UIView)
 public:
  void OnShow(std::string winText);
  void OnHide() override;

 private:
  Element<Text> sentence{this, "WinText"};
};

SCREEN(DKBattleResultWinUI, .Layer = UILayer::Top, .Kind = ScreenKind::Gain)

// Tells that the player has lost a fight.
class DKBattleResultFailUIView : public UIView {
  COMPONENT(DKBattleResultFailUIView, UIView)
 public:
  void OnShow(std::string failText) { sentence->SetText(failText); }

 private:
  Element<Text> sentence{this, "FailText"};
};

SCREEN(DKBattleResultFailUI, .Layer = UILayer::Top, .Kind = ScreenKind::Gain)

// Tells that the player's guild has lost its base, and when it fights again.
class DKBaseFallenUIView : public UIView {
  COMPONENT(DKBaseFallenUIView, UIView)
 public:
  void OnShow(std::string text) { sentence->SetText(text); }

 private:
  Element<Text> sentence{this, "Sentence"};
};

SCREEN(DKBaseFallenUI, .Layer = UILayer::Top, .Kind = ScreenKind::Gain)
