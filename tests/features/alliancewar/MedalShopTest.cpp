#include "engine/scene/Node.h"
#include "features/alliancewar/treasure/TempAnimationGiftBox.h"
#include "foundation/config/Props.h"
#include "sandbox/Player.h"
#include "tests/Fixture.h"

namespace {

struct MedalShopTest : VeteranTest {
  void OpenWith(int64_t medals) {
    auto& player = PlayerOnServer();
    player.Add(Props::WarMedal, medals - player.Count(Props::WarMedal));
    Play("open UnionAWShopUIContext\nuntil BuyBtn\nwait 0.5");
  }
};

TEST_F(MedalShopTest, ARowCountsDownAndSellsOut) {
  OpenWith(100);
  // The goods keep their places after a purchase.
  Play(R"(tap BuyBtn 3
          until PurchaseBtn
          wait 0.5
          tap PurchaseBtn
          expect sent BuyBattleCurrencyShopItem "2902,1"
          until RewardUIView
          until "Today: 2 left"
          wait 1.5
          tap RewardUIView/CloseBtn
          gone RewardUIView
          tap BuyBtn 3
          until PurchaseBtn
          wait 0.5
          tap AddBtn
          tap PurchaseBtn
          expect sent BuyBattleCurrencyShopItem "2902,2"
          until "Today: 0 left"
          until SoldOutContainer
          expect synced)");
  EXPECT_EQ(PlayerOnServer().Count(Props::WarMedal), 10);
}

TEST_F(MedalShopTest, NothingIsSentWithoutEnoughMedals) {
  OpenWith(19);
  Play("tap BuyBtn 1\nwait 1\ntap PurchaseBtn\nuntil \"Fight in a lane\"");
  EXPECT_THAT(Sent("BuyBattleCurrencyShopItem"), testing::IsEmpty());
}

struct GiftBoxTest : VeteranTest {};

TEST_F(GiftBoxTest, PopsEveryThreeSecondsAndStopsWhenHidden) {
  Node* box = Node::Make("box");
  box->Add<TempAnimationGiftBox>();
  Pass(1);
  EXPECT_FLOAT_EQ(box->LocalScale().x, 1);
  Pass(2.3);
  EXPECT_FLOAT_EQ(box->LocalScale().x, 1.2f);
  box->SetActive(false);
  float angle = box->LocalRotation();
  Pass(1);
  EXPECT_FLOAT_EQ(box->LocalScale().x, 1.2f);
  EXPECT_FLOAT_EQ(box->LocalRotation(), angle);
  box->SetActive(true);
  Pass(1);
  EXPECT_FLOAT_EQ(box->LocalScale().x, 1);
}

}  // namespace
