#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "features/goddesses/GoddessTexts.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Props.h"
#include "net/commands/Campaign.h"
#include "net/commands/Goddesses.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/handlers/goddesses/Favour.h"
#include "tests/Dots.h"
#include "tests/Fixture.h"

namespace {

constexpr int32_t kBouquet = 10111, kGlobe = 10115;

TEST_F(CleanTest, AGoddessCardCountsOneStageLowerThanHerDetail) {
  auto& row = *Lookup<GoddessConfig>(1);
  struct {
    int32_t level, reached, shown;
  } cases[] = {{0, 0, 0}, {19, 0, 0}, {20, 0, 1}, {39, 0, 1}, {40, 1, 2}, {99, 3, 4}, {100, 4, 4}};
  for (auto [level, reached, shown] : cases) {
    EXPECT_EQ(Goddesses::ReachedStage(row, level), reached) << level;
    EXPECT_EQ(Goddesses::ShownStage(row, level), shown) << level;
  }
  EXPECT_EQ(Goddesses::ShownStage(GoddessConfig(), 50), 0);
}

TEST_F(CleanTest, AGoddessFirstTalentIsAnAttributeANumberOrAPercentage) {
  auto textOf = [](int32_t id) {
    return Goddesses::FirstTalentText(*Lookup<GoddessConfig>(id), 2);
  };
  EXPECT_EQ(textOf(1), "Life +3%");
  EXPECT_THAT(textOf(2), testing::HasSubstr(" 6 more drumsticks"));
  EXPECT_THAT(textOf(3), testing::HasSubstr(" 15% likelier"));
}

struct GoddessesTest : VeteranTest {
  void OpenCard(int index) {
    Play(
        fmt::format("open FairyUIContext\nuntil FairyMainItem0\nwait 0.1\n"
                    "tap FairyMainItem{}\nwait 0.3",
                    index));
  }
  void Keep(int32_t itemId, int64_t count) {
    PlayerOnServer().Add(itemId, count - PlayerOnServer().Count(itemId));
    Pass(0.1);
  }
  FairyDetail& OnServer(int32_t id) { return *Server().FairyData->Fairies[id]; }
  static Node* Shown(std::string_view name) { return Scene::Root()->Find(name, true); }
  // Returns whether the server has refused the command that `send` gives its handler to.
  template <class Send>
  bool IsRefused(Send send) {
    bool isRefused = false;
    send([&](int32_t, const std::string&) { isRefused = true; });
    Pass(0.2);
    return isRefused;
  }
};

TEST_F(GoddessesTest, TheWonComeFirstByQualityAndFavourAndTheTableKeepsItsOrder) {
  Client().FairyData->Fairies[2]->Level = 60;
  Client().FairyData->Fairies[7]->IsUnlock = true;
  Client().FairyData->Fairies.erase(3);
  std::vector<int32_t> ids;
  for (auto& row : Goddesses::InCollectionOrder()) ids.push_back(row->Id);
  EXPECT_THAT(ids, testing::ElementsAre(7, 2, 1, 3, 4, 5, 6, 8));
  EXPECT_EQ(ConfigManager::Instance().GetList<GoddessConfig>()[0]->Id, 1);
}

TEST_F(GoddessesTest, TheArrowsGoRoundAndEachLockedGoddessHasHerOwnBadge) {
  Server().Counter[TaskTypeEnum::GenieDungeonTimes] = 50;
  OpenCard(0);
  Play("tap LeftBtn\nexpect FairyName Nyelle\nexpect UnlockCountText (50/50)");
  EXPECT_TRUE(Shown("UnlockBadge"));
  EXPECT_FALSE(Shown("ChallengeBtn"));
  EXPECT_EQ(DotsAt("Territory_Fairy_Unlock"), 1);
  Play("tap LeftBtn\nexpect UnlockCountText (0/50)");
  EXPECT_FALSE(Shown("UnlockBadge"));
  EXPECT_EQ(DotsAt("Territory_Fairy_Unlock"), 1);  // the dot is for all of them
  Play("tap LeftBtn\nexpect UnlocPropsText 3\nuntil UnlockBadge");
  Play("tap RightBtn\ntap RightBtn\ntap RightBtn\nexpect FairyName Marisel");
}

TEST_F(GoddessesTest, LettersThatComeWhileTheGameIsOpenLightHerDot) {
  Keep(Props::GoddessLetter, 0);
  EXPECT_EQ(DotsAt("Territory_Fairy_Unlock"), 0);
  Keep(Props::GoddessLetter, 3);
  EXPECT_TRUE(PassUntil([] { return DotsAt("Territory_Fairy_Unlock") == 1; }, 1));
}

TEST_F(GoddessesTest, TheServersWordThatAGoddessCanBeWonLightsHerDotWithoutHerProgress) {
  Keep(Props::GoddessLetter, 0);
  for (bool canBeWon : {false, true}) {
    Client().FairyData->Fairies[8]->CanUnlock = canBeWon;
    Events.Raise(GameEventDef::EVENT_FAIRY_UPDATE);
    EXPECT_EQ(DotsAt("Territory_Fairy_Unlock"), int32_t(canBeWon));
  }
}

TEST_F(GoddessesTest, GoingBackAtOnceLeavesTheCollectionShown) {
  Play("open FairyUIContext\nuntil FairyMainItem0\ntap FairyMainItem0\ntap BackBtn\nwait 0.5");
  EXPECT_TRUE(Shown("FairyTabContainer"));
  EXPECT_FALSE(Shown("TravelBtn"));
}

TEST_F(GoddessesTest, TenGiftsAreAtMostThoseThatThePlayerHas) {
  Keep(kBouquet, 4);
  OpenCard(0);
  Play(
      "tap GiftSlot0\ntap GiftSlot0\nuntil BackpackItemDetailPopupUIView\nwait 0.3\ntap "
      "BackgroundBtn");
  Play("tap TenGiftSelect\ntap GiftBtn\nwait 0.2\nhold GiftBtn 2\nuntil BackpackPropsGuideUIView");
  EXPECT_THAT(Sent("UpgradeFairy"), testing::ElementsAre("3,10111,4"));
}

TEST_F(GoddessesTest, TheHighestLevelTakesOnlyTheGiftsThatItNeeds) {
  Commands::UpgradeFairy(3, kGlobe, 5000);
  OpenCard(0);
  Play("expect ExpProgressText \"Highest level\"\nexpect HeartBtn 100\nexpect synced");
  EXPECT_FALSE(Shown("NextObject"));
  EXPECT_EQ(Client().GetPropsCount(kGlobe), 5000 - 208);
  EXPECT_TRUE(IsRefused([](auto refused) { Commands::UpgradeFairy(3, kGlobe, 1, {}, refused); }));
}

TEST_F(GoddessesTest, AStageAddsItsTalentsToTheHeroAndToSweeps) {
  AttributeInfo before = *Client().AttributeInfo;
  Commands::UpgradeFairy(2, kGlobe, 5);
  List<Ptr<AssertUpdate>> swept;
  Commands::SweepResDungeon(10006, [&](const List<Ptr<AssertUpdate>>& all) { swept = all; });
  Pass(0.3);
  EXPECT_EQ(OnServer(2).Level, 20);
  EXPECT_NEAR(Client().AttributeInfo->IncreaseHeal - before.IncreaseHeal, 0.02, 1e-5);
  EXPECT_GT(Client().AttributeInfo->Attack, before.Attack);
  ASSERT_EQ(swept.size(), 2u);
  EXPECT_EQ(swept[1]->Count, 2);
}

TEST_F(GoddessesTest, ADatePaysOnceAndATapSkipsToItsRewards) {
  int64_t gems = Client().GetPropsCount(Props::Gems);
  OpenCard(1);
  EXPECT_EQ(DotsAt("Territory_Fairy_Date"), 1);
  Play("tap ChallengeBtn\nuntil BgBtn\ntap BgBtn\nuntil RewardUIView 1\nwait 0.5\ntap CloseBtn");
  Play("gone FairyDatingUIView 0.1\nwait 4.5");
  EXPECT_FALSE(Shown("RewardUIView"));
  EXPECT_EQ(DotsAt("Territory_Fairy_Date"), 0);
  for (int32_t index : {1, 2})
    EXPECT_TRUE(IsRefused(
        [index](auto refused) { Commands::GetFairyChallengeBattleData(1, index, {}, refused); }));
  EXPECT_EQ(Client().GetPropsCount(Props::Gems) - gems, 60);
}

TEST_F(GoddessesTest, ADateWithAnUnreadableReplyIsCountedAllTheSame) {
  OpenCard(1);
  Play("server garble GetFairyChallengeBattleData 1\ntap ChallengeBtn\nwait 0.5\nexpect synced");
  EXPECT_EQ(DotsAt("Territory_Fairy_Date"), 0);
}

struct WorldTourTest : GoddessesTest {
  // Every tour goes to that island, which finds nothing but what `columns` says.
  static void SteerTo(int32_t islandId, const std::string& columns = "") {
    auto& islands = ConfigDataList<GoddessTravelConfig>::Instance();
    islands.Clear();
    islands.ParseJsonConfigData(
        fmt::format(R"([{{"Id": {}, "TargetPro": 1{}}}])", islandId, columns));
  }
  void OpenMap(int32_t energy) {
    Server().FairyData->TravelCount = energy;
    Play("open FairyUIContext \"Study Tour\"\nuntil GoBtn\nwait 0.3");
  }
};

TEST_F(WorldTourTest, TenToursAreAtMostThoseThatAreLeftAndWithoutAnyMoreCanBeHad) {
  SteerTo(10001);
  OpenMap(7);
  Play("tap TenGoSelect\ntap GoBtn\nuntil \"Nothing but waves\"\nexpect CountText 0/20");
  EXPECT_EQ(DotsAt("Territory_SeaOut_Count"), 0);
  Play("tap GoBtn\nuntil \"No tours left\"\nuntil FairyAddItemUIView");
  EXPECT_THAT(Sent("FairyTravel"), testing::ElementsAre("7"));
}

TEST_F(WorldTourTest, TheBoatFacesItsWayAndStaysAtAnIslandThatComesTwice) {
  SteerTo(10001, R"(, "GiftItem": "10111", "GiftItemCount": "2", "GiftItemPro": "1")");
  OpenMap(14);
  float berth = Shown("BoatUI")->LocalPosition().x;
  Play("tap GoBtn\nwait 1.5");
  EXPECT_FALSE(Shown("FairyGetRewardUIView"));
  Play("until FairyGetRewardUIView 1\nwait 0.3\ntap CloseBtn\nwait 0.1");
  EXPECT_NEAR(Shown("BoatUI")->LocalPosition().x - berth, 430 - 540, 0.5);
  EXPECT_EQ(Shown("hull")->LocalScale().x, -1);
  Play("tap TenGoSelect\ntap GoBtn\nuntil FairyGetRewardUIView 0.3\nwait 0.3");
  Play("expect PropsItemContainer 20\nexpect TravelText \"Palm Cove\"");
}

TEST_F(WorldTourTest, BuyingEnergyInMidVoyageStartsNoSecondTour) {
  SteerTo(10006, R"(, "GiftGoddess": "1,8", "GiftGoddessPro": 1, "GiftGoddessExp": 30)");
  OpenMap(14);
  Play("tap GoBtn\nwait 0.1\ntap AddBtn\nuntil UseButton\nwait 0.3\ntap UseButton");
  Play("until \"Done\"\ntap CloseBtn\ngone FairyAddItemUIView\nexpect CountText 14/20");
  EXPECT_FALSE(Shown("GoBtn")->Get<Button>()->Interactable());
  Play("until FairyResultView\nexpect GoodText \"Orielle's favour +30\"\ntap FairyResultView");
  EXPECT_TRUE(Shown("GoBtn")->Get<Button>()->Interactable());
  EXPECT_EQ(Client().FairyData->Fairies[1]->Level, 28);
}

TEST_F(WorldTourTest, WhoLeavesTheMapSeesTheFindsAllTheSame) {
  SteerTo(10001, R"(, "GiftItem": "10111", "GiftItemCount": "2", "GiftItemPro": "1")");
  for (auto* way : {"server delay FairyTravel 0.8 1\ntap GoBtn\nwait 0.3", "tap GoBtn\nwait 1"}) {
    OpenMap(14);
    Play(way);
    EXPECT_FALSE(Shown("FairyGetRewardUIView"));
    Play("tap CloseBtn\ngone FairyUIView\nuntil FairyGetRewardUIView 1\nwait 0.5");
    Play("expect TravelText \"Palm Cove\"\ntap CloseBtn\ngone FairyGetRewardUIView");
  }
}

TEST_F(WorldTourTest, APointOfEnergyComesOnceAndTheNextCountdownBegins) {
  SteerTo(10001);
  OpenMap(14);
  Play("skip 1795s\ntap GoBtn\nuntil \"Tours: 14/20\" 6\nuntil \"29:5\" 3");
  Play("tap AddBtn\nuntil UseButton\nwait 0.3\ntap UseButton\nwait 7");
  EXPECT_EQ(Client().FairyData->TravelCount, 15);
  Play("skip 2d");
  EXPECT_EQ(Sandbox::GoddessesOf(PlayerOnServer()).TravelCount, 20);
}

TEST_F(WorldTourTest, ThePopupOffersNoMoreThanFitsOrIsOwned) {
  struct {
    int32_t energy, owned, most;
    const char* toast;
  } cases[] = {{18, 5, 2, "That is the most you can use"},
               {0, 1, 1, "That is the most you can use"},
               {25, 5, 0, "That is the most you can use"},
               {3, 0, 0, "More needed: Sea Breeze"}};
  for (auto [energy, owned, most, toast] : cases) {
    Keep(Props::SeaBreeze, owned);
    Client().FairyData->TravelCount = energy;
    Play("open FairyAddItemUIContext\nuntil AddBtn\nwait 0.3\ntap AddBtn");
    if (owned > 0) Play("tap AddBtn\ntap AddBtn");
    Play(fmt::format("until \"{}\"\nexpect UseText \"Use: {}\"", toast, most));
    if (owned == 0) Play("wait 0.4\ntap BackpackPropsGuideUIView/btnMask\nwait 0.4");
    if (most == 0) Play(fmt::format("wait 3\ntap UseButton\nuntil \"{}\"", toast));
    if (owned == 0) Play("wait 0.4\ntap BackpackPropsGuideUIView/btnMask\nwait 0.4");
    EXPECT_EQ(Shown("UseSlider")->Get<Slider>()->Interactable(), owned > 0);
    Play("tap CloseBtn\ngone FairyAddItemUIView");
  }
}

}  // namespace
