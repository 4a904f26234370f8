#include <fmt/format.h>

#include "data/PeakLadder.h"
#include "driver/Sight.h"
#include "engine/base/Preferences.h"
#include "engine/scene/Node.h"
#include "engine/ui/Button.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/Arena.h"
#include "progress/quests/TaskManager.h"
#include "records/Battle.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "records/Ranking.h"
#include "records/growth/DragonValley.h"
#include "records/modes/Arena.h"
#include "sandbox/handlers/forge/Kills.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rivals.h"
#include "tests/AnalyticsWatch.h"
#include "tests/Dots.h"
#include "tests/Serving.h"
#include "ui/UIManager.h"
#include "ui/common/RewardUIView.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

template <class Base>
struct ArenaFixture : Serving<Base> {
  TopBattlePeakData Ladder() { return this->template Serve<TopBattlePeakData>("GetPeak"); }
  PvPBattleData Challenge(const TopBattlePeakListData& place) {
    return this->template Serve<PvPBattleData>(
        "PeakChallenge",
        {std::to_string(place.Index), place.RoleId, std::to_string(place.RobotId)});
  }
  std::vector<std::string> RankMails() {
    std::vector<std::string> titles;
    for (auto& mail : Sandbox::MailsOf(this->PlayerOnServer()))
      if (mail->Title.find("Arena: ") != mail->Title.npos) titles.push_back(mail->Title);
    std::ranges::sort(titles);
    return titles;
  }
};

using ArenaTest = ArenaFixture<VeteranTest>;
using ArenaNewcomerTest = ArenaFixture<NewPlayerTest>;

TEST_F(ArenaTest, TheWinnerOfTheReplayGainsAndIsPaid) {
  Sandbox::Player& player = PlayerOnServer();
  for (bool isWeakest : {true, false}) {
    auto offer = Serve<std::vector<PvPRankData>>("GetPvPBattleList");
    std::ranges::sort(offer, {}, &PvPRankData::BattleValue);
    std::string opponent = (isWeakest ? offer.front() : offer.back()).RoleId;
    int64_t gold = player.Count(Props::Gold), stones = player.Count(Props::MagicStone);
    int32_t fights = Sandbox::ProgressOf(player, TaskTypeEnum::PvPTimes);

    auto duel = Serve<PvPBattleData>("GetPvPBattleData", {opponent});
    bool won = duel.BattleData->IsWin;
    EXPECT_EQ(won, isWeakest);
    EXPECT_EQ(duel.SelfRankAdd > 0, won);
    EXPECT_EQ(duel.TargetRankAdd < 0, won);
    EXPECT_EQ(Server().PvPRankData->RankPoint, duel.SelfRankInit + duel.SelfRankAdd);
    EXPECT_EQ(player.Count(Props::Gold) - gold, won ? 2000 : 0);
    EXPECT_EQ(player.Count(Props::MagicStone) - stones, won ? 2 : 0);
    EXPECT_EQ(Sandbox::ProgressOf(player, TaskTypeEnum::PvPTimes), fights + 1);
  }
  EXPECT_THROW(Serve("GetPvPBattleData", {"10000901"}), Sandbox::Refusal);
  EXPECT_THROW(Serve("GetRevengeBattleData", {"2"}), Sandbox::Refusal);  // that defence held
  EXPECT_EQ(player.Count(Props::ArenaTicket), 3);
}

TEST_F(ArenaTest, OpponentsStayAfterADefeatUntilMidnight) {
  auto offer = [this] {
    auto rows = Serve<std::vector<PvPRankData>>("GetPvPBattleList");
    std::ranges::sort(rows, {}, &PvPRankData::BattleValue);
    std::vector<std::string> ids;
    for (auto& row : rows) ids.push_back(row.RoleId);
    return ids;
  };
  auto first = offer();
  EXPECT_EQ(offer(), first);
  for (int tries = 0; tries < 2; ++tries)
    EXPECT_FALSE(Serve<PvPBattleData>("GetPvPBattleData", {first.back()}).BattleData->IsWin);
  EXPECT_EQ(offer(), first);
  Play("skip 1d\nwait 0.1");
  EXPECT_NE(offer(), first);
}

