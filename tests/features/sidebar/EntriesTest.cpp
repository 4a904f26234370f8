/*
 * Builds the main screen's column of entries from rows written in the tests and checks when each
 * kind of entry shows, what its countdown reads and when it hides. A test sets the player's state
 * or a schedule, builds the column, answers the requests that the entries send, then raises events
 * or lets time pass. Look sums up the first entry in one word or its clock. Rebuilding replaces
 * the column, so several cases can run in one test on the same player.
 */
#include <fmt/format.h>

#include "data/ActivityManager.h"
#include "driver/Sight.h"
#include "engine/assets/Assets.h"
#include "engine/ui/Button.h"
#include "features/sidebar/DoingItemBase.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Shop.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Activities.h"
#include "records/Common.h"
#include "records/Shop.h"
#include "records/guild/GuildBoss.h"
#include "tests/Clock.h"
#include "tests/net/GameServer.h"
#include "ui/UICanvasBinder.h"

namespace {

using namespace GameEventDef;

// An empty screen for the rows to open, so that a tap can be checked without a real feature behind
// it.
class EntryTargetUIView : public UIView {
  COMPONENT(EntryTargetUIView, UIView)
};
SCREEN(EntryTargetUI, .Layer = UILayer::Top)
SCREEN_SOURCE(EntryTargetUI)

template <class Row>
void SetTable(const std::string& json) {
  ConfigDataList<Row>::Instance().ParseJsonConfigData(json);
}

// Builds the main screen's column from rows of the test's own, against a server that it scripts.
struct SidebarEntriesTest : GameServerTest {
  Ref<Node> list;
  // The time of the login. Records that hold absolute times are written relative to it.
  int64_t start = 0;

  SidebarEntriesTest() {
    Views::Define("EntryTargetUIView", "<View><Node/></View>");
    LogIn();
    start = Time::UnixSeconds();
    // The state that the unlock conditions are measured against: level 10, the server's day 5 and
    // quest 10.
    SetState(R"({"GameData": {"Level": 10}, "ServerOpenDay": 5, "CurrentTask": {"TaskId": 10}})");
    // Pack 1 can be bought once and pack 2 twice. The tests of packages that sell out count
    // against these limits.
    SetTable<RechargeConfig>(R"([{"Id": 1, "RechargeType": "Patron", "BuyNum": 1},
                                 {"Id": 2, "RechargeType": "Patron", "BuyNum": 2}, {"Id": 3}])");
  }

  static void SetState(const std::string& json) { ASSERT_TRUE(Json::Read(json, EditPlayer())); }
  // Both times are seconds from now: -1 has already begun, and an end of 0 is already over.
  static void Schedule(int32_t id, int64_t untilStart, int64_t untilEnd) {
    ActivityManager::Instance().SetActivityDictionary(
        New<ActivityData>(id, 0, 0, untilStart, untilEnd));
  }
  // Each text holds the fields of one row. The rows get the ids of the table's first entries.
  void Build(const std::vector<std::string>& rows) {
    std::vector<std::string> whole;
    for (auto& fields : rows) {
      // The size is read before the row is added, so ids run from 1001 and the order from 1.
      // Doubled braces come out as single ones.
      whole.push_back(fmt::format(R"({{"Id": {}, "Type": 2, "ListOrder": {}, "Icon": "entry_trial",
                                       "ViewName": "EntryTargetUIContext", {}}})",
                                  1001 + whole.size(), 1 + whole.size(), fields));
    }
    SetTable<DoingListConfig>(fmt::format("[{}]", fmt::join(whole, ",")));
    // The old column goes first, or its entries would still react to events and send requests.
    if (list) list->Destroy();
    list = Views::Make("DoingColumn", UIManager::Instance().UIBinder->TopCanvas.Get());
    // Time passes on both sides of the poll, so that the entries can first ask for their assets
    // and then use them.
    Pass(0.125);
    Assets::Poll();
    Pass(0.125);
  }
  void BuildKind(const std::string& kind, const std::string& more = R"("IsHiding": 1)") {
    Build({fmt::format(R"("PrefabName": "{}", {})", kind, more)});
  }

  // Places count from 1, children from 0. The folding button is a child of the same node, after
  // the entries.
  Node* Entry(int place = 1) { return list->Find("entries")->Child(place - 1); }
  bool IsShown(int place = 1) { return Entry(place)->Active(); }
  // What the player sees of the first entry.
  std::string Look() {
    // Gives "hidden", "shown" for an entry without a clock, or the clock's text, so one comparison
    // covers both visibility and countdown.
    if (!IsShown()) return "hidden";
    return Entry()->Find("time")->Active() ? TextOn(*Entry()->Find("time")) : "shown";
  }
  void Fold() { list->Find("HidingBtn")->Get<Button>()->Click(); }
  void Tap() { Entry()->Get<Button>()->Click(); }
  static bool IsTargetOpen() { return UIManager::Instance().Has<EntryTargetUIContext>(); }
  static void Skip(int64_t seconds) {
    SkipSeconds(seconds);
    Pass(0.125);
  }
  // Answers all requests that wait, which must be of this command, and returns their number.
  size_t Answer(const std::string& command, const std::string& data, int code = 200) {
    Settle();
    // Takes the waiting packets out before replying, so a request caused by a reply is left for
    // the next call. If none wait the result is 0, which tests use to show that nothing was asked.
    auto asked = std::exchange(packets, {});
    for (auto& packet : asked) {
      EXPECT_EQ(packet.Cmd, command);
      Reply(packet, data, code);
    }
    Settle();
    return asked.size();
  }
};

