#include <fmt/format.h>

#include "data/replies/DragonValley.h"
#include "data/replies/Runes.h"
#include "engine/base/Time.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Ids.h"
#include "net/commands/Activities.h"
#include "net/commands/Arena.h"
#include "net/commands/Bag.h"
#include "net/commands/Bay.h"
#include "net/commands/Campaign.h"
#include "net/commands/DragonValley.h"
#include "net/commands/Dragons.h"
#include "net/commands/Field.h"
#include "net/commands/Goddesses.h"
#include "net/commands/Guild.h"
#include "net/commands/GuildWar.h"
#include "net/commands/Profile.h"
#include "net/commands/Runes.h"
#include "net/commands/Session.h"
#include "net/commands/Shop.h"
#include "net/commands/Talents.h"
#include "net/commands/TreasureMine.h"
#include "records/Shop.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonValley.h"
#include "records/growth/Runes.h"
#include "records/guild/GuildWarMap.h"
#include "tests/data/StateLog.h"
#include "tests/net/GameServer.h"

using namespace Commands;

namespace {

constexpr const char* kPlayer = R"({
  "RoleId": "7", "UnionId": "8",
  "GameData": {"IdActivityClick": 1009, "AdventureLevelId": 4, "Stage": 3},
  "UpgradeTask": {"LevelTaskId": 20003}, "LifelongCardLevel": 712,
  "talentTheaterData": {"Task": [{"Id": 9}], "Value": 180},
  "dragonExploringData": {"Income": 9, "IncomeTime": 1},
  "topBattleData": {"topBattlePeakData": {"RefreshNum": 1}},
  "GiftedData": {"AllGifted": {"10001": {"Id": 10001, "Level": 2}}},
  "DragonData": {"WishDragon": 2}, "Talent": {"AdGetTimes": 1},
  "SymbolData": {"GetSymbolTimes": 45,
    "AllSymbols": {"3": {"ConfigId": 3, "InscriptIds": ["a", ""]}},
    "Inscripts": [{"Id": "a", "SymbolId": 3}, {"Id": "b"}], "Collections": [{"ConfigId": 5}]}})";
constexpr const char* kMine = R"({
  "Temp": [{"Type": 1, "ConfigId": 11, "SkillId": 4}, {"Type": 2, "ConfigId": 12}],
  "TreasureBonds": [{"Id": 5}, {"Id": 6}]})";

struct Case {
  void (*send)();
  const char* data;
  const char* log;  // changes and events in their order
};

