/*
 * Checks the rows and cards of the events one at a time, outside their own windows. The test
 * itself plays the server: Make puts one view on the UI root and keeps it in cell, Show fills it
 * from a config row and the player's data, and Tap clicks, answers the packet and returns the
 * command. Events registered with Note leave their names in raised, which shows what a reply set
 * off. The last two tests play the whole game through scripts instead.
 */
#include "driver/Sight.h"
#include "features/eventwidgets/ActivityCells.h"
#include "features/eventwidgets/BusinessRechargeItem.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "progress/quests/GoToTask.h"
#include "progress/quests/TaskManager.h"
#include "records/Lookup.h"
#include "records/growth/DragonValley.h"
#include "records/growth/TalentTheater.h"
#include "tests/net/GameServer.h"

namespace {

using namespace GameEventDef;

// The single reward matters: it gives the row a child in PropsItems, whose mask is checked when
// the task is taken.
Ptr<ActivityTaskConfig> SampleTask(int32_t activityType, TaskTypeEnum type, int32_t target) {
  auto task = New<ActivityTaskConfig>();
  task->ActivityType = activityType;
  task->TaskType = type;
  task->TaskRequestValue = target;
  task->PropsIds = {"10001:500"};
  return task;
}

struct ActivityCellsTest : GameServerTest {
  Node* cell = nullptr;
  std::string raised;

  ActivityCellsTest() { LogIn(); }