TEST_F(SidebarEntriesTest, ARowIsShownByLevelQuestDayAndSchedule) {
  // Activity 1 has not begun, 2 runs for more than a day, 3 for 4000 seconds, and 4 is over.
  Schedule(1, 5, 50);
  Schedule(2, 0, 90'000);
  Schedule(3, -1, 4000);
  Schedule(4, 0, 0);
  EditState().ShowPurchaseEntrance = false;
  // Without an UnlockLevel the schedule does not count, which is why the ended activity 4 still
  // shows. Level 11 is not reached, but quest 10 is, and one of the two is enough. Of several
  // activities the first that runs counts: for "1,3,2" that is 3, with 3999 seconds left or
  // 01:06:39, and for "2,3" it is 2, which has over a day left and so no clock.
  const std::pair<const char*, const char*> cases[] = {
      {R"("ActivityId": "4")", "shown"},
      {R"("IsBlockedWhenReviewed": "1")", "hidden"},
      {R"("UnlockOpenDay": 1)", "hidden"},
      {R"("UnlockOpenDay": 5, "UnlockLevel": 10)", "shown"},
      {R"("UnlockOpenDay": 6, "UnlockLevel": 10)", "hidden"},
      {R"("UnlockLevel": 11, "UnlockTaskId": 10)", "shown"},
      {R"("UnlockLevel": 11, "UnlockTaskId": 11)", "hidden"},
      {R"("UnlockLevel": 1, "ActivityId": "1,4,9")", "hidden"},
      {R"("UnlockLevel": 1, "ActivityId": "1,3,2")", "01:06:39"},
      {R"("UnlockLevel": 1, "ActivityId": "2,3")", "shown"}};
  for (auto& [row, look] : cases) {
    Build({row});
    EXPECT_EQ(Look(), look) << row;
  }
}

TEST_F(SidebarEntriesTest, AnEntryFollowsTheLevelAndHidesWhenItsTimeIsUp) {
  for (std::string kind : {"", "DoingOpenServerEntry", "DoingSupplyEntry", "DoingValleyEntry"}) {
    // A day and 100 seconds: at first too long for a clock, and after a day's skip just under
    // 01:40.
    Schedule(1, -1, 86'500);
    EditPlayer().GameData->Level = 10;
    BuildKind(kind, R"("UnlockLevel": 11, "ActivityId": "1", "BadgeID": 15, "IsShowEffect": 1)");
    // With no entry to show, the column's background is hidden as well.
    EXPECT_FALSE(IsShown() || list->Find("Background")->Active());
    EditPlayer().GameData->Level = 11;
    Events.Raise(EVENT_GAME_LEVEL);
    RedPointSystem::Instance().SetRedPointNum(RedPointConst::ActivityPreview, 1);
    EXPECT_EQ(Look(), "shown");
    for (auto* name : {"Background", "redDot", "effectObject"})
      EXPECT_TRUE(list->Find(name, true)) << name;
    Skip(86'400);
    EXPECT_THAT(Look(), testing::AnyOf("01:39", "01:38"));
    Skip(100);
    EXPECT_EQ(Look(), "hidden");

    // The next run counts down like the first, but only a level or a quest brings it.
    Schedule(1, -1, 10);
    Events.Raise(EVENT_ACTIVITY_DATA_REFRESH);
    EXPECT_EQ(Look(), "hidden");
    Events.Raise(EVENT_TASK_UPDATE);
    EXPECT_EQ(Look(), "00:09");
  }
  // The tap goes to the entry of the last kind. Its row id, 1001, is kept as the one clicked.
  Tap();
  EXPECT_TRUE(IsTargetOpen());
  EXPECT_EQ(Player().GameData->IdActivityClick, 1001);
}

TEST_F(SidebarEntriesTest, ThreeEntriesCanBeFolded) {
  // The third row is locked at level 10, so two entries show and the button stays hidden until
  // level 11 brings the third.
  Build({R"("IsHiding": 0)", R"("IsHiding": 1)", R"("IsHiding": 1, "UnlockLevel": 11)"});
  Node* button = list->Find("HidingBtn");
  auto setLevel = [](int32_t level) {
    EditPlayer().GameData->Level = level;
    Events.Raise(EVENT_GAME_LEVEL);
  };
  EXPECT_EQ(button->Index(), 3);
  EXPECT_FALSE(button->Active());
  setLevel(11);
  Fold();
  // Folding leaves the row with IsHiding 0 in place and hides the other two.
  EXPECT_TRUE(button->Active() && IsShown(1) && !IsShown(2) && !IsShown(3));
  EXPECT_EQ(button->LocalRotation(), 180);

  // An entry that was hidden while the list unfolded stays folded.
  setLevel(10);
  // Opens the list again while the third entry is locked, so it misses the unfolding. The two
  // clicks further down fold and unfold once more, which brings it back.
  Fold();
  setLevel(11);
  EXPECT_TRUE(IsShown(2) && !IsShown(3));
  Fold();
  Fold();
  EXPECT_TRUE(IsShown(3));
}

TEST_F(SidebarEntriesTest, ARowWithoutItsTemplateIsLeftOut) {
  // Must stand before Build, which is where the error arises.
  ExpectError("NoSuchEntry");
  Build({R"("PrefabName": "DoingStoreEntry")", R"("PrefabName": "NoSuchEntry")",
         R"("PrefabName": "DoingSpecialBoxEntry")"});
  EXPECT_TRUE(list->Find("DoingItem1001", true) && list->Find("DoingItem1003", true));
  // Two entries and the folding button. The rows that remain keep the ids of their places, 1001
  // and 1003.
  EXPECT_EQ(list->Find("entries")->ChildCount(), 3);
}

TEST_F(SidebarEntriesTest, TheCheckInShowsWhileTheServerReportsOneAndCoversNoOtherEntry) {
  Schedule(4001, 0, 7 * 86400);
  BuildKind("Doing7CheckinEntry");
  // The activity runs, but that is not enough: the entry waits for the server's answer.
  EXPECT_EQ(Look(), "hidden");
  Answer("Get7thStatus", R"(["0,1,2", "3"])");
  EXPECT_TRUE(IsShown() && !IsTargetOpen());

  BuildKind("Doing7CheckinEntry");
  Answer("Get7thStatus", "null");
  Answer("Get7thStatus", "null", 500);
  EXPECT_EQ(Look(), "hidden");
}

TEST_F(SidebarEntriesTest, TheCheckInsRowHidesOnARefusalWhateverItsKind) {
  Schedule(4001, 0, 7 * 86400);
  // The entry is of the plain kind and gets this row afterwards, so it is the row that makes it
  // ask for the check-in.
  auto row = New<DoingListConfig>();
  row->Id = 1012;
  row->Icon = "entry_check_in";
  Build({R"("IsHiding": 0)"});
  Entry()->Get<DoingItemBase>()->UpdateView(row);
  TakeErrors();  // the row's name comes with the check-in
  Answer("Get7thStatus", "null", 500);
  EXPECT_EQ(Look(), "hidden");
}

TEST_F(SidebarEntriesTest, TheGuildWarShowsWithinItsSchedule) {
  // Writes just the start of the sign-up and the end of the distribution, in seconds from the
  // login.
  auto schedule = [this](int64_t from, int64_t to) {
    return fmt::format(R"({{"RegisterTime": {{"StartTimestamp": {}}},
                            "DistributeTime": {{"EndTimestamp": {}}}}})",
                       start + from, start + to);
  };
  // Not begun yet, already over, and without times: none of these may show.
  for (std::string reply : {schedule(100, 200), schedule(-200, -100), std::string("{}")}) {
    BuildKind("DoingDezariDozerorEntry");
    Answer("DKGetScheduleDetails", reply);
    EXPECT_EQ(Look(), "hidden") << reply;
  }
  BuildKind("DoingDezariDozerorEntry");
  Answer("DKGetScheduleDetails", schedule(0, 100));  // it asks as the sign-up begins
  Tap();
  EXPECT_TRUE(IsShown() && IsTargetOpen());
  UIManager::Instance().Close<EntryTargetUIContext>();
  // Ends exactly on the last second, which already counts as over. A tap on the hidden entry must
  // open nothing.
  Skip(100);
  Tap();
  EXPECT_FALSE(IsShown() || IsTargetOpen());
}

