/*
 * Checks the names and values of the events that reach the analytics. The watch turns each event
 * into one line of text, such as "b level=5", in the order in which its values are passed, so the
 * tests also pin that order. The values come from the arguments, from the role set up here, and
 * from two small tables.
 */
#include "data/EventManager.h"
#include "records/guild/Guild.h"
#include "records/modes/Bay.h"
#include "tests/AnalyticsWatch.h"
#include "tests/foundation/RoleTest.h"

namespace {

using testing::ElementsAre;

struct EventManagerTest : RoleTest {
  std::vector<std::string> sent;
  // Declared after `sent`, which it writes to, so that it is destroyed first.
  AnalyticsWatch watch{[this](auto& name, auto& values) {
    std::string text = name;
    for (auto& [key, value] : values) text += " " + key + "=" + value;
    sent.push_back(text);
  }};

  EventManagerTest() {
    role->GameData->Level = 5;
    role->AttributeInfo->BattleValue = 900;
    tables["AdventureLevelConfig"] = R"([{"Id": 7, "Chapter": 2, "LevelNum": 3}])";
    tables["CollectablePropsConfig"] = R"([{"Id": 1, "PropsId": 10001, "Count": 10, "Time": 60}])";
  }
};

TEST_F(EventManagerTest, AddsWhoPlays) {
  // The given user_id is replaced by that of the role, and a bool is written as True.
  EventManager::PushEvent("a", {{"user_id", "?"}, {"won", true}});
  EventManager::PushEventWithCommon("b");
  // Here the id is an argument, and u9 stays although the role is r1.
  EventManager::PushEventClickStart("Vale", "u9");
  EXPECT_THAT(sent, ElementsAre("a user_id=r1 won=True", "b level=5 user_power=900 user_id=r1",
                                "click_start server=Vale user_id=u9"));
}

TEST_F(EventManagerTest, TellsWhatHappened) {
  const std::string common = " level=5 user_power=900 user_id=r1";
  // Row 7 has Chapter 2 and LevelNum 3, hence "2-3".
  EventManager::PushEventClickAdventure(7);
  // The level 0 and the two counts of -1 are told as null.
  EventManager::PushEventClickChallenge("arena", 0, 1200, 30, -1, -1);
  EventManager::ClickSpeed(1.5f, 4);
  // The 60 seconds come from the row that has both the item 10001 and the count 10.
  EventManager::PushEventSnatchComplete(New<CollectedResource>(10001, 10), "home");
  // Sent before the role has a union, so the alliance is empty. The rank below is sent after it
  // joins.
  EventManager::PushEventClickRules();
  role->SelfUnionData = New<UnionData>();
  role->SelfUnionData->Name = "Larks";
  EventManager::PushEventWeeklyRank("personal", 2);
  EXPECT_THAT(sent,
              ElementsAre("click_enter_adventure level_id=2-3" + common,
                          "click_challenge location=arena enemy_power=1200 level_id=null "
                          "before_cup=30 tickets=null num_challenge=null" +
                              common,
                          "click_xspeed speed=x1.5 round=4" + common,
                          "treasure_hunt_snatch_complete snatch_item=Gold_10 location=home "
                          "require_time=60" +
                              common,
                          "click_rule alliance=" + common,
                          "click_alliance_war_rank alliance=Larks mode=personal rank=2" + common));
}

TEST_F(EventManagerTest, WhatCannotBeToldIsLeftOut) {
  ExpectError("no record behind a pointer");
  ExpectError("no such resource");
  // There is no row 8, and the snatch below finds none either: 10001 has a row for 10 pieces, not
  // for 11.
  EventManager::PushEventClickAdventure(8);
  EventManager::PushEventSnatchComplete(New<CollectedResource>(10001, 11), "home");
  EventManager::PushEventClickAntidote();
  // Even an event without values needs the role for its user_id, so none is sent.
  EditState().ServerData = nullptr;
  EventManager::PushEvent("a");
  EXPECT_THAT(sent, ElementsAre());
}

}  // namespace
