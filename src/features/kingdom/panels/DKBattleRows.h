#pragma once

#include "engine/ui/Button.h"
#include "features/kingdom/panels/Fighters.h"
#include "features/kingdom/panels/TileRules.h"

// A player or guard at a building, with name, guild and energy.
class DKBattleRow : public ElementHost {
  COMPONENT(DKBattleRow, ElementHost)
 public:
  void Init(const Ptr<DezariDozeror::DTO::TilePlayerStatus>& shown, Cell position);
  // Shows the energy when this share of a fight has passed.
  void UpdateValue(double factor);

 protected:
  Ptr<DezariDozeror::DTO::TilePlayerStatus> player;

 private:
  Element<DKFighterCard> avatar{this, "avatar"};
  Element<Text> nameTxt{this, "nameTxt"}, guildTxt{this, "guildTxt"};
  Element<Text> energyText{this, "energyText"};
  Element<Image> energyBar{this, "energyBar"};
  Element<Node> tag{this, "tag"};
};

// The same with an attack button, or the heading above the guards.
class DKDefenseRow : public DKBattleRow {
  COMPONENT(DKDefenseRow, DKBattleRow)
 public:
  void Show(const GuildWar::TileRow& row);

 protected:
  void OnBind() override;

 private:
  void Attack();
  void ExplainDisabledButton();
  void NameRival(const Ptr<DezariDozeror::DTO::TilePlayerStatus>& rival);

  Element<Node> playerPart{this, "PlayerPart"}, separator{this, "Separator"};
  Element<Text> rivalText{this, "RivalText"};
  Element<Button> attackButton{this, "RowAttackBtn"}, disabledButton{this, "RowAttackOffBtn"};
};

// A fight as it runs, with the attacker in this row and the defender in `row2`.
class DKFightingRow : public DKBattleRow {
  COMPONENT(DKFightingRow, DKBattleRow)
 public:
  void Show(const GuildWar::FightRow& row);

 protected:
  void OnFrame() override;

 private:
  Element<Node> fightPart{this, "FightPart"};
  Element<DKBattleRow> row2{this, "row2"};
  Element<Text> remainingTimeTxt{this, "remainingTimeTxt"};
  Ptr<DezariDozeror::DTO::TileFighting> fighting;
};