TEST_F(ArenaTest, TheWeakestOpponentStandsFirstAlsoAfterAVictory) {
  Play("always tap skipBtn\nopen PvPChallengeUIContext\nuntil challengeBtn\nwait 0.5");
  for (int victory = 0; victory < 5; ++victory) {
    Play("tap challengeBtn 1\nuntil PvPSuccessUIView 60\nwait 1\ntap CloseBtn\nwait 1");
    auto offer = Serve<std::vector<PvPRankData>>("GetPvPBattleList");
    std::ranges::sort(offer, {}, &PvPRankData::BattleValue);
    std::vector<std::string> sorted, shown;
    for (auto& each : offer) sorted.push_back(each.PlayerName);
    for (Node* name : FindNodes("opponents/ListContent/item/playerName"))
      if (name->Active()) shown.push_back(TextOn(*name));
    EXPECT_EQ(shown, sorted) << victory;
  }
}

TEST_F(ArenaTest, RivalsAttackWhileTimePassesAndTheLeaderboardFollows) {
  Play("tap PkBtn\nuntil Top1\nexpect sent GetPvPRankList\nskip 11h\nwait 0.3");
  auto log = Serve<std::vector<PvPRankLog>>("GetPvPRankLog");
  ASSERT_EQ(log.size(), 8u);
  EXPECT_LT(log[1].Result, 0);
  EXPECT_GT(log[0].Result, 0);
  Play(fmt::format("expect SelfRankItem \"{}\"", 3964 + log[0].Result + log[1].Result));
  auto peakLog = Ladder().Log;
  ASSERT_EQ(peakLog.size(), 4u);
  EXPECT_FALSE(peakLog[0]->Challenge);
}

TEST_F(ArenaTest, PrizesAreMailedOnceToThoseWhoFought) {
  Play("skip 1d\nwait 0.1");
  EXPECT_THAT(RankMails(), IsEmpty());
  Serve("GetRevengeBattleData", {"1"});
  Serve("QuickWin", {"1"});
  Serve("RefreshPeakList");
  Serve("BuyPeakTicket", {"5"});
  EXPECT_THROW(Serve("BuyPeakTicket", {"1"}), Sandbox::Refusal);
  Play("skip 1d\nwait 0.1");
  EXPECT_THAT(RankMails(),
              ElementsAre("Arena: the day's rewards", "Peak Arena: the day's rewards"));
  EXPECT_EQ(Ladder().RefreshNum + Ladder().PeakTicketTimes, 0);
  Play("skip 5d\nwait 0.1");
  EXPECT_THAT(RankMails(),
              ElementsAre("Arena: the day's rewards", "Arena: the week's rewards",
                          "Peak Arena: the day's rewards", "Peak Arena: the week's rewards"));
}

TEST_F(ArenaTest, TheFirstOfTheWeekGetsATitle) {
  Sandbox::Player& player = PlayerOnServer();
  player.Add(Props::ArenaTicket, 5000);
  Play("skip 6d");
  Sandbox::Rivals(player.server);  // they keep pace with the player only overnight
  Sandbox::PlaceAtLevel(player, 120);
  auto fightUntilFirst = [&] {
    do {
      auto offer = Serve<std::vector<PvPRankData>>("GetPvPBattleList");
      Serve("GetPvPBattleData", {std::ranges::min(offer, {}, &PvPRankData::BattleValue).RoleId});
    } while (Server().PvPRankData->RankIndex != 0);
  };
  fightUntilFirst();
  EXPECT_FALSE(Server().AppearanceUnlockDict.contains(1305));
  Play("skip 1d\nwait 0.1");
  EXPECT_TRUE(Server().AppearanceUnlockDict.contains(1305));
  Play("tap MailBtn\nuntil EmailListUIView\nwait 0.3");
  Play("scroll \"Arena: the week's rewards\"\ntap \"Arena: the week's rewards\"");
  Play("until \"title: First of the Vale. Put it on\" 2");

  Serve("UseAppearance", {"1305"});
  Play("skip 6d");
  fightUntilFirst();
  Play("skip 1d\nwait 0.1");
  EXPECT_EQ(Server().Title, 1305) << "who wins again keeps it on";
}

