/*
 * Sends pushes from a sandbox server to the client over a local WebSocket and compares what they
 * do to DataManager with an expected log. The constructor logs in and empties the log. Play() then
 * sets up the same player, empties the log again, lets Push() send the event and returns what
 * StateLog wrote down. A second push, "Done", marks the end of the first, so a test knows when to
 * look. The table kPushCases serves three tests: for exact changes and events, for what a whole
 * new state would announce, and for sparse payloads.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include <filesystem>

#include "driver/LogWatch.h"
#include "engine/scene/Scene.h"
#include "foundation/config/Ids.h"
#include "net/TcpNetworkClient.h"
#include "records/Chat.h"
#include "sandbox/Handler.h"
#include "sandbox/Server.h"
#include "tests/Fixture.h"
#include "tests/Until.h"
#include "tests/data/StateLog.h"
#include "tests/net/SparsePayloads.h"
#include "ui/common/NetLoadingUI.h"

namespace {

// The expected logs depend on these values. Level 3 lets an ExpUpdate with Level 3 raise no level
// event, BossTodayCount 1 makes it visible that BossUpdate sets the count to 0, and Avatar 4 shows
// that an Avatar of 0 in UpdateAppearance is passed over.
constexpr const char* kPlayer = R"({
  "RoleId": "10001", "UnionId": "7", "Avatar": 4, "DragonAdTimes": 1, "SymbolAdTimes": 2,
  "GameData": {"Level": 3, "TotalExp": 10, "BuildingDeviceUpgradeNeedTime": 60,
               "TempEquipments": [{"Id": "a"}], "RewardEquipments": [{"Id": "b"}]},
  "DragonSoulData": {"Level": 2, "TotalExp": 20}, "SymbolData": {"Inscripts": [{"Id": "x"}]},
  "GiftPacks": [{"Id": 3, "ReceivedTime": 0}], "Counter": {"1": 5}, "BossTodayCount": 1})";

// The log has the form that StateLog::Take() returns: words with one space between, path=value for
// a change, NAME or NAME:values for an event. The data is a plain pointer, so its text must
// outlive the case.
struct Case {
  const char* push;
  const char* data;
  std::string log;  // changes and events in their order
};

// The folder must be declared before the server, whose initializer uses it, as members are
// initialized in the order of their declaration.
struct PushesTest : CleanTest {
  std::string folder = TempFolder();
  Sandbox::Server server{folder + "/saves.json", folder};
  DataManager& store = EditState();
  StateLog log;
  int answered = 0;

  PushesTest() {
    Scene::Clear();
    server.Fault("drop GetWorldBoss");

    store.RegisterEvent();
    // ChatReceived and Reminded have handlers of their own, which StateLog doesn't register, so
    // these write their notes here. The words "chat:" and "remind:" are those of the expected
    // logs.
    store.ChatReceived.Add(
        [this](const auto& messages) { log.Note(fmt::format("chat:{}", messages.size())); });
    store.Reminded.Add([this](int32_t point) { log.Note(fmt::format("remind:{}", point)); });
    // Counts the markers that Push() sends after its event.
    TcpNetworkClient::RegisterFrameCallback("Done", [this](auto&) { ++answered; });
    LoginPacket login = NewPacket<LoginPacket>("Login");
    login.Account = login.Password = "anna";
    TcpNetworkClient::Connect(fmt::format("ws://127.0.0.1:{}", server.Port()), login, {});
    Wait([] { return TcpNetworkClient::IsOpen(); });
    Push("Done", "null");
    log.Take();  // the schedule of activities, which follows the login
  }
  // This body runs before the members are destroyed, so the client closes its connection while the
  // server still exists.
  ~PushesTest() override { TcpNetworkClient::CloseConnection(); }

  // Gives Until the server's Poll() to run while the condition is awaited. On a timeout
  // ASSERT_TRUE marks the test as failed but leaves just this function; the caller goes on.
  void Wait(const std::function<bool()>& condition) {
    ASSERT_TRUE(Until(condition, [this] { server.Poll(); }));
  }
  // Returns once the client has handled the event. The marker goes out second on the same line, so
  // by the time it is counted, the event before it has had its turn.
  void Push(const std::string& event, const std::string& data) {
    auto& player = server.FindPlayer("1000010001");
    // The text can be pushed only when the server has a line to the player.
    Wait([&] { return bool(player.line); });
    player.PushText(event, data);
    player.PushText("Done", "null");
    // The count is captured after both texts are sent, and one more marker ends the wait.
    Wait([this, seen = answered] { return answered > seen; });
  }

  // What happens, from the same state each time.
  std::string Play(const Case& each) {
    // Assigns the RoleState part of the store alone, so that nothing in it is left from the case
    // before; members outside that base stay as they are.
    static_cast<RoleState&>(store) = {};
    store.ServerData = New<GamePlayerData>();
    Json::Read(kPlayer, *store.ServerData);
    // A start other than 0 is needed for BuildingDeviceLevelUp to show as "upgradeStart=0". The
    // records below are there so that the pushes for the mine, the boxes and the bay find
    // something to change; "10001" is the RoleId in kPlayer.
    store.ServerData->SetBuildingDeviceUpgradeStartTime(5);
    store.treasureData = New<TreasureData::TreasureData>();
    store.specialboxData = New<SpecialboxData>();
    store.ResCollectionDatas["10001"] = New<ResCollectionData>();
    // Drops the changes made by this setup and makes it the state that the push is compared with.
    log.Take();
    Push(each.push, each.data);
    return log.Take();
  }
};

// Changes come before the event that follows them, sorted by path, and those that fell to 0 or
// empty come after the others. So BuildingDeviceLevelUp lists the new level and "upgraded=true"
// first, then the two values that became 0. Where a push occurs twice, the cases take different
// branches: an update for owner "9", who has no bay here, raises the event but changes nothing.
// LimitGiftPackAdd puts its packs in front one by one, so 1 and 2 before an old 3 end as 2, 1, 3.
const std::vector<Case> kPushCases = {
    {"AssertsUpdate", R"([{"Id": 10001, "Count": 5}, {"Id": 10002, "Count": 7}])",
     "player.GameData.Asserts[10001]=5 EVNET_UPDATE_PROPS_10001 "
     "player.GameData.Asserts[10002]=7 EVNET_UPDATE_PROPS_10002 EVNET_UPDATE_ASSETS"},
    {"AssertsUpdate", "[]", "EVNET_UPDATE_ASSETS"},
    {"ExpUpdate", R"({"Exp": 11, "Level": 4})",
     "player.GameData.Level=4 player.GameData.TotalExp=11 EVENT_GAME_LEVEL EVENT_GAME_EXP"},
    {"ExpUpdate", R"({"Exp": 12, "Level": 3})", "player.GameData.TotalExp=12 EVENT_GAME_EXP"},
    {"DragonSoulExpUpdate", R"({"Exp": 21, "Level": 3})",
     "player.DragonSoulData.Level=3 player.DragonSoulData.TotalExp=21 "
     "EVENT_DRAGON_SOUL_LEVEL:3 EVENT_DRAGON_SOUL_EXP:21"},
    {"DragonSoulExpUpdate", R"({"Exp": 20, "Level": 2})", ""},
    {"DragonSoulAttributeUpdate", R"({"Hp": 8})",
     "player.DragonSoulData.AttributeInfo.Hp=8 EVENT_DRAGON_SOUL_ATTR_INGO_UPDATE"},
    {"BuildingDeviceLevelUp", "6",
     "player.GameData.BuildingDeviceLevel=6 upgraded=true "
     "player.GameData.BuildingDeviceUpgradeNeedTime=0 upgradeStart=0 EVENT_CHEST_LEVEL_UP"},
    {"ResCollectFinish", R"({"OwnerId": "9", "CollectFatigue": 2})",
     R"(bays["9"].CollectFatigue=2 bays["9"].OwnerId="9" EVENT_COLLECTION_FINISH)"},
    {"ResCollectionUpdate", R"({"Index": 3})",
     R"(bays["10001"].Collections[3].Index=3 EVENT_COLLECTION_UPDATE)"},
    {"ResCollectionUpdate", R"({"Index": 3, "OwnerId": "9"})", "EVENT_COLLECTION_UPDATE"},
    {"DailyDataUpdate", R"({"DungeonDailyData": {"DamageDungeonTimes": 2}})",
     "player.DailyData.DungeonDailyData.DamageDungeonTimes=2 EVENT_DUNGEON_TRIES_UPDATE"},
    {"AttributeInfoUpdate", R"({"Hp": 9})",
     "player.AttributeInfo.Hp=9 EVENT_ATTRIBUTE_INFO_UPDATE"},
    {"Chat", R"([{"Id": 1}, {"Id": 2}])", "chat:2"},
    {"BuildEquipmentDrop", R"({"Id": 10001, "Count": 5})", "EVENT_BUILD_EQUIPMENT_DROP:10001,5"},
    {"AssertsGet", R"([{"Id": 10001, "Count": 5}])", "EVENT_ASSERT_GET:[10001x5]"},
    {"BanPlayerChat", "1", "player.IsBanChat=1"},
    {"UpgradeTask", R"({"Salary": 4})", "player.UpgradeTask.Salary=4 EVENT_TITLE_MEN_CHANGED"},
    {"UpgradeTask", R"({"LevelTaskId": 20004})",
     "player.GameData.Stage=4 player.Outward=4 player.UpgradeTask.LevelTaskId=20004 "
     "EVENT_TITLE_MEN_CHANGED"},
    {"UnionAssistance", "true", "player.UnionAssistance=true EVENT_UNION_ASSITANCE_CHANGED"},
    {"AdventureLevel", "12", "player.GameData.AdventureLevelId=12 EVENT_ADVANCED_LEVEL_CHANGE"},
    {"MainTask", R"({"TaskId": 5})", "player.CurrentTask.TaskId=5 EVENT_TASK_UPDATE"},
    {"ResDungeonChallenge", "8", "player.GameData.DungeonChallengeId=8"},
    {"PvPRankUpdate", R"({"RankIndex": 9})",
     "player.PvPRankData.RankIndex=9 EVENT_PVP_RANK_CHANGE"},
    {"DragonSell", R"([{"Id": 10001, "Count": 5}])", "EVENT_DRAGON_SELL_ASSETS:[10001x5]"},
    {"DragonDataUpdate", R"({"WishDragon": 7})", "player.DragonData.WishDragon=7"},
    {"LimitGiftPackAdd", R"([{"Id": 1, "ReceivedTime": 0}, {"Id": 2, "ReceivedTime": 0}])",
     "player.GiftPacks[0].Id=2 player.GiftPacks[1].Id=1 player.GiftPacks[2].Id=3 "
     "EVENT_GIFTPACKS_CHANGE"},
    {"TempEquipmentsUpdate", R"([{"Id": "c"}])", R"(player.GameData.TempEquipments[0].Id="c")"},
    {"UpdateAdTimes", R"({"SymbolAdTimes": 3, "TalentAdTimes": 4})",
     "player.SymbolAdTimes=3 player.TalentAdTimes=4 EVENT_AD_TIMES_FRESH"},
    {"UpdateAdTimes", R"({"DragonAdTimes": 2})", "player.DragonAdTimes=2 EVENT_AD_TIMES_FRESH"},
    {"TempEquipmentAdd", R"({"Id": "c", "SecondaryIndex": 0, "TertiaryIndex": 0})",
     R"(player.GameData.RewardEquipments[1].Id="c")"},
    {"PrivilegeDataUpdate",
     R"({"ResDungeonMaxTimes": 1, "PvPTicketMaxCount": 2, "BossMaxDayCount": 3,
           "BossStorageMaxCount": 4})",
     "player.BossMaxDayCount=3 player.BossStorageMaxCount=4 player.PvPTicketMaxCount=2 "
     "player.ResDungeonMaxTimes=1 EVENT_DUNGEON_TRIES_UPDATE EVENT_BOSS_UPDATE "
     "EVNET_UPDATE_PROPS_10006"},
    {"ActivityEntrances", R"([{"Id": 2001, "LimitLevel": 5}, {"Id": 2101}])",
     "activities[2001].Id=2001 activities[2001].LimitLevel=5 activities[2101].Id=2101 "
     "EVENT_ACTIVITY_DATA_REFRESH"},
    {"ActivityStart", "2001", "DAILY_REWARD_BONUS_ACTIVITY_START:2001"},
    {"ActivityEnd", "2001", "DAILY_REWARD_BONUS_ACTIVITY_END:2001"},
    {"TriggerTalent", "10003", "EVENT_TALENT_SKILL_SHOW:10003"},
    {"Remind", "[25, 66]", "remind:25 remind:66"},
    {"UpdateUnionStatus", "true", ""},
    {"UpdateUnionStatus", "false", "player.UnionId=0 EVENT_UNION_EXIST"},
    {"UpdateCounter", R"({"1": 6, "4": 2})",
     "player.Counter[1]=6 player.Counter[4]=2 EVENT_COUNTER_UPDATE"},
    {"BossUpdate",
     R"({"BossStorageMaxCount": 1, "BossStorageCurCount": 2, "BossMaxProgress": 3,
           "BossCurProgress": 4, "BossMaxDayCount": 5, "Avatar": 6})",
     "player.BossCurProgress=4 player.BossMaxDayCount=5 player.BossMaxProgress=3 "
     "player.BossStorageCurCount=2 player.BossStorageMaxCount=1 player.BossTodayCount=0 "
     "EVENT_BOSS_UPDATE"},
    {"SpecialMonsterUpdate",
     R"({"SpecialMonsterDailyCount": 1, "SpecialMonsterCurProgress": 2, "Avatar": 6})",
     "player.SpecialMonsterCurProgress=2 player.SpecialMonsterDailyCount=1 "
     "EVENT_SPECIAL_MONSTER_UPDATE"},
    {"UpdateTotalRecharge", "30", "EVENT_TOTAL_RECHARGE"},
    {"TotalRechargeChange", "4.5", "player.TotalRechargeAmount=4.5 EVENT_TOTAL_RECHARGE"},
    {"UpdateServerInit", R"({"ServerOpenDay": 3})", "player.ServerOpenDay=3"},
    {"UpdateAppearance",
     R"({"Avatar": 0, "Outward": 2, "AvatarFrame": 3, "Arms": 5, "Bubble": 6, "Title": 7,
           "RoleType": 10002})",
     "player.Arms=5 player.AvatarFrame=3 player.Bubble=6 player.Outward=2 "
     "player.RoleType=10002 player.Title=7 EVENT_APPEARENCE_UPDATE"},
    {"UpdateAppearance", R"({"Avatar": 5})", "player.Avatar=5 EVENT_APPEARENCE_UPDATE"},
    {"SpecialBossUpdate", R"({"ChallengeTimes": 2})",
     "specialBoss.ChallengeTimes=2 EVENT_SPECIAL_BOSS_DATA_UPDATE"},
    {"WeeklyCardUpdate", R"({"DailyFreeReward": true})",
     "player.WeeklyCardData.DailyFreeReward=true EVENT_WEEKLY_CARD_DATA_UPDATE"},
    {"DailyRechargeGiftPackUpdate", R"({"DailyGiftPack": {"5": true}})",
     "player.DailyRechargePack.DailyGiftPack[5]=true EVENT_DAILY_RECHARGE_DATA_UPDATE"},
    {"UpgradeLimitGiftPackUpdate", R"({"5": {"RechargeId": 5}})",
     "player.UpgradeLimitGiftPacks[5].RechargeId=5 EVENT_UPGRADE_LIMIT_GIFTPACKS_UPDATE"},
    {"InscriptDataUpdate", R"([{"Id": "y"}])",
     R"(player.SymbolData.Inscripts[1].Count=1 player.SymbolData.Inscripts[1].Id="y" )"
     "EVENT_SYMBOL_INSCRIPT_UPDATE"},
    {"SpecialBuffUpdate", R"({"Id": 2, "Count": 9})",
     "player.SpecialBuffTimes=9 player.SpecialBuffType=2 EVENT_SPECIAL_BUFF_UPDATE"},
    {"WorldBossActivety", R"({"Status": true})",
     "worldBoss.Status=true EVENT_WORLD_BOSS_ACTIVE_UPDATE"},
    {"UpdateOneStrikeProgress", "3", "player.OneStrikeProgress=3 EVNET_UPDATE_STRIKE_UPDATE"},
    {"UpdateTreasureBonds", R"([{"Id": 1}])",
     "mine.TreasureBonds[0].Id=1 EVENT_MINECAVES_COLLECTION_UPDATE"},
    {"UpdateMapTreasureBonds", R"([{"Id": 1}])",
     "mine.TreasureMapBonds[0].Id=1 EVENT_MINECAVES_MAP_BONDS_UPDATE"},
    {"UpdateCarouselData", R"({"TreasureNum": 2, "NewTaskedList": [1]})",
     "boxes.TreasureNum=2 EVENT_SPECIALBOX_BOWL_BUY"},
};

// Listens to the events of all cases before the first is played, so that an event known from one
// case is also noticed when another raises it unexpectedly.
TEST_F(PushesTest, ChangeWhatTheyTellAndAnnounceItInOrder) {
  for (auto& each : kPushCases) log.ListenTo(each.log);
  for (auto& each : kPushCases) EXPECT_EQ(Play(each), each.log) << each.push << " " << each.data;
}

// After a push that raises events, the store holds the changed player. Each field that differs
// from kPlayer is then announced by itself, as if a whole new state had brought it, and must raise
// an event too.
TEST_F(PushesTest, ChangeNothingThatAReconnectBringsInSilence) {
  for (auto& each : kPushCases) log.ListenTo(each.log);
  for (auto& each : kPushCases) {
    // A push that raises no event, such as BanPlayerChat, has nothing that a new state would have
    // to repeat.
    if (EventsIn(Play(each)).empty()) continue;
    EXPECT_EQ(log.FindSilentChanges(kPlayer), "") << each.push;
  }
}

// Runs each push with the shared sparse payloads and with its own data, on a player without the
// values of kPlayer. Failures are looked for in the error log, which is emptied after each
// payload, so a message names the push and the data that caused it.
TEST_F(PushesTest, NoneThrowsForAbsentData) {
  LogWatch errors;
  for (auto& each : kPushCases) {
    std::vector<const char*> payloads(std::begin(kSparsePayloads), std::end(kSparsePayloads));
    payloads.push_back(each.data);
    for (const char* data : payloads) {
      // A new player for each payload, so that records filled in by one don't help the next.
      store.ServerData = New<GamePlayerData>();
      store.ServerData->CheckNull();
      Push(each.push, data);
      EXPECT_THAT(errors.TakeErrors(), testing::IsEmpty()) << each.push << " " << data;
    }
  }
}

// A payload is taken whole or not at all: the amount 4400.5 also keeps the readable 10002 from
// being applied. A null in the list is skipped, though, and 5.0 counts as 5. This test calls no
// ListenTo(), so the expected text for that case has the change without its events.
TEST_F(PushesTest, ChangeNothingThatTheyCannotRead) {
  // Builds a list of 100,001 empty records, which must be refused. The string has to live as long
  // as the cases, which keep its c_str().
  std::string huge = "[{}";
  for (int i = 0; i < 100'000; ++i) huge += ",{}";
  huge += "]";
  // In the case with "level", Level 3 and Exp 10 equal those of kPlayer, so a change could come
  // only from the lower-case key.
  const Case cases[] = {
      {"AssertsUpdate", R"([{"Id": 10001, "Count": 4400.5}, {"Id": 10002, "Count": 7}])", ""},
      {"AssertsUpdate", R"([null, {"Id": 10001, "Count": 5.0}])",
       "player.GameData.Asserts[10001]=5"},
      {"ExpUpdate", R"({"Level": 3, "Exp": "much"})", ""},
      {"ExpUpdate", R"({"Level": 3, "Exp": 10, "level": 9})", ""},
      {"ExpUpdate", "[3, 10]", ""},
      {"BuildingDeviceLevelUp", "null", ""},
      {"TempEquipmentsUpdate", huge.c_str(), ""},
  };
  // The message is cut to 80 characters, as the huge list has more than 300,000.
  for (auto& each : cases)
    EXPECT_EQ(Play(each), each.log) << each.push << " " << std::string(each.data).substr(0, 80);
}

// Pushes that come before the data they belong to must leave no change and raise no event. The
// first two find no player; the other two find a player, but no bay or a null instead of the list.
TEST_F(PushesTest, WaitForThePlayerAndForTheirData) {
  log.ListenTo(
      "EVENT_ATTRIBUTE_INFO_UPDATE EVENT_SPECIALBOX_BOWL_BUY EVENT_COLLECTION_UPDATE "
      "EVNET_UPDATE_ASSETS");
  Push("AttributeInfoUpdate", R"({"Hp": 9})");
  Push("UpdateCarouselData", R"({"TreasureNum": 2})");
  EXPECT_EQ(log.Take(), "");
  store.ServerData = New<GamePlayerData>();
  // Drops whatever the new player itself adds to the log.
  log.Take();
  Push("ResCollectionUpdate", R"({"Index": 3})");
  Push("AssertsUpdate", "null");
  EXPECT_EQ(log.Take(), "");
}

}  // namespace
