#include <fmt/format.h>

#include "data/TileState.h"
#include "data/TileUtil.h"
#include "driver/Sight.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Screen.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/hub/DezariDozerorScheduleUIView.h"
#include "features/kingdom/hub/HubState.h"
#include "progress/quests/GoToTask.h"
#include "records/Player.h"
#include "sandbox/world/GuildWar.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Mail.h"
#include "tests/AnalyticsWatch.h"
#include "tests/Dots.h"
#include "tests/Serving.h"
#include "tests/net/GameServer.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using HubLook = GuildWar::HubState::Look;
namespace Dto = DezariDozeror::DTO;

// The sign-up is from 100 to 200, and the rewards from 500 to 600. Each round takes 100 seconds,
// and the guild is out of the second.
Ptr<Dto::ScheduleDetails> SmallSchedule() {
  auto range = [](int64_t start, int64_t end) { return New<Dto::RangeTimestamp>(start, end); };
  auto schedule = New<Dto::ScheduleDetails>(range(100, 200), range(500, 600));
  for (int64_t start : {200, 300, 400}) {
    auto stages = New<Dto::RoundTimeInfo>(range(start, start + 20), range(start + 20, start + 80),
                                          range(start + 80, start + 100));
    schedule->Rounds.push_back(
        New<Dto::RoundInfo>(int32_t(start / 100 - 1), stages, range(0, start == 300 ? 1 : 0)));
  }
  return schedule;
}

TEST(WarHub, TheMainButtonFollowsEveryStageAndLeavesOutItsBounds) {
  const struct {
    int64_t now;
    HubLook look;
    int64_t deadline = 0;
    bool takesPart = true;
  } cases[] = {{100, HubLook::None},
               {101, HubLook::Registered, 200},
               {199, HubLook::NotRegistered, 200, false},
               {200, HubLook::None},
               {200, HubLook::NoGroup, 600, false},
               {201, HubLook::Grouping, 220},
               {220, HubLook::None},
               {221, HubLook::Join, 280},
               {221, HubLook::NoGroup, 600, false},
               {279, HubLook::Join, 280},
               {280, HubLook::None},
               {281, HubLook::Counting, 320},
               {301, HubLook::Grouping, 320},
               {321, HubLook::Eliminated, 420},
               {421, HubLook::Join, 480},
               {481, HubLook::Counting, 500},
               {500, HubLook::None},
               {501, HubLook::Rewards, 600},
               {599, HubLook::Rewards, 600, false},
               {600, HubLook::Over}};
  auto schedule = SmallSchedule();
  for (auto& each : cases) {
    auto state = GuildWar::HubStateAt(schedule, each.takesPart, each.takesPart, each.now);
    EXPECT_EQ(state.look, each.look) << each.now;
    EXPECT_EQ(state.deadline, each.deadline) << each.now;
  }
  for (auto [now, awaitsChampions] : {std::pair(381, false), std::pair(481, true)})
    EXPECT_EQ(GuildWar::HubStateAt(schedule, true, true, now).awaitsChampions, awaitsChampions);
  EXPECT_EQ(GuildWar::HubStateAt(New<Dto::ScheduleDetails>(), true, true, 221).look, HubLook::None);
}

TEST(WarHub, BetweenStagesThatLieHoursApartTheNextBattleIsAwaited) {
  auto schedule = SmallSchedule();
  schedule->RegisterTime->StartTimestamp = 50;
  schedule->RegisterTime->EndTimestamp = 100;
  schedule->Rounds[1]->RoundTimeInfo->StageGrouping->StartTimestamp = 310;
  schedule->DistributeTime->StartTimestamp = 550;
  const struct {
    int64_t now;
    HubLook look;
    int64_t deadline = 0;
    bool hasGroup = true, isRegistered = true;
  } cases[] = {{49, HubLook::Announced, 50, false, false},
               {100, HubLook::Closed, 220},
               {199, HubLook::Closed, 220, false},
               {199, HubLook::NoGroup, 600, false, false},
               {201, HubLook::Grouping, 220, false},
               {221, HubLook::NoGroup, 600, false},
               {300, HubLook::Closed, 320},
               {310, HubLook::None},
               {549, HubLook::Closed, 550}};
  for (auto& each : cases) {
    auto state = GuildWar::HubStateAt(schedule, each.hasGroup, each.isRegistered, each.now);
    EXPECT_EQ(state.look, each.look) << each.now;
    EXPECT_EQ(state.deadline, each.deadline) << each.now;
    EXPECT_EQ(state.awaitsChampions, each.now == 549);
  }
}