TEST_F(ArenaTest, WithoutATicketTheSourcesAreShownAndNothingIsSent) {
  std::vector<std::string> events;
  AnalyticsWatch watch([&](auto& name, auto&) { events.push_back(name); });
  Play(R"(give 10006 -5
          open PvPChallengeUIContext
          until challengeBtn
          wait 0.3
          tap challengeBtn
          until "Hunting")");
  EXPECT_THAT(events, ElementsAre("popup_more_ticket"));
  EXPECT_THAT(Sent("GetPvPBattleData"), IsEmpty());
}

TEST_F(ArenaTest, TheServerRefusesNewOpponentsBeforeTheSourcesOfGoldAreShown) {
  PlayerOnServer().Add(Props::Gold, -Server().GetPropsCount(Props::Gold));
  Play(R"(open PvPChallengeUIContext
          until challengeBtn
          wait 0.3
          tap RefreshBtn
          expect sent RefreshPvPBattleList
          until BackpackPropsGuideUIView)");
}

// A server may make another offer for each question, and the player may have paid for this one.
TEST_F(ArenaTest, WhatIsOnOfferStaysWhenAWindowClosesAndChangesWithTheDay) {
  struct Case {
    const char *screen, *question;
  };
  for (auto& each : {Case{"PvPChallengeUI", "GetPvPBattleList"}, {"TopBattleMainUI", "GetPeak"}}) {
    Play(fmt::format("open {0}Context\nuntil {0}View\nwait 1", each.screen));
    size_t asked = Sent(each.question).size();
    Play("open SettingUIContext\nwait 0.5");
    UIManager::Instance().Close(UIManager::Instance().Find("SettingUIContext"));
    Pass(1);
    EXPECT_EQ(Sent(each.question).size(), asked) << each.question;
    Play("skip 1d\nwait 1");
    EXPECT_GT(Sent(each.question).size(), asked) << each.question;
    UIManager::Instance().RemoveAll();
  }
}

TEST_F(ArenaTest, ADefeatCanBeAvengedAgain) {
  Play("skip 1d\nwait 0.1");
  while (!Serve<std::vector<PvPRankLog>>("GetPvPRankLog").back().Revenge)
    Serve("GetRevengeBattleData", {"1"});
  Play(R"(open PvPLogUIContext
          until ChallengeBtn
          wait 0.3
          drag attacks 0 800
          wait 1
          tap ChallengeBtn 2
          expect sent GetRevengeBattleData 1)");
}

TEST_F(ArenaTest, TheServerDecidesWhatARevengeCosts) {
  Play(R"(give 10006 -5
          open PvPLogUIContext
          until ChallengeBtn
          wait 0.3
          tap ChallengeBtn
          expect sent GetRevengeBattleData
          until "Hunting"
          gone "You need an arena ticket" 0)");
}

TEST_F(ArenaTest, ARevengeThatTookTheLastTicketButGotNoAnswerOffersNoOther) {
  Play(R"(give 10006 -4
          open PvPLogUIContext
          until ChallengeBtn
          wait 0.3
          server lose GetRevengeBattleData 1
          tap ChallengeBtn
          wait 13
          gone BackpackPropsGuideUIView 0)");
  EXPECT_EQ(Client().GetPropsCount(Props::ArenaTicket), 0);
}

