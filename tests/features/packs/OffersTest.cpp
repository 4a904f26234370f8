#include <fmt/format.h>

#include "engine/json/Json.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Views.h"
#include "features/packs/PageView.h"
#include "records/Offers.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "tests/Fixture.h"

namespace {

struct OffersTest : CleanTest {};

// 301 to 303, 311 to 313 and 321 to 323 are three offers; 330 is a step pack.
TEST_F(OffersTest, LimitedPacksAreGroupedIntoPages) {
  const struct {
    const char *packs, *pages;
  } cases[] = {
      {R"([{"Id": 302}, {"Id": 311}, {"Id": 301}, {"Id": 302}])", "301 302|311|"},
      {R"([{"Id": 301, "IsBuy": true}, {"Id": 311, "IsBuy": true}, {"Id": 312}])", "311 312|"},
      {R"([{"Id": 330, "Step": 1, "SubRechargeId": [331]}, {"Id": 301}])", "301|330|"},
      {R"([{"Id": 301}, {"Id": 311}, {"Id": 330, "Step": 1, "SubRechargeId": [302]}])", "330|311|"},
      {R"([{"Id": 301, "IsBuy": true}, {"Id": 311}, {"Id": 321, "IsBuy": true}, {"Id": 401},
           {"Id": 330, "Step": 1, "SubRechargeId": [331]}])",
       "311|330|401|"},
      {R"([{"Id": 330, "Step": 1, "SubRechargeId": [331], "IsBuy": true, "BuyLimitTimes": 1}])",
       ""},
      {R"([{"Id": 99999}, {"Id": 330, "Step": 1}, {"Id": 330, "Step": 1, "SubRechargeId": [0]}])",
       ""},
  };
  for (auto& each : cases) {
    List<Ptr<LimitGiftPack>> packs;
    ASSERT_TRUE(Json::Read(each.packs, packs));
    std::string pages;
    for (auto& offer : Offers::GroupLimitedPacks(packs))
      for (auto& pack : offer)
        pages += fmt::format("{}{}", pack->Id, pack == offer.back() ? '|' : ' ');
    EXPECT_EQ(pages, each.pages) << each.packs;
  }
}

TEST_F(OffersTest, AnOfferLeavesTheStateWithItsLastPack) {
  GamePlayerData player;
  Json::Read(R"([{"Id": 301}, {"Id": 311}, {"Id": 302}])", player.GiftPacks);
  Offers::HandleLimitedBuy(player, 302);
  EXPECT_EQ(player.GiftPacks.size(), 3u);
  Offers::HandleLimitedBuy(player, 301);
  ASSERT_EQ(player.GiftPacks.size(), 1u);
  EXPECT_FALSE(player.GiftPacks[0]->IsBuy);
}

struct PageViewTest : GameTest {};

TEST_F(PageViewTest, TheArrowsTurnThePagesAndTheDots) {
  Pass(0.1);
  Views::Define("Pager", R"(<View><ScrollView horizontal="true" width="300" height="100">
      <_PageView/>
      <Node name="content" anchor="left"><Node/><Node/><Node/></Node>
      <Node name="toggleList"><PageDot/></Node>
      <Image name="LeftBtn"><_Button/></Image><Image name="RightBtn"><_Button/></Image>
    </ScrollView></View>)");
  Node* pager = Views::Make("Pager");
  std::vector<int32_t> reported;
  pager->Get<PageView>()->OnPageChanged = [&](int32_t index) { reported.push_back(index); };
  Pass(0.1);
  for (auto arrow : {"LeftBtn", "RightBtn", "RightBtn", "RightBtn", "RightBtn", "LeftBtn"})
    pager->Find(arrow)->Get<Button>()->Click();
  EXPECT_THAT(reported, testing::ElementsAre(0, 1, 2, 1));
  EXPECT_FLOAT_EQ(pager->Get<ScrollView>()->Position().x, 0.5f);
  ASSERT_EQ(pager->Find("toggleList")->ChildCount(), 3);
  for (Node* dot : pager->Find("toggleList")->Children())
    EXPECT_EQ(dot->Get<Toggle>()->IsOn(), dot->Index() == 1);
}

}  // namespace