TEST(WarHub, AMomentOfAnotherDayIsNamedWithItsDay) {
  int64_t now = Time::UnixSeconds();
  EXPECT_THAT(GuildWar::MomentText(now), testing::MatchesRegex("[0-9]+:[0-9]+"));
  EXPECT_THAT(GuildWar::MomentText(now + 3 * kSecondsOfDay), HasSubstr(" on "));
}

TEST(WarHub, PredictionsAreShownAfterTheSecondRoundAndSetBeforeTheThirdBattle) {
  auto schedule = SmallSchedule();
  for (auto [now, isShown, isOpen] :
       {std::tuple(400, false, false), std::tuple(401, true, true), std::tuple(420, true, false)}) {
    EXPECT_EQ(GuildWar::ArePredictionsShown(schedule, now), isShown) << now;
    EXPECT_EQ(GuildWar::CanPredict(schedule, now), isOpen) << now;
    EXPECT_EQ(GuildWar::ArePredictionsClosed(schedule, now), now == 420) << now;
  }
  schedule->Rounds.Edit().resize(1);
  EXPECT_FALSE(GuildWar::ArePredictionsShown(schedule, 401) || GuildWar::CanPredict(schedule, 401));
}

TEST(WarHub, ThePointsTableHasAColumnForEachArea) {
  List<Ptr<Dto::DezariDozerorArea>> areas;
  ASSERT_TRUE(Json::Read(R"([{"Type": 1, "MinRank": 1, "MaxRank": 2, "Point": 100},
                             {"Type": 3, "MinRank": 0, "MaxRank": 1, "Point": 50},
                             {"Type": 2, "MinRank": 5, "MaxRank": 4, "Point": 9},
                             {"Type": 7, "MinRank": 1, "MaxRank": 1, "Point": 9}])",
                         areas));
  EXPECT_THAT(GuildWar::PointsByPlace(areas),
              ElementsAre(ElementsAre(100, 0, 50), ElementsAre(100, 0, 0)));
}

// The local server sends its boards in order and with nobody unranked; another needn't.
struct WarBoardsTest : GameServerTest {
  void Open(const char* screen, const std::vector<std::string>& replies) {
    LogIn();
    UIManager::Instance().OpenScreen(screen);
    Pass(0.5);
    Settle();
    for (size_t i = 0; i < replies.size(); ++i) Reply(packets.at(i), replies[i]);
    Settle();
    Pass(0.5);
  }
  // Each entry is named after its place.
  static std::string Entries(const std::vector<int>& places) {
    std::vector<std::string> entries;
    for (int place : places)
      entries.push_back(fmt::format(
          R"({{"RankIndex": {0}, "RoleId": "{0}", "RoleName": "N{0}", "UnionName": "N{0}"}})",
          place));
    return fmt::format("[{}]", fmt::join(entries, ","));
  }
  static Node& Named(const char* name) { return *FindNodes(name).at(0); }
};

TEST_F(WarBoardsTest, TheRankingsAreSortedAndLeaveOutTheUnranked) {
  Open("DezariDozerorRankingUIContext",
       {fmt::format(R"({{"PlayerRank": {}}})", Entries({5, 0, 3, 1, 4, 2})),
        fmt::format(R"({{"UnionRank": {}, "YourRank": {{"RankIndex": 0}}}})", Entries({2, 0, 1}))});
  EXPECT_THAT(TextOn(Named("scrollView")), testing::MatchesRegex("[^N]*N4[^N]*N5[^N]*"));

  Named("GuildBoard").SetActive(true);
  EXPECT_THAT(TextOn(Named("Top1Clan")), HasSubstr("N1"));
  EXPECT_THAT(TextOn(Named("Top2Clan")), HasSubstr("N2"));
  EXPECT_FALSE(Named("Top3Clan").Active());
  EXPECT_THAT(TextOn(Named("MyClan")), HasSubstr("Not ranked"));
}

