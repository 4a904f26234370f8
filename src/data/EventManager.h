#pragma once

#include <string>

#include "foundation/Analytics.h"

struct CollectedResource;

// Sends analytics events to the publisher. An event whose data is missing is skipped.
namespace EventManager {

// Both add the role's id. The second also adds the player's level and power.
void PushEvent(const std::string& name, Parameters parameters = kEmpty);
void PushEventWithCommon(const std::string& name, Parameters parameters = kEmpty);

// Login, character creation and tutorials.
void PushEventClickStart(const std::string& server, const std::string& userId);
void PushEventCompleteStart(const std::string& server, const std::string& userId);
void PushEventChooseRole();
void PushEventShowTut(const std::string& tutorialId);
void PushEventCompleteTut(const std::string& tutorialId);

void PushEventClickDrumpStick();
void PushEventChallengeMode(const std::string& mode);
void PushEventClickAdventure(int32_t levelId);
// Pass -1 for a number that doesn't apply to the location.
void PushEventClickChallenge(const std::string& location, int32_t levelId, int64_t enemyPower,
                             int32_t beforeCup, int32_t tickets, int32_t challenges);
void PushEventClickBackHome(const std::string& location);
void PushEventClickAntidote();
void ClickImproveStrength(const std::string& name);
void ClickEnterHomeMode(const std::string& mode);
void ClickSpeed(float speed, int32_t round);
void PushEventSnatchComplete(const Ptr<CollectedResource>& resource, const std::string& location);

// The alliance war.
void PushEventClickReplayMatch(const std::string& matchId, const std::string& roleId);
void PushEventClickBattleReport();
void PushEventSwapLane();
void PushEventCompleteMatch();
void PushEventMemberAdjustMent();
void PushEventClickAWbtn(const std::string& status);
void PushEventClaimTreasure(const std::string& type, const std::string& status);
void PushEventWaitingPhase();
void PushEventCombatPhase();
void PushEventSettle();
void PushEventClickRules();
void PushEventClickInstruction();
void PushEventClickBattleShop();
void PushEventClickBuyItem(const std::string& itemId, int32_t quantity);
void PushEventWeeklyRank(const std::string& mode, int32_t rank);
void PushEventSeasonRank(const std::string& mode, int32_t rank);
void PushEventClickSeason(int32_t rank, int32_t matches, int32_t victories, int32_t points);

}  // namespace EventManager