const Case kReplies[] = {
    {[] { GetOneStrikeNum(); }, "12", "monsters=12"},
    {[] { UseNameProps(1, "b"); }, "[]",
     R"(player.ModifyNameTimes=-1 player.Name="b" EVENT_ATTRIBUTE_INFO_UPDATE)"},
    {[] { ActivateAppearance(7); }, "null",
     "player.AppearanceUnlockDict[7].Id=7 player.AppearanceUnlockDict[7].Level=1 "
     "EVENT_APPEARENCE_UPDATE"},
    {[] { UseAppearance(7); }, "null",
     "player.IsSelectOutward=true player.Outward=7 EVENT_APPEARENCE_UPDATE"},
    {[] { GetMilitaryRankDailySalary(); }, "null",
     "player.UpgradeTask.IsSalaryGet=true EVENT_TITLE_MEN_CHANGED"},
    {[] { GetLifelongCardDailyReward(); }, "[]",
     "player.LifelongDailyReward=true EVENT_PURCHASE_RIGHT_CARD_FOREVER_REWARD"},

    {[] { SetupMagicCircle(1); }, R"({"CircleLevel": 2})",
     "player.MagicCircle.CircleLevel=2 EVENT_MAGIC_CIRCLE_UPDATE"},
    {[] { GetFairyData(); }, R"({"TravelCount": 3})",
     "player.FairyData.TravelCount=3 EVENT_FAIRY_UPDATE"},
    {[] { UpgradeTalent(5); }, R"({"Level": 2})",
     "player.Talent.AllTalents[5].Level=2 EVENT_TALENT_UPGRADE EVENT_GENIE_ISLAND_DATA_REFRESH"},
    {[] { SetupTalent(5); }, "[5]",
     "player.Talent.InBattleTalents[0]=5 EVENT_TALENT_UPGRADE EVENT_GENIE_ISLAND_DATA_REFRESH"},
    {[] { GetTalent(3); }, "[]",
     "player.Talent.GetTalentTimes=3 EVENT_GENIE_ISLAND_DATA_REFRESH EVENT_TALENT_GET:3"},
    {[] { UpgradeTalentCollection(5); }, R"({"ConfigId": 5})",
     "player.Talent.Collections[0].ConfigId=5 EVENT_COLLECTION_UPDATE"},
    {[] { UpgradeGifted(10007); }, R"({"Id": 10007, "Level": 1})",
     "player.GiftedData.AllGifted[10007].Id=10007 player.GiftedData.AllGifted[10007].Level=1 "
     "EVENT_ROLE_TALENT_UPGRADE_10007"},

    {[] { RequestUnionAssistance(); }, "true",
     "player.AssistanceTime=1 EVENT_RING_UNION_ASSITANCE"},
    {[] { BuyStaff(); }, "3", "EVENT_STAFF_COUNT_CHANGE EVENT_COLLECTION_UPDATE"},
    {[] { CollectResource("9", "a", 2); }, R"({"OwnerId": "9"})", "EVENT_COLLECTION_UPDATE"},
    {[] { RecallStaff("9", "a"); }, R"({"OwnerId": "9"})", "EVENT_COLLECTION_UPDATE"},

    {[] { ForgetDragonSoul(); }, "0", "EVENT_DRAGON_SOUL_SELL:0"},
    {[] { SetupDragonSoul(); }, R"({"Recycle": 150})", ""},
    {[] { SetupDragonSoul(); }, R"({"IsReplace": true, "Recycle": 150})",
     "EVENT_DRAGON_SOUL_SELL:150"},

    {[] { GetGenieTheaterTaskReward(); }, "null",
     "player.talentTheaterData.Task[0].IsGetReward=true EVENT_TALENT_THEATER_TASK_REWARD "
     "EVENT_GENIE_THREATER_DATA_REFRESH"},
    {[] { GetGenieTotalRechargeData(); }, "70",
     "player.talentTheaterData.TotalRecharge=70 EVENT_GENIE_THREATER_DATA_REFRESH"},
    {[] { StartShow(1, 0, 0, 0); }, R"({"Value": 20})", "player.talentTheaterData.Value=200"},
    {[] { GetSpecialBossData(); }, R"({"EndTime": 5})",
     "specialBoss.EndTime=5 EVENT_SPECIAL_BOSS_DATA_UPDATE"},
    {[] { GetSpecialBossData(); }, "null", "EVENT_SPECIAL_BOSS_DATA_UPDATE"},

    {[] { GetWarFundData(8); }, "null", ""},
    {[] { GetWarFundData(8); }, R"({"Count": 2})",
     "player.SupplyData[8].Count=2 EVENT_SUPPLY_UPDATE"},
    {[] { ReceiveWarFundReward(8); }, "5", "EVENT_SUPPLY_PROPS_REVICE"},

    {[] { GetCycleActivityData(); }, "null", "EVENT_POLLARS_CLIMB_DATA_REFRESH"},
    {[] { GetCycleActivityReward(1); }, "{}", "EVENT_POLLARS_CLIMB_DATA_REFRESH"},
    {[] { GetRankDataList(2); }, R"({"MyRank": 3})", "EVENT_GENERAL_RANK_DATA:record"},
    {[] { GetCarouselActivityData(); }, R"({"Num": 3})", "boxes.Num=3 EVENT_SPECIALBOX_GET_RESULT"},
    {[] { GetCarouselActivityData(); }, "null", ""},
    {[] { GetCarouselActivityRewards(1); }, R"([{"Id": 5, "Count": 2}])",
     "boxes.Num=1 EVENT_SPECIALBOX_GET_REWARDS:[5x2]"},
    {[] { GetCarouselActivityRewardsByAd(); }, R"([{"Id": 5, "Count": 2}])",
     "EVENT_SPECIALBOX_GET_REWARDS:[5x2] boxes.AdCount=1 EVENT_SPECIALBOX_GET_RESULT"},
    {[] { GetCarouselActivityTaskReward(); }, R"({"TreasureNum": 4, "NewTaskedList": [1]})",
     "boxes.NewTaskedList[0]=1 boxes.TaskedList[0]=1 boxes.TreasureNum=4 "
     "EVENT_SPECIALBOX_TASK_REVICE"},

    {[] { GetWorldBoss(); }, R"({"ChallengeTimes": 2, "BuyTimes": 4})",
     "boss.BuyTimes=4 EVENT_WORLD_BOSS_TURNTABLE_UPDATE EVENT_WORLD_BOSS_DATA_UPDATE "
     "EVENT_WORLD_BOSS_CHALLENGETIMES_UPDATE"},
    {[] { StartWorldBoss(); }, "{}",
     "boss.ChallengeTimes=1 EVENT_WORLD_BOSS_CHALLENGETIMES_UPDATE "
     "EVENT_WORLD_BOSS_BATTLE_DATA:record"},
    {[] { QuickStartWorldBoss(); }, R"({"WorldBossDamage": 99})",
     "boss.ChallengeTimes=1 boss.WorldBossDamage=99 EVENT_WORLD_BOSS_CHALLENGETIMES_UPDATE "
     "EVENT_WORLD_BOSS_DATA_UPDATE"},
    {[] { GetWorldBossDamageRewards(3); }, "[]",
     "boss.DamageReward[3]=true EVENT_WORLD_BOSS_OPEN_REWARDBOX_UPDATE:3 "
     "EVENT_WORLD_BOSS_DATA_UPDATE"},
    {[] { BuyWorldBossTimes(2); }, "null",
     "boss.BuyTimes=3 boss.ChallengeTimes=4 EVENT_WORLD_BOSS_CHALLENGETIMES_UPDATE"},
    {[] { GetCarouselRewards(1); }, R"([{"Id": 5, "Count": 2}])",
     "EVENT_WORLD_BOSS_TURNTABLE_TURN_RESULT:[5x2] EVENT_WORLD_BOSS_TURNTABLE_UPDATE"},

    {[] { GetDragonExploring(); }, R"({"Income": 3, "IncomeTime": 1})",
     "player.dragonExploringData.Income=3 EVENT_DRAGONEXPLORING_DATA"},
    {[] { GetTreeRewards(1); }, R"([{"Id": 5, "Count": 2}])",
     "EVENT_DRAGONEXPLORING_WISHTREE_RESULT:[5x2]"},
    {[] { GetDragonExploringTaskReward(); }, "null",
     "EVENT_DRAGONEXPLORING_TASK_REWARD EVENT_DRAGONEXPLORING_DATA"},
    {[] { QuickReceiveIncome(); }, "25", "EVENT_VALLEY_INCOME_TAKEN"},
    {[] { ReceiveIncome(); }, "25",
     "player.dragonExploringData.Income=0 EVENT_DRAGONEXPLORING_INCOME EVENT_VALLEY_INCOME_TAKEN"},
    {[] { GetDragonExploringIncome(); }, R"({"Income": 10, "IncomeTime": 2})",
     "player.dragonExploringData.Income=10 player.dragonExploringData.IncomeTime=2 "
     "EVENT_DRAGONEXPLORING_INCOME"},
    {[] { GetDragonRandDataList(1); }, R"({"MyRank": 3})",
     "player.dragonExploringRankData.MyRank=3 EVENT_DRAGONEXPLORINGRANK_DATA"},
    {[] { GetDragonExploringStatus(); }, R"([{"Id": 4, "IsEnabled": false}])",
     "player.dragonExploringStatusList[0].Id=4 EVENT_DRAGONEXPLORINGRANK_STATUS"},

    {[] { GetSymbol(10); }, R"([{"Id": 5, "Count": 2}])",
     "player.SymbolData.GetSymbolTimes=5 EVENT_SYMBOL_GET_RESULT:[5x2] "
     "EVENT_SYMBOL_GET_TIMES_UPDATE"},
    {[] { GetSymbolByAd(); }, R"({"Id": 5, "Count": 2})",
     "player.SymbolData.AdGetTimes=1 EVENT_SYMBOL_GET_RESULT:[5x2] "
     "EVENT_SYMBOL_AD_UPDATE"},
    {[] { UnlockSymbol(4); }, R"({"ConfigId": 4})",
     "player.SymbolData.AllSymbols[4].ConfigId=4 EVENT_SYMBOL_DATA_UPDATE "
     "EVENT_SYMBOL_DATA_UPDATE_4"},
    {[] { ResetSymbol(3); }, R"({"ConfigId": 3})",
     R"(player.SymbolData.AllSymbols[3].InscriptIds[0]=0 )"
     "player.SymbolData.Inscripts[0].SymbolId=0 EVENT_SYMBOL_DATA_UPDATE "
     "EVENT_SYMBOL_DATA_UPDATE_3"},
    {[] { SetupSymbol(3); }, "true",
     "player.SymbolData.InBattleSymbolIds[2]=3 EVENT_SYMBOL_DATA_UPDATE "
     "EVENT_SYMBOL_DATA_UPDATE_3"},
    {[] { SetupInscript(3, "b", 0); }, "true",
     R"(player.SymbolData.AllSymbols[3].InscriptIds[0]="b" )"
     "player.SymbolData.Inscripts[1].SymbolId=3 player.SymbolData.Inscripts[0].SymbolId=0 "
     "EVENT_SYMBOL_DATA_UPDATE EVENT_SYMBOL_INSCRIPT_UPDATE EVENT_SYMBOL_DATA_UPDATE_3"},
    {[] { MergeInscript(1); }, R"({"Data": [{"Id": "a", "SymbolId": 3}]})",
     "player.SymbolData.Inscripts[1].Count=0 player.SymbolData.Inscripts[1].Id=0 "
     "EVENT_SYMBOL_INSCRIPT_UPDATE"},
    {[] { UpgradeSymbolCollection(5); }, R"({"ConfigId": 5, "Level": 2})",
     "player.SymbolData.Collections[0].Level=2 EVENT_COLLECTION_DATA_UPDATE "
     "EVENT_COLLECTION_DATA_UPDATE_5"},

    {[] { Excavator(3, 7); }, R"({"Status": 2, "AddLienCount": 1, "Treasure": [{"Type": 3}],
                                 "MapIncrement": [[{"Id": 8}]]})",
     "mine.TotalExp=1 mine.TreasureMap[0][0].Id=8 EVENT_MINECAVES_EXP_UPDATE "
     "mine.Temp[0].Type=3 mine.Temp[0].ConfigId=0 mine.Temp[0].SkillId=0 mine.Temp[1].ConfigId=0 "
     "mine.Temp[1].Type=0 EVENT_MINECAVES_TEMP_UPDATE EVENT_MINECAVES_GRIDS_STATE:3,7,2 "
     "EVENT_MINECAVES_GRIDS_ADD:1 EVENT_MINECAVES_SHOW_DIG_RESULT:record"},
    {[] { AutoExcavator(); },
     R"({"X": 4, "Y": 5, "Treasure": [{"Type": 1, "ConfigId": 11, "SkillId": 4}]})",
     "EVENT_MINECAVES_MAP_AUTO_RESULT:4,5 mine.TotalExp=2 EVENT_MINECAVES_EXP_UPDATE "
     "mine.Temp[1].ConfigId=0 mine.Temp[1].Type=0 EVENT_MINECAVES_TEMP_UPDATE "
     "EVENT_MINECAVES_GRIDS_STATE:4,5,0 EVENT_MINECAVES_GRIDS_ADD:0 "
     "EVENT_MINECAVES_SHOW_DIG_RESULT:record"},
    {[] { Strengthen(1); }, R"({"QuaLevel": 2})",
     "mine.QuaLevel=2 EVENT_MINECAVES_SHOVEL_LEVEL_UPDATE"},
    {[] { ForgetTreasure(); }, "20",
     "mine.Temp[0].ConfigId=12 mine.Temp[0].Type=2 mine.Temp[0].SkillId=0 mine.Temp[1].ConfigId=0 "
     "mine.Temp[1].Type=0 EVENT_MINECAVES_FORGET:20"},
    {[] { UpgradeTreasureCollection(6); }, "null",
     "mine.TreasureBonds[1].Activated=true EVENT_MINECAVES_COLLECTION_UPDATE"},
    {[] { SelectTreasureMap(2); }, "null", "mine.MapType=2 EVENT_MINECAVES_MAP_UPDATE"},

    {[] { GetTreasure(); }, R"({"Temp": [{"Type": 1}, {"Type": 2}]})",
     "mine.Temp[0].ConfigId=0 mine.Temp[0].SkillId=0 mine.Temp[1].ConfigId=0 "
     "mine.TreasureBonds[0].Id=0 mine.TreasureBonds[1].Id=0 EVENT_MINECAVES_DATA_UPDATE "
     "EVENT_MINECAVES_SHOVEL_LEVEL_UPDATE EVENT_MINECAVES_TREASUREITEMS_UPDATE "
     "EVENT_MINECAVES_SKILL_UPDATE EVENT_MINECAVES_EXP_UPDATE EVENT_MINECAVES_MAP_BONDS_UPDATE "
     "EVENT_MINECAVES_COLLECTION_UPDATE EVENT_MINECAVES_TEMP_UPDATE"},
};

