#pragma once

#include <functional>
#include <string>

#include "battle/stage/BattleUI.h"
#include "battle/stage/FightTurns.h"

// The looks of a record's two sides.
namespace BattleLooks {

Ptr<BattleEntity> OwnHero();
// False for the left side of a fight between others.
bool IsOwnHero(const BattleEntity& look);
// Another player's hero. The host dresses it in `HostedFight::onPrepared`.
Ptr<BattleEntity> Opponent(std::string name);
Ptr<BattleEntity> Monster(std::string bodyPrefab, std::string name);

}  // namespace BattleLooks

// What a mode gives to have a fight shown. All but the record may be left out.
struct HostedFight {
  Ptr<BattleData> record = {};
  // In place of the record's own looks. Without either, two heroes fight.
  Ptr<BattleEntity> left = {}, right = {};
  // The bodies of a chain of monsters, in the order in which they fight.
  List<std::string> monsterPrefabs = {};
  // Their names. Without them, all bear the right look's.
  List<std::string> monsterNames = {};
  // Runs when the bodies are there, before they are seen.
  std::function<void()> onPrepared = {};
  // Run when the result screen has been closed; the host closes with it.
  std::function<void()> afterVictory = {}, afterDefeat = {};
};

// Opens the result of a fight that isn't shown, because the player has left before it could begin.
void ShowResultAlone(const BattleData& record);

// The base of screens that embed the stage "BattleUI" to show one fight.
class BattleHostView : public FightView {
  COMPONENT_BASE(BattleHostView, FightView)
 public:
  Element<BattleUI> battleUI{this, "BattleUI"};

 protected:
  // Shows the names, brings the fighters in, plays the fight and opens its result screen. A mode
  // with results of its own replaces the stage's WinAction and LoseAction afterwards.
  void HostFight(HostedFight fight);

 private:
  Routine PrepareAndStart(HostedFight fight);
  void CloseWith(UIContext* resultScreen, std::function<void()> followUp);
};