TEST_F(ArenaTest, WhileADuelIsOnItsWayNoOtherRowSpendsATicket) {
  struct Case {
    const char *screen, *button, *command;
    int32_t first, second;
  };
  for (const Case& each : {Case{"PvPChallengeUIContext", "challengeBtn", "GetPvPBattleData", 5, 4},
                           Case{"TopBattleMainUIContext", "ChallengeBtn", "PeakChallenge", 2, 1}}) {
    Play(fmt::format(R"(open {0}
                        until {1}
                        wait 0.5
                        server delay {2} 1.5 1
                        server null {2} 1
                        tap {1} {3}
                        wait 0.7
                        tap {1} {4}
                        wait 1.2
                        gone PvPBattleUIView 0.1
                        tap CloseBtn
                        wait 0.5)",
                     each.screen, each.button, each.command, each.first, each.second));
    EXPECT_EQ(Sent(each.command).size(), 1u) << each.command;
  }
}

// The duel was won, so the server now offers other opponents.
TEST_F(ArenaTest, AfterAnUnreadableDuelTheOpponentsCanBeChallengedAgain) {
  Play(R"(open PvPChallengeUIContext
          until challengeBtn
          wait 0.5
          server garble GetPvPBattleData 1
          tap challengeBtn
          wait 1
          tap challengeBtn
          until PvPBattleUIView)");
}

TEST_F(ArenaTest, ALadderOfYesterdayIsReplacedWhenAChallengeIsRefused) {
  Play(R"(open TopBattleMainUIContext
          until ChallengeBtn
          wait 0.5
          server drop GetPeak
          skip 18h
          wait 4
          server clear
          tap ChallengeBtn 2
          until "The ranking has changed"
          wait 1
          tap ChallengeBtn 1
          until PvPBattleUIView)");
}

TEST_F(ArenaTest, TheQuestGuideLeadsToAnOpponent) {
  TaskManager::Instance().GetTaskHandler(TaskTypeEnum::PvPTimes)->ActionToTask();
  for (const char* button : {"PkBtn", "ChallengeBtn", "challengeBtn"})
    Play(fmt::format("wait 1\nuntil HollowOutMask 0.1\ntap {}", button));
  Play("expect sent GetPvPBattleData");
}

TEST_F(ArenaTest, AnEmptyShareRewardStaysUnclaimed) {
  Play("server null Sharing\ntap PkBtn\nuntil Top1\ntap ShareBtn\nexpect sent Sharing\nwait 1");
  EXPECT_FALSE(UIManager::Instance().Has<RewardUIContext>());
  EXPECT_EQ(Preferences::GetInt("IsClaimShareReward"), 0);
}

TEST_F(ArenaTest, DefeatsBringWeakerOpponents) {
  auto offerByPower = [this] {
    auto offer = Serve<std::vector<PvPRankData>>("GetPvPBattleList");
    std::ranges::sort(offer, {}, &PvPRankData::BattleValue);
    return offer;
  };
  int64_t weakest = offerByPower().front().BattleValue;
  for (int fight = 0; fight < 3; ++fight) Serve("GetPvPBattleData", {offerByPower().back().RoleId});
  Serve("RefreshPvPBattleList");
  EXPECT_LT(offerByPower().front().BattleValue, weakest);
}

// Each place has a holder of its own, who is the same for everybody all day.
TEST_F(ArenaTest, TheLadderOfThePeakDependsOnNobodyWhoLooks) {
  auto ladder = [this] {
    std::vector<std::pair<std::string, int64_t>> holders;
    for (auto& row : Serve<List<Ptr<DragonExploringRankListData>>>("GetPeakRank"))
      holders.emplace_back(row->RoleId, row->BattleValue);
    return holders;
  };
  auto before = ladder();
  std::set<std::string> ids;
  for (auto& [id, power] : before) ids.insert(id);
  EXPECT_EQ(ids.size(), before.size());
  auto rivals = Sandbox::Rivals(PlayerOnServer().server);
  std::ranges::stable_sort(rivals, std::greater(),
                           [](auto* each) { return Sandbox::PowerOf(*each); });
  for (size_t index = 0; index < 10; ++index) EXPECT_EQ(before[index].first, rivals[index]->id);

  Server().GameData->Equipments = {};
  Sandbox::UpdatePower(PlayerOnServer());
  EXPECT_EQ(ladder(), before);
  Play("language zh");
  EXPECT_EQ(ladder(), before);
  Play("skip 1d\nwait 0.1");
  EXPECT_NE(ladder(), before);
}

