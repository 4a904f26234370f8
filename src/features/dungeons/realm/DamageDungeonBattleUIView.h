#pragma once

#include "battle/HealthBarUI.h"
#include "battle/stage/BattleHostView.h"

// The reward box that a total damage is filling.
struct DamageBox {
  size_t index = 0;
  int64_t filled = 0, size = 0;

  // `thresholds` are the totals at which the boxes end. Beyond them the last box stays full.
  static DamageBox At(const List<int64_t>& thresholds, int64_t totalDamage);
  float Ratio() const { return size > 0 ? float(double(filled) / double(size)) : 1; }
};

// Replays a fight in the secret realm, where the damage fills one box after the other.
class DamageDungeonBattleUIView : public BattleHostView {
  COMPONENT(DamageDungeonBattleUIView, BattleHostView)
 public:
  void OnShow(Ptr<BattleData> record);
  // Values from 1 on are percents already; smaller ones are fractions.
  static std::string FormatPercentage(double value);

 protected:
  void OnStart() override;

 private:
  void AddDamage(int64_t damage);
  Routine MoveBar(bool hasPassedBox);
  void ShowResult();

  Element<HealthBarUI> healthBarUI{this, "HealthBarUI"};
  Element<Text> countText{this, "CountText"}, progressText{this, "ProgressText"};
  Ptr<BattleData> battleData;
  int64_t totalDamage = 0;
  DamageBox box;
  RoutineHandle barMotion;
};

SCREEN(DamageDungeonBattleUI, .Layer = UILayer::Middle, .AssetKey = "DamageBattleUIView",
       .Kind = ScreenKind::Fight)
