#include <fmt/format.h>

#include "data/TileUtil.h"
#include "driver/Sight.h"
#include "features/kingdom/spoils/DezariDozerorPakageUIView.h"
#include "foundation/config/Props.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Player.h"
#include "records/guild/GuildWarEvent.h"
#include "records/guild/TreasureMaps.h"
#include "sandbox/world/GuildWar.h"
#include "sandbox/world/Guilds.h"
#include "tests/Serving.h"

namespace {

using Sandbox::GuildWar::kBigFragment;
using Sandbox::GuildWar::kDragonScale;
using Sandbox::GuildWar::kMediumFragment;
using Sandbox::GuildWar::kSmallFragment;

struct TreasureLevelTest : CleanTest {};

TEST_F(TreasureLevelTest, ExperienceRaisesOneLevelAtATimeAndStopsAtTheLast) {
  TreasureMaps::Levels levels;
  for (int32_t needed : {20, 30, 50})
    levels.push_back(New<TreasureRewardDataList>(int32_t(levels.size() + 1), needed, 1));
  const struct {
    TreasureMaps::Progress before;
    int32_t gained;
    TreasureMaps::Progress after;
    float fill;
  } cases[] = {{{1, 5, 20}, 10, {1, 15, 20}, 0.75f}, {{1, 15, 20}, 20, {2, 15, 30}, 0.5f},
               {{1, 15, 20}, 5, {2, 0, 30}, 0},      {{3, 45, 50}, 20, {3, 50, 50}, 1},
               {{1, 0, 0}, 5, {1, 0, 0}, 1},         {{7, 10, 20}, 20, {7, 20, 20}, 1}};
  for (auto& each : cases) {
    auto after = each.before.After(each.gained, levels);
    EXPECT_EQ(after, each.after) << each.before.level << " " << each.before.exp;
    EXPECT_FLOAT_EQ(after.Fill(), each.fill);
  }
}

struct WarSpoilsTest : Serving<VeteranTest> {
  TreasureMapDataCollection Maps() { return Serve<TreasureMapDataCollection>("DKGetTreasureMap"); }
  void ExpectMapBar(const TreasureMaps::Progress& progress) {
    Play(fmt::format("expect MapLevel Lv{}\nexpect MapExp {}/{}", progress.level, progress.exp,
                     progress.maxExp));
  }
  std::string TextOn(const std::string& target) {
    Node* label = FindVisible(target);
    return label ? label->Get<Text>()->GetText() : "not visible";
  }
};

TEST_F(WarSpoilsTest, AMapMovesTheBarAtOnceAndARefusalTakesThatBack) {
  RefusalOf("DKUseAllTreasureMap");
  RefusalOf("DKSendTreasureMap", {std::to_string(kBigFragment)});
  auto before = TreasureMaps::ProgressOf(Maps());
  auto after = before.After(20, TreasureMaps::ReadLevels());
  Play("until RewardUIView\nwait 0.5\ntap CloseBtn\nopen DezariDozerorGuildUIContext");
  Play("until \"Rowan shared a big map\"\nwait 0.5\nexpect sent DKGetTreasureMap");
  Play("server refuse DKUseTreasureMap 1\ntap UseBtn");
  Play("expect sent DKUseTreasureMap\nexpect sent DKGetTreasureMap\nwait 1");
  ExpectMapBar(before);

  int64_t scales = PlayerOnServer().Count(kDragonScale);
  Play("server delay DKUseTreasureMap 0.8 1\ntap UseBtn");
  EXPECT_EQ(TextOn("MapExp"), fmt::format("{}/{}", after.exp, after.maxExp));
  Play("until RewardUIView\nwait 0.5\ntap RewardUIView/CloseBtn\nexpect synced");
  EXPECT_EQ(TreasureMaps::ProgressOf(Maps()), after);
  EXPECT_EQ(PlayerOnServer().Count(kDragonScale) - scales,
            TreasureMaps::ReadLevels()[size_t(before.level - 1)]->Ammount);
  ExpectMapBar(after);
  EXPECT_FALSE(FindVisible("ClaimBtn")->Get<Button>()->Interactable()) << "no map is left";
}

TEST_F(WarSpoilsTest, AFragmentsCountRunsAheadAndReturnsAfterARefusal) {
  Play("open DezariDozerorGuildUIContext\nuntil UseMapBtn\nwait 0.5\ntap UseMapBtn");
  Play("until confirmBtn\nwait 0.5\nserver refuse DKSendTreasureMap 1\ntap confirmBtn 1\nwait 1");
  EXPECT_EQ(TextOn("num"), "3");
  Play("server delay DKSendTreasureMap 0.8 1\ntap confirmBtn 1");
  EXPECT_EQ(TextOn("num"), "2");
  Play("wait 1.5\ntap confirmBtn 3\nwait 1\ntap confirmBtn 3");
  Play(
      "until BackpackPropsGuideUIView\nwait 0.5\ntap panel/CloseBtn\nexpect "
      "synced");
  EXPECT_EQ(TextOn("num"), "2");
  auto sent = Maps().senderMap.Get(Client().RoleId);
  EXPECT_EQ(std::tie(sent->type1, sent->type2, sent->type3), std::tuple(1, 0, 1));
}

TEST_F(WarSpoilsTest, TheHistoryCountsSharedMapsAndThoseReceivedBySize) {
  const std::string big = std::to_string(kBigFragment), medium = std::to_string(kMediumFragment);
  Play("skip 14h");  // to midnight, when no rival has shared a map
  for (auto& fragment : {big, medium, medium}) RefusalOf("DKSendTreasureMap", {fragment});
  EXPECT_EQ(RefusalOf("DKReceiveTreasureMap", {medium}), "");
  EXPECT_EQ(RefusalOf("DKReceiveTreasureMap", {std::to_string(kSmallFragment)}),
            "There is no map to use");
  EXPECT_EQ(Maps().currentExp, 10);

  auto row = [this] {
    return TextOn("rankTxt") + " " + TextOn("userNameTxt") + " " + TextOn("smallMapTxt") +
           TextOn("mediumMapTxt") + TextOn("bigMapTxt");
  };
  Play("until RewardUIView\nwait 0.5\ntap RewardUIView/CloseBtn\nwait 0.5");
  Play("open PopupTreasureMapHistoryUIContext\nuntil userNameTxt\nwait 0.5");
  EXPECT_EQ(row(), "1 Rowan 021");
  Play("tap ClaimHistoryBtn\nwait 0.5");
  EXPECT_EQ(row(), "1 Rowan 010");
}

TEST_F(WarSpoilsTest, TheBlackMarketSellsOutAndSendsNothingWithoutScales) {
  RefusalOf("DKBuyShopItem", {"1", "5"});
  PlayerOnServer().Add(kDragonScale, -PlayerOnServer().Count(kDragonScale));
  Play("open DKBlackMarketUIContext\nuntil SoldOutContainer\nwait 0.5");
  EXPECT_EQ(TextOn("LimitTypeBuy"), "Today: 0 left");
  Play("tap BuyBtn\nuntil PurchaseBtn\nwait 0.5\ntap PurchaseBtn\nuntil \"Win fights and hold\"");
  EXPECT_TRUE(Sent("DKBuyShopItem").empty());
}

TEST_F(WarSpoilsTest, AnOpponentIsLookedUpOnItsServerAndALossNamesTheWinnerFirst) {
  Play("kingdom battle1\nbattle raid\nskip 2m\nbattle rival\nskip 12m");
  auto history = Serve<BattleHistoryCollection>("DKGetCombatHistory");
  ASSERT_FALSE(history.FightingHistory.empty());
  auto& opponent = *history.FightingHistory[0]->OpponentInfo;
  ASSERT_FALSE(opponent.IsNpc());
  Play("open DezariDozerorBattleHistoryUIContext\nuntil opponentNameTxt\nwait 0.5");
  Play(fmt::format("expect sent GetCrossPlayerInFo \"{},{}\"", opponent.RoleId, opponent.ServerId));
  EXPECT_NE(TextOn("opponentNameTxt"), "");
  Play("tap ConquestHistoryBtn\nuntil \") from Dawn Wardens.\"");
}

TEST_F(WarSpoilsTest, TheServerPaysEachRewardOnce) {
  EXPECT_EQ(RefusalOf("DKUseTreasureMap", {"0"}), "");
  const struct {
    const char* command;
    Sandbox::Words arguments;
    const char* refusal;
  } cases[] = {{"DKUseTreasureMap", {"0"}, "There is no map to use"},
               {"DKUseTreasureMap", {"999"}, "There is no such map"},
               {"DKSendTreasureMap", {"10001"}, "This is no map fragment"},
               {"DKGetAchievementReward", {"1"}, "This takes more points"},
               {"DKGetAchievementReward", {"11"}, "There is no such reward"},
               {"DKGetAchievementChargedReward", {"5"}, "This takes more points"},
               {"DKGetAchievementChargedReward", {"1"}, ""},
               {"DKGetAchievementChargedReward", {"1"}, "You have claimed this today"},
               {"DKGetScalePoint", {}, "Nothing has been mined since your last claim"},
               {"DKBuyShopItem", {"1", "5"}, ""},
               {"DKBuyShopItem", {"1", "1"}, "Sold out"}};
  for (auto& each : cases)
    EXPECT_EQ(RefusalOf(each.command, each.arguments), each.refusal) << each.command;

  Play("skip 2h");
  EXPECT_EQ(RefusalOf("DKGetAchievementChargedReward", {"1"}), "You have claimed this today");
  Play("skip 1d");
  EXPECT_EQ(RefusalOf("DKGetAchievementChargedReward", {"1"}), "");
  EXPECT_FALSE(Maps().notiList.Get(Client().RoleId)[0]->isReceive);
}

TEST_F(WarSpoilsTest, APaidPackAsksFirstAndAFreeOneLeavesTheBossDotAlone) {
  auto& dots = RedPointSystem::Instance();
  dots.SetRedPointNum(RedPointConst::Union_Boss_Gift, 1);
  int32_t topUps = Serve<GuildTopupDataCollection>("DKGetAchievementCharged").CurrentNum;
  Play("open DezariDozerorPakageUIContext\nuntil GemBtn\nexpect TimeRemain \"in 14:00:00\"");
  Play("wait 1.5\nexpect TimeRemain 13:59:5\ntap GemBtn\nuntil CommonBuyAlertUIView\nwait 0.5");
  EXPECT_TRUE(Sent("DragonCrystalPay").empty());
  Play("tap btnConfirm\nuntil RewardUIView\nwait 0.5\ntap RewardUIView/CloseBtn\nwait 0.5");
  EXPECT_EQ(Serve<GuildTopupDataCollection>("DKGetAchievementCharged").CurrentNum, topUps + 10);

  Play("tap FreeBtn\nuntil RewardUIView\nwait 0.5\ntap RewardUIView/CloseBtn\nexpect synced");
  EXPECT_EQ(dots.GetNode(dots.NameOf(RedPointConst::Union_Boss_Gift))->PointNum(), 1);
  auto order = [] {
    std::string names;
    for (Node* card : FindNodes("ItemHolder/content").at(0)->Children())
      if (card->Active()) names += card->Name().back();
    return names;
  };
  EXPECT_EQ(order(), "123456") << "what is sold out stays in its place";
  Play("tap CloseBtn\nwait 0.5\nopen DezariDozerorPakageUIContext\nuntil Pack5004");
  EXPECT_EQ(order(), "245613") << "until the page opens again";
}

TEST_F(WarSpoilsTest, ARefusedTopUpClaimStaysAndAGrantedOneJoinsItsClaimers) {
  auto before = Serve<GuildTopupDataCollection>("DKGetAchievementCharged");
  Play("open PopupGuildTopupUIContext\nuntil BtnReceive\nwait 0.5");
  Play("server refuse DKGetAchievementChargedReward 1\ntap BtnReceive\nwait 1");
  EXPECT_EQ(TextOn("Title"), "Spend 10 star diamonds together");
  Sent("DKGetAchievementChargedReward").clear();
  Play("tap BtnReceive\nexpect sent DKGetAchievementChargedReward 1\nuntil RewardUIView");
  Play("wait 0.5\ntap RewardUIView/CloseBtn\nwait 2.5");
  EXPECT_EQ(TextOn("Title"), "Spend 10 star diamonds together");
  Play("tap infoBtn 1");
  Play(fmt::format("until ClaimDetail\nexpect ClaimDetail \"({}/{})\"",
                   before.ListClaimedPlayerIds[0].size() + 1, before.PlayerCount));
}

TEST_F(WarSpoilsTest, AfterMidnightTheOpenListsShowTheNewDay) {
  Play("kingdom battle1\nbattle calm\nbattle raid\nskip 10m");
  Play("open PopupAchievementRewardUIContext\nuntil BtnReceive\nwait 0.5");
  Play("open PopupGuildTopupUIContext\nuntil GoTopup\nwait 0.5");
  Play("open DezariDozerorGuildUIContext\nuntil UseBtn\nwait 0.5");
  Play(fmt::format("skip {}s", Sandbox::Today().SecondsLeft() + 1));
  Play("until \"No maps yet\"\nwait 0.5\ntap CloseBtn\nwait 0.5");
  Play("until \"0/10\"\ntap CloseBtn\nuntil \"Best event today: 0\"");
}

TEST_F(WarSpoilsTest, AConquestIsToldAtItsLocalTimeAndItsMineIsPaidOnce) {
  Play("skip 4h\nkingdom battle1\nbattle calm\nbattle raid\nskip 10m");
  auto history = Serve<BattleHistoryCollection>("DKGetCombatHistory");
  ASSERT_EQ(history.ConquestHistory.size(), 1u);
  auto& conquest = *history.ConquestHistory[0];
  Play("open DezariDozerorBattleHistoryUIContext\nuntil \"Dragon Guardian\"");
  Play("expect resultStatusTxt Victory\nwait 0.5\ntap ConquestHistoryBtn\nuntil timeTxt");
  EXPECT_TRUE(Sent("GetCrossPlayerInFo").empty());
  EXPECT_THAT(TextOn("timeTxt"), testing::StartsWith("14:"));
  Play(fmt::format("until \"Dawn Wardens took {} (Watchtower) from its guards.\"\ntap CloseBtn",
                   TileUtil::GetDragonName(conquest.Position)));

  int64_t mined = Serve<MiningResourceDataCollection>("DKGetDragonScaleTile").Tiles[0]->Amount;
  int64_t scales = PlayerOnServer().Count(kDragonScale);
  ASSERT_GT(mined, 0);
  Play("open DezariDozerorGuildUIContext 0\nuntil ButtonClaim\nwait 0.5");
  EXPECT_EQ(TextOn("resourceAmmountTxt"), std::to_string(mined));
  Play("tap ButtonClaim\nuntil RewardUIView\nwait 0.5\ntap RewardUIView/CloseBtn\nexpect synced");
  EXPECT_EQ(TextOn("resourceAmmountTxt"), "0");
  EXPECT_EQ(PlayerOnServer().Count(kDragonScale), scales + mined);

  auto guild = Sandbox::GuildOf(PlayerOnServer());
  auto other = Sandbox::SavedGuilds(PlayerOnServer().server).back();
  for (auto& next : {other, guild}) {
    Sandbox::LeaveGuild(PlayerOnServer());
    Sandbox::JoinGuild(PlayerOnServer(), *next);
    EXPECT_NE(RefusalOf("DKGetScalePoint"), "") << "nor what was mined before one joined";
  }
}

TEST_F(WarSpoilsTest, EveryScreenSurvivesAbsentRecords) {
  for (const char* fault : {"null", "holes"}) {
    Play(fmt::format("server clear\nserver {} 100%", fault));
    for (const char* screen : {"DezariDozerorGuildUI", "DezariDozerorBattleHistoryUI",
                               "DezariDozerorPakageUI", "PopupTreasureMapHistoryUI",
                               "PopupAchievementRewardUI", "PopupGuildTopupUI", "DKBlackMarketUI"})
      Play(fmt::format("open {0}Context\nuntil {0}View\nwait 0.4\ntap CloseBtn\ngone {0}View",
                       screen));
  }
}

}  // namespace
