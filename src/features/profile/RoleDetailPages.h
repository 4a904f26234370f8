/*
 * Declares the detail pages that open from a profile, on a common base that receives the record
 * and keeps it. The derived pages add their widgets and an OnStart that draws from the stored
 * record; those with several tiles also have a method that switches between them. The arrays of
 * tiles are matched to the record by position, so their order is part of the logic. The base has
 * no screen of its own.
 */
#pragma once

#include "engine/ui/ScrollView.h"
#include "features/dragons/DragonWidgets.h"
#include "features/profile/RoleDetailBtn.h"
#include "features/talents/TalentItem.h"
#include "ui/UIContext.h"

// The five pages of a profile. Each draws one part of the profile's record, and sends nothing.
class RoleDetailPage : public UIView {
  COMPONENT_BASE(RoleDetailPage, UIView)
 public:
  // Closes the page on a null record; otherwise stores it for OnStart.
  void OnShow(Ptr<RoleDetailInfoData> role);

 protected:
  // Shared with whoever opened the page, not a copy, so treat it as read-only here. The derived
  // classes use it without a null check.
  Ptr<RoleDetailInfoData> data;
};

class RoleDetailDragonUIView : public RoleDetailPage {
  COMPONENT(RoleDetailDragonUIView, RoleDetailPage)
 protected:
  void OnStart() override;

 private:
  void FillButton(RoleDetailBtn* button, const Ptr<DragonDetail>& dragon, bool isMain);
  // Requires that the dragon asked for is in the record.
  void SwichDragon(bool isMain);

  Element<RoleDetailBtn> MainDragonBtn{this, "MainDragonBtn"}, CoopDragonBtn{this, "CoopDragonBtn"};
  // The nodes are numbered while the fields are named by attribute, so this order decides which
  // line shows attack, life and defense.
  Element<TalentBonus> Att{this, "Bonus0"}, Hp{this, "Bonus1"}, Def{this, "Bonus2"};
  Element<Text> SkillDetail{this, "SkillDetail"};
  Element<ScrollView> dragonSkillScroll{this, "dragonSkillScroll"};
  Element<DragonSkillSlots> dragonSkillSlotList{this, "dragonSkillSlotList"};
};
SCREEN(RoleDetailDragonUI, .Layer = UILayer::Top, .IsSnapshot = true)

class RoleDetailTalentUIView : public RoleDetailPage {
  COMPONENT(RoleDetailTalentUIView, RoleDetailPage)
 protected:
  void OnStart() override;

 private:
  // The index serves both TalentBtns and the record's Talents, and must be within the latter.
  void SwichIndex(size_t index);

  Element<RoleDetailBtn> TalentBtns[3] = {
      {this, "TalentBtn0"}, {this, "TalentBtn1"}, {this, "TalentBtn2"}};
  // There are four lines at most; those beyond a talent's bonuses are hidden at each switch.
  Element<TalentBonus> bouns[4] = {
      {this, "Bonus0"}, {this, "Bonus1"}, {this, "Bonus2"}, {this, "Bonus3"}};
  Element<Text> SkillName{this, "SkillName"}, SkillDetail{this, "SkillDetail"};
};
SCREEN(RoleDetailTalentUI, .Layer = UILayer::Top, .IsSnapshot = true)

class RoleDetailCircleUIView : public RoleDetailPage {
  COMPONENT(RoleDetailCircleUIView, RoleDetailPage)
 protected:
  void OnStart() override;

 private:
  Element<RoleDetailBtn> FaZhenBtn{this, "FaZhenBtn"};
  Element<Text> specifyAntText{this, "SpecifyAntText"}, attackText{this, "AttackText"},
      hpText{this, "HpText"}, defenseText{this, "DefenseText"};
};
SCREEN(RoleDetailCircleUI, .Layer = UILayer::Top, .IsSnapshot = true)

// A line of the dragon soul's page.
class RoleDetailAttributeText : public ElementHost {
  COMPONENT(RoleDetailAttributeText, ElementHost)
 public:
  // Public because the line has no logic of its own: the code that loads it writes both texts.
  Element<Text> NameText{this, "NameText"}, AttributeText{this, "AttributeText"};
};

class RoleDetailDragonSoulUIView : public RoleDetailPage {
  COMPONENT(RoleDetailDragonSoulUIView, RoleDetailPage)
 protected:
  void OnStart() override;

 private:
  void ShowSkills();
  void ShowAttributes();

  Element<RoleDetailBtn> LongHunBtn{this, "LongHunBtn"};
  // Parents under which the lines are created at run time, so their number follows the record.
  Element<Node> SoulContent{this, "SoulContent"}, AttributeContent{this, "AttributeContent"};
};
SCREEN(RoleDetailDragonSoulUI, .Layer = UILayer::Top, .IsSnapshot = true)

class RoleDetailRuneStonesUIView : public RoleDetailPage {
  COMPONENT(RoleDetailRuneStonesUIView, RoleDetailPage)
 protected:
  void OnStart() override;

 private:
  // Takes an index from 0, unlike updateUI, whose key counts from 1.
  static std::string GetRuneGroupName(int32_t index);
  void updateUI(const std::string& key);
  void ShowInscriptions(const List<int32_t>& ids);

  // The position gives the hole: element 0 stands for key "1". Reordering the array would show
  // runes in the wrong holes.
  Element<RoleDetailBtn> RuneStoneHoleList[4] = {{this, "RuneStoneHole_1"},
                                                 {this, "RuneStoneHole_2"},
                                                 {this, "RuneStoneHole_3"},
                                                 {this, "RuneStoneHole_4"}};
  Element<RoleDetailBtn> RuneInscriptHoleList[2] = {{this, "RuneInscriptHole_1"},
                                                    {this, "RuneInscriptHole_2"}};
  Element<Text> RuneNameText{this, "RuneNameText"}, RuneEffectText{this, "RuneEffectText"},
      AttackText{this, "AttackText"}, HpText{this, "HpText"}, DefenseText{this, "DefenseText"};
  // Exactly one of these is visible once a rune has been drawn.
  Element<Node> InscriptsObject{this, "InscriptsObject"}, NoInscripts{this, "NoInscripts"};
};
SCREEN(RoleDetailRuneStonesUI, .Layer = UILayer::Top, .IsSnapshot = true)
