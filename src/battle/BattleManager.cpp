/*
 * Raises the event that sends the campaign on, whatever `isInBattle` says.
 */
#include "battle/BattleManager.h"

void BattleManager::StartAdventureBattle() { Events.Raise(EVENT_CAMPAIGN_GOES_ON); }
