#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

struct RechargeConfig;

// Tells how many star diamonds the player lacks for a pack, and where they come from.
class NoticePurchaseUIView : public UIView {
  COMPONENT(NoticePurchaseUIView, UIView)
 protected:
  void OnShow(Ptr<RechargeConfig> config);
  void OnStart() override;

 private:
  Element<Text> noticeText{this, "noticeText"}, count{this, "count"};
  Element<Button> SourcesBtn{this, "SourcesBtn"};
};

SCREEN(NoticePurchaseUI, .Layer = UILayer::Top)