TEST_F(WarBoardsTest, TheGroupsBoardOpensOnTheOwnGroupInOrder) {
  EditTiles().MyGroupId = "a";
  Open("DezariDozerorScheduleUIContext", {});
  EXPECT_FALSE(Named("GroupDropDown").ActiveSelf()) << "no groups are drawn yet";
  auto asked = std::ranges::find(packets, "group,50,1", &Packet::Param);
  ASSERT_NE(asked, packets.end());
  Reply(*asked,
        fmt::format(R"({{"UnionRanking": {{"a": {}, "b": {}}}}})", Entries({2, 1}), Entries({3})));
  Settle();
  Named("Board Team Battle Details").SetActive(true);
  Pass(0.5);
  EXPECT_THAT(TextOn(Named("TeamBattleItemHolder")), testing::MatchesRegex("[^N]*N1[^N]*N2[^N]*"));
  EXPECT_THAT(TextOn(Named("GroupDropDown")), HasSubstr("Group 2"));
  EXPECT_EQ(Named("GroupDropDown").Get<Dropdown>()->Options().size(), 2u);
}

struct WarHubTest : Serving<VeteranTest> {
  void OpenHubAt(const std::string& stage) {
    Play("kingdom " + stage + "\nopen DezariDozerorMainUIContext\nuntil StartBtn");
  }
  const Sandbox::GuildWar::Event& Event() {
    return Sandbox::GuildWar::VisitEvent(PlayerOnServer());
  }
  std::vector<Ptr<EmailData>> PrizeMails() {
    std::vector<Ptr<EmailData>> mails;
    for (auto& mail : Sandbox::MailsOf(PlayerOnServer()))
      if (mail->Title.starts_with("Dragon Kingdom: ")) mails.push_back(mail);
    return mails;
  }
};

TEST_F(WarHubTest, WhoeverWaitsInTheHubGetsEachRoundsGroupAndTheNextEvent) {
  OpenHubAt("signup 598");
  for (const char* stage : {"", "grouping2", "battle3"}) {
    Play(*stage ? fmt::format("kingdom {}\nwait 0.5", stage) : "until \"Grouping\" 4");
    EXPECT_EQ(TileUtil::MyGroupId(), Event().GroupOf(Client().UnionId)->Id) << stage;
  }
  EXPECT_EQ(Sent("DKGetGroups").size(), 4u);
  Play("kingdom rewards 1198\nuntil \"Registered\" 4\nexpect TimeBound \"2 Mar, 12:00\"");
}

TEST_F(WarHubTest, TheDotOnTheMinesGoesOutWithTheirEvent) {
  OpenHubAt("battle3");
  Play("kingdom rewards 1195\nwait 1");
  DataManager::Instance().Reminded(int32_t(RedPointConst::DragonKingdom_Spoils_Mines));
  Sent("DKGetDragonScaleTile").clear();
  Pass(2);
  EXPECT_EQ(DotsAt(RedPointConst::DragonKingdom_Spoils_Mines), 1);
  Pass(3);
  EXPECT_EQ(DotsAt(RedPointConst::DragonKingdom_Spoils_Mines), 0);
  EXPECT_TRUE(Sent("DKGetDragonScaleTile").empty());
}

TEST_F(WarHubTest, TheGuildsPointsAreTheSameOnEveryScreen) {
  OpenHubAt("rewards");
  Play("until DKEventSummaryUIView\nwait 0.4");
  auto standings = Event().GuildStandings();
  auto* own = Event().FindGuild(Client().UnionId);
  auto place = std::ranges::find(standings, own) - standings.begin() + 1;
  auto expect = [&](const std::string& label, int64_t number) {
    Play("until " + label + "\nwait 0.4");
    EXPECT_EQ(TextOn(*FindVisible(label)), std::to_string(number)) << label;
  };
  Play("tap RankBtn\nuntil GuildsTab\ntap GuildsTab");
  expect("MyClan/Row/pointText", own->RankPoints());
  Play("tap MyClan");
  expect("TotalRankingPoint", own->RankPoints());
  expect("TotalDragonPoint", own->DragonPoints());
  expect("FinalRank", place);
  Play("tap CloseBtn\ngone FinalRank\ntap CloseBtn\ngone MyClan\ntap RewardBtn\nuntil GuildBtn");
  Play(fmt::format("wait 0.4\ntap GuildBtn\nexpect GuildRankText \": {}\"", own->RankPoints()));
  expect("GuildRankIndexText", place);
  Play(
      "tap CloseBtn\ngone GuildBtn\nopen DezariDozerorScheduleUIContext\nuntil TeamBattleBtn\nwait "
      "0.4");
  Play("tap TeamBattleBtn");
  EXPECT_THAT(TextOn(*FindVisible("TeamBattleItemHolder")),
              HasSubstr(std::to_string(own->Rounds.back().DragonPoint)));
  Play("tap MeritDetailsBtn");
  expect("scoreTxt", standings[0]->RankPoints());
  Play("tap CloseBtn\ngone scoreTxt");
  expect("Top1/Row/pointText", standings[0]->RankPoints());
}

