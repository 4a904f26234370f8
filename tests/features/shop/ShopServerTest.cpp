/*
 * Sends shop requests straight to a sandbox server and checks the replies, the player's items and
 * the mails. A request that the server turns down shows as a thrown Refusal. The fixture keeps one
 * reference to the player on that server, so items added through it count in the next request.
 * Time moves on by a skip, which is how daily mails and the ends of limits are reached. The last
 * tests send no requests and compare the shop's tables instead.
 */
#include <set>

#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/guild/Guild.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Unlocks.h"
#include "tests/Serving.h"

namespace {

using Sandbox::Refusal;
using testing::ElementsAre;

// The pack test moves row 1 of the pack table to this type, so that samplePacks handles its sale.
constexpr PackType kSampleType{9001};
constexpr int32_t kRefusedChoice = 7;

// A pack whose step adds the chosen items, and raises the stage by one.
const Sandbox::PackStep samplePacks({kSampleType}, {.check =
                                                        [](Sandbox::PackPurchase& sale) {
                                                          // The check throws before anything is paid: after
                                                          // the refused choice 7 the test still has its 100
                                                          // star diamonds, and ends at 90.
                                                          for (int32_t choice : sale.choices) {
                                                            if (choice == kRefusedChoice)
                                                              throw Refusal("Not on offer");
                                                            sale.goods.push_back({choice, 1});
                                                          }
                                                        },
                                                    .apply =
                                                        [](const Sandbox::PackPurchase& sale) {
                                                          ++sale.player.data.GameData->Stage;
                                                        }});

struct ShopServerTest : Serving<NewPlayerTest> {
  Sandbox::Player& player = PlayerOnServer();

