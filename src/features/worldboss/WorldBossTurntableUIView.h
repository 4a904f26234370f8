#pragma once

#include "engine/anim/Tween.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"
#include "ui/widgets/Countdown.h"
#include "ui/widgets/PriceLabel.h"

struct AssertUpdate;
struct LuckyConfig;

// A slot of the wheel. They follow each other clockwise from the top.
class WorldBossPlateRewardItem : public ElementHost {
  COMPONENT(WorldBossPlateRewardItem, ElementHost)
 public:
  void SetData(int32_t index, int32_t itemId, int64_t count);

 private:
  Element<PropsUI> propsItem{this, "propsItem"};
};

// The lucky wheel. The server draws, and the plate then turns to the first prize.
class WorldBossTurntableUIView : public UIView {
  COMPONENT(WorldBossTurntableUIView, UIView)
 public:
  void OnHide() override;

 protected:
  void OnStart() override;

 private:
  void ShowSlots();
  void UpdateRemain();
  void UpdateTimeHandler();
  Routine Draw(int32_t count);
  void OnTurnResultHandler(const List<Ptr<AssertUpdate>>& won);
  void SpinTo(int32_t slot);
  Routine HoldWhileSpinning();

  Element<Button> btnOneOp{this, "btnOneOp"}, btnTenOp{this, "btnTenOp"},
      btnDropProb{this, "btnDropProb"};
  Element<PriceLabel> onePrice{this, "onePrice"}, tenPrice{this, "tenPrice"};
  Element<Toggle> tglSkip{this, "tglSkip"};
  Element<Node> imgPlate{this, "imgPlate"}, imgHightlight{this, "imgHightlight"};
  Element<Countdown> txtResetTime{this, "txtResetTime"};

  Ptr<LuckyConfig> lottery;
  List<Ptr<AssertUpdate>> _rewardList;  // kept while the plate turns
  Tween spin;
  bool hasAskedForReset = false;
};

SCREEN(WorldBossTurntableUI, .Layer = UILayer::Middle)