TEST_F(SidebarEntriesTest, TheFirstPackShowsUntilEverythingIsClaimed) {
  SetState(R"({"FirstPackId": 3})");
  BuildKind("DoingFirstpackEntry");
  // The pack is bought and one reward is taken, but the one of the third day is not, so the entry
  // has to stay.
  SetState(R"({"FirstPackId": 0, "FirstPack": {"3": {"BuyTime": 1, "Receive": true}}})");
  // No event is raised, so the entry must notice the change by itself within this time.
  Pass(5);
  EXPECT_EQ(Look(), "shown");
  EditPlayer().FirstPack[3]->ReceiveDay3 = true;
  Pass(5);
  EXPECT_EQ(Look(), "hidden");
  // An offer that is set again must not bring the entry back.
  SetState(R"({"FirstPackId": 3})");
  Pass(5);
  EXPECT_EQ(Look(), "hidden");
}

TEST_F(SidebarEntriesTest, TheFirstChargePackagesFollowTheThirdFirstPack) {
  SetState(R"({"FirstPack": {"1": {}, "2": {}}})");
  BuildKind("DoingFirstRechargePackEntry");
  // Without the third first pack the entry does not even ask the server.
  EXPECT_EQ(Answer("GetComGiftReq", "[]"), 0u);
  EditPlayer().FirstPack[3] = New<FirstPackData>();
  // A pack that the reply leaves out still counts as not bought, so the first case shows pack 2.
  // The second case has 1 of 1 and 2 of 2, and the unknown pack 9 changes nothing. In the third,
  // pack 2 has one purchase left.
  const std::pair<const char*, bool> cases[] = {
      {R"([{"Id": 1, "Num": 1}])", true},
      {R"([{"Id": 1, "Num": 1}, {"Id": 2, "Num": 2}, {"Id": 9}])", false},
      {R"([{"Id": 1, "Num": 1}, {"Id": 2, "Num": 1}])", true},
      {"null", false}};
  for (auto& [reply, isShown] : cases) {
    Events.Raise(EVENT_FIRST_RECHARGE);
    Answer("GetComGiftReq", reply);
    EXPECT_EQ(IsShown(), isShown) << reply;
  }
}

