#include "data/DataManager.h"
#include "driver/Sight.h"
#include "engine/json/Json.h"
#include "features/theater/TalentActivityTheateSuccessUIView.h"
#include "features/theater/TheaterRules.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Props.h"
#include "net/commands/Activities.h"
#include "net/commands/Talents.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Talent.h"
#include "sandbox/handlers/theater/TheaterRun.h"
#include "tests/Asking.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;

struct TheaterTest : Asking<VeteranTest> {
  TheaterTest() { Play("open TalentActivityMainUIContext \"1\"\nuntil GoBtn"); }

  static TalentTheaterData& Stored() { return *Client().talentTheaterData; }
  TalentTheaterData& OnServer() { return *Sandbox::RequireTheater(PlayerOnServer()).Record; }
  // Returns the server's refusal, or an empty text.
  std::string Stage(int32_t index, int32_t first, int32_t second = 0) {
    return Ask(Commands::StartShow, index, first, second, 0);
  }
};

TEST_F(TheaterTest, ThePickerListsPickedReadyRestingAndMissingFairiesInThisOrder) {
  Play("server drop GetGenieTheaterData\nserver drop GetTalentData");
  Client().Talent = New<Talent>();
  Json::Read(R"({"AllTalents": {"10001": {"Level": 1}, "10002": {"Level": 2}, "10003": {"Level": 9},
                 "10004": {"Level": 1}, "10005": {"Level": 1}, "10009": {"Level": 1},
                 "10016": {"Level": 5}, "10006": {"Level": 0}}})",
             *Client().Talent);
  Stored().ShowedList = {10016, 10004};
  std::vector<int32_t> ids;
  for (auto& row : Theater::TalentsInPickOrder(Client(), {10001, 10005})) ids.push_back(row->Id);
  ids.resize(9);
  EXPECT_THAT(ids, ElementsAre(10005, 10001, 10009, 10003, 10002, 10004, 10016, 10006, 10007));
  EXPECT_EQ(Theater::BestFirst({10001, 10016})[0], 10016);
  EXPECT_EQ(Theater::RangeOfShow(*Lookup<GenieTheaterConfig>(1), {10001, 10016, 7}), "73-111");

  Play("tap GoBtn 1\nuntil StartBtn\nwait 0.4\ntap TalentItem0\nuntil OKBtn\nwait 0.4");
  Play("tap ListContent/item 6\nuntil \"has performed today\"");
  Play("tap ListContent/item 8\nuntil \"You don't have this fairy yet\"");
  Play("tap ListContent/item 1\nexpect noteText 1/1\ntap ListContent/item 1\nexpect noteText 0/1");
}

TEST_F(TheaterTest, NewShowsStandInTheServersOrder) {
  Play("server drop GetGenieTheaterData");
  std::ranges::reverse(Stored().ShowList.Edit());
  Events.Raise(GameEventDef::EVENT_TALENT_THEATER_UPDATE);
  std::vector<std::string> offered, shown;
  for (auto& show : Stored().ShowList)
    offered.push_back(Theater::NameOfShow(*Lookup<GenieTheaterConfig>(show->Id)));
  for (Node* name : FindNodes("showPage/ScrollView/content/item/NameText"))
    if (name->Active()) shown.push_back(TextOn(*name));
  EXPECT_EQ(shown, offered);
}

