/*
 * Tests what a guild war season records and pays, and how its screens show it. EndMatch reports a
 * made-up result to the sandbox's listeners, which spares the tests a real match; the effects are
 * then read from the ledger, the mailbox and the open screens. Results go to the match that is
 * current by the clock, so the skips between them decide which day, week or season they count for.
 * The later tests delay, drop or empty the server's replies while the screens are in use.
 */
#include <algorithm>

#include "driver/Sight.h"
#include "features/alliancewar/season/RankingRows.h"
#include "features/alliancewar/season/Standings.h"
#include "foundation/config/Props.h"
#include "records/Lookup.h"
#include "records/Mail.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/handlers/alliancewar/Seasons.h"
#include "sandbox/world/Mail.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

// The field to fill is passed as a member pointer, so one helper serves any int32_t field. The
// list starts with a null entry, which the ranking has to leave out; it also makes the ids start
// at 1.
List<Ptr<UnionAWInforData>> GuildsWith(int32_t UnionAWInforData::* field,
                                       const std::vector<int32_t>& values) {
  List<Ptr<UnionAWInforData>> guilds = {nullptr};
  for (int32_t value : values) {
    auto guild = New<UnionAWInforData>();
    guild->UnionId = std::to_string(guilds.size());
    (*guild).*field = value;
    guilds.push_back(guild);
  }
  return guilds;
}

TEST(WarStandingsTest, EqualPointsKeepTheServersOrder) {
  std::string order;
  for (auto& guild : WarStandings::ByPoints(GuildsWith(&UnionAWInforData::Point, {5, 9, 5, 9})))
    order += guild->UnionId;
  // The guilds 1 to 4 have 5, 9, 5 and 9 points: 2 and 4 lead, then come 1 and 3, both pairs in
  // their old order.
  EXPECT_EQ(order, "2413");
}

struct WarSeasonTest : VeteranTest {
  // Some tests call this and drop the result, just to have the ledger settled before the clock
  // moves on.
  Sandbox::WarLedger& Ledger() { return Sandbox::SettledWarLedger(PlayerOnServer().server); }

  void WinMatch(int32_t defeated) { EndMatch(true, defeated); }

  // The player is the one fighter of the result. Match and opponent are looked up at the time of
  // the call, so a skip has to come before it, not after.
  void EndMatch(bool isWin, int32_t defeated) {
    Sandbox::Player& player = PlayerOnServer();
    Sandbox::WarResult result;
    result.Match = Sandbox::CurrentWarMatch();
    result.GuildId = player.data.UnionId;
    result.OpponentId = Sandbox::WarOpponent(player.server, result.GuildId, result.Match).id;
    result.LanesWon = isWin ? 2 : 1;
    result.IsWin = isWin;
    result.Fighters.push_back({player.id, defeated});
    Sandbox::WarResultListener::TellAll(player.server, result);
  }

  // Mails without medals are passed over. The newest mail comes first, as the 120 of the second
  // day shows.
  std::vector<int64_t> MailedMedals() {
    std::vector<int64_t> medals;
    for (auto& mail : Sandbox::MailsOf(PlayerOnServer()))
      if (auto item = FirstWith(&AssertUpdate::Id, Props::WarMedal, mail->Props))
        medals.push_back(item->Count);
    return medals;
  }

  int64_t MailsAbout(const std::string& subject) {
    return std::ranges::count_if(Sandbox::MailsOf(PlayerOnServer()), [&](auto& mail) {
      return mail->Title.starts_with("Alliance War: " + subject);
    });
  }
};

