#include <algorithm>
#include <tuple>

#include "data/EventManager.h"
#include "driver/Sight.h"
#include "field/popups/AttributeDetailUIView.h"
#include "field/popups/DialogIntroductionUIView.h"
#include "field/popups/LuckyRewardDetailUIView.h"
#include "foundation/ConfigDataList.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Companions.h"
#include "net/commands/DragonValley.h"
#include "net/commands/Field.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonValley.h"
#include "records/growth/Goddess.h"
#include "records/growth/MonsterCards.h"
#include "records/growth/Talent.h"
#include "tests/field/FieldTest.h"
#include "ui/AudioManager.h"
#include "ui/common/RewardUIView.h"

namespace {

using testing::ElementsAre;

struct PopupsTest : VeteranTest {
  UIManager& ui = UIManager::Instance();

  template <class T>
  static Ptr<T> Record(const char* json) {
    auto record = New<T>();
    EXPECT_TRUE(Json::Read(json, *record));
    return record;
  }
  template <class Row>
  static void ReplaceTable(const char* json) {
    ConfigDataList<Row>::Instance().Clear();
    ConfigDataList<Row>::Instance().ParseJsonConfigData(json);
  }
  static Text* Label(const std::string& name) { return FindNodes(name).at(0)->Get<Text>(); }

  std::vector<std::string> AttributeRows(Arguments arguments, std::vector<int> rows) {
    ui.Close<AttributeDetailUIContext>();
    ui.OpenScreen("AttributeDetailUIContext", arguments);
    Pass(0.5);
    std::vector<std::string> texts;
    for (int row : rows) texts.push_back(Label("BonusType" + std::to_string(row))->GetText());
    return texts;
  }
};

TEST_F(PopupsTest, TheAttributeRowsHaveAnOrderOfTheirOwn) {
  auto other = Record<AttributeInfo>(R"({"Hp": 123456, "Miss": 0.1, "SuckBlood": 0.2,
      "AntMiss": 0.3, "AntSuckBlood": 0.4, "ReduceHeal": 0.5, "FightAttr": 0.6, "AntAttr": 0.7})");
  EXPECT_THAT(AttributeRows(Arguments::Of("2", other), {1, 8, 9, 14, 15, 23, 24}),
              ElementsAre("123.46 K", "10%", "20%", "30%", "40%", "60%", "70%"));
  EXPECT_THAT(AttributeRows(Arguments::Of("2"), {0}), ElementsAre(""));
}

TEST_F(PopupsTest, TalentsAndCardsAreSummed) {
  Client().Talent = Record<Talent>(R"({"AllTalents": {
      "10001": {"ConfigId": 10001, "Level": 1, "PermanentBonus1Value": 0.1},
      "10002": {"ConfigId": 10002, "Level": 1, "PermanentBonus1Value": 0.025}}})");
  EXPECT_THAT(AttributeRows(Arguments::Of("1"), {0}), ElementsAre("12.5%"));

  ReplaceTable<CardConfig>(R"([{"Id": 1, "Type": 1}, {"Id": 2, "Type": 1}, {"Id": 3, "Type": 2}])");
  Client().MonsterCardData = Record<MonsterCardsAllData>(R"({
      "MonsterCards": {"1": {"ConfigId": 1, "BonusValue": 5}, "2": {"ConfigId": 2, "BonusValue": 7},
                       "3": {"ConfigId": 3, "BonusValue": 3}, "4": {"ConfigId": 4, "BonusValue": 9}},
      "Collections": {"1": {"BonusValue": 1.9}, "2": {"BonusType": 4.0, "BonusValue": 0.05}}})");
  EXPECT_THAT(AttributeRows(Arguments::Of("3"), {0, 4}), ElementsAre("12", "0%"));
  EXPECT_THAT(AttributeRows(Arguments::Of("4"), {0, 4}), ElementsAre("4", "5%"));
}

TEST_F(PopupsTest, AMonstersStrongestRateIsRedUnlessTwoAreEqual) {
  auto level = Record<AdventureLevelConfig>(R"({"Crit": 0.2, "Stun": 0.2, "AntMiss": 0.1})");
  EXPECT_THAT(AttributeRows(Arguments::Of(level), {4, 14, 24}), ElementsAre("20%", "10%", "0%"));
  for (int row = 0; row < 25; ++row)
    EXPECT_EQ(Label("BonusType" + std::to_string(row))->GetColor().g == 0, row == 14) << row;
}

