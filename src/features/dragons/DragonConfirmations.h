#pragma once

#include <functional>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "features/dragons/DragonWidgets.h"
#include "ui/UIContext.h"
#include "ui/widgets/PriceLabel.h"

struct DragonDetail;

// Asks before a dragon is taken back to its first level.
class GenieResetUIView : public UIView {
  COMPONENT(GenieResetUIView, UIView)
 protected:
  void OnShow(int64_t dragonId);

 private:
  void Show(const Ptr<DragonDetail>& dragon);
  void Reset(int64_t id);

  Element<Button> ResetBtn{this, "ResetBtn"};
  Element<Text> MaterialAmount{this, "MaterialAmount"};
  Element<PriceLabel> DiamondText{this, "DiamondText"};
  Element<Text> txtOwned{this, "txtOwned"};
  Element<Image> DragonIcon{this, "DragonIcon"}, frame{this, "frame"};
};

SCREEN(GenieResetUI)

// Asks before a dragon is sold. `sellAction` runs after the sale, when the screen has closed.
class GenieSellUIView : public UIView {
  COMPONENT(GenieSellUIView, UIView)
 protected:
  void OnShow(int64_t dragonId, std::function<void()> sellAction = {});

 private:
  void Show(const Ptr<DragonDetail>& dragon);
  void Sell(int64_t dragonId, const std::function<void()>& sellAction);

  Element<Button> SellBtn{this, "SellBtn"};
  Element<DragonLevelPanel> LevelBackground{this, "LevelBackground"};
  Element<Text> MaterialCountText{this, "MaterialCountText"};
  Element<Image> DragonIcon{this, "DragonIcon"}, frame{this, "frame"};
};

SCREEN(GenieSellUI)
