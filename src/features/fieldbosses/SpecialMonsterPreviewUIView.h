/*
 * Declares a pop-up that receives a monster's id in OnShow and fills itself from the table in
 * OnStart, so OnShow has to run first.
 */
#pragma once

#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"

// Presents a senior monster and the items that it can drop.
class SpecialMonsterPreviewUIView : public UIView {
  COMPONENT(SpecialMonsterPreviewUIView, UIView)
 protected:
  void OnShow(int32_t monsterId) { _monsterId = monsterId; }
  void OnStart() override;

 private:
  int32_t _monsterId = 0;
  Element<Text> Name{this, "Name"};
  Element<Image> MonsterIcon{this, "MonsterIcon"};
  // OnStart adds one of these to DropContent per item.
  Element<PropsUI> DropItem{this, "DropItem"};
  Element<Node> DropContent{this, "DropContent"};
};

SCREEN(SpecialMonsterPreviewUI, .Layer = UILayer::Bottom)
