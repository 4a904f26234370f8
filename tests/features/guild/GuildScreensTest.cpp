#include <fmt/format.h>

#include "driver/Sight.h"
#include "engine/platform/Platform.h"
#include "engine/ui/Toggle.h"
#include "features/guild/AllianceWarController.h"
#include "features/guild/AllianceWarEntry.h"
#include "features/guild/UnionMainUIView.h"
#include "features/guild/hall/UnionHallListUIView.h"
#include "features/guild/hall/UnionLogUIView.h"
#include "features/guild/joining/UnionAllListUIView.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Guild.h"
#include "records/Player.h"
#include "records/guild/GuildBoss.h"
#include "records/guild/GuildTrial.h"
#include "sandbox/Player.h"
#include "sandbox/world/Guilds.h"
#include "tests/AnalyticsWatch.h"
#include "tests/Dots.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

using testing::HasSubstr;

struct GuildScreensTest : VeteranTest {
  Ptr<UnionData> GuildOnServer() { return Sandbox::GuildOf(PlayerOnServer()); }
  void SetOwnJob(int32_t job) { GuildOnServer()->FindMember(Client().RoleId)->Job = job; }
  void LeaveGuild() {
    Sandbox::LeaveGuild(PlayerOnServer());
    PlayerOnServer().Push("UpdateUnionStatus", false);
    Pass(0.1);
  }
  void Tap(const std::string& target) { Play("tap " + target + "\nwait 0.55"); }
  void ExpectToast(const std::string& text) { Play("until \"" + text + "\" 0.2"); }
  static void SetInput(const char* name, const std::string& text) {
    FindVisible(name)->Get<TextInput>()->SetText(text);
  }
  static int32_t ApplicationDots() { return DotsAt("Union_Applies"); }
};

struct GuildHubTest : GuildScreensTest {
  GuildHubTest() {
    Play("server drop GetUnionChallengeData\nserver drop GetUnionBossData");
    Play("tap UnionBtn\nuntil UnionMainUIView\nwait 3.5");
    Sent("GetUnionBossData").clear();
    ForgetOpenQueries();
  }
  static UnionMainUIView& Hub() { return *UIManager::Instance().Get<UnionMainUIContext>()->View(); }
  static void ShowTrial(int64_t challengeSeconds, int64_t rewardSeconds) {
    UnionChallengeData state;
    state.ChallengeRemainTime = challengeSeconds;
    state.RewardRemainTime = rewardSeconds;
    Hub().ShowTrial(state);
  }
  std::string TextAfter(const char* span, const char* button) {
    Play(fmt::format("skip {}\nwait 0.02", span));
    return TextOn(*FindVisible(button));
  }
};

TEST_F(GuildHubTest, TheTrialCountsItsFightsAndThenItsSettlement) {
  ShowTrial(3599, 600);
  EXPECT_THAT(TextAfter("30m", "ChallengeBtn"), HasSubstr("29:5"));
  EXPECT_THAT(TextAfter("1s", "ChallengeBtn"), HasSubstr("\nuntil it ends"));
  EXPECT_THAT(TextAfter("30m", "ChallengeBtn"), HasSubstr("09:5"));
  EXPECT_THAT(TextAfter("1s", "ChallengeBtn"), HasSubstr("Counting results..."));
  EXPECT_EQ(TextAfter("10m", "ChallengeBtn"), "Trial\nNot started");
  Tap("ChallengeBtn");
  ExpectToast("This isn't open right now");

  ShowTrial(0, 600);
  Client().SelfUnionData->FindMember(Client().RoleId)->JoinTime = Time::UnixSeconds();
  Tap("ChallengeBtn");
  ExpectToast("New members take part from the next trial on");
}

