#pragma once

#include "features/hero/RoleTalentItem.h"
#include "features/talents/TalentItem.h"
#include "ui/lists/ListOf.h"

// The gifted talents that the player has learned, and what they add up to.
class RoleTalentOverViewUIView : public UIView {
  COMPONENT(RoleTalentOverViewUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void Select(const Ptr<GiftedConfig>& row);
  void FillBonuses();

  Ptr<GiftedConfig> PickGiftedConfig;
  Element<Node> details{this, "details"};
  Element<Text> SkillDetail{this, "SkillDetail"};
  ListOf<RoleTalentItem> TalentContent{this, "TalentContent"};
  ListOf<TalentBonus> BonusContent{this, "BonusContent"};
};

SCREEN(RoleTalentOverViewUI, .Layer = UILayer::Top)