TEST_F(ArenaTest, AboutOneFightInFiveIsLostAtThePeak) {
  Server().DragonSoulData = nullptr;  // the veteran's are far above his level
  int fights = 0, wins = 0;
  for (int day = 0; day < 10; ++day) {
    PlayerOnServer().Add(Props::PeakTicket, 10);
    for (int fight = 0; fight < 10; ++fight, ++fights) {
      auto ladder = Ladder();
      auto above = std::ranges::count_if(
          ladder.List, [&](auto& place) { return place->Index < ladder.MyRanking; });
      wins += Challenge(*ladder.List[size_t(fight % above)]).BattleData->IsWin;
    }
    Play("skip 1d\nwait 0.1");
  }
  EXPECT_NEAR(double(wins) / fights, 0.8, 0.1);
}

TEST_F(ArenaTest, AWinAtThePeakSwapsThePlaces) {
  auto rival = Ladder().List[3];
  auto duel = Challenge(*rival);
  ASSERT_TRUE(duel.BattleData->IsWin);
  EXPECT_EQ(duel.SelfRankInit, rival->Index);
  auto ladder = Ladder();
  EXPECT_EQ(ladder.MyRanking, rival->Index);
  EXPECT_EQ(ladder.HistoryRanking, rival->Index);
  EXPECT_EQ(ladder.Log[0]->EnemyRanking, 165);
  EXPECT_THROW(Challenge(*rival), Sandbox::Refusal);
  EXPECT_THROW(Challenge(*ladder.List[5]), Sandbox::Refusal);

  int64_t gems = PlayerOnServer().Count(Props::Gems);
  Serve("ReceiveRankingRewards");
  EXPECT_EQ(PlayerOnServer().Count(Props::Gems) - gems, 80);
  EXPECT_THROW(Serve("ReceiveRankingRewards"), Sandbox::Refusal);
}

TEST_F(ArenaTest, RefreshesAtThePeakBringOtherRivals) {
  std::set<int32_t> offered;
  for (size_t refreshes = 0; refreshes < 3; ++refreshes) {
    auto ladder = Ladder();
    for (auto& place : ladder.List)
      if (place->Index < ladder.MyRanking) offered.insert(place->Index);
    EXPECT_EQ(offered.size(), 4 * (refreshes + 1));
    Serve("RefreshPeakList");
  }
}

TEST_F(ArenaTest, ARefreshAtThePeakIsPaidOnlyIfItBringsOtherRivals) {
  Sandbox::Player& player = PlayerOnServer();
  auto& [slot, piece] = *Server().GameData->Equipments.begin();
  piece->Attack = piece->Hp = 10'000'000;
  player.Add(Props::PeakTicket, 50);
  auto offeredPlaces = [this] {
    std::vector<int32_t> places;
    for (auto& place : Ladder().List) places.push_back(place->Index);
    return places;
  };
  for (auto ladder = Ladder(); ladder.MyRanking > 1; ladder = Ladder()) {
    if (ladder.MyRanking < 32) {
      auto places = offeredPlaces();
      int64_t gems = player.Count(Props::Gems);
      bool isPaid = RefusalOf("RefreshPeakList").empty();
      EXPECT_EQ(isPaid, ladder.MyRanking > 26) << ladder.MyRanking;
      EXPECT_EQ(offeredPlaces() != places, isPaid);
      EXPECT_EQ(player.Count(Props::Gems), gems - (isPaid ? 5 : 0));
    }
    Challenge(*Ladder().List[0]);
  }
  Play(R"(open TopBattleMainUIContext
          until FastChallengeBtn
          wait 0.3
          tap RefreshBtn
          until btnConfirm
          wait 0.3
          tap btnConfirm
          until "Everyone within your reach is listed already")");
}