TEST_F(TheaterTest, TheServerKeepsTheRulesOfAShow) {
  EXPECT_EQ(Stage(0, 10001, 10002), "This show has fewer parts");
  EXPECT_EQ(Stage(1, 10001, 10001), "A fairy can play only one part");
  EXPECT_EQ(Stage(1, 7), "Win this fairy over first");
  EXPECT_EQ(Stage(0, 10001), "");
  EXPECT_EQ(Stored().Value, OnServer().Value);
  EXPECT_THAT(OnServer().Value - 180, testing::AllOf(testing::Ge(30), testing::Le(45)));
  EXPECT_EQ(Stage(0, 10002), "This show isn't on offer");
  EXPECT_EQ(Stage(1, 10001), "This fairy has performed today");
  Play("skip 1d");
  EXPECT_EQ(Stage(1, 10001), "Fill every part first");
  EXPECT_EQ(Stage(1, 10001, 10002), "");
  EXPECT_EQ(Server().GetPropsCount(Props::TheatreTicket), 5 + 12 - 2);
  Server().GameData->Asserts[Props::TheatreTicket] = 0;
  EXPECT_NE(Stage(2, 10002), "");
}

TEST_F(TheaterTest, AShowMayLackPartsOnceNoOtherFairyIsRested) {
  for (auto& [id, fairy] : Server().Talent->AllTalents)
    if (id > 10003) fairy->Level = 0;
  EXPECT_EQ(Stage(2, 10001, 10002), "Fill every part first");
  EXPECT_EQ(Stage(0, 10003), "");
  EXPECT_EQ(Stage(2, 10001, 10002), "");
}

TEST_F(TheaterTest, ASummonBringsPopularity) {
  Commands::GetTalent(10);
  EXPECT_TRUE(PassUntil([&] { return OnServer().Value >= 190; }, 2));
}

TEST_F(TheaterTest, RewardsAppearInTurn) {
  auto result = New<TalentShowResultData>();
  Json::Read(R"({"Value": 20, "Rewards": [{"Id": 10001, "Count": 1}, {"Id": 10002, "Count": 2}]})",
             *result);
  auto& ui = UIManager::Instance();
  auto countShown = [] {
    auto cells = FindNodes("PropsGroup/item");
    return std::ranges::count_if(cells, [](Node* cell) {
      return cell->Active() && cell->GetInParents<TalentActivityTheateSuccessUIView>() &&
             cell->LocalScale().x > 0;
    });
  };
  ui.Open<TalentActivityTheateSuccessUIContext>(result);
  ASSERT_TRUE(PassUntil([&] { return countShown() == 1; }, 1));
  Pass(1);
  EXPECT_EQ(countShown(), 2);
}

TEST_F(TheaterTest, TheWindowAddsATicketOnlyWhenOneIsOnItsWay) {
  Play("server drop GetGenieTheaterData");
  Stored().TicketsTime = 1;
  Play("until \"Next ticket in 01:59:59\" 3");
  EXPECT_EQ(Client().GetPropsCount(Props::TheatreTicket), 6);
  Stored().TicketsTime = 0;
  Pass(3);
  EXPECT_EQ(Client().GetPropsCount(Props::TheatreTicket), 6);
  Play("gone TicketTimeText 0.1");
}

TEST_F(TheaterTest, ATicketThatTheServerCountsFirstIsCountedOnce) {
  int64_t tickets = Client().GetPropsCount(Props::TheatreTicket);
  Stored().TicketsTime = 3;
  PlayerOnServer().Add(Props::TheatreTicket, 1);
  Pass(5);
  EXPECT_EQ(Client().GetPropsCount(Props::TheatreTicket), tickets + 1);
}

TEST_F(TheaterTest, TheLocalServerSendsATicketWhenItFallsDue) {
  Play("tap CloseBtn\nwait 1");
  int64_t tickets = Client().GetPropsCount(Props::TheatreTicket);
  Time::Advance(7200);
  EXPECT_TRUE(
      PassUntil([&] { return Client().GetPropsCount(Props::TheatreTicket) == tickets + 1; }, 2));
}

TEST_F(TheaterTest, WithoutPurchasesTheirTabsAreHidden) {
  Play("tap CloseBtn");
  EditState().ShowPurchaseEntrance = false;
  Play("open TalentActivityMainUIContext\nuntil Top1\ngone TabButton2 0.1\ngone TabButton3 0.1");
}

}  // namespace