TEST_F(PopupsTest, TheTerritoryShowsTheFieldedCompanionsAndSilencesTheField) {
  Client().Talent->InBattleTalents = {10001, 777, 10003, 10004};
  Client().DragonData = Record<DragonGenieData>(R"({"InBattleDragonId": 7, "Dragons": [
      {"Id": "7", "ConfigId": 10001, "CooperateId": 8}, {"Id": "8", "ConfigId": 10002}]})");
  Play("tap TerritoryBtn\nuntil MinecavesBtn\nwait 0.5");
  auto isShown = [](const char* name) { return FindNodes(name).at(0)->Active(); };
  EXPECT_TRUE(isShown("TalentSkeletonGraphic0"));
  EXPECT_FALSE(isShown("TalentSkeletonGraphic1"));
  EXPECT_TRUE(isShown("TalentSkeletonGraphic2"));
  EXPECT_TRUE(isShown("DragonSkeletonGraphic1"));
  EXPECT_TRUE(AudioManager::Instance().isNeedPause);

  Client().DragonData->Dragons[0]->CooperateId = 0;
  Events.Raise(GameEventDef::EVENT_DRAGON_BATTLE_CHANE);
  Pass(0.2);
  EXPECT_TRUE(isShown("DragonSkeletonGraphic0"));
  EXPECT_FALSE(isShown("DragonSkeletonGraphic1"));

  std::vector<std::string> analytics;
  auto publisher = EventManager::LogEvent;
  EventManager::LogEvent = [&](const std::string& name, const EventManager::Parameters& values) {
    analytics.push_back(name + " " + values.Get("mode") + values.Get("location"));
  };
  Play("tap MinecavesBtn\nuntil btnAuto\ntap btnClose\ntap CloseBtn\nuntil Egg");
  EventManager::LogEvent = publisher;
  EXPECT_THAT(analytics, ElementsAre("click_enter_home_mode mine", "click_back_home home"));
  EXPECT_FALSE(AudioManager::Instance().isNeedPause);
}

TEST_F(PopupsTest, TheTerritoryShowsTheFirstUnlockedGoddessThatHasARow) {
  ReplaceTable<GoddessConfig>(
      R"([{"Id": 1, "SkeletonName": "hero"}, {"Id": 3, "SkeletonName": "goddess_dawn"}])");
  Client().FairyData = Record<FairyData>(R"({"Fairies": {"1": {"ConfigId": 1},
      "2": {"ConfigId": 2, "IsUnlock": true}, "3": {"ConfigId": 3, "IsUnlock": true}}})");
  Play("tap TerritoryBtn\nuntil MinecavesBtn\nwait 0.5");
  Node* goddess = FindNodes("FairySkeletonGraphic").at(0);
  EXPECT_TRUE(goddess->Active());
  EXPECT_EQ(Print(goddess->Get<SkeletonGraphic>()->State().Data()), "goddess_dawn");
  EXPECT_EQ(goddess->Get<SkeletonGraphic>()->State().Playing(0), "wait");

  // The second update arrives while the first one's figure is still loading.
  Events.Raise(GameEventDef::EVENT_FAIRY_UPDATE);
  Client().FairyData->Fairies.clear();
  Events.Raise(GameEventDef::EVENT_FAIRY_UPDATE);
  Pass(0.2);
  EXPECT_FALSE(goddess->Active());
}

TEST_F(PopupsTest, ASeniorMonsterShowsItsDropsAndAnUnknownOneNothing) {
  for (auto [id, name, drops] : {std::tuple(3, "Hill Giant", 3), std::tuple(99, "", 0)}) {
    Play(fmt::format("open SpecialMonsterPreviewUIContext {}\nuntil CloseBtn\nwait 0.5", id));
    Node* screen = ui.Find("SpecialMonsterPreviewUIContext")->node;
    EXPECT_EQ(screen->Find("Name")->Get<Text>()->GetText(), name);
    EXPECT_EQ(screen->Find("MonsterIcon")->Active(), drops > 0);
    EXPECT_EQ(std::ranges::count_if(screen->Find("DropContent")->Children(), &Node::Active), drops);
    Play("tap CloseBtn\ngone CloseBtn");
  }
}

