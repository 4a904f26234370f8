#include <fmt/format.h>

#include "data/SettingDataManager.h"
#include "driver/Sight.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "features/dragons/DragonFancySelectUIView.h"
#include "features/dragons/DragonMainUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/Dragons.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "records/growth/Dragon.h"
#include "sandbox/Player.h"
#include "sandbox/world/Dragons.h"
#include "tests/Dots.h"
#include "tests/Fixture.h"
#include "tests/Serving.h"
#include "ui/KeyActions.h"
#include "ui/UIManager.h"

using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr int32_t kPipKind = 10001, kRimeKind = 10008, kPyreKind = 10010;

struct DragonScreensTest : Serving<VeteranTest> {
  void OpenBag() { Play("open DragonMainUIContext\nuntil PopupClick\nwait 0.3"); }
  void OpenCapture() { Play("open DragonMainUIContext \"Capture\"\nuntil BuyBtn\nwait 0.3"); }
  void Offer(int32_t kind, bool isSold = false) {
    auto& offers = Server().DragonData->CatchList;
    offers[2] = Sandbox::MakeDragon(kind);
    offers[2]->IsSold = isSold;
    offers[0] = offers[1] = Sandbox::MakeDragon(kPipKind);
    PlayerOnServer().Push("DragonDataUpdate", Server().DragonData);
    Pass(0.1);
  }
  void PushProceeds(int64_t honey) {
    PlayerOnServer().Push("DragonSell", std::vector<AssertUpdate>{{Props::DragonHoney, honey}});
  }
};

TEST_F(DragonScreensTest, ATwinThatThePackOrTheWarBringsLightsTheDot) {
  auto& bag = *Server().DragonData;
  auto deployed = bag.Deployed();
  deployed->Star = 0;
  bag.Dragons = {deployed};
  for (int32_t dots : {0, 1}) {
    PlayerOnServer().Push("DragonDataUpdate", Server().DragonData);
    Pass(0.1);
    EXPECT_EQ(DotsAt("Territory_Dragon_Valley_Eat"), dots);
    Sandbox::PutIntoBag(PlayerOnServer(), Sandbox::MakeDragon(deployed->ConfigId));
  }
}

TEST_F(DragonScreensTest, TheBagRefusesByItselfWhatADragonCannotDo) {
  Server().DragonData->Find(5)->Star = 40;
  OpenBag();
  const struct {
    int slot;
    const char *button, *toast;
  } cases[] = {{0, "LetGoBtn", "Not while it is locked or in battle"},
               {5, "LetGoBtn", "Take off this dragon's lock first"},
               {4, "ResetBtn", "It is at its first level already"},
               {5, "ResetBtn", "Not while it is locked or in battle"},
               {1, "EatBtn", "It can't be raised further"}};
  for (auto& [slot, button, toast] : cases) {
    Play(fmt::format("tap DragonSlot(Clone){0}\ntap {1}\nuntil \"{2}\" 0.5\ngone \"{2}\"", slot,
                     button, toast));
    EXPECT_THAT(UIManager::Instance().Contexts(), SizeIs(1)) << toast;
  }
}

TEST_F(DragonScreensTest, DotsShowOnlyWhatTheDeployedDragonCanDo) {
  OpenBag();
  Play("until UpgradeBadge 0\nuntil btnBadge 0");
  Play("tap DragonSlot(Clone)1\ngone UpgradeBadge 0\ngone btnBadge 0");
  Play("tap DragonSlot(Clone)7\ntap LockObject\nexpect sent LockDragon 3\ntap DragonSlot(Clone)0");
  Play("gone btnBadge 0.1\nuntil Reddot 0");
  PlayerOnServer().Add(Props::DragonHoney, -5000);
  Play("gone UpgradeBadge 0.1\ngone Reddot 0\ntap UpgradeBtn\nuntil BackpackPropsGuideUIView");
  EXPECT_THAT(Sent("UpgradeDragon"), IsEmpty());
}

