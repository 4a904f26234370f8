#pragma once

#include <functional>
#include <string>

#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// Asks whether to buy the trader's lot.
class UnionAuctionConfirmDialogUIView : public UIView {
  COMPONENT(UnionAuctionConfirmDialogUIView, UIView)
 public:
  std::function<void()> confirmCallback;

  bool Invoke(std::string_view operation, std::string_view argument) override;

 protected:
  // `content` isn't shown, and `costId` is the key of a sprite.
  void OnShow(std::string content, std::string costId = {}, std::string costCount = {});

 private:
  Element<Node> cost{this, "cost"};
  Element<Text> DiamondText{this, "DiamondText"};
  Element<Image> CostIcon{this, "CostIcon"};
};

SCREEN(UnionAuctionConfirmDialogUI)
