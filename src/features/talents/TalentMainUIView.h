#pragma once

#include "engine/anim/Figures.h"
#include "features/talents/TalentItem.h"
#include "ui/ICloseBtnClickOverride.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/Tabs.h"

// One of the three battle slots.
class TalentSetupBtn : public ElementHost {
  COMPONENT(TalentSetupBtn, ElementHost, unlockLevel)
 public:
  // Takes none for an empty slot.
  void Show(const Ptr<TalentConfig>& talent);
  bool IsLocked() const;
  int32_t UnlockLevel() const { return unlockLevel; }

 private:
  int32_t unlockLevel = 1;
  std::string shownFigure;
  Element<Node> lockObj{this, "lockObj"}, addObj{this, "addObj"};
  Element<Text> lockText{this, "lockText"};
  Element<Image> floor{this, "floor"};
  Element<SkeletonGraphic> talentSkeletonAnim{this, "talentSkeletonAnim"};
};

// The home of the talents: the battle slots and the list on one tab, the summon on the other.
class TalentMainUIView : public ICloseBtnClickOverride {
  COMPONENT(TalentMainUIView, ICloseBtnClickOverride)
 public:
  // Opens the older summon, which the shipped view doesn't offer.
  static void CallBtnClick();
  void SwitchTab(bool home) { tabs->SetSelectedIndex(home ? 0 : 1); }

 protected:
  // "Call" opens the summon tab.
  void OnShow(std::string tab = "") { isHome = tab != "Call"; }
  void OnStart() override;

 private:
  void updateUI();
  void UpdateSlots();
  void UpdateList();
  void UpdateTotals();
  void OnSlotClick(size_t place);
  void OpenPickView();

  bool isHome = true;
  Element<Button> CollectionBtn{this, "CollectionBtn"}, TipBtn{this, "TipBtn"};
  Element<TabBarGroup> tabs{this, "tabs"};
  Element<TalentSetupBtn> slots[3] = {
      {this, "TalentSetupBtn0"}, {this, "TalentSetupBtn1"}, {this, "TalentSetupBtn2"}};
  // In the order of the bonus types.
  Element<Text> totals[4] = {
      {this, "AttText"}, {this, "LifeText"}, {this, "DefText"}, {this, "SpeedText"}};
  ListOf<TalentItem> ListContent{this, "ListContent"};
};

SCREEN(TalentMainUI, .ScreenFillRate = 100)