TEST_F(DragonScreensTest, NoPartnerIsLostWithoutAQuestion) {
  Play(
      "open GenieSellUIContext 2\nuntil SellBtn\nwait 0.3\nexpect LevelBackground \"Lv\"\ntap "
      "SellBtn");
  Play("until \"Blossom is the co-op partner of Rime\" 1\nwait 0.3");
  EXPECT_THAT(Sent("SellDragon"), IsEmpty());
  Play("tap btnConfirm\nexpect sent SellDragon 2\nexpect synced");
}

TEST_F(DragonScreensTest, ASaleShowsNoProceedsButItsOwn) {
  Server().DragonData->Find(10)->SellTotalCount = 0;  // so the server pushes nothing by itself
  OpenBag();
  PushProceeds(777);
  Play("tap DragonSlot(Clone)9\ntap LetGoBtn\nuntil SellBtn\nwait 0.3");
  Play("tap SellBtn\ngone SellBtn\nwait 0.3");
  EXPECT_FALSE(Scene::Find("RewardUIView"));
  PushProceeds(60);
  Play("until RewardUIView\nexpect RewardUIView \"60\"");
}

TEST_F(DragonScreensTest, WhoHasLeftTheScreenStillSeesWhatCameOfIt) {
  OpenCapture();
  Play("server delay BuyDragon 0.5 1\ntap BuyBtn\ntap CloseBtn\nuntil DragonRewardUIView");
  Play("wait 0.4\ntap CloseBtn");

  OpenBag();
  Play("tap DragonSlot(Clone)9\ntap LetGoBtn\nuntil SellBtn\nwait 0.3");
  Play("server delay SellDragon 0.5 1\ntap SellBtn");
  UIManager::Instance().RemoveAll();
  Play("until RewardUIView\nwait 0.4\ntap CloseBtn");

  OpenBag();
  Play(R"(tap EatBtn
          until DragonDetailBelow
          wait 0.3
          tap DragonDetailBelow/AddClickListener
          tap SelectDragonItem1
          tap SelectDragonContainerConfirmBtn
          server delay DevourDragon 0.5 1
          tap UpgradeBtn)");
  UIManager::Instance().RemoveAll();
  PushProceeds(60);
  Play("until DragonEatSuccessUIView\nwait 0.4\ntap CloseBtn\nuntil RewardUIView");
  Play("expect RewardUIView \"60\"\nexpect synced");
}

TEST_F(DragonScreensTest, ASaleAnsweredWithFalseAsksForTheDragonsAgain) {
  OpenBag();
  Sent("GetDragonData").clear();
  Play("tap DragonSlot(Clone)9\ntap LetGoBtn\nuntil SellBtn\nwait 0.3");
  Play("server null SellDragon 1\nserver delay GetDragonData 0.5 1\ntap SellBtn\ngone SellBtn");
  EXPECT_TRUE(Client().DragonData->Find(10));
  Play(
      "expect sent GetDragonData\nexpect synced\nuntil RewardUIView\ngone \"That didn't work\" "
      "0.1");
}

TEST_F(DragonScreensTest, ARefreshAsksOnlyBeforeItThrowsAPreciousOfferAway) {
  OpenCapture();
  auto& settings = EditSettings();
  const struct {
    int32_t kind;
    bool isSold, onlyBest, asks;
  } cases[] = {{kRimeKind, false, false, true},
               {kRimeKind, false, true, false},
               {kPyreKind, true, false, false},
               {kPyreKind, false, true, true}};
  for (auto& [kind, isSold, onlyBest, asks] : cases) {
    Offer(kind, isSold);
    settings.IsCheckUtrNotice = onlyBest;
    Play("tap RefreshBtn\nwait 0.3");
    ASSERT_EQ(bool(Scene::Find("btnConfirm")), asks) << kind << isSold << onlyBest;
    if (asks) Play("tap tglNoTips\ntap btnConfirm");
    EXPECT_EQ(settings.IsCheckUtrNotice, onlyBest != asks);
    Play("expect sent UpdateDragonBuyList\nwait 0.9");
  }
  Offer(kPyreKind);
  Play("tap FreeBtn\nuntil btnConfirm\nwait 0.3\ntap btnConfirm\nuntil VideoSeconds");
}

