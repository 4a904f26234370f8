#pragma once

#include "engine/base/EventBus.h"
#include "foundation/Singleton.h"

// A fight of the campaign is over, and so are the screens of its result.
EVENT(EVENT_CAMPAIGN_GOES_ON)

// Knows whether the player is in a fight, and goes on with the campaign.
class BattleManager : public Singleton<BattleManager> {
 public:
  bool isInBattle = false;

  void BattleStart() { isInBattle = true; }
  void BattleEnd() { isInBattle = false; }
  bool IsInBattle() const { return isInBattle; }
  // Lets the campaign's chapter map go on to the current level, if that map is open.
  void StartAdventureBattle();

 private:
  friend class Singleton<BattleManager>;
  BattleManager() = default;
};