TEST_F(WarHubTest, TheRankingsReportTheOwnPlaces) {
  OpenHubAt("rewards");
  Play("until DKEventSummaryUIView\nwait 0.4");
  std::vector<std::string> reported;
  AnalyticsWatch watch([&](auto& name, auto& values) {
    if (name == "click_alliance_war_rank")
      reported.push_back(values.Get("mode") + " " + values.Get("rank"));
  });
  Play("tap RankBtn\nuntil MyRanking\nwait 0.5\ntap GuildsTab\nwait 0.5\ntap PlayersTab");
  auto guilds = Event().GuildStandings();
  auto* own = Event().FindGuild(Client().UnionId);
  auto place = std::ranges::find(guilds, own) - guilds.begin() + 1;
  EXPECT_THAT(reported, ElementsAre("personal 0", fmt::format("alliance {}", place), "personal 0"));
}

TEST_F(WarHubTest, APlayerOfAnotherServerIsLookedUpThere) {
  Play("kingdom counting1\nopen DezariDozerorRankingUIContext\nuntil Top1Player\nwait 0.5");
  auto players = Event().MemberStandings();
  Sent("GetCrossPlayerInFo").clear();
  constexpr int kOnPodium = 3;
  int place = kOnPodium;
  while (players.at(place)->ServerId == Client().ServerId) ++place;
  Play("expect MyRanking \"Not ranked\"");
  Pilot().Tap("scrollView/rows/item/AvatarUI", place - kOnPodium + 1);
  Play(fmt::format("expect sent GetCrossPlayerInFo \"{},{}\"", players[place]->RoleId,
                   players[place]->ServerId));
}

TEST_F(WarHubTest, TheSummaryComesAndGoesWithItsTime) {
  OpenHubAt("counting3 115");
  Play("until \"The champions are named in 00:0\"\ntap StartBtn");
  Play("until \"The champions are named at 11:40\"\nuntil DKEventSummaryUIView 8");
  auto standings = Event().GuildStandings();
  auto place = std::ranges::find(standings, Event().FindGuild(Client().UnionId));
  Play(fmt::format("until \"Your Alliance's place: {}\"", place - standings.begin() + 1));
  Play("kingdom rewards 1197\ngone DKEventSummaryUIView 5\nuntil \"Registered\" 3");
}

// Tells whether the hub was ever in sight.
struct HubSpotter : Renderer {
  bool hasSeenHub = false;

  Vec2 Size() const override { return Screen::kDesign; }
  void Draw(const DrawList&, Texture*) override {}
  void Present() override { hasSeenHub |= FindVisible("DezariDozerorMainUIView") != nullptr; }
  Pixels Read(Rect) override { return {}; }
  Pixels ReadTarget(Texture&) override { return {}; }
};

TEST_F(WarHubTest, TheHubIsNotSeenBeforeItsSummary) {
  Play("kingdom rewards\ntap EventsBtn\nuntil DoingItem1029\nwait 0.5\nscroll DoingItem1029");
  HubSpotter spotter;
  Display::SetRenderer(&spotter);
  Play("tap DoingItem1029\nuntil DKEventSummaryUIView\nwait 1");
  Display::SetRenderer(nullptr);
  EXPECT_FALSE(spotter.hasSeenHub);
}

TEST_F(WarHubTest, TheFirstHailOfADayIsRewarded) {
  OpenHubAt("rewards");
  EditTiles().MyGroupId.clear();  // a server may dissolve the groups before
  Play("until HonorBtn\nwait 0.4\ntap HonorBtn\nuntil CollectText\nwait 0.5\ntap Honor");
  Play("until RewardUIView\nwait 0.5\ntap RewardUIView/CloseBtn\ngone RewardUIView");
  for (bool isNextDay : {false, true}) {
    Play(isNextDay ? "skip 22h\nkingdom rewards" : "skip 2h");
    Play("wait 1\nuntil HonorBtn\nwait 0.4\ntap HonorBtn\nwait 0.5");
    EXPECT_EQ(FindVisible("CollectText") != nullptr, isNextDay);
    Play("tap Honor\nwait 0.5");
  }
  EXPECT_THAT(Sent("DKGetHonorReward"), testing::SizeIs(2));
}