// These tell of what is there.
const Case kRepliesOnRecords[] = {
    {[] { UpgradeGameLevelLimit(); }, "4", "EVENT_TITLE_MEN_CHANGED"},
    {[] { GetDragonData(); }, R"({"InBattleDragonId": 4, "WishDragon": 2})",
     "player.DragonData.InBattleDragonId=4 EVENT_DRAGON_BATTLE_CHANE "
     "EVENT_DRAGON_MAIN_VIEW_REFRESH"},
    {[] { GetDragonData(); }, R"({"WishDragon": 2})", ""},
    {[] { LockDragon(3); }, "true", "EVENT_DRAGON_MAIN_VIEW_REFRESH"},
    {[] { SetupBattleDragon(4); }, "4",
     "player.DragonData.InBattleDragonId=4 EVENT_DRAGON_MAIN_VIEW_REFRESH "
     "EVENT_DRAGON_BATTLE_CHANE"},
    {[] { SetupCooperateDragon(3, 4); }, "4",
     "EVENT_DRAGON_MAIN_VIEW_REFRESH EVENT_DRAGON_BATTLE_CHANE"},
    {[] { GetTalentData(); }, R"({"InBattleTalents": [5], "AdGetTimes": 1})",
     "player.Talent.InBattleTalents[0]=5 EVENT_TALENT_UPGRADE EVENT_GENIE_ISLAND_DATA_REFRESH"},
    {[] { ResetAllGifted(); }, "null",
     "player.GiftedData.AllGifted[10001].Id=0 player.GiftedData.AllGifted[10001].Level=0 "
     "EVENT_ROLE_TALENT_RESET"},
    {[] { GetSelfUnionData(); }, R"({"Id": "8"})",
     R"(player.SelfUnionData.Id="8" EVENT_UNION_UPDATE)"},
    {[] { GetPeak(); }, R"({"RefreshNum": 2})",
     "player.topBattleData.topBattlePeakData.RefreshNum=2 EVNET_UPDATE_PROPS_10074 "
     "EVENT_PEAK_LADDER_UPDATE"},
    {[] { RefreshPeakList(); }, R"([{"Index": 5}])",
     "player.topBattleData.topBattlePeakData.List[0].Index=5 "
     "player.topBattleData.topBattlePeakData.RefreshNum=2 EVENT_PEAK_LADDER_UPDATE"},
    {[] { ReceiveRankingRewards(); }, "null", "EVENT_PEAK_LADDER_UPDATE"},
    {[] { UnsetupInscript(3, "a", 0); }, "true",
     "player.SymbolData.AllSymbols[3].InscriptIds[0]=0 player.SymbolData.Inscripts[0].SymbolId=0 "
     "EVENT_SYMBOL_DATA_UPDATE EVENT_SYMBOL_INSCRIPT_UPDATE EVENT_SYMBOL_DATA_UPDATE_3"},
    {[] { SetupTreasure(); }, "{}",
     "mine.Parts[0].ConfigId=11 mine.Parts[0].SkillId=4 mine.Parts[0].Type=1 "
     "EVENT_MINECAVES_TREASUREITEMS_UPDATE mine.TreasureSkillData[0].Level=1 "
     "mine.TreasureSkillData[0].SkillId=4 EVENT_MINECAVES_SKILL_UPDATE "
     "EVENT_MINECAVES_SETUP_ITEM:record "
     "mine.Temp[0].ConfigId=12 mine.Temp[0].Type=2 mine.Temp[0].SkillId=0 mine.Temp[1].ConfigId=0 "
     "mine.Temp[1].Type=0"},
};