TEST_F(PopupsTest, ThePreviewTellsWhenTheLastRewardIsTaken) {
  std::vector<bool> reports;
  Events.Register(GameEventDef::EVENT_DOING_FUNCTION_PRE_CHANGE, Scene::Root(),
                  [&](bool areAllTaken) { reports.push_back(areAllTaken); });
  int64_t gems = Client().GetPropsCount(Props::Gems);
  Play("open FunctionPreviewUIContext\nuntil RateBtn\nwait 0.5\ntap CloseBtn\nwait 0.5");
  for (int id : {10025, 10038, 10034}) {
    Play(fmt::format("tap RewardBtn\nexpect sent GetUnlockReward {}\nwait 2", id));
    ui.Close<RewardUIContext>();
    Pass(0.5);
  }
  Play("gone RewardBtn");
  // Each claim reports twice: at its reply, and with the list that is asked for again.
  EXPECT_THAT(reports, ElementsAre(false, false, false, false, false, true, true));
  EXPECT_EQ(Client().GetPropsCount(Props::Gems), gems + 150);
}

TEST_F(PopupsTest, TheServerRefusesUnlockRewardsThatAreNotDue) {
  constexpr int32_t kTaken = 10005, kLocked = 10034, kWithoutReward = 10001, kUnknown = 7;
  Server().UnLockIds.erase(std::to_string(kLocked));
  int64_t gems = Server().GetPropsCount(Props::Gems);
  for (int32_t id : {kTaken, kLocked, kWithoutReward, kUnknown}) {
    bool isRefused = false;
    Commands::GetUnlockReward(
        id, [](const List<Ptr<AssertUpdate>>&) {},
        [&](int32_t, const std::string&) { isRefused = true; });
    Pass(1);
    EXPECT_TRUE(isRefused) << id;
  }
  EXPECT_EQ(Server().GetPropsCount(Props::Gems), gems);
}

TEST_F(PopupsTest, TheIntroductionTakesItsTextsOnlyFromTwoArguments) {
  struct Case {
    Arguments arguments;
    std::string content, title;
  };
  const Case cases[] = {
      {Arguments::Of("one\\ntwo\nthree", "Arena"), "one\ntwo\nthree", "Arena"},
      {Arguments::Of("one", nullptr), "one", ""},
      {Arguments::Of("one", New<AttributeInfo>()), "one", ""},
      {Arguments::Of("one"), "No description yet", "Rules"},
  };
  for (auto& each : cases) {
    ui.OpenScreen("DialogIntroductionUIContext", each.arguments);
    Pass(0.5);
    Node* dialog = Label("page/Content")->node->GetInParents<UIView>()->node;
    EXPECT_EQ(Label("page/Content")->GetText(), each.content);
    EXPECT_EQ(dialog->GetInChildren<Text>()->GetText(), each.title);
    Play("tap page/Content\ngone page/Content");
  }
}

TEST_F(PopupsTest, TheLotteryIsNamedByANumberANumeralOrAFlag) {
  for (auto& arguments : {Arguments::Of(1), Arguments::Of("1"), Arguments::Of(true)}) {
    ui.OpenScreen("LuckyRewardDetailUIContext", arguments);
    Play("until \"Common rewards: 70%\"\nwait 0.5\ntap btnClose\ngone rareRewards");
  }
}

TEST_F(PopupsTest, TheWishTreesPrizesComeFromTheServer) {
  constexpr int32_t kWithoutRow = 99;
  ui.Open<LuckyRewardDetailUIContext>(kWithoutRow);
  Pass(0.5);
  EXPECT_THAT(FindNodes("\"Remaining\""), testing::IsEmpty());
  Scene::Root()->GetInChildren<LuckyRewardDetailUIView>()->UpdateUIForDragonExploring();
  Play("expect sent GetTreeItems\nuntil \"Fine rewards: 25%\"\nuntil \"Remaining 3\"");
}

TEST_F(PopupsTest, RarePrizesCountWhatTheValleyHasWon) {
  Client().dragonExploringData = Record<DragonExploringData>(R"({"TreeLimit": {"10201": 1}})");
  Play("open LuckyRewardDetailUIContext 1\nuntil \"Rare rewards: 5%\"");
  EXPECT_EQ(FindNodes("\"Remaining\"").size(), 2u);
  Play("until \"Remaining 0\"\nuntil \"Remaining 3\"");

  Ptr<DragonExploringLuckyTree> tree;
  Commands::GetTreeItems([&](const Ptr<DragonExploringLuckyTree>& reply) { tree = reply; });
  ASSERT_TRUE(PassUntil([&] { return bool(tree); }));
  EXPECT_THAT(tree->RareLimit, ElementsAre(1, 3));
}

}  // namespace