TEST_F(WarSeasonTest, EveryMatchCountsButOnlyTheDaysBestPays) {
  // Taken first because the ledger may already hold points; the check below compares the
  // difference.
  int32_t before = Sandbox::FindWarTally(Ledger().Week.Guilds, Server().UnionId).Points;
  EndMatch(false, 0);
  EXPECT_THAT(MailedMedals(), testing::ElementsAre(60));
  Play("skip 30m");
  WinMatch(2);
  // The win is worth 120, but the defeat has already paid 60 that day, so the second mail brings
  // the missing 60. A further win that day can't raise the best and brings no mail.
  EXPECT_THAT(MailedMedals(), testing::ElementsAre(60, 60));
  Play(R"(open UnionAWSummaryDailyUIContext
          until content/item
          expect txtTitle "Victory"
          expect content "60"
          expect personalPoints "60"
          expect totalPoints "200"
          expect numDefeated ": 2"
          wait 0.5
          tap CloseBtn
          wait 1
          gone medalImage 0
          skip 30m)");
  WinMatch(0);
  Play("open UnionAWSummaryDailyUIContext\nuntil noRewards");
  EXPECT_THAT(MailedMedals(), testing::ElementsAre(60, 60));
  // Points aren't limited to the best match: the third one counts here although it paid nothing.
  EXPECT_EQ(Sandbox::FindWarTally(Ledger().Week.Guilds, Server().UnionId).Points, before + 340);
  Play("skip 1d");
  WinMatch(0);
  EXPECT_THAT(MailedMedals(), testing::ElementsAre(120, 60, 60));
}

TEST_F(WarSeasonTest, ThePodiumOfAResultAsksAgainForLostProfiles) {
  Play("server drop GetCrossPlayerInFo 6\nopen UnionAWSummaryDailyUIContext\nuntil numDefeated");
  auto countPlayers = [] {
    int count = 0;
    FindVisible("UnionAWSummaryDailyUIView")
        ->EachInChildren<Top3PlayerAppearance>([&](auto* place) { count += place->Active(); });
    return count;
  };
  EXPECT_EQ(countPlayers(), 0);
  EXPECT_TRUE(PassUntil([&] { return countPlayers() == 3; }, 40));
}

// Earlier releases noted the day and the match, but not the items.
TEST_F(WarSeasonTest, AnOldSaveShowsWhatItsMatchHasPaidAndIsNotPaidTwice) {
  EndMatch(false, 0);
  auto& career = PlayerOnServer().Own<Sandbox::WarCareer>("WarCareer");
  // Emptying both lists gives the career the form of such an old save. The win that follows would
  // otherwise bring another 60, as in the test above.
  career.PaidOnDay = career.PaidForMatch = {};
  Play("open UnionAWSummaryDailyUIContext\nuntil content/item\nexpect content \"60\"\nskip 30m");
  WinMatch(0);
  EXPECT_THAT(MailedMedals(), testing::ElementsAre(60));
}

TEST_F(WarSeasonTest, ASummaryThatIsLeftOpenKeepsItsPeriod) {
  Ledger();
  Play("open UnionAWSummaryWeeklyUIContext\nwait 0.5");
  std::string summary = TextOn(*FindVisible("UnionAWSummaryWeeklyUIView"));
  Play("skip 1w\nwait 1");
  // The clock is a week further, yet the open screen keeps its text; it takes a new opening to
  // show the next period.
  EXPECT_EQ(TextOn(*FindVisible("UnionAWSummaryWeeklyUIView")), summary);
  UIManager::Instance().RemoveAll();
  Play("open UnionAWSummaryWeeklyUIContext\nwait 0.5");
  EXPECT_NE(TextOn(*FindVisible("UnionAWSummaryWeeklyUIView")), summary);
}

TEST_F(WarSeasonTest, WeekAndSeasonPayOnceAndOnlyThoseWhoFought) {
  Ledger();
  Play("skip 1w\nwait 1");
  EXPECT_EQ(MailsAbout("the week"), 1);
  EXPECT_EQ(MailsAbout("the season"), 1);
  EXPECT_EQ(Sandbox::FindWarTally(Ledger().Season.Guilds, Server().UnionId).Matches, 1);
  // The player fights no match in this second week, so its end brings no further mail.
  Play("skip 1w\nwait 1");
  EXPECT_EQ(MailsAbout("the week"), 1);
}

