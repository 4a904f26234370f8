#pragma once

#include <array>

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "features/packs/PackPrice.h"
#include "ui/UIContext.h"
#include "ui/widgets/Tabs.h"

// The page of one day of a first pack.
class FirstRechargePropsItem : public ElementHost {
  COMPONENT(FirstRechargePropsItem, ElementHost)
 public:
  Element<Node> PropsContainer{this, "PropsContainer"}, Got{this, "Got"};
  Element<Node> ReviceBtn{this, "ReviceBtn"};    // on the first day only a note
  Element<Node> Waiting{this, "Waiting", true};  // tells when the rewards will be ready
};

// The three first packs. They are bought in turn; each pays on three days and unlocks a weapon.
class FirstRechargeWindow : public UIView {
  COMPONENT_BASE(FirstRechargeWindow, UIView)
 protected:
  void OnStart() override;
  virtual const char* RewardTitle() const = 0;
  virtual bool LeadsOn() const { return false; }  // to the patron's packs

 private:
  void UpdatePriceTabBtns();
  void UpdateUI(int32_t index);
  // What has been bought and claimed of the selected pack, and what is due today.
  void ShowClaims();
  void ShowWeapon();
  void UpdateDaysProps(int32_t dayIndex);
  void Buy();
  void Revice(int32_t day);
  void ShowArmsObject();
  int32_t PackId() const;

  Element<TabBarGroup> PriceTabBtns{this, "PriceTabBtns"}, DayBtns{this, "DayBtns"};
  std::array<Element<FirstRechargePropsItem>, 3> dayPages{
      {{this, "DayPage0"}, {this, "DayPage1"}, {this, "DayPage2"}}};
  Element<Node> Offer{this, "Offer"}, AllClaimed{this, "AllClaimed"};
  Element<Text> SinglePackName{this, "SinglePackName"};
  Element<Image> RebateIcon{this, "RebateIcon"}, SkinBg{this, "SkinBg", true};
  Element<Text> WorthText{this, "WorthText"};
  Element<PackPriceLabel> BuyBtnText{this, "BuyBtnText"};
  Element<Button> BuyBtn{this, "BuyBtn"}, ArmsBtn{this, "ArmsBtn"};
  Element<Button> ArmsShowObject{this, "ArmsShowObject"};
  Element<SkeletonGraphic> ArmsSkeleton{this, "ArmsSkeleton"}, role{this, "role"};
  Element<Text> ArmsName{this, "ArmsName"};
  int32_t Cur_Index = 0;
  int32_t offered = -1;  // the index of the pack that was on offer last
};

// After the last pack it leads on to the patron's packs.
class BusinessFirstRechargeUIView : public FirstRechargeWindow {
  COMPONENT(BusinessFirstRechargeUIView, FirstRechargeWindow)
 protected:
  const char* RewardTitle() const override { return "Common/rewards"; }
  bool LeadsOn() const override { return true; }
};

SCREEN(BusinessFirstRechargeUI, .HideDragonGrid = false)

// The same above other screens, for an entry that names it.
class BusinessFirstRecharge2UIView : public FirstRechargeWindow {
  COMPONENT(BusinessFirstRecharge2UIView, FirstRechargeWindow)
 protected:
  const char* RewardTitle() const override { return "Common/congratulations"; }
};

SCREEN(BusinessFirstRecharge2UI, .Layer = UILayer::Top, .HideDragonGrid = false)
