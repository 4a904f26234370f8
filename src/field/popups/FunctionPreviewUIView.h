/*
 * Declares the list of unlock rewards and its rows. The screen holds the server's records and
 * hands one to each row to draw.
 */
#pragma once

#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"
#include "ui/lists/ListOf.h"

struct UnlockRewardInfo;

// One feature with its reward. The row only draws: taps on its RewardBtn are handled by the
// screen, through the list.
class FunctionPreviewItem : public ElementHost {
  COMPONENT(FunctionPreviewItem, ElementHost)
 public:
  void Show(const Ptr<UnlockRewardInfo>& feature);

 private:
  Element<Image> Icon{this, "Icon"};
  Element<Text> TitleText{this, "TitleText"}, DescText{this, "DescText"},
      LimitText{this, "LimitText"};
  Element<PropsUI> RewardItem{this, "RewardItem"};
  Element<Node> RewardBtn{this, "RewardBtn"}, Got{this, "Got"};
};

// Lists the features that give a reward when they unlock, and lets the player claim it.
class FunctionPreviewUIView : public UIView {
  COMPONENT(FunctionPreviewUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowFeatures();
  void Claim(const Ptr<UnlockRewardInfo>& feature);

  // The reply as received, which may hold empty entries or unknown ids. ShowFeatures filters these
  // out before anything is drawn.
  List<Ptr<UnlockRewardInfo>> unlockRewards;
  ListOf<FunctionPreviewItem> features{this, "features"};
};

SCREEN(FunctionPreviewUI, .Layer = UILayer::Bottom)
