#include "data/OwnGuild.h"
#include "driver/Sight.h"
#include "engine/base/EventBus.h"
#include "engine/ui/Text.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "progress/redpoints/SpendingDots.h"
#include "records/Player.h"
#include "tests/Dots.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

struct SpendingDotsTest : VeteranTest {
  static constexpr auto kPeakStore = RedPointConst::Fuben_TopBattle_Store_Goods;
};

TEST_F(SpendingDotsTest, OnceAWeekADotLeadsToTheDearestGoodsThatCanBePaid) {
  Play("give 10075 -4000");  // 1000 peak coins are left
  EXPECT_EQ(DotsAt(kPeakStore), 1);
  Play("open TopBattleStoreUIContext\nuntil dearestDot 2\ntap dearestDot");
  Play("server delay BuyPeakShopItem 1 1\nuntil PurchaseBtn 2\nwait 0.3\ntap PurchaseBtn");
  Play("expect sent BuyPeakShopItem \"2009,1\"\ngone dearestDot 0.1");  // the price is paid already
  Play("until RewardUIView\nalways tap RewardUIView/CloseBtn\ngone RewardUIView");
  EXPECT_EQ(DotsAt(kPeakStore), 0);

  Play("give 10075 1000\nwait 0.1");
  EXPECT_EQ(DotsAt(kPeakStore), 0);
  Play("skip 1w\ngive 10075 1\nwait 0.1");
  EXPECT_EQ(DotsAt(kPeakStore), 1);

  // From the price of the dearest goods on, it comes each day.
  EXPECT_TRUE(SpendingDots::Take(kPeakStore));
  Play("skip 1d");
  EXPECT_FALSE(SpendingDots::IsDue(kPeakStore));
  Play("give 10075 1400\nwait 0.1");
  EXPECT_EQ(DotsAt(kPeakStore), 1);
}

TEST_F(SpendingDotsTest, GoodsStandWhereTheLastVisitorHasSeenThem) {
  auto names = [] {
    std::vector<std::string> shown;
    FindVisible("TopBattleStoreUIView")->EachInChildren<Text>([&](Text* each) {
      if (each->node->Name() == "NameText" && each->Active()) shown.push_back(each->GetText());
    });
    return shown;
  };
  Play("open TopBattleStoreUIContext\nuntil dearestDot 2");
  auto before = names();
  UIManager::Instance().RemoveAll();
  Play("wait 1\nopen TopBattleStoreUIContext\nuntil NameText\ngone dearestDot 0");
  EXPECT_EQ(names(), before);
}

TEST_F(SpendingDotsTest, TheDearestGoodsStayInFrontWhenTheirTabOpensAgain) {
  auto firstCard = [] { return TextOn(*FindTouchable("ClickCardBtn")->Find("NameText")); };
  Play("open UnionStoreUIContext\nuntil dearestDot 2\nwait 0.3");
  std::string dearest = firstCard();
  Play(R"(always tap RewardUIView/CloseBtn
          tap ClickCardBtn
          until PurchaseBtn
          wait 0.3
          tap PurchaseBtn
          until RewardUIView
          gone RewardUIView
          wait 0.5
          tap HonorBtn
          wait 0.5
          tap UnionBtn
          wait 0.5)");
  EXPECT_EQ(firstCard(), dearest);
}

TEST_F(SpendingDotsTest, GiftsAndFreeGoodsHaveADotEveryDay) {
  using enum RedPointConst;
  Play("give 10075 -5000");  // what is free needs no coins
  for (auto point : {Territory_Fairy_Gift, Fuben_TopBattle_Store_Free}) {
    EXPECT_TRUE(SpendingDots::Take(point));
    EXPECT_FALSE(SpendingDots::IsDue(point));
    Play("skip 1d\nwait 6");
    EXPECT_EQ(DotsAt(point), 1);
  }
}

TEST_F(SpendingDotsTest, TheFreeGoldOfThePeakShopHasADotUntilItIsTaken) {
  Play(R"(give 10075 -5000
          open TopBattleMainUIContext
          until StoreBtn/Node/redpointDisplay
          wait 0.5
          tap StoreBtn
          until FreeContainerRedDot
          wait 0.5
          tap CloseBtn
          wait 0.5
          tap StoreBtn
          until FreeContainerRedDot
          wait 0.5
          tap "Free"
          until RewardUIView
          gone StoreBtn/Node/redpointDisplay)");
}

TEST_F(SpendingDotsTest, ThoseOfTheGuildComeAndGoWithIt) {
  auto countDots = [] {
    using enum RedPointConst;
    return DotsAt(Union_StoreCoins) + DotsAt(DragonKingdom_Market) + DotsAt(DragonKingdom_Hatch) +
           DotsAt(AllianceWarStore);
  };
  const std::string guild = Client().UnionId;
  EXPECT_EQ(countDots(), 4);
  ForgetGuild();
  EXPECT_EQ(countDots(), 0);
  Client().UnionId = guild;
  Events.Raise(GameEventDef::EVENT_UNION_JOIN_SUCCESS);
  EXPECT_EQ(countDots(), 4);
}

TEST_F(SpendingDotsTest, NothingIsDueWithoutMoneyOrAccess) {
  constexpr auto kGuildStore = RedPointConst::Union_StoreCoins;
  EXPECT_TRUE(SpendingDots::IsDue(kGuildStore));
  Client().UnionId = "";
  EXPECT_FALSE(SpendingDots::IsDue(kGuildStore));
  Client().GameData->Asserts[Props::PeakCoin] = 39;  // the cheapest goods cost 40
  EXPECT_FALSE(SpendingDots::IsDue(kPeakStore));
  Client().GameData->Asserts[Props::EggShell] = 99;  // a dragon hatches from 100
  EXPECT_FALSE(SpendingDots::IsDue(RedPointConst::DragonKingdom_Hatch));
  EXPECT_FALSE(SpendingDots::Take(RedPointConst::None));
}

}  // namespace