TEST_F(GuildHubTest, TheBossIsAskedForOnceWhenItsTimeIsUp) {
  auto boss = New<UnionBossData>();
  boss->RemainTime = 90090;
  boss->BossEndTime = Time::UnixSeconds() + 90090;
  Hub().ShowBoss(boss);
  EXPECT_EQ(TextAfter("1s", "BossBtn"), "Boss\n1d 1h\nuntil it ends");
  boss->RemainTime = 60;
  boss->BossEndTime = Time::UnixSeconds() + 60;
  Hub().ShowBoss(boss);
  EXPECT_EQ(TextAfter("2m", "BossBtn"), "Boss\n00:00\nuntil it ends");
  EXPECT_FALSE(Sent("GetUnionBossData").empty());
  Sent("GetUnionBossData").clear();
  Pass(5);
  EXPECT_LE(Sent("GetUnionBossData").size(), 1u);  // the page loads again after the jump
}

TEST_F(GuildHubTest, ANewFlagDoesNotSetTheTradersClockBack) {
  Play("server drop GetSelfUnionData");
  auto& guild = *Client().SelfUnionData;
  guild.receivedAt = Time::UnixSeconds();
  guild.BoatTraderRemainTime = 659;
  EXPECT_THAT(TextAfter("5m", "ShopButton"), HasSubstr("05:5"));
  Commands::ModifyUnionLogo(2);
  Pass(0.1);
  EXPECT_EQ(FindVisible("UnionIconIcon")->Get<Image>()->Sprite()->name, "club_flag_02");
  EXPECT_THAT(TextAfter("1s", "ShopButton"), HasSubstr("05:5"));
  Play("skip 6m\ngone ShopButton 0.1");
}

TEST_F(GuildHubTest, TheWarButtonLeadsWhereThePhaseSays) {
  const struct {
    bool isRegistered;
    int32_t phase;
    const char *opponent, *events, *screen, *toast;
  } cases[] = {{false, 8, "7", "fail", "", "Your Alliance isn't in this war"},
               {true, 10, "7", "fail", "", "No match right now"},
               {true, 1, "", "success", "UnionAllianceWarUIContext", ""},
               {true, 2, "", "success", "", "Looking for your opponent. One moment, please"},
               {true, 5, "", "success", "UnionAWMapUIContext", "You have no match this time"},
               {true, 6, "7", "success", "UnionAWTreasureCollectContext", ""},
               {true, 7, "7", "wait_alliance_war success", "UnionAWMapUIContext", ""},
               {true, 8, "7", "start_alliance_war success", "UnionAWMapUIContext", ""},
               {true, 9, "7", "success", "UnionAWMapUIContext", ""}};
  auto& war = AllianceWarController::Instance();
  auto& screens = UIManager::Instance();
  std::vector<std::string> events;
  std::string missingScreen;
  AnalyticsWatch watch([&](auto& name, auto& values) {
    events.push_back(values.contains("status") ? values.Get("status") : name);
  });
  int subscription = Log::Subscribe([&](LogLevel, const std::string& line) {
    if (line.starts_with("UIContext ")) missingScreen = line.substr(10, line.find(' ', 10) - 10);
  });
  for (auto& each : cases) {
    SCOPED_TRACE(each.phase);
    events.clear();
    missingScreen.clear();
    war.opponentUnionId = each.opponent;
    Guild::EnterAllianceWar(
        {.currentPhase = AllianceWarPhaseType(each.phase), .isRegistered = each.isRegistered});
    EXPECT_EQ(fmt::format("{}", fmt::join(events, " ")), each.events);
    EXPECT_TRUE(screens.Find(each.screen) || missingScreen == each.screen) << missingScreen;
    screens.Close(screens.Find(each.screen));
    if (*each.toast) ExpectToast(each.toast);
  }
  Log::Unsubscribe(subscription);
  std::erase_if(GuildOnServer()->Members.Edit(),
                [](auto& member) { return member->RoleId != Client().RoleId; });
  Guild::EnterAllianceWar({.currentPhase = AllianceWarPhaseType::Combat});
  ExpectToast("An Alliance needs 5 members to take part. Yours has 1.");

  Node* button = FindVisible("AllianceWarBtn");
  button->Get<AllianceWarBtn>()->ShowPhase(
      {.currentPhase = AllianceWarPhaseType::TreasureCollect, .isRegistered = true});
  EXPECT_EQ(TextOn(*button), "War\nTreasure hunt");
  EXPECT_TRUE(FindVisible("treasureImage"));
}