TEST_F(SidebarEntriesTest, ThePreviewShowsUntilEveryRewardIsUnlockedAndTaken) {
  // Feature 10001 is unlocked and 10039 is not. A reward for the first waits to be taken and
  // lights the dot, while one for the second just keeps the entry visible.
  SetState(R"({"UnLockIds": {"10001": 2}})");
  struct Case {
    const char* reply;
    bool isShown, isWaiting;
  } cases[] = {{R"([{"UnlockId": 10001, "GotReward": true}])", false, false},
               {"[]", false, false},
               {R"([{"UnlockId": 10039}])", true, false},
               {R"([{"UnlockId": 10001}])", true, true}};
  auto& points = RedPointSystem::Instance();
  for (auto& [reply, isShown, isWaiting] : cases) {
    // The dot starts out opposite to what is expected, so that only the reply can make it right.
    points.SetRedPointNum(RedPointConst::ActivityPreview, !isWaiting);
    BuildKind("DoingFunctionPreEntry");
    Answer("GetUnlockRewardInfo", reply);
    EXPECT_EQ(IsShown(), isShown) << reply;
    EXPECT_EQ(points.GetNode("ActivityPreview")->PointNum() > 0, isWaiting) << reply;
  }
  Events.Raise(EVENT_DOING_FUNCTION_PRE_CHANGE, true);
  EXPECT_EQ(Look(), "hidden");
}

