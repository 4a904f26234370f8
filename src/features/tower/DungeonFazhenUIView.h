#pragma once

#include "ui/lists/ListOf.h"
#include "ui/widgets/PriceLabel.h"

struct MagicCircleConfig;

// The cell of a magic circle.
class DungeonFazhenName : public ElementHost {
  COMPONENT(DungeonFazhenName, ElementHost)
 public:
  void Show(const Ptr<MagicCircleConfig>& circle);
  void CheckSelected(int32_t circleId) { MaskSelected->SetActive(circleId == ItemID); }

 private:
  Element<Image> icon{this, "icon"};
  Element<Text> Name{this, "Name"};
  Element<Node> MaskSelected{this, "MaskSelected"}, MaskLocked{this, "MaskLocked"};
  int32_t ItemID = -1;
};

// Lets the player choose the magic circle that goes into battle, and buy further ones.
class DungeonFazhenUIView : public UIView {
  COMPONENT(DungeonFazhenUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void Select(int32_t circleId);
  void Unlock();
  Ptr<MagicCircleConfig> SelectedRow() const;

  ListOf<DungeonFazhenName> FazhenLayout{this, "FazhenLayout"};
  Element<Button> NextBtn{this, "NextBtn"}, unlockBtn{this, "unlockBtn"};
  Element<Node> InUseBtn{this, "InUseBtn"};
  Element<Text> BuffText{this, "BuffText"};
  Element<PriceLabel> costText{this, "costText"};
  int32_t CurrBattleCircleId = -1;  // the selected one
};

SCREEN(DungeonFazhenUI, .Layer = UILayer::Top)