TEST_F(GuildScreensTest, TheHubRestsWhileTheServerNamesNoTimeForTheWar) {
  Tap("UnionBtn");
  Pass(1);
  Node* button = FindVisible("AllianceWarBtn");
  button->Get<AllianceWarBtn>()->ShowPhase({});
  EXPECT_EQ(TextOn(*button), "War\nNo match right now");
  for (const char* query : {"GetUnionBossData", "ServerWarGetCurrentPhase"}) Sent(query).clear();
  Pass(25);
  EXPECT_TRUE(Sent("GetUnionBossData").empty());
  EXPECT_EQ(Sent("ServerWarGetCurrentPhase").size(), 1u);  // whose answer names a time
}

TEST_F(GuildScreensTest, TheGuildIsAskedForWhenTheStateLeavesItOut) {
  Client().SelfUnionData = nullptr;
  RedPointSystem::Instance().InitLogic();
  EXPECT_TRUE(PassUntil([] { return bool(Player().SelfUnionData); }));
}

TEST_F(GuildScreensTest, TheHallOffersWhatThePositionAllows) {
  const struct {
    int32_t job;
    const char* buttons;
    std::vector<bool> changeButtons;  // on the rows of a leader, a vice leader and an elder
  } cases[] = {{3, "NameEditBtn ChangeFlagBtn ManagerBtn ", {false, true, true}},
               {2, "ManagerBtn ExitBtn ", {false, false, true}},
               {1, "ExitBtn ", {false, false, false}}};
  Tap("UnionBtn");
  Tap("HallBtn");
  for (auto& each : cases) {
    Client().SelfUnionData->SelfJob = each.job;
    Events.Raise(GameEventDef::EVENT_UNION_UPDATE);
    Pass(0.05);
    std::string buttons;
    for (const char* name : {"NameEditBtn", "ChangeFlagBtn", "ManagerBtn", "ExitBtn"})
      if (FindVisible(name)) buttons += name + std::string(" ");
    EXPECT_EQ(buttons, each.buttons);
    std::vector<bool> shown;
    for (int place : {1, 2, 3})
      shown.push_back(FindTouchable("ItemTemplate", place)->Find("ChangeJobBtn")->Active());
    EXPECT_EQ(shown, each.changeButtons) << each.job;
  }

  std::string copied;
  auto clipboard = std::exchange(Platform::SetClipboard, [&](auto& text) { copied = text; });
  Tap("CopyBtn");
  Platform::SetClipboard = clipboard;
  EXPECT_EQ(copied, "1001");
}

TEST_F(GuildScreensTest, TheHallSortsWhatAnyServerSends) {
  Json::Read(R"({"Members": [
      {"RoleId": "5", "RoleName": "e", "BattleValue": 9},
      {"RoleId": "4", "RoleName": "d", "BattleValue": 9},
      {"RoleId": "6", "RoleName": "c", "BattleValue": 9, "TodayDonate": 1},
      {"RoleId": "7", "RoleName": "b", "BattleValue": 10},
      {"RoleId": "8", "RoleName": "a", "Job": 2}]})",
             *(Client().SelfUnionData = New<UnionData>()));
  Client().SelfUnionData->Members[4]->LastOnlineTime = Time::UnixSeconds() - 90 * 60;
  Play("server drop GetSelfUnionData\nopen UnionHallListUIContext\nwait 0.3");
  std::string order;
  for (int place = 1; place <= 5; ++place)
    order += TextOn(*FindTouchable("ItemTemplate", place))[0];
  EXPECT_EQ(order, "abcde");
  Play("expect ItemTemplate \"Vice leader\"\nexpect OnlineText \"1 h ago\"");
}