  // Keeps the order of the mails, so a test sees both the amounts and which mail stands first.
  std::vector<int64_t> MailedStarDiamonds() {
    std::vector<int64_t> counts;
    for (auto& mail : Sandbox::MailsOf(player))
      for (auto& item : mail->Props)
        if (item->Id == Props::StarDiamonds) counts.push_back(item->Count);
    return counts;
  }
};

TEST_F(ShopServerTest, StarDiamondsComeByMailOnceTheShopIsOpen) {
  Play("skip 1d");
  EXPECT_THAT(MailedStarDiamonds(), testing::IsEmpty());
  Serve("SaveUnlockId", {KeyOf(Feature::Shop), "1"});
  // Saving the same feature a second time must not bring the 200 again.
  Serve("SaveUnlockId", {KeyOf(Feature::Shop), "2"});
  EXPECT_THAT(MailedStarDiamonds(), ElementsAre(200));
  Play("skip 1d");
  // The day's 30 stands before the older 200, so new mails come first.
  EXPECT_THAT(MailedStarDiamonds(), ElementsAre(30, 200));
}

TEST_F(ShopServerTest, TheGemStoreSellsHammersOnceThereIsAMine) {
  // Asks the server anew on each call, so the second call sees the level raised in between.
  auto sellsHammers = [this] {
    auto goods = Serve<List<Ptr<UnionDailyShop>>>("GetDiamondShopData");
    return FirstWith(&UnionDailyShop::AssetId, Props::Hammer, goods) != nullptr;
  };
  EXPECT_FALSE(sellsHammers());
  player.data.GameData->Level = Sandbox::UnlockLevelOf(Feature::Mine);
  EXPECT_TRUE(sellsHammers());
}

TEST_F(ShopServerTest, APackKeepsItsLimitAndRunsItsFeaturesStep) {
  // This is the table's own row: what is changed here holds for the purchases of pack 1 below.
  auto pack = Lookup<RechargeConfig>(1);
  pack->RechargeType = kSampleType;
  pack->BuyNum = 1;
  int32_t stage = Server().GameData->Stage;
  int64_t feathers = player.Count(Props::Feather);
  EXPECT_THROW(Serve("DragonCrystalPay", {"1"}), Refusal);
  player.Add(Props::StarDiamonds, 100);
  EXPECT_THROW(Serve("DragonCrystalPay", {"1", "7"}), Refusal);
  EXPECT_THROW(Serve("DragonCrystalPay", {"98"}), Refusal);
  Serve("DragonCrystalPay", {"1", "10009"});
  // One purchase has used up BuyNum, so this is refused although 90 star diamonds are left.
  EXPECT_THROW(Serve("DragonCrystalPay", {"1"}), Refusal);
  EXPECT_EQ(player.Count(Props::StarDiamonds), 90);
  EXPECT_EQ(player.Count(Props::Feather), feathers + 1);
  EXPECT_EQ(Server().GameData->Stage, stage + 1);
  EXPECT_TRUE(PassUntil([] { return Client().TotalRechargeAmount == 10; }, 1));

  auto listed = [&] {
    DailyRechargeData packs;
    Json::Read(Serve("GetDailyPurchase", {std::to_string(int32_t(kSampleType))}), packs);
    return packs.List[0]->Num;
  };
  // A day alone does not clear the count while ResetType is as the table has it. ResetPacks does
  // so at once, and with ResetType 1 the next day does.
  App().SkipTime(86'400);
  EXPECT_EQ(listed(), 1);
  Sandbox::ResetPacks(player, kSampleType);
  EXPECT_EQ(listed(), 0);
  pack->ResetType = 1;
  Serve("DragonCrystalPay", {"1"});
  EXPECT_EQ(listed(), 1);
  App().SkipTime(86'400);
  EXPECT_EQ(listed(), 0);
}

// The game starts on Monday, 2 March.
TEST_F(ShopServerTest, AStoreRowIsBackWhenThePeriodOfItsLimitEnds) {
  // Days count from the start, a Monday, as 0. So row 102 is back on day 1, row 110 on day 7, the
  // next Monday, and row 112 on day 30, which is 1 April.
  const struct {
    const char *row, *limit;
    int64_t lastDayOfPeriod;
  } cases[] = {{"102", "5", 0}, {"110", "5", 6}, {"112", "2", 29}};
  player.Add(Props::Gems, 100'000);
  for (auto& each : cases) Serve("BuyDiamondShopItem", {each.row, each.limit});
  int64_t day = 0;
  for (auto& each : cases) {
    // Skips just the days that have not passed yet: for row 110 that is 6 - 1 = 5, for row 112 it
    // is 29 - 7 = 22.
    App().SkipTime((each.lastDayOfPeriod - day) * 86'400);
    EXPECT_THROW(Serve("BuyDiamondShopItem", {each.row, "1"}), Refusal) << each.row;
    App().SkipTime(86'400);
    day = each.lastDayOfPeriod + 1;
    EXPECT_NO_THROW(Serve("BuyDiamondShopItem", {each.row, each.limit})) << each.row;
  }
  // The last count fits into 64 bits, but its cost would not at a price of 2 or more.
  for (const char* count : {"0", "-1", "9000000000000000000"})
    EXPECT_THROW(Serve("BuyDiamondShopItem", {"104", count}), Refusal) << count;
}

struct ShopTablesTest : CleanTest {};

TEST_F(ShopTablesTest, NothingThatCostsStarDiamondsGivesAny) {
  for (auto& pack : ConfigManager::Instance().GetList<RechargeConfig>()) {
    // A pack that costs nothing may give star diamonds.
    if (pack->NowPrice == 0) continue;
    for (auto& item : Sandbox::ItemsOf(pack->DropItem))
      EXPECT_NE(item.Id, Props::StarDiamonds) << pack->Id;
  }
}

TEST_F(ShopTablesTest, TheStoreSellsWhatTheSourceGuidePromises) {
  std::set<int32_t> sold;
  for (auto& row : ConfigManager::Instance().GetList<ShopConfig>())
    if (row->ShopType == 0) sold.insert(row->AssetId);
  EXPECT_FALSE(sold.contains(Props::StarDiamonds));
  for (int32_t item : Lookup<PropsGuideConfig>(3)->PropsId)
    EXPECT_TRUE(sold.contains(item)) << item;
}

}  // namespace
