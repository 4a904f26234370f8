#pragma once

#include "engine/ui/Button.h"
#include "ui/UIContext.h"

// Asks the player to rate the game. Screens open it with OfferRating.
class PlayerRatingUIView : public UIView {
  COMPONENT(PlayerRatingUIView, UIView)
 public:
  bool OnCloseTap() override;

 protected:
  void OnStart() override;

 private:
  void OpenRateGame();
  void CloseBtnClick();

  Element<Button> ratingButton{this, "RateBtn"};
};

SCREEN(PlayerRatingUI, .Layer = UILayer::Top)
