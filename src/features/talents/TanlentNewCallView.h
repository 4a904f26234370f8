#pragma once

#include <deque>
#include <utility>

#include "engine/anim/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "features/talents/TalentGetItem.h"
#include "ui/UIContext.h"
#include "ui/widgets/PriceLabel.h"

// The popularity that a summon brings while the talent theater runs.
class TalentFireBar : public ElementHost {
  COMPONENT(TalentFireBar, ElementHost)
 public:
  void HideFire();
  void ShowFire(const List<Ptr<AssertUpdate>>& reply);

 private:
  Tween counting;
  Element<Text> AddFireText{this, "AddFireText"};
};

// The summon tab of the talents' screen.
class TanlentNewCallView : public UIView {
  COMPONENT(TanlentNewCallView, UIView)
 public:
  void OnHide() override;

 protected:
  void OnStart() override;

 private:
  using Reply = List<Ptr<AssertUpdate>>;

  void BindSummon(Button* button, int32_t times, const char* analytics);
  void updateUI();
  void CallAction(int32_t times);
  void SendSummon(int32_t times, bool byVideo);
  void ClearResults();
  void LockButtons(float seconds);
  void SetButtonsInteractable(bool on);
  Routine ShowUnshown();
  Routine Reveal(int32_t times, Reply reply, bool isSkipped);
  Routine PlaySummoner(bool isRare);
  Component* Host() const;

  std::deque<std::pair<int32_t, Reply>> unshown;  // with the number of summons
  RoutineHandle reveal, unlocking;
  Element<Button> FreeBtn{this, "FreeBtn"}, CallBtn{this, "CallOneBtn"};
  Element<Button> StrongCallBtn{this, "StrongCallBtn"}, StrongCall100Btn{this, "StrongCall100Btn"};
  Element<Button> TipsBtn{this, "TipsBtn"};
  Element<Toggle> SkipAnimationSelect{this, "SkipAnimationSelect"};
  Element<Text> FreeText{this, "FreeText"}, GetTanlenTimesText{this, "GetTanlenTimesText"};
  Element<PriceLabel> CallCostText{this, "CallCostText"};
  Element<PriceLabel> StrongCallCostText{this, "StrongCallCostText"};
  Element<PriceLabel> StrongCall100CostText{this, "StrongCall100CostText"};
  Element<TalentFireBar> fireBar{this, "TalentFireBar"};
  Element<SkeletonGraphic> summoner{this, "summoner"}, summoning{this, "summoning"};
  Element<Node> orb{this, "orb"}, rareLight{this, "rareLight"};
  Element<Node> results{this, "results"}, resultsTray{this, "resultsTray"};
  Element<Node> itemGrid{this, "itemGrid"};
};