TEST_F(SidebarEntriesTest, LimitedPacksCountDownOneAfterTheOther) {
  BuildKind("DoingLimitpackEntry");
  EXPECT_EQ(Look(), "hidden");
  // Bought packs do not count, so the clock follows the 40 and not the 20. When it runs out, the
  // pack of 100 takes over with 60 seconds left.
  SetState(R"({"GiftPacks": [{"EndTime": 100}, {"EndTime": 40}, {"EndTime": 42, "IsBuy": true},
                             {"EndTime": 20, "IsBuy": true}]})");
  Events.Raise(EVENT_GIFTPACKS_CHANGE);
  EXPECT_EQ(Look(), "00:39");
  Skip(40);
  EXPECT_THAT(Look(), testing::AnyOf("00:59", "00:58"));
  // The expired pack and the bought ones are gone from the player's record.
  ASSERT_EQ(Player().GiftPacks.size(), 1u);
  EditPlayer().GiftPacks[0]->IsBuy = true;
  Events.Raise(EVENT_GIFTPACKS_DATA_CHANGE);
  Pass(2);
  EXPECT_EQ(Look(), "hidden");
}

TEST_F(SidebarEntriesTest, UpgradePacksShowWhileOneCanBeBought) {
  auto& packs = EditPlayer().UpgradeLimitGiftPacks;
  // Pack 1 is not bought yet and pack 2 once of twice, so both are on offer. Pack 3 ends soonest
  // but has no limit set in the table and is passed over.
  packs[1] = New<UpgradeLimitGiftPack>(1, 0, start + 30);
  packs[2] = New<UpgradeLimitGiftPack>(2, 1, start + 90);
  packs[3] = New<UpgradeLimitGiftPack>(3, 1, start + 10);
  BuildKind("DoingLimitpackEntry2");
  EXPECT_THAT(Look(), testing::StartsWith("00:2"));
  Skip(30);
  EXPECT_THAT(Look(), testing::StartsWith("00:5"));
  // The second purchase uses up pack 2, and the entry hides. The record itself stays until its
  // time ends.
  Commands::DragonCrystalPay(2, {});
  Answer("DragonCrystalPay", "[]");
  EXPECT_EQ(Look(), "hidden");
  EXPECT_EQ(packs.size(), 1u);
  Skip(60);
  EXPECT_TRUE(packs.empty());
}