TEST_F(DragonScreensTest, NothingIsBoughtOrRefreshedUntilTheNewCardsStandStill) {
  OpenCapture();
  Play("tap DragonSellCard1\nwait 0.2");
  Vec2 buy = ScreenRect(*FindVisible("BuyBtn")).Center(),
       refresh = ScreenRect(*FindVisible("RefreshBtn")).Center();
  Play(
      "tap RefreshBtn\nexpect sent UpdateDragonBuyList\nwait 0.2\nexpect DragonSellCard2 "
      "\"Kettle\"");
  Scene::Find("videoDraw")->Get<VideoDraw>()->Draw();
  Pilot().Touch(buy);
  Pass(0.25);
  Pilot().Touch(refresh);
  EXPECT_THAT(Sent("UpdateDragonBuyListByAd"), IsEmpty());
  Play("expect sent UpdateDragonBuyListByAd\nwait 0.7");
  EXPECT_GT(Scene::Find("DragonSellCard1")->LocalScale().x, 0.5);
  Play("wait 0.3\nexpect synced");
  EXPECT_THAT(Sent("BuyDragon"), IsEmpty());
  EXPECT_THAT(Sent("UpdateDragonBuyList"), IsEmpty());
  EXPECT_FLOAT_EQ(Scene::Find("DragonSellCard2")->LocalScale().x, 1.1f);
}

TEST_F(DragonScreensTest, WhoBuysForAFullBagIsOfferedAnotherPlace) {
  auto& bag = *Server().DragonData;
  Sandbox::SetBagSize(bag, int32_t(bag.Dragons.size()));
  Offer(kPipKind);
  OpenCapture();
  Play("tap BuyBtn\nuntil \"The dragon bag is full\" 1\nwait 0.3\ntap btnConfirm");
  Play("expect sent BuyBagSize\nwait 0.5\ntap BuyBtn\nexpect sent BuyDragon");
}

TEST_F(DragonScreensTest, TheNextPlaceIsOfferedOnceTheLastHasItsPrice) {
  Play("open DragonMainUIContext\nuntil BagTabBtn\nwait 0.5\ntap BagTabBtn\nwait 0.5");
  Play("drag DragonsContainer 0 300\nwait 0.5\nserver delay BuyBagSize 2.5 1\ntap UnlockBtn");
  Play("until \"175\"\nwait 0.5\ntap btnConfirm\nwait 0.6");
  EXPECT_TRUE(FindVisible("UnlockBtn")->Get<Button>()->Waiting());
  Play("wait 2.5\ntap UnlockBtn\nuntil \"200\"");
  EXPECT_THAT(Sent("BuyBagSize"), testing::SizeIs(1));
}

TEST_F(DragonScreensTest, OffersShowTheirElementsWhileTheFirstValleyRuns) {
  OpenCapture();
  Play("until imgElent 0\ntap CloseBtn\nskip 7d\nwait 0.5");
  OpenCapture();
  Play("gone imgElent 0");
}

TEST_F(DragonScreensTest, APartnerThatIsNotInTheBagIsForgotten) {
  Server().DragonData->Deployed()->CooperateId = 99;
  OpenBag();
  Play("until CooperateView/badge 0");
  EXPECT_EQ(Client().DragonData->Deployed()->CooperateId, 0);
  EXPECT_EQ(DotsAt("Territory_Dragon_Valley_Bond"), 1);
}

TEST_F(DragonScreensTest, ADragonAtItsHighestLevelOffersNoUpgrade) {
  auto dragon = Server().DragonData->Deployed();
  dragon->Level = dragon->GetConfig()->MaxLevel;
  OpenBag();
  Play("until \"Highest level\"\ngone UpgradeBtn 0.1");
}