TEST_F(GuildScreensTest, AViceLeaderAppointsOnlyEldersAndMembers) {
  SetOwnJob(GuildJob::Deputy);
  auto guild = GuildOnServer();
  guild->Members[0]->Job = GuildJob::Leader;
  guild->Members[3]->Job = GuildJob::Elder;
  Tap("UnionBtn");
  Tap("HallBtn");
  Tap("ChangeJobBtn");
  for (const char* button : {"No1Btn", "No2Btn"}) {
    EXPECT_EQ(FindVisible(button)->Get<Image>()->Sprite()->name, "button_primary_off");
    Tap(button);
    ExpectToast("Only officers can do this");
  }
  Tap("No3Btn");
  ExpectToast("All elders are appointed");
  EXPECT_TRUE(Sent("AppointUnionJob").empty());

  Tap("No4Btn");
  Play("expect No3CountText \"2/3\"\nserver null AppointUnionJob 1\nwait 2");
  Tap("No3Btn");
  Play("until \"The position has changed\" 0.5\nexpect No3CountText \"3/3\"");
}

TEST_F(GuildScreensTest, JoinSettingsAreClampedAndGoBackWhenRefused) {
  Tap("UnionBtn");
  EXPECT_EQ(ApplicationDots(), 3);
  Tap("ApplyBtn");
  Play(R"(type UnionLevelInputField "123"
          wait 6
          expect MinLevelCountText "Lv1123"
          tap MemberText
          expect sent ModifyUnionApplySetting "220,0")");
  ExpectToast("220 is the highest level");
  Play("server refuse ModifyUnionApplySetting");
  Tap("ReduceMinLevelBtn");
  Tap("AutoJoinSelect");
  Play("expect sent ModifyUnionApplySetting \"220,1\"\nexpect MinLevelCountText \"Lv220\"");
  EXPECT_TRUE(FindVisible("NeedReviewSelect")->Get<Toggle>()->IsOn());

  SetOwnJob(GuildJob::Elder);
  Tap("AllRejectBtn");
  EXPECT_EQ(ApplicationDots(), 0);
  EXPECT_FALSE(FindVisible("AllPassBtn")->Get<Button>()->Interactable());
  Play("type UnionLevelInputField \"x\"\ntap AutoJoinSelect\nexpect MinLevelCountText \"Lv220\"");
  ExpectToast("Only officers can do this");
  EXPECT_FALSE(FindVisible("AutoJoinSelect")->Get<Toggle>()->IsOn());
  EXPECT_TRUE(Sent("ModifyUnionApplySetting").empty());
}

TEST_F(GuildScreensTest, OnlyOfficersHaveADotForApplications) {
  Tap("UnionBtn");
  for (int32_t job : {GuildJob::Elder, GuildJob::Member}) {
    Client().SelfUnionData->SelfJob = job;
    Events.Raise(GameEventDef::EVENT_UNION_UPDATE);
    EXPECT_EQ(ApplicationDots(), job == GuildJob::Elder ? 3 : 0);
  }
}