struct RepliesTest : GameServerTest {
  DataManager& store = EditState();
  StateLog log;
  decltype(ConfigManager::ReadText) tables = ConfigManager::ReadText;

  RepliesTest() {
    ConfigManager::ReadText = [](const std::string& path) -> std::string {
      if (path.ends_with("/GameGlobalConfig.json"))
        return fmt::format(R"([{{"Id": {}, "Value": "50"}}])",
                           int32_t(GlobalSetting::RuneDrawsPerCycle));
      if (path.ends_with("/AppearanceConfig.json")) return R"([{"Id": 7, "Type": 1}])";
      if (path.ends_with("/ActivityTaskConfig.json"))
        return R"([{"Id": 9, "TaskType": "AdventureLevel", "TaskRequestValue": 3}])";
      if (path.ends_with("/SymbolConfig.json")) return R"([{"Id": 3, "Type": 2}])";
      if (path.ends_with("/RechargeConfig.json")) return R"([{"Id": 501}])";
      return "[]";
    };
  }
  ~RepliesTest() override { ConfigManager::ReadText = tables; }

  std::string Play(void (*send)(), const std::string& data) {
    static_cast<RoleState&>(store) = {};
    store.ServerData = New<GamePlayerData>();
    Json::Read(kPlayer, *store.ServerData);
    Json::Read(kMine, store.treasureData);
    store.specialboxData = New<SpecialboxData>();
    Json::Read(R"({"ChallengeTimes": 2, "BuyTimes": 5, "DamageReward": {"3": false}})",
               store.worldBossData);
    return Answer(send, data);
  }
  // What the reply to a command brings about.
  std::string Answer(void (*send)(), const std::string& data) {
    log.Take();
    packets.clear();
    send();
    Received(1);
    auto done = std::make_shared<bool>(false);  // the handler outlives this call
    TcpNetworkClient::RegisterFrameCallback("Done", [done](auto&) { *done = true; });
    Reply(packets[0], data);
    Push("Done", "null");
    Wait([&] { return *done; });
    HeartBeat();  // comes after what else was sent
    Wait([&] { return packets.back().Event == "HeartCheck"; });
    return log.Take();
  }
};

