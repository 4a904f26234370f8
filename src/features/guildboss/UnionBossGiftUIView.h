#pragma once

#include "features/packs/RechargePackageItem.h"
#include "ui/UIContext.h"

// The daily packs of the guild boss. The free one is the reward of a video.
class UnionBossGiftUIView : public UIView {
  COMPONENT(UnionBossGiftUIView, UIView)
 protected:
  void OnStart() override;
  void Dispose() override;

 private:
  void Buy(const Ptr<RechargeConfig>& pack);
  void OnAdFinishCallback();

  ListOf<RechargePackageItem> packs{this, "Content"};
  Ptr<RechargeConfig> freeAdConfig;  // of the free pack that was chosen last
};

SCREEN(UnionBossGiftUI, .Layer = UILayer::Top)
