#pragma once

#include <functional>
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// Asks whether to buy the trader's lot.
class UnionAuctionConfirmDialogUIView : public UIView {
  COMPONENT(UnionAuctionConfirmDialogUIView, UIView)
 public:
  std::function<void()> confirmCallback;

 protected:
  // `content` isn't shown, and `costId` is the key of a sprite.
  void OnShow(std::string content, std::string costId = {}, std::string costCount = {});
  void OnStart() override;

 private:
  Element<Button> confirmBtn{this, "Confirm"};
  Element<Node> cost{this, "cost"};
  Element<Text> DiamondText{this, "DiamondText"};
  Element<Image> CostIcon{this, "CostIcon"};
};

SCREEN(UnionAuctionConfirmDialogUI)
