#include <fmt/format.h>

#include "driver/Sight.h"
#include "engine/scene/Node.h"
#include "engine/ui/Text.h"
#include "foundation/ConfigDataList.h"
#include "foundation/config/Companions.h"
#include "net/commands/Profile.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/MonsterCards.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/forge/Kills.h"
#include "tests/Dots.h"
#include "tests/Fixture.h"

namespace {

using testing::ElementsAre;
using Cards = MonsterCardsAllData;

struct MonsterManualTest : NewPlayerTest {
  template <class Row>
  static void ReplaceTable(const char* json) {
    ConfigDataList<Row>::Instance().Clear();
    ConfigDataList<Row>::Instance().ParseJsonConfigData(json);
  }
  static void SetLevel(int32_t id, int32_t level) {
    Client().MonsterCardData->MonsterCards[std::to_string(id)] = New<MonsterCardDetail>(id, level);
  }
};

TEST_F(MonsterManualTest, ACardRisesWithEnoughFragmentsUntilThePricesEnd) {
  const struct {
    int32_t card, level;
    int64_t owned;
    const char* text;
    float fill;
    bool canRise;
  } cases[] = {{10001, 3, 4, "4/10", 0.4f, false},
               {10001, 3, 10, "10/10", 1, true},
               {10001, 3, 25, "25/10", 2.5f, true},
               {10001, 10, 99, "0/0", 0, false},
               {77, 0, 99, "0/0", 0, false}};
  for (auto& each : cases) {
    SetLevel(each.card, each.level);
    SetPropsCount(26001, each.owned);
    EXPECT_EQ(Cards::GetFragmentText(Client(), each.card), each.text);
    EXPECT_FLOAT_EQ(Cards::GetFragmentValue(Client(), each.card), each.fill) << each.text;
    EXPECT_EQ(Cards::GetIsCanUpdrede(Client(), each.card), each.canRise) << each.text;
  }
}

TEST_F(MonsterManualTest, TheStepsOfACollectionFollowItsLowestCard) {
  ReplaceTable<CardCollectionConfig>(R"([
      {"Id": 1, "CollectionIds": "10101,10102,77", "MinTalentLevels": "1,2,3",
       "PermanentBonus1Desc": "Life", "PermanentBonusInit": 0.035, "PermanentBonusAdd": 6.35},
      {"Id": 2}])");
  SetLevel(10101, 2);
  SetLevel(77, 5);
  EXPECT_EQ(Cards::Of(Client()).GetCollectionLevel(1), 0);
  EXPECT_EQ(Cards::Of(Client()).GetCollectionLevel(2), 0);
  SetLevel(10102, 3);
  Play("tap MonsterCollectionBtn\nuntil MonsterItem\nwait 0.3\ntap TabBtn1\ntap DetailBtn 2");
  Play("until ThemeDetailItem");
  std::vector<std::string> texts;
  for (Node* row : FindNodes("ThemeDetailItem"))
    for (const char* name : {"text1", "text2"})
      if (row->Active()) texts.push_back(row->Find(name)->Get<Text>()->GetText());
  EXPECT_THAT(
      texts,
      ElementsAre("<color=#FAF1C8>Own all</color>", "<color=#FAF1C8>Life +3.5%</color>",
                  "<color=#FAF1C8>All at level 2</color>", "<color=#FAF1C8>Life +638.5%</color>",
                  "<color=#CAA371>All at level 3</color>", "<color=#CAA371>Life +12</color>"));
  Play("wait 0.3\ntap CloseBtn\ngone ThemeDetailUIView");
  Play("open ThemeDetailUIContext \"x\"\nuntil ThemeDetailUIView\ngone ThemeDetailItem 0");
}