TEST_F(ArenaTest, TicketsThatFellDueAreCountedOnceWhetherTheLadderIsOpenOrNot) {
  Play(R"(wait 0.5
          skip 3h
          open TopBattleMainUIContext
          until "6/10"
          skip 4h
          until "8/10" 0.2
          tap CloseBtn
          skip 1h
          open TopBattleMainUIContext
          until "9/10"
          wait 0.3
          expect synced
          skip 9h
          until "10/10" 0.2
          gone TopBattleTicketTime 0.1)");
}

TEST_F(ArenaTest, ATicketThatTheServerCountsFirstIsCountedOnce) {
  Play("open TopBattleMainUIContext\nuntil FastChallengeBtn\nwait 0.5");
  int64_t tickets = Client().GetPropsCount(Props::PeakTicket);
  PeakLadder::Current()->RefreshTime = 3;
  PlayerOnServer().Add(Props::PeakTicket, 1);
  Play("wait 5");
  EXPECT_EQ(Client().GetPropsCount(Props::PeakTicket), tickets + 1);
}

TEST_F(ArenaTest, AnUnclaimedBestRankShowsBeforeThePeakIsVisited) {
  Pass(1);
  EXPECT_EQ(DotsAt("Fuben_TopBattle_Reward"), 1);
}

TEST_F(ArenaTest, TheLastRefreshOfTheDayIsFollowedByANotice) {
  Play("open TopBattleMainUIContext\nuntil FastChallengeBtn\nwait 1.5");
  PeakLadder::Current()->RefreshNum = 10;
  Play("tap RefreshBtn\nuntil \"No refreshes are left today\"");
  EXPECT_THAT(Sent("RefreshPeakList"), IsEmpty());
}

TEST_F(ArenaNewcomerTest, TheArenasOpenWithTheirLevels) {
  Sandbox::Player& player = PlayerOnServer();
  Play("open PvPMainUIContext\nuntil SelfRankItem\nwait 0.3\ntap CloseBtn");
  EXPECT_THROW(Challenge(*Ladder().List[0]), Sandbox::Refusal);

  Sandbox::PlaceAtLevel(player, 62);
  Serve("SaveUnlockId", {KeyOf(Feature::Arena), "2"});
  EXPECT_EQ(Server().PvPRankData->RankPoint, 1000);
  EXPECT_EQ(player.Count(Props::ArenaTicket), 5);
  for (int kill = 0; kill < 300; ++kill) Sandbox::RewardKill(player);
  EXPECT_EQ(player.Count(Props::ArenaTicket), Server().PvPTicketMaxCount);

  // Without a rank, every place can be challenged and none is won quickly.
  Serve("SaveUnlockId", {KeyOf(Feature::PeakArena), "2"});
  EXPECT_THROW(Serve("QuickWin", {"1"}), Sandbox::Refusal);
  player.Add(Props::PeakCoin, 9000);
  EXPECT_THROW(Serve("BuyPeakShopItem", {"2010", "1"}), Sandbox::Refusal);  // needs a guild
  Play(R"(open TopBattleMainUIContext
          until "Your place: 9999+. Next reward at place 300"
          until ChallengeBtn
          expect TicketBar "10/10")");
  for (Node* button : FindNodes("FastChallengeBtn")) EXPECT_FALSE(button->Active());
  Play(R"(tap StoreBtn
          until FreeContainer
          wait 0.3
          drag cards 0 900
          until "Opens at Alliance level 5")");
}

}  // namespace
