#pragma once

#include "features/backpack/DetailPopup.h"
#include "ui/attributes/AttributeDetailUIView.h"

struct DungeonTowerConfig;

// The combat values of a level's monster, written out in full.
class DungeonDetailUIView : public AttributeDetailUIView {
  COMPONENT(DungeonDetailUIView, AttributeDetailUIView)
 public:
  void OnShow(Ptr<DungeonTowerConfig> level);

 protected:
  void OnStart() override;

 private:
  Ptr<DungeonTowerConfig> dungeonTowerConfig;
};

SCREEN(DungeonDetailUI, .Layer = UILayer::Top)

// A bubble beside the cell of a buff.
class DungeonSkillDetailPopupUIView : public DetailPopup {
  COMPONENT(DungeonSkillDetailPopupUIView, DetailPopup)
 public:
  void OnShow(Ref<Node> tapped, std::string title, std::string content, std::string level);

 protected:
  void OnStart() override;

 private:
  Element<Text> TitleText{this, "TitleText"}, AmountText{this, "AmountText"},
      DescriptionText{this, "DescriptionText"};
};

SCREEN(DungeonSkillDetailPopupUI, .Layer = UILayer::Top)
