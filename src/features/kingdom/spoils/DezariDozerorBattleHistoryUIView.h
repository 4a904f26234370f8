/*
 * Declares the history screen and the rows of its two lists, each filled from a shared record
 * through Show. A fight's row keeps no record, while a conquest's row holds on to its own, because
 * its description is written only after the guild names arrive.
 */
#pragma once

#include "engine/ui/StateSwitcher.h"
#include "features/kingdom/panels/Fighters.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

// Declarations are enough here, since this header only handles pointers to these records.
struct BattleHistoryData;
struct ConquestHistoryData;

// One of the player's fights.
class DKBattleHistoryItem : public ElementHost {
  COMPONENT(DKBattleHistoryItem, ElementHost)
 public:
  void Show(const Ptr<BattleHistoryData>& fight);

 private:
  Element<Text> meritTxt{this, "meritTxt"}, fortressTxt{this, "fortressTxt"};
  Element<Text> resultTxt{this, "resultTxt"}, resultStatusTxt{this, "resultStatusTxt"};
  Element<Text> userNameTxt{this, "userNameTxt"}, opponentNameTxt{this, "opponentNameTxt"};
  Element<Text> userEnergyTxt{this, "userEnergyTxt"}, opponentEnergyTxt{this, "opponentEnergyTxt"};
  Element<DKFighterCard> opponentAva{this, "opponentAva"};
  Element<StateSwitcher> resultState{this, "resultState"};
};

// A fortress that the guild has taken or lost.
class DKConquestHistoryItem : public ElementHost {
  COMPONENT(DKConquestHistoryItem, ElementHost)
 public:
  void Show(const Ptr<ConquestHistoryData>& conquest);

 private:
  // Takes the opponent's name first. The position and status come from conquestHistoryData, which
  // must be set by then.
  void UpdateUI(const std::string& opponent, const std::string& user);

  Element<StateSwitcher> statusState{this, "statusState"};
  Element<Text> description{this, "description"}, timeTxt{this, "timeTxt"};
  Element<Image> dragonIcon{this, "dragonIcon"};
  // The conquest now on display. Answers that were requested for another one are dropped.
  Ptr<ConquestHistoryData> conquestHistoryData;
};

// The player's fights and the guild's conquests, on two boards.
class DezariDozerorBattleHistoryUIView : public UIView {
  COMPONENT(DezariDozerorBattleHistoryUIView, UIView)
 protected:
  void OnStart() override;
  void Dispose() override;

 private:
  ListOf<DKBattleHistoryItem> battleHistoryHoler{this, "BattleHistoryHolder"};
  ListOf<DKConquestHistoryItem> conquestHistoryHoler{this, "ConquestHistoryHoler"};
};

SCREEN(DezariDozerorBattleHistoryUI, .Layer = UILayer::Top)