TEST_F(WarHubTest, AfterALostReplyTheChestPromisesNoSecondReward) {
  OpenHubAt("rewards");
  Play("until HonorBtn\nwait 0.4\ntap HonorBtn\nuntil CollectText\nwait 0.5");
  Play("server lose DKGetHonorReward 1\ntap Honor\nuntil RewardUIView\nwait 0.5");
  Play("tap RewardUIView/CloseBtn\nuntil \"You have had today's honour reward\" 30\nwait 3");
  Play("tap HonorBtn\nwait 0.5");
  EXPECT_FALSE(FindVisible("CollectText"));
}

TEST_F(WarHubTest, TheBestPlaceOfADayIsPaidInFull) {
  constexpr int32_t kBehind = 100, kOwn = 200, kAhead = 300;
  auto mailedScalesFor = [&](int32_t guildPlace, int32_t ownPlace) {
    auto event = Event();
    for (auto& guild : event.Guilds) {
      bool isOwn = guild.Id == Client().UnionId;
      guild.Rounds = {{.RankPoint = isOwn ? kOwn : --guildPlace > 0 ? kAhead : kBehind}};
    }
    for (auto& member : event.Members) {
      bool isOwn = member.RoleId == Client().RoleId;
      member.Score = isOwn ? kOwn : --ownPlace > 0 ? kAhead : kBehind;
    }
    size_t known = PrizeMails().size();
    Sandbox::GuildWar::EndListener::TellAll(PlayerOnServer().server, event);
    auto mails = PrizeMails();
    int64_t scales = 0;
    for (size_t i = 0; i < mails.size() - known; ++i)
      for (auto& item : mails[i]->Props)
        if (item->Id == Sandbox::GuildWar::kDragonScale) scales += item->Count;
    return scales;
  };
  OpenHubAt("signup");
  EXPECT_EQ(mailedScalesFor(12, 12), 300 + 350);
  EXPECT_EQ(mailedScalesFor(1, 40), 1200 - 300);
  EXPECT_THAT(PrizeMails()[0]->Content, HasSubstr("the difference is attached"));
  EXPECT_EQ(mailedScalesFor(2, 3), 650 - 350);
  EXPECT_EQ(mailedScalesFor(1, 3), 0);
  Play("skip 1d\nwait 0.5");
  EXPECT_EQ(mailedScalesFor(12, 12), 300 + 350);
}

TEST_F(WarHubTest, PrizesFollowEachEventAndTheHonourRewardComesOnceADay) {
  OpenHubAt("signup");
  EXPECT_EQ(RefusalOf("DKGetHonorReward"), "The winners aren't known yet");
  Play("kingdom battle1\nbattle calm\nbattle raid\nkingdom counting3\nwait 0.5");
  EXPECT_TRUE(PrizeMails().empty());
  Play("kingdom rewards\nwait 0.5");
  EXPECT_EQ(PrizeMails().size(), 2u);
  EXPECT_EQ(RefusalOf("DKGetHonorReward"), "");

  Play("skip 2h\nwait 0.5\nskip 2h\nwait 0.5");
  EXPECT_EQ(RefusalOf("DKGetHonorReward"), "You have had today's honour reward");
  Play("skip 23h\nwait 0.5");
  size_t mails = PrizeMails().size();
  Play("kingdom rewards\nwait 0.5");
  EXPECT_EQ(PrizeMails().size(), mails + 1) << "without a fight only the guild's prize is paid";
  EXPECT_EQ(RefusalOf("DKGetHonorReward"), "");
}

