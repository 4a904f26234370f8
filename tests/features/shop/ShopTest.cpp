/*
 * Plays the shop's screens by scripts of taps and waits, then checks what is visible and which
 * requests the client sent. Most tests run on the veteran's account, whose purse on the server is
 * set to an exact amount where the price matters. Tests about timing delay the server's answer, so
 * that what the client shows on its own can be told from what the reply brings. Two tests play no
 * screens: one weighs the packs' promises against the shop table, the other calls MaxPurchases
 * directly.
 */
#include <map>

#include "data/DataManager.h"
#include "driver/Sight.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "features/shop/BusinessMainUIView.h"
#include "features/shop/NoticePurchaseUIView.h"
#include "features/shop/Spending.h"
#include "features/shop/StoreConfirmDialogUIView.h"
#include "foundation/BuildSettings.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "sandbox/Player.h"
#include "tests/Fixture.h"
#include "ui/AudioManager.h"
#include "ui/UIManager.h"
#include "ui/common/Rating.h"
#include "ui/common/RewardList.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct ShopTest : VeteranTest {
  UIManager& ui = UIManager::Instance();

  // Adds the difference to what the server holds, which is negative when the player has too much:
  // to own 59 of 900 it adds -841. The change is made on the server, so a moment passes before the
  // screens are used.
  void Own(int32_t item, int64_t count) {
    PlayerOnServer().Add(item, count - PlayerOnServer().Count(item));
    Pass(0.1);
  }
  static bool Shown(const std::string& node) { return FindVisible(node) != nullptr; }
};

TEST_F(ShopTest, TheArgumentChoosesTheTabInEveryLanguage) {
  // The tab names below stay English while the texts are Chinese, so the choice must not depend on
  // translated names.
  Play("language zh");
  const std::pair<const char*, bool> cases[] = {
      {"", true}, {"Top up", true}, {"Star Diamond", true}, {"Packages", false}};
  // An empty argument opens the top-up page too. PayBtn stands for that page and BuyBtn for the
  // store, and one of them must be hidden.
  for (auto [tab, isTopUp] : cases) {
    ui.Open<BusinessMainUIContext>(tab);
    Pass(0.3);
    EXPECT_EQ(Shown("PayBtn"), isTopUp) << tab;
    EXPECT_EQ(Shown("BuyBtn"), !isTopUp) << tab;
    EXPECT_TRUE(AudioManager::Instance().isNeedPause());
    Play("tap CloseBtn\nwait 0.1");
    EXPECT_FALSE(AudioManager::Instance().isNeedPause());
  }
}

// What a seal promises is what the goods would cost in the gem shop, where that sells all of them.
TEST_F(ShopTest, NoSealPromisesMoreThanThePackIsWorth) {
  constexpr int32_t kGemShop = 0, kGemsPerDiamond = 10;
  // Prices are in gems, so a gem itself is worth 1.
  std::map<int32_t, double> prices{{Props::Gems, 1}};
  for (auto& row : ConfigManager::Instance().GetList<ShopConfig>()) {
    if (row->ShopType != kGemShop) continue;
    // The price of a single item: a row that sells 5 for 100 gives 20. A count of 0 is taken as 1
    // to avoid a division by zero.
    double price = double(row->BuyCostCount) / double(std::max<int64_t>(1, row->AssetCount));
    // Where several rows sell an item the dearest counts, which gives a pack its highest worth. An
    // item seen for the first time starts at 0.
    prices[row->AssetId] = std::max(prices[row->AssetId], price);
  }
  int32_t checked = 0;
  for (auto& pack : ConfigManager::Instance().GetList<RechargeConfig>()) {
    // A first Value that ends in a percent sign is itself the promise, and atof stops reading at
    // the sign: "300%" gives 300. Otherwise the promise is the Discount.
    bool isTrack = !pack->Value.empty() && pack->Value[0].ends_with('%');
    double promised = isTrack ? std::atof(pack->Value[0].c_str()) : double(pack->Discount);
    // A pack that promises nothing has nothing to prove.
    if (promised < 1) continue;
    RewardList goods(pack->DropItem);
    // Such a pack also pays out over its fund steps, so their rewards are added to its own goods.
    for (auto& step : ConfigManager::Instance().GetList<FundConfig>())
      if (isTrack && step->RechargeId == pack->Id)
        for (auto& each : RewardList(step->BuyRewards)) goods.push_back(each);
    if (!std::ranges::all_of(goods, [&](auto& each) { return prices.contains(each->itemId); }))
      continue;
    double worth = 0;
    for (auto& each : goods) worth += prices[each->itemId] * double(each->itemCount);
    if (!pack->Value.empty() && !isTrack) continue;  // the player chooses a part of it
    // A pack for 25 star diamonds costs 250 gems. If its goods are worth 1000 gems, that is 400
    // percent, and a promise of up to 405 passes.
    EXPECT_LE(promised, worth / (pack->NowPrice * kGemsPerDiamond) * 100 + 5) << pack->Id;
    ++checked;
  }
  // The loop skips many packs, so this makes sure that the test has not passed by skipping nearly
  // all of them.
  EXPECT_GT(checked, 10);
}