TEST_F(DragonScreensTest, OnlyTheDragonThatRisesIsCelebrated) {
  OpenBag();
  Play("tap UpgradeBtn\nuntil UpgradeSkel 0.2\ngone UpgradeSkel");
  Play("server delay UpgradeDragon 0.3 1\ntap UpgradeBtn\ntap DragonSlot(Clone)1");
  Play("wait 0.4\nexpect synced\ngone UpgradeSkel 0");
}

TEST_F(DragonScreensTest, TheStoredWishIsSentAgainUnlessItIsNoKind) {
  Server().DragonData->WishDragon = 77;
  OpenCapture();
  Play("until DragonSelectBtn/RedDot 0\ntap CloseBtn");
  EXPECT_THAT(Sent("SetWishDragon"), IsEmpty());
  Server().DragonData->WishDragon = kPyreKind;
  OpenCapture();
  Play("expect sent SetWishDragon 10010\ngone DragonSelectBtn/RedDot 0");

  // A page that is drawn again before the reply to a new wish doesn't return to the old one.
  Events.Raise(GameEventDef::EVENT_FANCY_DRAGON_SELECTED, 10011);
  Events.Raise(GameEventDef::EVENT_AD_TIMES_FRESH);
  Pass(1);
  EXPECT_EQ(Sent("SetWishDragon").size(), 1);
  EXPECT_EQ(Server().DragonData->WishDragon, 10011);
}

TEST_F(DragonScreensTest, TheLifelongCardsCycleEndsWithAHeroicOffer) {
  Client().GotLifelongCard = Server().GotLifelongCard = true;
  Server().DragonData->DragonRefreshTimes = 19;
  OpenCapture();
  Play("expect TipsText \"dragon: 1\"\nexpect LifelongCardTextBtn \"Card active\"");
  Play("tap RefreshBtn\nwait 1\nexpect TipsText \"dragon: 20\"\nuntil DragonSellCard2/halo 0");
  EXPECT_GE(Client().DragonData->WishCurrentTime, 1);
  EXPECT_EQ(Client().DragonData->WishCurrentTime, Server().DragonData->WishCurrentTime);
}

TEST_F(DragonScreensTest, OnlyTheSaleOfAPartnerChangesWhoFights) {
  int changes = 0;
  auto handle = Events.Register(GameEventDef::EVENT_DRAGON_BATTLE_CHANE, [&] { ++changes; });
  for (auto [id, expected] : {std::pair{14, 0}, {2, 1}}) {
    Commands::SellDragon(id);
    Play("expect sent SellDragon\nexpect synced");
    EXPECT_EQ(changes, expected) << id;
  }
}

TEST_F(DragonScreensTest, PartnersWaitForTheirLevel) {
  for (GamePlayerData* player : {&Client(), &Server()}) {
    player->GameData->Level = 25;
    player->UnLockIds.erase(KeyOf(Feature::DragonPartners));
  }
  OpenBag();
  Play("tap CooperateView\nuntil \"Reach level 26\" 1\ngone DragonCooperateUIView 0.1");
  EXPECT_EQ(RefusalOf("SetupCooperateDragon", {"1", "5"}), "Your level is too low");

  for (GamePlayerData* player : {&Client(), &Server()}) player->GameData->Level = 26;
  EXPECT_EQ(RefusalOf("SetupCooperateDragon", {"1", "5"}), "");
}

TEST_F(DragonScreensTest, AnOpenerMayTakeOverTheBackButtonOnce) {
  OpenBag();
  int calls = 0;
  UIManager::Instance().Get<DragonMainUIContext>()->View()->CloseBtnClickOverride = [&] {
    ++calls;
  };
  Play("tap CloseBtn\nwait 0.6\ntap CloseBtn\ngone DragonMainUIView 0.2");
  EXPECT_EQ(calls, 1);
}

