/*
 * Holds the state of the page and binds its nodes. Each Element finds its node by the string
 * beside it, so a node renamed in the layout has to be renamed here too. OnStart wires the buttons
 * and events, and a change of the pick has to be followed by RefreshPickedItem to become visible.
 */
#pragma once

#include "engine/anim/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "features/hero/HeroOnCircle.h"
#include "features/hero/RoleTalentItem.h"
#include "ui/common/LevelTitleBar.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/PriceLabel.h"

// The first page of the master screen: the hero's values above the tree of gifted talents.
class RoleTabUIView : public UIView {
  COMPONENT(RoleTabUIView, UIView)
 protected:
  void OnActivate() override;
  void OnStart() override;

 private:
  void UpdateAttributes();
  void UpdateTitleBar();
  void UpdateExp();

  void BuildTree();
  // Includes RefreshPickedItem. That one is enough alone when just the pick or the number of pages
  // has changed.
  void RefreshAllItems();
  void RefreshPickedItem();
  // Sets the pick without drawing it, unlike Select.
  void SelectNext();
  void Select(const Ptr<GiftedConfig>& row);
  void ScrollToSelection();
  void Upgrade();
  void ShowUpgrade(int32_t id);
  void AskToReset();
  void ToggleTreeSize();

  // May be null, and then the hint takes the place of the details.
  Ptr<GiftedConfig> PickGiftedConfig;
  bool IsSelect = false;  // the tree covers the hero's values
  bool isAnnouncedTalentOpen = false;
  // Kept so that the next toggle can stop a slide that still runs.
  Tween resizing;

  Element<Button> AppearanceBtn{this, "AppearanceBtn"}, AttBtn{this, "AttBtn"},
      UpDownBtn{this, "UpDownBtn"}, ResetBtn{this, "ResetBtn"}, StrongBtn{this, "StrongBtn"};
  Element<HeroPreview> heroPreview{this, "heroPreview"};
  Element<LevelTitleBar> titleBar{this, "LevelTitleBar"};
  Element<Text> LvText{this, "LvText"}, LvProgressText{this, "LvProgressText"};
  Element<Image> LvProgress{this, "LvProgress"}, UpDownSign{this, "UpDownSign"};
  Element<Node> TalentBG{this, "TalentBG"}, TalentMask{this, "TalentMask"};
  Element<Node> SmallHold{this, "SmallHold"}, BigHold{this, "BigHold"};
  Element<ScrollView> TalentScrollView{this, "TalentScrollView"};
  ListOf<RoleTalentListItem> TalentContent{this, "TalentContent"};
  Element<Node> RoleTalentDetailItem{this, "RoleTalentDetailItem"}, learnDot{this, "learnDot"};
  Element<RoleTalentItem> pickedItem{this, "pickedItem"};
  Element<Text> CurAttText{this, "CurAttText"}, NextAttText{this, "NextAttText"},
      hint{this, "chooseHint"};
  Element<PriceLabel> strongCost{this, "strongCost"}, resetCost{this, "resetCost"};
};