TEST_F(WarSeasonTest, AMatchSettledAfterSundayCountsForTheGroupOfItsWeek) {
  Sandbox::WarLedger& ledger = Ledger();
  // Puts the ledger back by a week, as if that week were still unsettled. The guild's group is
  // then changed to a value of its own, so that the player's tally shows where its group came
  // from.
  --ledger.Week.Number;
  constexpr int32_t kFormerGroup = 7;
  std::ranges::find(ledger.Week.Guilds, Server().UnionId, &Sandbox::WarTally::Id)->Group =
      kFormerGroup;
  WinMatch(0);
  EXPECT_EQ(Sandbox::FindWarTally(ledger.Week.Players, Server().RoleId).Group, kFormerGroup);
}

TEST_F(WarSeasonTest, TheWinnersOfAGroupGetTheFirstTiersOfTheirMedal) {
  for (int match = 0; match < 20; ++match) WinMatch(5);
  auto prize = Sandbox::WarWeekPrize(Ledger(), PlayerOnServer().id);
  // An assertion that ends the test, because the next lines read the first prize.
  ASSERT_FALSE(prize.empty());
  EXPECT_EQ(prize[0].Id, Props::WarMedal);
  EXPECT_EQ(prize[0].Count, 500 + 300);
  Play(R"(open UnionAWGroupDivideUIContext
          until "Diamond League"
          wait 0.3
          tap RewardBtn
          until Top1Clan
          expect Title "Diamond"
          expect AllianceRankItem "500"
          open UnionAWChampionRankingUIContext
          until "Diamond League")");
}

TEST_F(WarSeasonTest, ALateGroupStillFillsTheRankings) {
  Play(R"(server delay ServerWarGetPairedGroup 0.5
          open UnionAWChampionRewardUIContext
          until AllianceRewardItem
          until Top3Clan
          expect yourClan/clanName "Dawn Wardens"
          tap CloseBtn
          open UnionAWMedalRankingUIContext
          until AllianceRankItem
          until Top3Clan)");
}

TEST_F(WarSeasonTest, ALateProfileDoesNotPutAFigureOnAnotherMedalsTab) {
  // The delay starts once the guild tab is filled, so it hits the profiles of the personal tab.
  // The tab changes before they arrive, and 1.5 seconds outlast the delay of 1, so a late figure
  // would be visible by then.
  Play(R"(open UnionAWMedalRankingUIContext
          until Top1Clan
          server delay GetCrossPlayerInFo 1
          tap PersonalTabBtn
          tap RankBtn4
          expect Title "Diamond"
          wait 1.5
          gone Top1Player 0
          tap AllianceTabBtn
          until Top1Clan)");
}

TEST_F(WarSeasonTest, ScreensSurviveEmptyRepliesLong) {
  for (std::string fault : {"null", "holes", "refuse"}) {
    // Lifts the faults of the previous round, so that one kind is tested at a time.
    Play("server clear");
    for (std::string command :
         {"ServerWarGetUnionRanking", "ServerWarGetPlayerRankingRewards", "GetDailyMatchResult",
          "ServerWarGetCurrentSeasonInfo", "ServerWarGetUnionSeasonInfo", "GetCurrentRankReward",
          "ServerWarGetRewardWinLose", "GetBravestPlayer", "ServerWarGetPlayerRanking"})
      Play("server " + fault + " " + command);
    for (std::string screen :
         {"SeasonRanking", "MedalRanking", "ChampionRanking", "ChampionReward", "HonorHall",
          "Season", "Situation", "SummaryDaily", "SummaryWeekly", "SummarySeason"})
      Play("open UnionAW" + screen + "UIContext\nwait 0.4\ntap CloseBtn\nwait 0.2");
  }
  Play("server null ServerWarGetPairedGroup\nopen UnionAWGroupDivideUIContext\nwait 0.3");
  Play("until Flag4/comingSoon 0");
}

}  // namespace