TEST_F(GuildScreensTest, TextsAreCheckedBeforeTheyAreSent) {
  const char *create = "UnionCreateUIContext", *rename = "UnionNameConfirmUIContext",
             *slogan = "UnionSloganUIContext 0", *notice = "UnionSloganUIContext 1";
  const struct {
    const char *screen, *input;
    std::string text;
    const char* toast;
  } cases[] = {
      {create, "UnionNameInputField", "", "Please enter the Alliance name"},
      {create, "UnionNameInputField", "ElevenChars", "At most 10 characters"},
      {create, "UnionSloganInputField", "  ", "Write a few words about your Alliance first"},
      {create, "UnionSloganInputField", std::string(51, 'a'), "at most 50 characters"},
      {create, "UnionSloganInputField", std::string(50, 'a'), "You are in an Alliance already"},
      {rename, "NameInputField", "", "Please enter a name"},
      {rename, "NameInputField", "ElevenChars", "At most 10 characters"},
      {slogan, "ContentInputField", "   ", "These characters can't be used"},
      {slogan, "ContentInputField", std::string(51, 'a'), "At most 50 characters"},
      {notice, "ContentInputField", std::string(101, 'a'), "At most 100 characters"},
      {notice, "ContentInputField", std::string(100, 'a'), "Done"}};
  for (auto& each : cases) {
    Play(fmt::format("open {}\nwait 0.3", each.screen));
    if (each.screen == create) SetInput("UnionNameInputField", "Larks");
    SetInput(each.input, each.text);
    Tap(each.screen == create ? "CreateBtn" : "ConfirmBtn");
    ExpectToast(each.toast);
    UIManager::Instance().RemoveAll();
  }
  EXPECT_EQ(Sent("CreateUnion").size() + Sent("ModifyUnionAnnouncement").size(), 2u);
  EXPECT_TRUE(Sent("ModifyUnionName").empty() && Sent("ModifyUnionSlogan").empty());
}

TEST_F(GuildScreensTest, NoGuildInAReplyIsNoSuccess) {
  Pass(1.2);
  EXPECT_EQ(ApplicationDots(), 1);
  LeaveGuild();
  EXPECT_EQ(ApplicationDots(), 0);
  Tap("UnionBtn");
  Play("server null GetUnionWithId\nserver null QuickJoinUnion");
  Tap("ItemTemplate/UnionBtn");
  ExpectToast("No Alliance has this number");
  Tap("FastJoinBtn");
  ExpectToast("No Alliance has a free place");
  EXPECT_EQ(Sent("GetUnionWithId").size() + Sent("QuickJoinUnion").size(), 2u);
  EXPECT_EQ(UIManager::Instance().Contexts().size(), 1u);

  UnionListData far;
  far.RankIndex = 9998;
  Node* row = FindVisible("ItemTemplate");
  for (const char* rank : {"Place: 9999", "Place: 9999+"}) {
    row->Get<UnionAllListItem>()->Show(New<UnionListData>(far));
    EXPECT_EQ(TextOn(*row->Find("RankText")), rank);
    ++far.RankIndex;
  }

  far.MinLevel = Client().GameData->Level + 1;
  row->Get<UnionAllListItem>()->Show(New<UnionListData>(far));
  EXPECT_FALSE(row->Find("ApplyBtn")->Active());
  EXPECT_EQ(TextOn(*row->Find("levelLock")), fmt::format("Reach level {}", far.MinLevel));
}

TEST_F(GuildScreensTest, ClosingTheWelcomeStillAnnouncesTheGuild) {
  LeaveGuild();
  int joins = 0;
  Events.Register(GameEventDef::EVENT_UNION_JOIN_SUCCESS, [&] { ++joins; });
  Tap("UnionBtn");
  Play("type SearchInputField \"1006\"");
  Tap("SearchBtn");
  Tap("buttons/ApplyBtn");
  Play("expect TipsText \"Meadow Friends\"");
  Tap("CloseBtn");
  EXPECT_EQ(joins, 1);
  EXPECT_EQ(Client().UnionId, "1006");
  EXPECT_TRUE(UIManager::Instance().Contexts().empty());
}

TEST_F(GuildScreensTest, TheLogOpensAtItsLastEntry) {
  Sandbox::WriteGuildLog(*GuildOnServer(), "The *last* entry");
  Tap("UnionBtn");
  Tap("HallBtn");
  Tap("LogBtn");
  EXPECT_TRUE(FindVisible("\"The *last* entry\""));
  EXPECT_TRUE(FindVisible("\"2 Mar, 10:00\""));
  EXPECT_FALSE(FindVisible("\"founded the Alliance\""));
  EXPECT_EQ(UnionLogItem::GetRishTextString("*a* 【b】 *"),
            "<color=#34871B>a</color> <color=#BD2E2B>【b】</color> *");
}

}  // namespace