TEST_F(SidebarEntriesTest, ThePillarsEndOnTheClient) {
  BuildKind("DoingPillarsClimbEntry");
  auto refresh = [this](int64_t secondsLeft) {
    SetState(fmt::format(R"({{"CycleActivityData": {{"RemainTime": {}}}}})", secondsLeft));
    Events.Raise(EVENT_POLLARS_CLIMB_DATA_REFRESH);
    return Look();
  };
  EXPECT_EQ(Look(), "hidden");
  // Exactly one day already has a clock, while the 600,000 seconds below are too long for one.
  EXPECT_EQ(refresh(86'400), "23:59:59");
  Skip(86'400);
  EXPECT_EQ(Look(), "hidden");
  // The client sets this to 0 itself, with no answer from the server.
  EXPECT_EQ(Player().CycleActivityData->RemainTime, 0);

  // The next round's record may come before the countdown has run out.
  refresh(2);
  EXPECT_EQ(refresh(600'000), "shown");
  // Longer than the two seconds of the old countdown, whose end must not hide the new round.
  Pass(3);
  EXPECT_EQ(Look(), "shown");
}

TEST_F(SidebarEntriesTest, TheSpecialBossCountsFromItsFirstSecondAndAsksAgainAtTheEnd) {
  auto visit = [](int64_t from, int64_t to) {
    // Read on each call, since the tests skip time between the replies.
    int64_t now = Time::UnixSeconds();
    return fmt::format(R"({{"StartTime": {}, "EndTime": {}}})", now + from, now + to);
  };
  BuildKind("DoingSpecialBossEntry");
  // A visit that starts this very second has begun, so the clock runs at once.
  Answer("GetSpecialBossData", visit(0, 60));
  EXPECT_EQ(Look(), "00:59");
  Skip(60);
  // The end of a visit makes the entry ask again. The next one is 600 seconds away and shows
  // without a clock until it starts.
  Answer("GetSpecialBossData", visit(600, 700));
  EXPECT_EQ(Look(), "shown");
  Skip(600);
  EXPECT_THAT(Look(), testing::StartsWith("01:3"));
  Skip(100);
  Answer("GetSpecialBossData", visit(-100, 0));
  EXPECT_EQ(Look(), "hidden");

  // The dot must hear that there is no boss any more.
  bool isAnnounced = false;
  BuildKind("DoingSpecialBossEntry");
  // Registered after the column is built, since the column owns the registration, and before the
  // reply that raises the event.
  Events.Register(EVENT_SPECIAL_BOSS_DATA_UPDATE, list.Get(), [&] { isAnnounced = true; });
  Answer("GetSpecialBossData", "null");
  EXPECT_EQ(Look(), "hidden");
  EXPECT_TRUE(isAnnounced);

  SetTable<ActivityConfig>(R"([{"Id": 12001, "OverNum": 4}])");
  BuildKind("DoingSpecialBossEntry");
  // The state's open day is 5, past the 4 in this row, and no request goes out.
  EXPECT_EQ(Answer("GetSpecialBossData", "null"), 0u);
  EXPECT_EQ(Look(), "hidden");
}

TEST_F(SidebarEntriesTest, TheBoxTasksShowUntilTheEventIsOver) {
  BuildKind("DoingSpecialBoxTaskEntry");
  Answer("GetCarouselActivityData", fmt::format(R"({{"Overtime": {}}})", start + 100));
  Pass(5);
  EXPECT_EQ(Look(), "shown");
  Skip(100);
  Pass(5);
  EXPECT_EQ(Look(), "hidden");
  // Hiding is not final: when the end moves 1000 seconds on, the entry returns without an event.
  EditState().specialboxData->Overtime += 1000;
  Pass(5);
  EXPECT_EQ(Look(), "shown");
}

TEST_F(SidebarEntriesTest, TheGuildBossNeedsAGuildAndTime) {
  // The test keeps this record and the client shares it, so the countdown's result can be read
  // from it at the end.
  auto boss = New<UnionBossData>();
  boss->RemainTime = 600;
  EditState().unionBossData = boss;
  BuildKind("DoingUnionBossEntry");
  EXPECT_EQ(Look(), "hidden");
  EditPlayer().UnionId = "7";
  Pass(5);
  EXPECT_THAT(Look(), testing::StartsWith("09:5"));
  // Hides the entry at once, although UnionId is still set. Fresh boss data brings it back.
  Events.Raise(EVENT_UNION_EXIST);
  EXPECT_FALSE(IsShown());
  Events.Raise(EVENT_UNION_BOSS_DATA_REFRESH, boss);
  EXPECT_TRUE(IsShown());
  Skip(600);
  EXPECT_EQ(Look(), "hidden");
  EXPECT_EQ(boss->RemainTime, 0);
}

}  // namespace