struct ShopInChineseTest : GameTest {};

TEST_F(ShopInChineseTest, ThePurchasesGoAsInEnglish) {
  std::string steps = *Files::Read("scripts/shop/purchases.txt");
  const std::string letter = "Today's star diamonds";
  // The script names the letter by its title, which is translated. The loop ends because the new
  // title does not contain the old one.
  for (size_t at; (at = steps.find(letter)) != steps.npos;)
    steps.replace(at, letter.size(), "今日星钻");
  Play("language zh\n" + steps);
  // Shows that the script really ran in Chinese.
  EXPECT_THAT(TextOn(*FindVisible("StoreTabButton")), testing::HasSubstr("商店"));
}

TEST_F(ShopTest, OnlyOffersThatWereNeverBoughtPromiseABonus) {
  // Writes one character for each visible offer, in order: x with a bonus badge, - without. Badges
  // of inactive offers are passed over, as they would add marks for offers that nobody sees.
  auto promised = [] {
    std::string marks;
    for (Node* badge : FindNodes("item/Tips"))
      if (badge->Parent()->Active()) marks += badge->Active() ? 'x' : '-';
    return marks;
  };
  Play("tap ShopBtn\nuntil PayBtn\ntap PayBtn 2\nuntil btnConfirm");
  EXPECT_EQ(promised(), "xxxxxx");
  Play("expect txtContent \"25 star diamonds on Gem ×500\"\ntap btnConfirm\nuntil RewardUIView");
  // The second offer was bought, so its mark must change at once, and stay changed when the shop
  // is opened anew.
  EXPECT_EQ(promised(), "x-xxxx");
  ui.RemoveAll();
  Play("wait 0.6\ntap ShopBtn\nuntil PayBtn");
  EXPECT_EQ(promised(), "x-xxxx");
}

TEST_F(ShopTest, EachPageAsksTheServerWhenItIsFirstShown) {
  Play("tap ShopBtn\nuntil PayBtn");
  EXPECT_THAT(Sent("GetDiamondShopData"), IsEmpty());
  Play("tap StoreTabButton\nuntil BuyBtn\ntap PayTabButton\nuntil PayBtn\ntap StoreTabButton");
  Pass(0.3);
  // Exactly one request, although the top-up page was shown twice.
  EXPECT_THAT(Sent("GetFirstPay"), ElementsAre("1"));
  EXPECT_FALSE(Sent("GetDiamondShopData").empty());
}

TEST_F(ShopTest, WithPurchasesSwitchedOffOnlyTheStoreShows) {
  EditState().ShowPurchaseEntrance = false;
  // The argument asks for the top-up page, but the store must open instead, without tabs.
  Play("open BusinessMainUIContext \"Top up\"\nuntil BuyBtn");
  EXPECT_FALSE(Shown("PayBtn") || Shown("PayTabButton") || Shown("StoreTabButton"));
  EXPECT_FALSE(AudioManager::Instance().isNeedPause());
  EXPECT_THAT(Sent("GetFirstPay"), IsEmpty());
  Play("tap CloseBtn\ngone BuyBtn");
}