TEST_F(MonsterManualTest, ARareKillDropsFragmentsWhoseDotLastsUntilTheyAreSpent) {
  Play("wait 2");
  EXPECT_EQ(DotsAt(RedPointConst::Monster_Collection), 0);
  ReplaceTable<CardConfig>(R"([{"Id": 10013, "Type": 1, "FragmentId": 26013, "Quality": 5,
      "Icon": "card_treant", "Mask": "card_treant", "TextColor": "FFFFFF", "BonusType": "Hp",
      "ComnonName": "Life", "BaseAttribute": 100}])");
  for (int i = 0; i < 83; ++i) Sandbox::RewardKill(PlayerOnServer());
  Play("always tap CloseBtn\nwait 4\nnever tap CloseBtn");
  EXPECT_EQ(DotsAt(RedPointConst::Monster_Collection_Card), 1);
  EXPECT_EQ(DotsAt(RedPointConst::Monster_Collection_Theme), 0);

  int64_t life = Client().AttributeInfo->Hp;
  Client().MonsterCardData = nullptr;
  Play(R"(tap MonsterCollectionBtn
          until MonsterItem
          expect MonsterItem "After unlocking: Life +100"
          wait 0.3
          server refuse UpgradeMonsterCard 1
          tap MonsterItem
          until "Refused by order"
          wait 0.5
          expect CollectionText "0/1"
          server reorder UpgradeMonsterCard 1
          tap MonsterItem
          wait 0.6
          expect CollectionText "1/1"
          expect MonsterItem "0/4"
          gone Mask 0
          gone Light 0)");
  EXPECT_EQ(DotsAt(RedPointConst::Monster_Collection), 0);
  EXPECT_EQ(Client().AttributeInfo->Hp, life + 110) << "with a tenth by the trait";
}

TEST_F(MonsterManualTest, TheDotFollowsTheFragmentsAndAnUpgradeThatIsAnsweredAfterClosing) {
  Play("wait 2\ngive 26013 2\nwait 0.3");
  EXPECT_EQ(DotsAt(RedPointConst::Monster_Collection_Card), 1);
  Play(R"(tap MonsterCollectionBtn
          until MonsterItem
          wait 0.3
          server delay UpgradeMonsterCard 0.4 1
          tap MonsterItem
          tap CloseBtn
          wait 1
          expect sent UpgradeMonsterCard 10013)");
  EXPECT_EQ(DotsAt(RedPointConst::Monster_Collection_Card), 0);
}

TEST_F(MonsterManualTest, TheClientLearnsOfEachLevelOfACollection) {
  for (int32_t card : {10101, 10102, 10103, 10101, 10102, 10103}) {
    auto& row = Lookup<CardConfig>(card);
    Play(fmt::format("give {} 20", row->FragmentId));
    Commands::UpgradeMonsterCard(card);
    Play("wait 0.3\nexpect synced");
  }
  EXPECT_EQ(Client().MonsterCardData->Collections.Get("10001")->Level, 2);
}

struct MonsterManualRestartTest : GameTest {};

TEST_F(MonsterManualRestartTest, CardsCollectionsAndLooksLast) {
  Launch({.save = TempFolder()});
  Play("start veteran");
  float counter = Client().AttributeInfo->Counter;
  Commands::UpgradeMonsterCard(10106);
  Commands::ActivateAppearance(902);
  Commands::UseAppearance(902);
  Play("wait 0.5\nexpect synced");
  EXPECT_FLOAT_EQ(Client().AttributeInfo->Counter, counter + 0.01f);
  auto total = [] {
    return Cards::Of(Client()).GetCollectionsBonusTypeSumValues()[BonusTypeEnum::Counter];
  };
  EXPECT_FLOAT_EQ(total(), 0.01f);
  int64_t power = Client().AttributeInfo->BattleValue;

  Launch({.save = TempFolder()});
  Play("start veteran\nwait 2\nexpect synced");
  EXPECT_FLOAT_EQ(total(), 0.01f);
  EXPECT_EQ(Client().Arms, 902);
  EXPECT_TRUE(Client().AppearanceUnlockDict.contains(902));
  EXPECT_EQ(Client().AttributeInfo->BattleValue, power);
  EXPECT_EQ(DotsAt(RedPointConst::Monster_Collection), 2);
  Quit();
}

}  // namespace