TEST_F(RepliesTest, ChangeWhatTheyTellAndAnnounceItInOrder) {
  LogIn();
  std::vector<Case> cases(std::begin(kReplies), std::end(kReplies));
  cases.insert(cases.end(), std::begin(kRepliesOnRecords), std::end(kRepliesOnRecords));
  for (auto& each : cases) log.ListenTo(each.log);
  for (auto& each : cases) {
    EXPECT_EQ(Play(each.send, each.data), each.log);
    if (!EventsIn(each.log).empty()) {
      EXPECT_EQ(log.FindSilentChanges(kPlayer), "") << each.log;
    }
  }
}

TEST_F(RepliesTest, AnnounceWhatTheyCannotStore) {
  LogIn();
  for (auto& [send, data, expected] : kReplies) {
    static_cast<RoleState&>(store) = {};
    store.ServerData = New<GamePlayerData>();
    store.ServerData->GameData = New<GameData>();
    store.ServerData->GameData->IdActivityClick = kFirstValley.entry;
    log.ListenTo(expected);
    EXPECT_EQ(EventsIn(Answer(send, data)), EventsIn(expected));
  }
}

// Each command brings a count to 3, whether the reply or a push tells it first.
const struct {
  void (*send)();
  const char *reply, *push, *pushed;
  int32_t (*count)(const GamePlayerData& player);
} kCounts[] = {
    {[] { SweepResDungeon(1); }, "[]", "DailyDataUpdate",
     R"({"DungeonDailyData": {"ResDungeonSweepTimes": 3}})",
     [](auto& player) { return player.DailyData->DungeonDailyData->ResDungeonSweepTimes; }},
    {[] { StartDamageDungeon(); }, "{}", "DailyDataUpdate",
     R"({"DungeonDailyData": {"DamageDungeonTimes": 3}})",
     [](auto& player) { return player.DailyData->DungeonDailyData->DamageDungeonTimes; }},
    {[] { UpdateDragonBuyListByAd(); }, R"([{"ConfigId": 6}])", "DragonDataUpdate",
     R"({"AdRefreshTimes": 3, "CatchList": [{"ConfigId": 6}]})",
     [](auto& player) { return player.DragonData->AdRefreshTimes; }},
    {[] { DragonCrystalPay(501, {}); }, "[]", "UpgradeLimitGiftPackUpdate",
     R"({"501": {"BuyLimitTimes": 3}})",
     [](auto& player) { return player.UpgradeLimitGiftPacks.Get(501)->BuyLimitTimes; }},
    {[] { MergeInscript(1); }, R"({"Data": [{"Id": "a"}, {"Id": "b"}, {"Id": "c"}]})",
     "InscriptDataUpdate", R"([{"Id": "c"}])",
     [](auto& player) { return int32_t(player.SymbolData->Inscripts.size()); }},
    {[] { GetSymbol(1); }, "[]", "GameInit", R"({"SymbolData": {"GetSymbolTimes": 3}})",
     [](auto& player) { return player.SymbolData->GetSymbolTimes; }},
    {[] { GetSymbolByAd(); }, "{}", "GameInit", R"({"SymbolData": {"AdGetTimes": 3}})",
     [](auto& player) { return player.SymbolData->AdGetTimes; }},
    {[] { UseNameProps(1, "b"); }, "[]", "GameInit", R"({"ModifyNameTimes": 3})",
     [](auto& player) { return player.ModifyNameTimes; }},
    {[] { UpgradeAppearance(7); }, "null", "GameInit",
     R"({"AppearanceUnlockDict": {"7": {"Id": 7, "Level": 3}}})",
     [](auto& player) { return player.AppearanceUnlockDict.Get(7)->Level; }},
};