TEST_F(ShopTest, ASilencedQuestionCoversOnlyItsPack) {
  Own(Props::StarDiamonds, 900);
  // Buys one pack, answers the question by script and returns whether a purchase was sent. The
  // record is cleared first, so that earlier purchases do not count.
  auto buy = [this](int32_t packId, const std::string& answer) {
    Sent("DragonCrystalPay").clear();
    BuyPack(Lookup<RechargeConfig>(packId));
    Play("wait 0.5\n" + answer + "\nwait 0.5");
    ui.RemoveAll();
    return !Sent("DragonCrystalPay").empty();
  };
  // Ticking the box and then cancelling silences nothing: the next call must still find the
  // question with its cost.
  EXPECT_FALSE(buy(2, "tap tglNoTips\ntap btnCancel"));
  EXPECT_FALSE(buy(2, "expect txtCost 25"));
  EXPECT_TRUE(buy(2, "tap tglNoTips\ntap btnConfirm"));
  // With an empty answer nobody confirms, so a purchase can be sent only if no question came.
  EXPECT_TRUE(buy(2, ""));
  EXPECT_FALSE(buy(1, "until btnConfirm"));  // though it is cheaper
  // The same pack, but another text about what it gives: the player has not agreed to that, so the
  // question must come again.
  SpendStarDiamonds(Lookup<RechargeConfig>(2), "Gems ×250, no longer doubled", [] {});
  Play("until btnConfirm");
}

TEST_F(ShopTest, AShortfallLeadsToWhereStarDiamondsAreFound) {
  // One short of the price: pack 3 costs 60, and the notice names both the missing 1 and the 59
  // owned.
  Own(Props::StarDiamonds, 59);
  BuyPack(Lookup<RechargeConfig>(3));
  Play(R"(until noticeText
          expect noticeText "missing: 1"
          expect count "You have 59"
          tap SourcesBtn
          until Source2851
          wait 0.3
          tap Source2851/ClickPropBtn
          until EmailListUIView)");
  EXPECT_FALSE(ui.Has<NoticePurchaseUIContext>());
  EXPECT_THAT(Sent("DragonCrystalPay"), IsEmpty());
}

TEST_F(ShopTest, TheButtonBehindADialogWaitsForThePurchase) {
  const struct {
    const char *tab, *button, *confirm, *command;
  } cases[] = {{"PayTabButton", "PayBtn", "btnConfirm", "DragonCrystalPay"},
               {"StoreTabButton", "BuyBtn", "PurchaseBtn", "BuyDiamondShopItem"}};
  Play("tap ShopBtn\nuntil PayBtn");
  for (auto& [tab, name, confirm, command] : cases) {
    // The reply takes 0.8 and the button is looked at 0.3 after the confirmation, so it must still
    // be waiting then.
    Play(fmt::format("server delay {} 0.8\ntap {}", command, tab));
    Play(fmt::format("until {0}\ntap {0}\nuntil {1}\ntap {1}", name, confirm));
    Pass(0.3);
    auto* button = FindVisible(name)->GetInParents<Button>();
    EXPECT_TRUE(button->Waiting()) << name;
    Play("until RewardUIView\nwait 0.3\ntap CloseBtn\ngone RewardUIView");
    EXPECT_FALSE(button->Waiting()) << name;
  }
}

TEST_F(ShopTest, WhatIsBoughtUpIsSoldOutBeforeTheNewRowsCome) {
  const struct {
    const char *screen, *query, *purchase;
  } cases[] = {
      {"StoreUIContext", "GetDiamondShopData",
       "tap BuyBtn 4\nuntil PurchaseBtn\nwait 0.3\ndrag AmountSlider 400 0\ntap PurchaseBtn"},
      {"TopBattleStoreUIContext", "GetPeakShopData", "tap FreeContainerBtn"}};
  for (auto& [screen, query, purchase] : cases) {
    // The first check shows that nothing was sold out before. The delay holds back the new rows,
    // so the mark that follows must come from what the client already knows.
    Play(fmt::format("open {}\nwait 0.5\ngone SoldOutContainer 0\nserver delay {} 9 1", screen,
                     query));
    Play(fmt::format("{}\nuntil RewardUIView\nwait 0.3\nuntil SoldOutContainer 0", purchase));
    ui.RemoveAll();
  }
}

TEST_F(ShopTest, WhatIsSoldOutIsNotForSaleAmongTheSourcesEither) {
  // The first round buys all that is left, and the second finds the same dialog with its button
  // disabled.
  for (bool isSoldOut : {false, true}) {
    Play(
        "open BackpackPropsGuideUIContext \"10001\" \"0\"\nwait 0.5\ntap ClickPropBtn 2\nwait 0.5");
    EXPECT_EQ(FindVisible("PurchaseBtn")->Get<Button>()->Interactable(), !isSoldOut);
    if (!isSoldOut) Play("drag AmountSlider 400 0\ntap PurchaseBtn\nuntil RewardUIView");
    ui.RemoveAll();
  }
}

