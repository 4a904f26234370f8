/*
 * Declares the bag screen, whose state is a single selected genie that Rebuild and Select set and
 * the button actions change.
 */
#pragma once

#include "offline/GenieWidgets.h"
#include "ui/lists/ListOf.h"

// The bag of the genies on this device.
class GenieMainUIView : public UIView {
  COMPONENT(GenieMainUIView, UIView)
 protected:
  void OnStart() override;

 private:
  // Has to run after genies are added or BattleGenieId changes. It also resets the selection to
  // the leading cell.
  void Rebuild();
  void Select(const Ptr<DragonDetail>& genie);
  void ShowDetails();
  void SetForBattle();
  void FlipLock();
  void Upgrade();
  void OpenShop();

  // Null while the bag is empty. Otherwise it is the object held by the save, so a change made
  // through it is stored by the next Genies::Save.
  Ptr<DragonDetail> selected;

  ListOf<GenieListItem> genies{this, "genies"};
  Element<GeniePreviewUI> preview{this, "GeniePreviewUI"};
  Element<Node> LeftRoot{this, "LeftRoot"}, RightRoot{this, "RightRoot"};
  Element<Node> UsingTag{this, "UsingTag"};
  Element<Node> noGenie{this, "noGenie"};
  Element<Button> SetupBtn{this, "SetupBtn"}, UpgradeBtn{this, "UpgradeBtn"};
  Element<Button> LockBtn{this, "LockBtn"}, UnlockBtn{this, "UnlockBtn"};
  Element<Button> MergeBtn{this, "MergeBtn"}, GetBtn{this, "GetBtn"}, TipsBtn{this, "TipsBtn"};
  Element<Text> SkillName{this, "SkillName"}, SkillLevelText{this, "SkillLevelText"};
  Element<Text> SkillDesc{this, "SkillDesc"}, CountText{this, "CountText"};
  Element<SkeletonGraphic> GenieUpgradeSkeleton{this, "GenieUpgradeSkeleton"};
};

SCREEN(GenieMainUI)
