/*
 * Builds the named parameters of analytics events and hands them to LogEvent. An ordinary event
 * passes through PushEventWithCommon, which adds level and power, then PushEvent, which adds the
 * role's id, and last SendIfBridged. Events that have to look something up first go through
 * PushGuarded, and those of the alliance war through PushWithAlliance on top of that. The start
 * and role creation events go straight to SendIfBridged, without level and power.
 */
#include "data/EventManager.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/Guard.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/TableTexts.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "records/modes/Bay.h"

namespace EventManager {

namespace {

// An error while the parameters are collected is logged and doesn't interrupt the caller.
template <class Collect>
void PushGuarded(const char* name, Collect collectParameters) {
  // The parameters are collected inside the guard, so a failed lookup drops the event. Arguments
  // passed straight to PushEventWithCommon are evaluated before its guard begins, which is why
  // events that read game state pass a lambda here.
  Guarded(name, [&] { PushEventWithCommon(name, collectParameters()); });
}

void PushWithAlliance(const char* name, const Parameters& more = {}) {
  PushGuarded(name, [&] {
    auto& alliance = Player().SelfUnionData;
    // A player without an alliance still sends the event, with an empty name.
    Parameters parameters = {{"alliance", alliance ? alliance->Name : ""}};
    // Added last, so a parameter of the caller's would replace the alliance under the same key.
    for (auto& [key, value] : more) parameters[key] = value;
    return parameters;
  });
}

void SendIfBridged(const char* name, const Parameters& parameters) {
  // LogEvent can be unset; the event is then dropped silently.
  if (LogEvent) LogEvent(name, parameters);
}

// -1 marks a number that doesn't apply and is sent as the text "null". 0 is a real value and stays
// a number: no tickets left is 0, a place without tickets is "null".
Value OrNull(int64_t number) { return number == -1 ? Value("null") : Value(number); }

}  // namespace

void PushEvent(const std::string& name, Parameters parameters) {
  Guarded(name.c_str(), [&] {
    // Replaces a "user_id" that the caller may have set. The parameters were passed by value, so
    // the caller's own map stays as it was.
    parameters["user_id"] = Player().RoleId;
    SendIfBridged(name.c_str(), parameters);
  });
}

void PushEventWithCommon(const std::string& name, Parameters parameters) {
  Guarded(name.c_str(), [&] {
    // If reading either value fails, PushEvent isn't reached, so no event goes out with only part
    // of the common parameters.
    parameters["level"] = Player().GameData->Level;
    parameters["user_power"] = Player().AttributeInfo->BattleValue;
    PushEvent(name, parameters);
  });
}

// The id comes as an argument because Player() throws until the server has sent the player's
// state. This also holds for PushEventCompleteStart.
void PushEventClickStart(const std::string& server, const std::string& userId) {
  SendIfBridged("click_start", {{"server", server}, {"user_id", userId}});
}

void PushEventCompleteStart(const std::string& server, const std::string& userId) {
  SendIfBridged("complete_start", {{"server", server}, {"user_id", userId}});
}

void PushEventChooseRole() { SendIfBridged("create_role", {{"user_id", Player().RoleId}}); }

void PushEventShowTut(const std::string& tutorialId) {
  PushEventWithCommon("show_tutorial", {{"tutorial_id", tutorialId}});
}

void PushEventCompleteTut(const std::string& tutorialId) {
  PushEventWithCommon("complete_tutorial", {{"tutorial_id", tutorialId}});
}

void PushEventClickDrumpStick() {
  PushGuarded("click_button_sword", [] {
    return Parameters{{"drumsticks", Player().GameData->Asserts.Get(Props::Stamina)}};
  });
}

void PushEventChallengeMode(const std::string& mode) {
  PushEventWithCommon("click_enter_challenge_mode", {{"mode", mode}});
}

void PushEventClickAdventure(int32_t levelId) {
  PushGuarded("click_enter_adventure", [&] {
    // The event carries what LevelNumberOf makes of the row, not the id that was passed in.
    auto level = Lookup<AdventureLevelConfig>(levelId);
    return Parameters{{"level_id", LevelNumberOf(*level)}};
  });
}

void PushEventClickChallenge(const std::string& location, int32_t levelId, int64_t enemyPower,
                             int32_t beforeCup, int32_t tickets, int32_t challenges) {
  PushGuarded("click_challenge", [&] {
    // An id of 0 or less skips the lookup and is sent as "null". So levelId -1 with 3 tickets
    // gives "level_id" "null" and "tickets" 3.
    auto level = levelId > 0 ? Lookup<AdventureLevelConfig>(levelId) : nullptr;
    return Parameters{{"location", location},
                      {"enemy_power", OrNull(enemyPower)},
                      {"level_id", level ? LevelNumberOf(*level) : "null"},
                      {"before_cup", OrNull(beforeCup)},
                      {"tickets", OrNull(tickets)},
                      {"num_challenge", OrNull(challenges)}};
  });
}

void PushEventClickBackHome(const std::string& location) {
  PushEventWithCommon("click_back_home", {{"location", location}});
}

void PushEventClickAntidote() {
  PushGuarded("click_antidote", [] {
    // Reads the task that the player has at the time of the call, so send the event before that
    // task is replaced.
    auto task = Lookup<LevelTaskConfig>(Player().UpgradeTask->LevelTaskId);
    return Parameters{{"curse", Utils::TextOf("LevelTaskConfig", task->Id, "_level_task_desc")}};
  });
}

// The name is the event's own name, not a parameter, so each distinct name makes a separate event.
void ClickImproveStrength(const std::string& name) { PushEventWithCommon(name); }

void ClickEnterHomeMode(const std::string& mode) {
  PushEventWithCommon("click_enter_home_mode", {{"mode", mode}});
}

void ClickSpeed(float speed, int32_t round) {
  // The speed is sent as text with an x before it, such as "x1.5", and the round as a number.
  PushEventWithCommon("click_xspeed", {{"speed", Format("x{0}", speed)}, {"round", round}});
}

void PushEventSnatchComplete(const Ptr<CollectedResource>& resource, const std::string& location) {
  PushGuarded("treasure_hunt_snatch_complete", [&] {
    auto [id, count] = *resource;
    auto& rows = ConfigManager::Instance().GetList<CollectablePropsConfig>();
    // The resource carries only an item id and a count, so both together have to identify its row.
    // If several rows share them, the first one supplies the time.
    auto row = std::find_if(rows.begin(), rows.end(), [&](const Ptr<CollectablePropsConfig>& each) {
      return each->PropsId == id && each->Count == count;
    });
    // The throw leaves through PushGuarded, which skips the event. Without it, the code below
    // would dereference the end of the list.
    if (row == rows.end()) throw std::out_of_range("no such resource");
    auto name = Utils::TextOf("ItemAttributes", id, "_items_attribute_name");
    // The count is part of the item's text, so 20 and 50 of one item are reported as different
    // values.
    return Parameters{{"snatch_item", Format("{0}_{1}", name, count)},
                      {"location", location},
                      {"require_time", (*row)->Time}};
  });
}

// From here on the events concern the alliance war. They share PushWithAlliance, so they carry the
// alliance's name besides the level, power and role id.
void PushEventClickReplayMatch(const std::string& matchId, const std::string& roleId) {
  PushWithAlliance("click_battle_replay", {{"matchId", matchId}, {"role_id", roleId}});
}
void PushEventClickBattleReport() { PushWithAlliance("click_battle_report"); }
void PushEventSwapLane() { PushWithAlliance("click_change_lane"); }
void PushEventCompleteMatch() { PushWithAlliance("complete_alliance_war"); }
void PushEventMemberAdjustMent() { PushWithAlliance("click_member_adjustment"); }
void PushEventClickAWbtn(const std::string& status) {
  PushWithAlliance("click_alliance_war", {{"status", status}});
}
void PushEventClaimTreasure(const std::string& type, const std::string& status) {
  PushWithAlliance("claim_alliance_war_chest", {{"type", type}, {"status", status}});
}
void PushEventWaitingPhase() { PushWithAlliance("wait_alliance_war"); }
void PushEventCombatPhase() { PushWithAlliance("start_alliance_war"); }
void PushEventSettle() { PushWithAlliance("settle_alliance_war"); }
void PushEventClickRules() { PushWithAlliance("click_rule"); }
void PushEventClickInstruction() { PushWithAlliance("click_instruction"); }
void PushEventClickBattleShop() { PushWithAlliance("click_battle_shop"); }
void PushEventClickBuyItem(const std::string& itemId, int32_t quantity) {
  PushWithAlliance("exchange_battle_shop", {{"item", itemId}, {"quantity", quantity}});
}
// Has the same parameters as PushEventSeasonRank; only the event's name tells the two rankings
// apart.
void PushEventWeeklyRank(const std::string& mode, int32_t rank) {
  PushWithAlliance("click_alliance_war_rank", {{"mode", mode}, {"rank", rank}});
}
// The four numbers have one type, so the compiler won't notice if a caller swaps them. Keep to
// rank, matches, victories, points.
void PushEventClickSeason(int32_t rank, int32_t matches, int32_t victories, int32_t points) {
  PushWithAlliance(
      "click_season",
      {{"rank", rank}, {"num_match", matches}, {"win_match", victories}, {"point", points}});
}
void PushEventSeasonRank(const std::string& mode, int32_t rank) {
  PushWithAlliance("click_season_rank", {{"mode", mode}, {"rank", rank}});
}

}  // namespace EventManager