TEST_F(RepliesTest, CountOnceWheneverTheServerPushesTheNewCount) {
  store.RegisterEvent();
  LogIn();
  auto countAfter = [&](auto& each, const std::string& order, const std::string& pushed) {
    Json::Read(R"({"DailyData":
      {"DungeonDailyData": {"ResDungeonSweepTimes": 2, "DamageDungeonTimes": 2}},
      "DragonData": {"AdRefreshTimes": 2, "CatchList": [{"ConfigId": 5}]},
      "UpgradeLimitGiftPacks": {"501": {"BuyLimitTimes": 4}},
      "SymbolData": {"Inscripts": [{"Id": "a"}, {"Id": "b"}], "GetSymbolTimes": 2,
      "AdGetTimes": 2}, "ModifyNameTimes": 4,
      "AppearanceUnlockDict": {"7": {"Id": 7, "Level": 2}}})",
               *store.ServerData);
    packets.clear();
    each.send();
    Received(1);
    auto request = packets[0];
    for (char next : order) next == 'r' ? Reply(request, each.reply) : Push(each.push, pushed);
    Settle();
    return each.count(*store.ServerData);
  };
  for (auto& each : kCounts)
    for (const char* order : {"r", "rp", "pr"})
      EXPECT_EQ(countAfter(each, order, each.pushed), 3) << each.push << " " << order;
  // A new day has begun between the two.
  EXPECT_EQ(countAfter(kCounts[0], "pr", R"({"DungeonDailyData": {}})"), 1);
}

TEST_F(RepliesTest, GroupsComeInOrder) {
  LogIn();
  std::string order;
  DKGetGroups([&](const Ptr<DezariDozeror::DTO::GroupIdsResponse>& all) {
    for (auto& group : all->Groups) order += group->GroupId + " ";
  });
  ASSERT_TRUE(Received(1));
  Reply(packets[0], R"({"Groups": [{"GroupId": "2"}, {"GroupId": "10"}, {"GroupId": "9"}]})");
  ASSERT_TRUE(Wait([&] { return !order.empty(); }));
  EXPECT_EQ(order, "9 2 10 ");
}

}  // namespace