  // Replaces cell, on which Shown, TextOf and Click work, so it has to be called before them.
  template <class Cell>
  Cell* Make(const char* view) {
    cell = Views::Make(view, UIManager::Instance().UIRoot.Get());
    return cell->Get<Cell>();
  }
  // Returns those of the parts that are shown.
  std::string Shown(std::initializer_list<const char*> parts) const {
    std::string shown;
    // Names are joined in the order asked for, and the expected strings rely on it.
    for (const char* part : parts)
      if (cell->Find(part)->Active()) shown += (shown.empty() ? "" : " ") + std::string(part);
    return shown;
  }
  std::string TextOf(const char* part) const { return cell->Find(part)->Get<Text>()->GetText(); }
  // Names pile up in the order in which the events are raised, so "pack valley" also proves which
  // came first.
  void Note(Event<> event, const char* name) {
    Events.Register(event, [this, name] { raised += name; });
  }
  void Click(const char* button) {
    Pass(0.625);
    cell->Find(button)->Get<Button>()->Click();
  }
  // Clicks the button, lets the server agree, and returns the command that was sent.
  std::string Tap(const char* button, const char* reply = "null") {
    // Forgets what earlier clicks sent and raised, so that the result belongs to this one alone.
    packets.clear();
    raised.clear();
    Click(button);
    if (!Received(1)) {
      ADD_FAILURE() << button << " sends nothing";
      return "";
    }
    Reply(packets[0], reply);
    Settle();
    return packets[0].Cmd + (packets[0].Param.empty() ? "" : " " + packets[0].Param);
  }
};

TEST_F(ActivityCellsTest, APackShowsItsPriceUntilItIsSoldOut) {
  auto* gift = Make<ActivityGiftItem>("ActivityGiftRow");
  auto pack = Lookup<RechargeConfig>(1);
  pack->BuyNum = 3;
  auto shown = [&] { return Shown({"BuyBtn", "TipsText", "redDot", "Bought"}); };
  gift->Show({pack, 2});
  EXPECT_EQ(shown(), "BuyBtn TipsText");
  EXPECT_EQ(TextOf("TipsText"), "1 left");
  EXPECT_EQ(TextOf("number"), std::to_string(pack->NowPrice));
  pack->NowPrice = 0;
  gift->Show({pack, 2});
  EXPECT_EQ(shown(), "BuyBtn TipsText redDot");
  EXPECT_EQ(TextOf("word"), "Free");
  // Held by reference, so the later check sees the sprite of that moment without fetching it
  // again.
  auto& look = gift->node->Find("BuyBtn")->Get<Image>()->Sprite();
  EXPECT_EQ(look->name, "button_primary");
  pack->NowPrice = 5;
  gift->Show({pack, 2});
  EXPECT_EQ(look->name, "button_primary_off");  // too dear without star diamonds
  gift->Show({pack, 3});
  EXPECT_EQ(shown(), "Bought");
}

TEST_F(ActivityCellsTest, APurchaseIsCountedForTheEventOfItsType) {
  auto valley = EditPlayer().dragonExploringData = New<DragonExploringData>();
  auto theater = EditPlayer().talentTheaterData = New<TalentTheaterData>();
  valley->PackList = {New<DragonPickData>(1, 0), New<DragonPickData>(2, 0)};
  theater->PackList = {New<TalentPickData>(1, 0)};
  Note(EVENT_DRAGONEXPLORING_PACK_BUY, "pack ");
  Note(EVENT_DRAGONEXPLORING_DATA, "valley");
  Note(EVENT_TALENT_THEATER_GIFT_BUY, "gift ");
  Note(EVENT_GENIE_THREATER_DATA_REFRESH, "theater");
  auto pack = Lookup<RechargeConfig>(1);
  // Free and with nine to buy, the pack stays on sale through all four purchases.
  pack->NowPrice = 0;
  pack->BuyNum = 9;
  Make<ActivityGiftItem>("ActivityGiftRow")->Show({pack, 0});
  const std::pair<PackType, const char*> cases[] = {{PackType::FirstValley, "pack valley"},
                                                    {PackType::SecondValley, "pack valley"},
                                                    {PackType::Theater, "gift theater"},
                                                    {PackType::Daily, ""}};
  for (auto [type, events] : cases) {
    // Changed on the same row after Show, so the type has to be read when the purchase is made.
    pack->RechargeType = type;
    EXPECT_EQ(Tap("BuyBtn"), "DragonCrystalPay 1");
    EXPECT_EQ(raised, events) << int32_t(type);
  }
  // The pack has id 1 and was bought twice under the valley's types, so the entry with id 1 reads
  // 2 and the one with id 2 stays at 0.
  EXPECT_EQ(valley->PackList[0]->Num, 2);
  EXPECT_EQ(valley->PackList[1]->Num, 0);
  EXPECT_EQ(theater->PackList[0]->Num, 1);
}

TEST_F(ActivityCellsTest, ATaskShowsItsProgressAndOneButton) {
  using Type = TaskTypeEnum;
  EditPlayer().Counter[Type::PvPTimes] = 30;
  EditPlayer().GameData->AdventureLevelId = 10003;
  EditPlayer().DungeonTowerMaxId = 13;
  // Counted tasks show the counter less the start, kept between 0 and the target: 30 - 25 = 5 of
  // 20 fills 0.25, 30 - 0 shows as 20/20 and 30 - 40 as 0/20. A target of 0 is finished and has a
  // full bar. Level tasks give 0 or 1 of 1 and need the stored level to be past the target, so 13
  // is unfinished at 13.
  const struct {
    Type type;
    int32_t target, start;
    bool isTaken;
    const char *progress, *button;
    float fill;
  } cases[] = {
      {Type::PvPTimes, 20, 25, false, "5/20", "GoBtn", 0.25f},
      {Type::PvPTimes, 20, 0, false, "20/20", "GetBtn", 1},
      {Type::PvPTimes, 20, 40, false, "0/20", "GoBtn", 0},
      {Type::PvPTimes, 0, 0, false, "0/0", "GetBtn", 1},
      {Type::PvPTimes, 20, 0, true, "20/20", "Got", 1},
      {Type::SailTimes, 3, 0, false, "0/3", "GoBtn", 0},
      {Type::DungeonLevel, 12, 0, false, "1/1", "GetBtn", 1},
      {Type::DungeonLevel, 13, 0, false, "0/1", "GoBtn", 0},
      {Type::AdventureLevel, 10003, 0, false, "0/1", "GoBtn", 0},
      {Type::AdventureLevel, 10002, 0, false, "1/1", "GetBtn", 1},
  };
  auto* row = Make<ActivityTaskItem>("ActivityTaskRow");
  for (auto& each : cases) {
    // The place of the case in the table, since each refers into the array; a failure then tells
    // which case it was.
    SCOPED_TRACE(&each - cases);
    row->Show({SampleTask(5, each.type, each.target), each.start, each.isTaken});
    EXPECT_EQ(TextOf("ExpProgressText"), each.progress);
    EXPECT_EQ(Shown({"GoBtn", "GetBtn", "Got"}), each.button);
    EXPECT_EQ(cell->Find("ExpFill")->Get<Slider>()->Value(), each.fill);
    Node* reward = cell->Find("PropsItems")->Children().back();
    EXPECT_EQ(reward->Find("reviceMask")->Active(), each.isTaken);
  }
  EXPECT_EQ(TextOf("NameText"), "Clear Adventure 1-2");
}

TEST_F(ActivityCellsTest, ATaskIsClaimedWithTheCommandOfItsEvent) {
  Note(EVENT_DRAGONEXPLORING_TASK_REWARD, "valley");
  Note(EVENT_TALENT_THEATER_TASK_REWARD, "theater");
  Note(EVENT_SPECIALBOX_TASK_REVICE, "box");
  const std::pair<int32_t, const char*> cases[] = {
      {3, "valley"}, {4, "valley"}, {5, "theater"}, {100, "box"}, {106, "box"}};
  auto* row = Make<ActivityTaskItem>("ActivityTaskRow");
  for (auto [activityType, event] : cases) {
    // A target of 0 makes the task claimable at once, so GetBtn is there to tap.
    row->Show({SampleTask(activityType, TaskTypeEnum::SailTimes, 0), 0, false});
    Tap("GetBtn", "{}");
    EXPECT_EQ(raised, event) << activityType;
  }
  row->Show({SampleTask(5, TaskTypeEnum::ShareTimes, 1), 0, false});
  // Click and not Tap, which would fail the test if going to the task sent no command.
  Click("GoBtn");
  EXPECT_TRUE(UIManager::Instance().Find("DailyShareUIContext"));
}

TEST_F(ActivityCellsTest, ATopUpRewardCanBeClaimedFromItsThresholdOn) {
  Note(EVENT_TALENT_THEATER_TOTAL_RECHARGE_REWARD, "claimed");
  auto* row = Make<ActivityTotalRechargeItem>("ActivityTopUpRow");
  auto shown = [&](int32_t total, bool isTaken) {
    EditPlayer().talentTheaterData = New<TalentTheaterData>();
    EditPlayer().talentTheaterData->TotalRecharge = total;
    row->Show({Lookup<AccumulatePayConfig>(10001), isTaken});
    return Shown({"GetBtn", "UnFinishBtn", "Got"});
  };
  EXPECT_EQ(shown(45, false), "UnFinishBtn");
  EXPECT_EQ(TextOf("ExpProgressText"), "45/60");
  // 45 / 60 = 0.75.
  EXPECT_EQ(cell->Find("ExpFill")->Get<Slider>()->Value(), 0.75f);
  EXPECT_EQ(shown(60, true), "Got");
  // Comes last so that GetBtn is on show for the tap below.
  EXPECT_EQ(shown(60, false), "GetBtn");
  EXPECT_EQ(Tap("GetBtn"), "GetGenieTotalRechargeRewards");
  EXPECT_EQ(raised, "claimed");
}

TEST_F(ActivityCellsTest, ATaskRowShowsOneButtonAndOnlyTheRewardsThatItHasNow) {
  using enum TaskRow::State;
  auto* row = Make<BusinessRechargeItem>("TaskRow");
  auto shown = [&](TaskRow::State state, List<std::string> rewards) {
    // 70 reached of 60 needed: the row caps this at 60/60 with a full bar.
    row->Show({1, state, "Spend", 70, 60, rewards});
    return Shown({"BtnReceive", "BtnGo", "NodeReceived"}) +
           std::to_string(cell->Find("rewards")->Get<GoodsCells>()->Count());
  };
  EXPECT_EQ(shown(Unfinished, {"10001:5", "10002:5", "10003:5"}), "BtnGo3");
  // The digit counts the reward cells. 99 gets none, so one is left of the two.
  EXPECT_EQ(shown(Claimable, {"10001:5", "99:5"}), "BtnReceive1");
  EXPECT_EQ(shown(Claimed, {}), "NodeReceived0");
  EXPECT_EQ(TextOf("BarProText"), "60/60");
  EXPECT_EQ(cell->Find("BarProAmount")->Get<Slider>()->Value(), 1);
}

TEST(TaskRowsTest, ClaimableRowsComeFirstAndClaimedOnesLast) {
  using enum TaskRow::State;
  std::vector<TaskRow> rows{{3, Claimable}, {5, Unfinished}, {1, Claimed}, {2, Claimable}};
  SortTaskRows(rows);
  std::string order;
  for (auto& row : rows) order += std::to_string(row.id);
  // The claimable 2 and 3 are put in order of id, although 3 came first, then follow the
  // unfinished 5 and the claimed 1.
  EXPECT_EQ(order, "2351");
}

struct ActivityButtonsTest : VeteranTest {};

TEST_F(ActivityButtonsTest, AGoButtonClosesItsWindowsAndTheSidePanelThenStartsTheGuide) {
  Play("tap EventsBtn\nuntil DoingSidebarUIView");
  Play("open SampleCellsUIContext \"packsAndTasks\"\nuntil GoBtn");
  GoToTask(TaskTypeEnum::MainStage, {"SampleCellsUIContext"});
  // The side panel is closed as well, though only the sample window was named. The guide's target
  // is set later, hence the wait below.
  EXPECT_THAT(UIManager::Instance().Contexts(), testing::IsEmpty());
  auto& target = TaskManager::Instance().Cur_target;
  ASSERT_TRUE(PassUntil([&] { return bool(target); }, 2));
  EXPECT_EQ(target->node->Name(), "TuPoBtn");
}

TEST_F(ActivityButtonsTest, ARankingShowsThePrizesOfItsType) {
  Play("open SampleCellsUIContext \"tiersAndItems\"\nuntil rewardBtn\ntap rewardBtn\nwait 0.2");
  // With the sample window closed, top1Bg can't be one of its own nodes.
  UIManager::Instance().Close(UIManager::Instance().Find("SampleCellsUIContext"));
  Play("until top1Bg");
}

}  // namespace
