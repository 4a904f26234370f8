#pragma once

#include "engine/ui/Button.h"
#include "features/equipment/DragonInfo.h"
#include "features/souls/Souls.h"
#include "ui/UIContext.h"

// All that a part gives, as the dialogs about a new part show it.
class DrgonSoulInfo : public ElementHost {
  COMPONENT(DrgonSoulInfo, ElementHost)
 public:
  // `skillCount` is the number of worn parts that have this part's skill while it is worn. With
  // `compared`, arrows mark all that differs, and the change of power is shown.
  void SetData(DragonSoulItemData& part, int32_t skillCount, const Souls::Part& compared = {});
  void ShowPower(int64_t change);

 private:
  void ShowAttributes(const DragonSoulItemData& part, const Souls::Part& compared);
  void ShowSkill(DragonSoulItemData& part, int32_t count);

  Element<Image> IconBg{this, "IconBg"}, Icon{this, "Icon"}, skillIcon{this, "skillIcon"};
  Element<Text> LvText{this, "LvText"}, NameText{this, "NameText"},
      MainSoulText{this, "MainSoulText"}, MainSoulCountText{this, "MainSoulCountText"},
      MainSoulDescText{this, "MainSoulDescText"}, PowerValueText{this, "PowerValueText"};
  Element<Node> attributeLabels{this, "attributeLabels"},
      MainSoulContainer{this, "MainSoulContainer"}, PowerObject{this, "PowerObject"},
      PowerSkel{this, "PowerSkel"}, powerLoss{this, "powerLoss"}, skillGain{this, "skillGain"};
};

// A dialog about the pending part. It closes itself when that part is no longer pending; closed by
// the player, it leaves the part as it is.
class PendingSoulView : public UIView {
  COMPONENT_BASE(PendingSoulView, UIView)
 public:
  bool OnCloseTap() override;

 protected:
  void ShowPendingPart(const Souls::Part& worn);
  bool IsStillPending() const;
  // The commands name no part, so the action runs only while the part on show is the pending one.
  void Decide(void (*action)());

  Souls::Part newData;
  Element<Button> CommitBtn{this, "CommitBtn"};
  Element<DrgonSoulInfo> NewDragonInfo{this, "NewDragonInfo"};
};

// Offers a part for a slot that is still empty.
class DragonSoulFirstOpenUIView : public PendingSoulView {
  COMPONENT(DragonSoulFirstOpenUIView, PendingSoulView)
 protected:
  void OnShow(Souls::Part pending) { newData = pending; }
  void OnStart() override;
};

SCREEN(DragonSoulFirstOpenUI, .IsSnapshot = true)

// Shows the worn part beside the pending one, and asks whether that is equipped or sold.
class DragonSoulOpenUIView : public PendingSoulView {
  COMPONENT(DragonSoulOpenUIView, PendingSoulView)
 public:
  // Questions that the player may silence, by the keys of their texts.
  static constexpr auto kBeforeWearing = "Souls/power_loss", kBeforeSelling = "Souls/soul_loss";

 protected:
  void OnShow(Souls::Part worn, Souls::Part pending);
  void OnStart() override;
  void OnHide() override;

 private:
  void ActOrAsk(bool isDoubtful, const char* question, void (*action)());

  Souls::Part oldData;
  Element<Button> SellBtn{this, "SellBtn"};
  Element<DrgonSoulInfo> OldDragonInfo{this, "OldDragonInfo"};
  Ref<UIContext> confirmation;
};

SCREEN(DragonSoulOpenUI, .IsSnapshot = true)
