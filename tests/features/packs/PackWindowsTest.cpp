/*
 * Drives the pack windows in the client against the sandbox server and checks what the player
 * sees, what is sent and what state is left. A test shapes the client's or the server's records
 * directly, or serves a command for the player, and then plays a script of taps, waits and
 * expectations. Writing to one side alone leaves the two in disagreement until a reply, an event
 * or a push joins them, so it matters which side a test touches. Rewards and confirmations that
 * would cover a window are tapped away by standing "always tap" rules, set before they are needed.
 */
#include "data/DataManager.h"
#include "driver/Sight.h"
#include "features/packs/PackContents.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Shop.h"
#include "records/Equipment.h"
#include "records/ItemUsage.h"
#include "records/Offers.h"
#include "records/Player.h"
#include "records/RewardPiece.h"
#include "records/Shop.h"
#include "tests/Dots.h"
#include "tests/Serving.h"
#include "ui/UIManager.h"

namespace {

struct PackWindowsTest : VeteranTest {
  static bool IsOpen(const char* screen) { return UIManager::Instance().Find(screen); }
  // Serves the check on the server directly, so the offer doesn't depend on a request from the
  // client. The window is opened only after a short wait.
  void Offer(PackType type) {
    ServeFor(PlayerOnServer(), "CheckLimitGiftPack", {std::to_string(int32_t(type))});
    Play("wait 0.1\nopen BusinessPageViewUIContext");
  }
};

// A pack's tab goes once it has nothing left to give. In the second case 201 is fully claimed and
// has no tab, 202 was bought a day ago with its second reward open and so has a badge, and 203 is
// on offer with its first page in front. The last case has neither an offer nor a purchase, so the
// window must not stay open.
TEST_F(PackWindowsTest, TheFirstPacksTabsFollowWhatIsBoughtAndClaimed) {
  // The flags tell whether the second and third day's rewards are claimed; the age decides which
  // of them are due.
  auto pack = [](int daysAgo, bool second, bool third) {
    return New<FirstPackData>(Time::UnixSeconds() - daysAgo * 86'400, second, third);
  };
  const struct {
    int32_t onOffer;
    Map<int32_t, Ptr<FirstPackData>> bought;
    const char* shown;
  } cases[] = {
      {201, {}, "DayPage0 BuyBtn "},
      {203,
       {{201, pack(2, true, true)}, {202, pack(1, false, false)}},
       "PriceBtn1 PriceBtn1/Badge PriceBtn2 DayPage0 BuyBtn "},
      {0,
       {{201, pack(2, true, true)}, {202, pack(2, true, true)}, {203, pack(2, true, false)}},
       "PriceBtn2 PriceBtn2/Badge DayPage2 "},
      {0, {{201, pack(2, true, true)}}, "AllClaimed "},
      {0, {}, ""},
  };
  for (auto& each : cases) {
    Client().FirstPackId = each.onOffer;
    Client().FirstPack = each.bought;
    Play("open BusinessFirstRecharge2UIContext\nwait 0.2");
    // The names are joined in the order of the list below, each with a space after it, so the
    // expected strings must keep that order and the trailing space.
    std::string shown;
    for (std::string name : {"PriceBtn0", "PriceBtn1", "PriceBtn1/Badge", "PriceBtn2",
                             "PriceBtn2/Badge", "DayPage0", "DayPage2", "BuyBtn", "AllClaimed"})
      if (FindVisible(name)) shown += name + " ";
    EXPECT_EQ(shown, each.shown);
    EXPECT_EQ(IsOpen("BusinessFirstRecharge2UIContext"), !shown.empty());
    if (!shown.empty()) Play("tap panel/CloseBtn\nwait 0.2");
  }
}

TEST_F(PackWindowsTest, ThePatronsFreePackHasADotUntilItIsTaken) {
  // Both sides get the same three finished packs, because the dot is shown by the client while the
  // claim is judged by the server.
  for (auto* player : {&Client(), &Server()})
    for (int32_t id : {201, 202, 203})
      player->FirstPack[id] = New<FirstPackData>(Time::UnixSeconds(), true, true);
  Events.Raise(GameEventDef::EVENT_FIRST_RECHARGE);
  Play("tap EventsBtn\nuntil DoingItem1402/badge/redpointDisplay\nwait 0.3\ntap DoingItem1402");
  Play("until \"Free\"\nwait 0.3\ntap \"Free\"\nuntil RewardUIView");
  EXPECT_EQ(DotsAt(RedPointConst::PatronGift), 0);
  // The same event that lit the dot is raised again; it must not light it for a gift already
  // taken.
  Events.Raise(GameEventDef::EVENT_FIRST_RECHARGE);
  Pass(0.3);
  EXPECT_EQ(DotsAt(RedPointConst::PatronGift), 0);
}

TEST_F(PackWindowsTest, ALateReplyMarksItsOwnPackAndLeavesTheOtherPagesSelection) {
  // Only one new offer is made a day, so the second pack needs the skipped day before it can join
  // the first.
  Offer(PackType::ForgeOffer);
  Play("until BuyButton\nwait 0.3\ntap stage/CloseBtn\nskip 1d");
  Offer(PackType::DragonOffer);
  // The first purchase is for 311, and its reply is held back while "right" turns to the other
  // page. The next tap must then buy 301: the late reply may mark 311 but not move the selection
  // back to it.
  Play(R"(always tap RewardUIView/CloseBtn
          always tap btnConfirm
          until right
          wait 0.3
          server delay BuyLimitGiftPack 0.4 1
          tap BuyButton
          until tglNoTips
          gone tglNoTips
          tap right
          wait 1.5
          expect sent BuyLimitGiftPack "311,1"
          tap BuyButton
          expect sent BuyLimitGiftPack "301,1"
          wait 1
          tap BuyButton
          wait 1
          tap BuyButton
          gone BuyButton 1
          expect synced)");
  EXPECT_EQ(Client().GiftPacks.size(), 3u);
}

TEST_F(PackWindowsTest, AStepPacksShortfallIsThatOfItsWholePrice) {
  // Adding 30 minus the present count leaves exactly 30, whatever the player started with. A
  // shortfall of 70 then means a price of 100 for the whole pack.
  PlayerOnServer().Add(Props::StarDiamonds, 30 - PlayerOnServer().Count(Props::StarDiamonds));
  Offer(PackType::StepPart);
  Play("until BuyAllButton\nwait 0.3\ntap BuyAllButton\nuntil \"missing: 70\" 1");
}

TEST_F(PackWindowsTest, AFirstPackThatIsTooDearShowsWhatIsMissing) {
  PlayerOnServer().Add(Props::StarDiamonds, -PlayerOnServer().Count(Props::StarDiamonds));
  Client().FirstPackId = 201;
  Client().FirstPack = {};
  Play(
      "open BusinessFirstRecharge2UIContext\nuntil BuyBtn\nwait 0.5\ntap BuyBtn\nuntil noticeText");
}

// The weapon has to be in the hero's hands whether the reply comes promptly, late or not at all.
// The rounds build on each other, since each purchase moves the offer on to the next pack.
TEST_F(PackWindowsTest, TheHeroCarriesTheWeaponOfAFirstPackAtOnce) {
  const struct {
    const char *fault, *weapon;
  } packs[] = {{"", "Dawnblade"},
               {"server delay BuyFirstChargePack 3 1", "Moon Glaive"},
               {"server lose BuyFirstChargePack 1", nullptr}};
  Play("always tap btnConfirm\nalways tap SellBtn");
  for (int32_t index = 0; auto& pack : packs) {
    SCOPED_TRACE(pack.fault);
    Play(std::string(pack.fault) +
         "\nopen BusinessFirstRecharge2UIContext\nuntil BuyBtn\nwait 0.5\ntap BuyBtn\n"
         "until RewardUIView 30");
    if (pack.weapon) Play(fmt::format("expect RewardUIView \"{}\"", pack.weapon));
    // The weapon ids are consecutive: the first round expects kFirstWeaponId itself, the third
    // kFirstWeaponId + 2.
    EXPECT_EQ(Client().Arms, Offers::kFirstWeaponId + index++);
    Play("expect synced");
    // Clears the reward and pack windows, so that the next round's "until" can't be met by what
    // this one left open.
    UIManager::Instance().RemoveAll();
    Pass(0.5);
  }
}

// Pack 201 is worth offering against an attack of 100 but not of 200, while 202 still beats 200. A
// pack id of 0 means that nothing is on offer, however weak the worn piece is.
TEST_F(PackWindowsTest, AFirstPackWithAWeakerPieceThanTheWornOneIsNotOffered) {
  auto& worn = Client().GameData->Equipments;
  const struct {
    int32_t pack;
    int64_t attack;
    bool isOffered;
  } cases[] = {{201, 100, true}, {201, 200, false}, {202, 200, true}, {0, 100, false}};
  for (auto& each : cases) {
    worn = {};
    worn[0] = New<EquipmentData>();
    worn[0]->ConfigId = 10001;
    worn[0]->Attack = each.attack;
    Client().FirstPackId = each.pack;
    EXPECT_EQ(ShouldOfferFirstPack(), each.isOffered) << each.pack << " " << each.attack;
  }
}

// Goes through the whole props table, so a new item of equipment is covered as soon as it is
// configured.
TEST_F(PackWindowsTest, AnItemOfEquipmentIsNamedLikeItsPiece) {
  for (auto& item : ConfigManager::Instance().GetList<PropsConfig>()) {
    if (!IsPieceOfEquipment(*item)) continue;
    EXPECT_EQ(ItemNameOf(item->Id), PieceOfItem(*item)->getEqiuoNameByQuality()) << item->Id;
  }
}

// The window stays open over midnight, so it has to refresh the sold-out pack without being opened
// again.
TEST_F(PackWindowsTest, TheDailyPacksAreOnSaleAgainAtMidnight) {
  Play(R"(always tap RewardUIView/CloseBtn
          open RechargePackageUIContext
          until Pack401
          wait 0.3
          tap Pack401/AvailableContainer/BuyBtn
          until Pack401/SoldoutContainer 1
          skip 1d
          until Pack401/AvailableContainer 1)");
}

// The first tap on the pack only opens the choice. Once an option is confirmed, the second tap
// sends the pack's id together with that option.
TEST_F(PackWindowsTest, AFreePackLetsThePlayerChooseFirst) {
  Play(R"(open RechargePackageUIContext
          until SelectBtn
          wait 0.3
          tap SelectBtn
          until Pack501
          tap Pack501/AvailableContainer/BuyBtn
          until Option10005
          wait 0.3
          tap Option10005
          tap ConfirmBtn
          gone ConfirmBtn
          wait 0.5
          tap Pack501/AvailableContainer/BuyBtn
          expect sent DragonCrystalPay "501,10005")");
}

TEST_F(PackWindowsTest, AnOpenFirstPackShowsTheNextDaysRewardAtMidnight) {
  // Buying today makes the second day's reward due after one skipped day, while the window is
  // already open.
  Commands::BuyFirstChargePack(201, 1);
  Play(R"(always tap RewardUIView/CloseBtn
          always tap SellBtn
          wait 1
          open BusinessFirstRechargeUIContext
          until PriceBtn0
          wait 0.3
          skip 1d
          until PriceBtn0/Badge 2)");
}

TEST_F(PackWindowsTest, AFreeGiftWhoseReplyWasLostIsShownAfterTheNextTry) {
  // The gift is taken on the server behind the client's back, which leaves the client as a lost
  // reply would: its dot is still lit. The tap then asks for a gift that is already gone, and the
  // dot must go out all the same.
  ServeFor(PlayerOnServer(), "GetDailyRechargeFreeReward", {});
  Play(R"(always tap RewardUIView/CloseBtn
          open BusinessDailyChargeUIContext
          until claimDot
          wait 1.2
          tap objFreeProp/ClickListener
          gone claimDot 1)");
}

TEST_F(PackWindowsTest, OnlyAReplyOfFalseRefusesTheFreeGift) {
  for (auto [reply, isGiven] : {std::pair("false", false), {"true", true}, {"null", true}}) {
    // Starts from the opposite of the expected value, so a reply that leaves the field untouched
    // can't pass by chance.
    Agreement read{!isGiven};
    EXPECT_TRUE(TcpNetworkClient::ReadData(std::string(R"({"Data": )") + reply + "}", read));
    EXPECT_EQ(read.isGiven, isGiven) << reply;
  }
}

struct FirstPackOfferTest : NewPlayerTest {
  // Goes through the server choice again, since the offer is judged anew after a login. The
  // check-in window is closed if it came up, so that it doesn't stand in the way of the offer.
  void LogInAgain() {
    DataManager::Instance().ChangeServer();
    Play("wait 0.5\nuntil ServerMessageBtn\ntap ServerMessageBtn\nuntil MainScene\nwait 1");
    auto& ui = UIManager::Instance();
    if (auto* checkIn = ui.Find("SevenDaysCheckinUIContext")) ui.Close(checkIn);
    Play("wait 0.1");
    Events.Raise(GameEventDef::EVENT_EGG_SELL);  // offers come after what the player does
    Play("wait 2.5");
  }
};

// At level 11 the first login brings nothing, because the shop is still locked. Unlocking it on
// the server makes the next login show the offer, and a further one on the same day must stay
// quiet.
TEST_F(FirstPackOfferTest, ItComesByItselfOnceADayAfterTheShopHasOpened) {
  Server().GameData->Level = 11;
  Play("skip 1d");
  LogInAgain();
  EXPECT_FALSE(FindVisible("ArmsBtn"));
  ServeFor(PlayerOnServer(), "SaveUnlockId", {KeyOf(Feature::Shop), "1"});
  LogInAgain();
  EXPECT_TRUE(FindVisible("ArmsBtn"));
  LogInAgain();
  EXPECT_FALSE(FindVisible("ArmsBtn"));
}

}  // namespace