TEST_F(ShopTest, WhoIsShortOfGemsIsLedToTheirSources) {
  // Two pieces cost 40, so one gem is missing. The purchase must stop on the client, in both
  // shops, and no request may go out.
  Own(Props::Gems, 39);
  const char* buyTwo =
      "\nuntil BuyBtn\ntap BuyBtn\nwait 0.3\ntap AddBtn\nexpect PurchaseBtn 40\ntap "
      "PurchaseBtn\nwait 0.3";
  for (std::string shop : {"BusinessMainUIContext \"Packages\"", "StoreUIContext"}) {
    Play("open " + shop + buyTwo + "\nuntil BackpackPropsGuideUIView");
    ui.RemoveAll();
  }
  EXPECT_THAT(Sent("BuyDiamondShopItem"), IsEmpty());
}

TEST_F(ShopTest, ARowWithoutAPriceCanNotBeBought) {
  // A price of 0 must not make a row free: it offers no button and no sold-out mark, yet its
  // details still open.
  for (auto& row : ConfigManager::Instance().GetList<ShopConfig>()) row->BuyCostCount = 0;
  Play("open BusinessMainUIContext \"Packages\"\nuntil ClickPropBtn");
  EXPECT_FALSE(Shown("BuyBtn") || Shown("SoldOutContainer"));
  Play("tap ClickPropBtn\nuntil DescriptionText\nexpect TitleText Drumstick");
}

TEST(StoreQuantity, IsLimitedByThePurchasesLeftOrElseByThePurse) {
  // Type 0 goes by the purse whatever the limit says: 100 / 30 gives 3, and a price of 0 gives 0.
  // For the other types LimitCount is what is left, so 9 stays 9 although 4 were purchased and the
  // purse pays for 3. A limit of -1 falls back to the purse.
  const struct {
    int32_t limitType, limit, purchased, price;
    int64_t most;
  } cases[] = {{0, 0, 0, 30, 3}, {0, 0, 0, 0, 0},   {0, 9, 0, 30, 3},
               {1, 0, 9, 30, 0}, {1, -1, 0, 30, 3}, {2, 9, 4, 30, 9}};
  for (auto& each : cases) {
    UnionDailyShop goods;
    goods.LimitType = each.limitType;
    goods.LimitCount = each.limit;
    goods.PurchasedCount = each.purchased;
    goods.BuyCostCount = each.price;
    // The difference of the pointers is the index of the case that failed.
    EXPECT_EQ(MaxPurchases(goods, 100), each.most) << &each - cases;
  }
}

TEST_F(ShopTest, OnlyAGameWithAStorePageAsksForARatingAndNotAgainOnceItWasOpened) {
  std::vector<std::string> links;
  // Records the links instead of opening them. The recorder refers to a local list, so the old
  // function has to be put back before the test ends.
  auto openLink = std::exchange(Platform::OpenLink,
                                [&](const std::string& address) { links.push_back(address); });
  EXPECT_FALSE(OfferRating());
  BuildSettings.storeUrl = "https://store.example/vale";
  EXPECT_TRUE(OfferRating());
  Play("until RateBtn\nwait 0.3\ntap CloseBtn\nwait 0.2");
  EXPECT_THAT(Sent("Rating"), IsEmpty());
  // Sets the preference again before each question, so that only the time passed and an earlier
  // rating decide.
  auto isAskedAfter = [&](const char* pause) {
    Play(pause);
    Preferences::SetInt(IsNewServerOpenDay, 1);
    return OfferRating();
  };
  // One day after the dialog was closed is too soon, but 30 days more are enough. Once the store
  // page was opened, even 40 days bring no new question.
  EXPECT_FALSE(isAskedAfter("skip 1d"));
  EXPECT_TRUE(isAskedAfter("skip 30d"));
  Play("until RateBtn\nwait 0.3\ntap RateBtn\nexpect sent Rating");
  EXPECT_FALSE(isAskedAfter("skip 40d"));
  EXPECT_THAT(links, ElementsAre("https://store.example/vale"));
  Platform::OpenLink = openLink;
}

}  // namespace