TEST_F(WarHubTest, APredictionIsPaidForThePlacesThatCameTrue) {
  std::string first = Event().Guilds[0].Id, second = Event().Guilds[1].Id;
  EXPECT_EQ(RefusalOf("DKSetPrediction", {first, "0", "0"}), "Predictions are closed");
  OpenHubAt("grouping3");
  EXPECT_EQ(RefusalOf("DKSetPrediction", {"0", "nobody", "0"}), "This Alliance doesn't take part");
  EXPECT_EQ(RefusalOf("DKSetPrediction", {"0", first, "0"}), "");
  EXPECT_EQ(RefusalOf("DKSetPrediction", {first, "0", "0"}),
            "You chose this Alliance for another place");
  EXPECT_EQ(RefusalOf("DKReceivePredictionReward", {"1"}), "There is nothing to claim");

  // The four best meet in the centre, and those far behind can't catch up.
  auto standings = Event().GuildStandings();
  Sandbox::Words bet{standings[0]->Id, standings[1]->Id, standings.back()->Id};
  EXPECT_EQ(RefusalOf("DKSetPrediction", bet), "");
  EXPECT_EQ(RefusalOf("DKReceivePredictionReward", {"2"}), "There is nothing to claim");
  Play("kingdom rewards");
  standings = Event().GuildStandings();
  bool isOneRight = standings[0]->Id == bet[0] || standings[1]->Id == bet[1];
  EXPECT_EQ(RefusalOf("DKReceivePredictionReward", {"1"}), "");
  EXPECT_NE(RefusalOf("DKReceivePredictionReward", {"1"}), "");
  EXPECT_EQ(RefusalOf("DKReceivePredictionReward", {"2"}).empty(), isOneRight);
  EXPECT_NE(RefusalOf("DKReceivePredictionReward", {"3"}), "");
}

TEST_F(WarHubTest, OnlyTheChosenPlaceOfAPredictionIsSent) {
  OpenHubAt("grouping3 170");
  std::string favourite = Event().GuildStandings()[0]->Id;
  Play("tap PredictBtn\nuntil Top2/flag\nwait 0.4\ntap Top2/flag\nwait 0.4");
  Play("tap PopupPredictionItemHolder/item 1\ntap SaveBtn\nuntil \"You have chosen 1 of 3\"");
  Play(fmt::format("expect sent DKSetPrediction \"0,{},0\"", favourite));
  Play("skip 10s\ntap Top1/flag\nuntil \"Predict while round 3 is grouping\"\ngone SaveBtn 0");
  Play("until \"Predictions are closed\" 6");
}

TEST_F(WarHubTest, GuildsKeepTheirPlacesWhileThePlayerChoosesOne) {
  OpenHubAt("grouping3");
  Play("tap PredictBtn\nuntil Top2/flag\nwait 0.4\ntap Top2/flag\nwait 0.4");
  auto shown = [] { return TextOn(*FindVisible("PopupPredictionItemHolder")); };
  std::string before = shown();
  auto reply =
      New<DKPredictionDataCollection>(Serve<DKPredictionDataCollection>("DKGetPredictions"));
  std::ranges::reverse(reply->AllPredictions.Edit());
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_SET_PREDICTION, reply);
  EXPECT_EQ(shown(), before);
}

TEST_F(WarHubTest, AnOpenPredictionPageFollowsTheSchedule) {
  OpenHubAt("counting2 115");
  Play("tap PredictBtn\nuntil NotYet\nwait 6\nuntil Top2/flag 2\ngone NotYet 0");
}

TEST_F(WarHubTest, AQuestLeadsAPlayerWithoutAGuildToAHubThatSaysSo) {
  Sandbox::LeaveGuild(PlayerOnServer());
  Play("kingdom battle1\ntap EventsBtn\nwait 1\ngone DoingItem1029 0");
  GoToTask(TaskTypeEnum::OpenMiningResources, {});
  Play("until \"Not registered\"\ntap StartBtn\nuntil \"You are in no registered Alliance\"");
}

TEST_F(WarHubTest, TheSummaryDoesWithoutALeader) {
  Play("kingdom rewards\nserver null DKGetLeader 1\nopen DKEventSummaryUIContext");
  Play("until DKEventSummaryUIView\nwait 1");
}

TEST_F(WarHubTest, EveryScreenSurvivesAbsentRecords) {
  for (const char* fault : {"holes", "null"}) {
    Play(fmt::format("server clear\nserver {} 100%\nkingdom grouping3", fault));
    for (std::string screen :
         {"DezariDozerorMainUI", "DKEventSummaryUI", "DezariDozerorScheduleUI",
          "DKPredictionPopupUI", "DKPopupPredictionRewardUI", "DezariDozerorRankingUI",
          "DKPopupRankingRewardUI", "DKPopupActivityIntroUI"})
      Play(fmt::format("open {0}Context\nuntil {0}View\nwait 0.4\ntap CloseBtn\ngone {0}View",
                       screen));
  }
}

}  // namespace