TEST_F(DragonScreensTest, TheLastStarLeavesNothingToDevour) {
  Server().DragonData->Find(4)->Star = 39;
  Server().DragonData->Find(8)->Star = 4;
  OpenBag();
  Play("tap DragonSlot(Clone)1\ntap EatBtn\nuntil RequestText\nwait 0.3");
  for (auto* card : {"DragonDetailBelow2_1", "DragonDetailBelow2_2"}) {
    EXPECT_FALSE(Scene::Find("DragonEatUIView")->Find("UpgradeBtn")->Get<Button>()->Interactable());
    Play(fmt::format("tap {}\ntap SelectDragonItem1\ntap SelectDragonContainerConfirmBtn", card));
  }
  Play("tap UpgradeBtn\nuntil ShareBtn\nwait 0.4\ntap ShareBtn\nexpect sent Sharing 10004");
  Play("until RewardUIView\ntap CloseBtn\nexpect RequestText \"all its stars\"");
  Play("tap DragonDetailBelow2_1\nuntil NoDragonsContiner");
  KeyActions::GoBack();
  Play("gone NoDragonsContiner 0.1\nwait 0.5\nuntil DragonEatUIView 0.1");
}

TEST_F(DragonScreensTest, RaisingStarsLightsUpWhenTheFingerThatHasChosenCanTapIt) {
  Play(R"(open DragonEatUIContext 8
          until DragonDetailBelow
          wait 0.5
          tap DragonDetailBelow/AddClickListener
          wait 1
          tap SelectDragonItem1
          wait 1)");
  Vec2 place = TouchPoint("SelectDragonContainerConfirmBtn");
  TapNow(place);
  auto* look = Scene::Find("DragonEatUIView")->Find("UpgradeBtn")->Get<CanvasGroup>();
  for (bool isLit : {false, true}) {
    Pass(0.5);
    EXPECT_EQ(look->Alpha() == 1, isLit);
    TapNow(place);
    Pass(0.5);
    EXPECT_EQ(Sent("DevourDragon").size(), size_t(isLit));
  }
}

TEST_F(DragonScreensTest, TheWeakestTwinComesFirstAndTheBestIsWastedOnlyAfterAQuestion) {
  Server().DragonData->Find(8)->Star = 3;
  Play(R"(open DragonEatUIContext 8
          until DragonDetailBelow
          wait 0.3
          tap DragonDetailBelow/AddClickListener
          tap SelectDragonItem3
          tap SelectDragonContainerConfirmBtn
          tap UpgradeBtn
          until "Pyre is 9-star, but this only leads to 5-star" 1
          wait 0.3
          tap btnCancel)");
  EXPECT_THAT(Sent("DevourDragon"), IsEmpty());
  Play(R"(tap DragonDetailBelow/AddClickListener
          tap SelectDragonItem1
          tap SelectDragonContainerConfirmBtn
          wait 0.5
          tap UpgradeBtn
          expect sent DevourDragon "8,7")");
}

TEST_F(DragonScreensTest, ServersThatLeaveThingsOutBreakNothing) {
  Play("server holes GetDragonData\nserver null UpdateDragonBuyList");
  OpenBag();
  Play("tap CollectionBtn\nuntil completeMark\nwait 0.3\ntap CloseBtn");
  Play("tap PurchaseBtn\ntap RefreshBtn\nwait 1\nuntil BuyBtn 0\ntap BagTabBtn");
  auto& bag = *Client().DragonData;
  bag.Deployed()->ConfigId = 5;
  bag.Deployed()->config = nullptr;
  bag.Deployed()->OtherBonus[0]->Id = 5;
  bag.CatchList.clear();
  Events.Raise(GameEventDef::EVENT_DRAGON_MAIN_VIEW_REFRESH);
  Play("tap EatBtn\ntap CooperateView\nuntil candidateSheet\nwait 0.3");
  Play("server delay GetDragonData 1 1\ntap CloseBtn");
  Play("tap PurchaseBtn\ngone BuyBtn 0");
}

TEST_F(DragonScreensTest, ALongMonkeyRunLeavesTheBagInStep) {
  OpenBag();
  Play("monkey 300\nexpect synced");
}

}  // namespace
