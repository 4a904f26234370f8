#pragma once

#include "features/rankings/PvPRewardListItem.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/Countdown.h"

struct UnionBossLogData;

class UnionBossBattleRecordItemView : public ElementHost {
  COMPONENT(UnionBossBattleRecordItemView, ElementHost)
 public:
  void Show(const Ptr<UnionBossLogData>& log);

 private:
  Element<Text> NameText{this, "NameText"}, CountText{this, "CountText"};
  Element<Text> DamageAmountText{this, "DamageAmountText"};
};

// How often each member has fought the guild boss, and with how much damage.
class UnionBossBattleRecordUIView : public UIView {
  COMPONENT(UnionBossBattleRecordUIView, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<UnionBossBattleRecordItemView> records{this, "records"};
};

SCREEN(UnionBossBattleRecordUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .HideDragonGrid = false)

// What the places of the boss's two rankings earn when its time is over.
class UnionBossRewardPreviewUIView : public UIView {
  COMPONENT(UnionBossRewardPreviewUIView, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<PvPRewardListItem> guildPrizes{this, "Tab1"}, personalPrizes{this, "Tab2"};
  Element<Countdown> TipText{this, "TipText"};
};

SCREEN(UnionBossRewardPreviewUI, .Layer = UILayer::Top)
