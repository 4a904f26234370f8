#include <fmt/format.h>
#include <gmock/gmock.h>

#include <set>

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "driver/Application.h"
#include "engine/anim/Figures.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Views.h"
#include "features/backpack/BackpackPropsGuideUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "records/Battle.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/fights/Attributes.h"
#include "tests/Clock.h"
#include "tests/FakeVideos.h"
#include "tests/Fixture.h"
#include "ui/AudioManager.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/ConsoleToScreen.h"
#include "ui/common/CurrencyCollect.h"
#include "ui/common/GeneralAssetBar.h"
#include "ui/common/LeadToMissing.h"
#include "ui/common/LevelTitleBar.h"
#include "ui/common/NetLoadingUI.h"
#include "ui/common/PowerToast.h"
#include "ui/common/ProgressBars.h"
#include "ui/common/PropsUI.h"
#include "ui/common/RewardCells.h"
#include "ui/common/RewardUIView.h"
#include "ui/common/SystemMarqueeText.h"
#include "ui/common/TipsUIView.h"
#include "ui/common/Toast.h"
#include "ui/widgets/Countdown.h"

namespace {

// The real views, with the tables and texts that they come with.
struct CommonTest : GameTest {
  UIManager& ui = UIManager::Instance();
  DataManager& store = EditState();
  Node* canvas;

  CommonTest() {
    auto role = New<GamePlayerData>();
    role->CheckNull();
    store.ServerData = role;
    Pass(0.1f);
    canvas = ui.UIBinder->BottomCanvas.Get();
  }

  template <class T>
  T* Make(const char* view) {
    return Views::Make(view, canvas)->GetInChildren<T>();
  }
  static std::string TextOf(const Node* of, const char* name) {
    Node* label = of->Find(name);
    return label->Active() ? label->Get<Text>()->GetText() : "";
  }
  static void Tap(const Node* on, const char* name) { on->Find(name)->Get<Button>()->Click(); }
  size_t Toasts() const {
    size_t count = 0;
    for (Node* each : ui.UIBinder->PopupCavas->Children()) count += each->Name() == "ToastUIView";
    return count;
  }
};

TEST_F(CommonTest, ACellShowsWhatThereIs) {
  auto* cell = Make<PropsUI>("ItemCell");
  struct Case {
    const char *count, *shown;
  };
  for (auto [count, shown] : {Case{"0042", "42"}, {"123456", "123456"}, {"x5", "x5"}, {"", ""}}) {
    cell->Show(CellContent{.icon = "gold", .border = "cell_sun", .count = count});
    EXPECT_EQ(TextOf(cell->node, "text"), shown);
  }
  EXPECT_TRUE(cell->node->Find("border")->Active());
  cell->Show(CellContent{.icon = "gold", .count = "1"});
  EXPECT_FALSE(cell->node->Find("border")->Active());
  // An item that the tables don't know.
  cell->ShowItem(99999, 7);
  EXPECT_EQ(TextOf(cell->node, "text"), "7");
}

TEST_F(CommonTest, ACellHasTheCountOnlyWhereItMatters) {
  auto* cell = Make<PropsUI>("ItemCell");
  auto& gem = Lookup<PropsConfig>(10002);
  cell->ShowItem(gem);
  EXPECT_EQ(TextOf(cell->node, "text"), "");
  cell->ShowStock(gem, 0);
  EXPECT_EQ(TextOf(cell->node, "text"), "0");
  SetPropsCount(10002, 12);
  cell->RefreshCount();
  EXPECT_EQ(TextOf(cell->node, "text"), "12");
}

TEST_F(CommonTest, QualityShowsInStarsAndRareOnesGlow) {
  auto* cell = Make<PropsUI>("ItemCell");
  auto stars = [&] {
    int count = 0;
    for (Node* each : cell->node->Find("stars")->Children()) count += each->Active();
    return count;
  };
  auto glows = [&] { return cell->node->Find("AnimSkel")->Active(); };
  cell->ShowPiece(New<EquipmentData>(EquipmentData{.ConfigId = 10001, .Level = 12, .Quality = 12}));
  EXPECT_EQ(TextOf(cell->node, "text"), "Lv12");
  EXPECT_EQ(stars(), 3);
  EXPECT_TRUE(glows());
  cell->node->SetActive(false);
  cell->node->SetActive(true);
  EXPECT_TRUE(glows());
  cell->Show(CellContent{.icon = "gold"});  // says nothing of a quality
  EXPECT_TRUE(glows());
  cell->ShowItem(10002, 1);  // of quality 4
  EXPECT_EQ(stars(), 0);
  EXPECT_FALSE(glows());
}

TEST_F(CommonTest, AToastLeavesMostOfTheScreenFree) {
  for (const char* word : {"sorry ", "抱歉", "<b>no</b>\n"}) {
    std::string text;
    for (int i = 0; i < 500; ++i) text += word;
    Toast::ShowToast(text);
    Pass(0.3f);
    Node* toast = ui.UIBinder->PopupCavas->Children().back();
    EXPECT_LE(toast->Find("box")->Size().y, Screen::Size().y / 3) << word;
    EXPECT_GE(toast->Find("box")->Size().y, Screen::Size().y / 4) << word;
  }
}

TEST_F(CommonTest, AnAlertRunsTheChosenActionAndCloses) {
  struct Case {
    const char *button, *heard;
  };
  for (auto [button, chosen] : {Case{"btnConfirm", "confirm"},
                                {"btnCancel", "cancel"},
                                {"btnClose", "close"},
                                {"btnMask", "close"}}) {
    std::string heard;
    ui.Open<CommonAlertUIContext>(AlertArguments{.content = "Sure?",
                                                 .onConfirm = [&] { heard += "confirm"; },
                                                 .onCancel = [&] { heard += "cancel"; },
                                                 .onClose = [&] { heard += "close"; }});
    Pass(0.1f);
    auto* view = ui.Get<CommonAlertUIContext>()->View();
    EXPECT_EQ(TextOf(view->node, "txtContent"), "Sure?");
    EXPECT_EQ(TextOf(view->node, "txtCancel"), "Cancel");
    EXPECT_FALSE(view->node->Find("tglNoTips")->Active());
    Tap(view->node, button);
    EXPECT_EQ(heard, chosen);
    EXPECT_FALSE(ui.Has<CommonAlertUIContext>());
    Pass(0.1f);
  }
}

TEST_F(CommonTest, AnAnswerMayAskTheNextQuestion) {
  for (const char* button : {"btnConfirm", "btnCancel", "btnClose"}) {
    int agreed = 0;
    auto askAgain = [&] {
      AskUnlessSilenced({.content = "Really?", .onConfirm = [&] { ++agreed; }});
    };
    AskUnlessSilenced(
        {.content = "Sure?", .onConfirm = askAgain, .onCancel = askAgain, .onClose = askAgain});
    Pass(0.1f);
    Tap(ui.Get<CommonAlertUIContext>()->View()->node, button);
    Pass(0.1f);
    ASSERT_TRUE(ui.Has<CommonAlertUIContext>()) << button;
    Node* next = ui.Get<CommonAlertUIContext>()->View()->node;
    EXPECT_EQ(TextOf(next, "txtContent"), "Really?");
    Tap(next, "btnConfirm");
    EXPECT_EQ(agreed, 1) << button;
    Pass(0.1f);
  }
}

TEST_F(CommonTest, AQuestionIsSilencedForTheDayUpToThePriceThatWasAgreedTo) {
  SetPropsCount(10002, 600);
  int bought = 0;
  // Returns whether the question was asked.
  auto buy = [&](int64_t cost, const char* answer) {
    AskUnlessSilenced(
        {.saveKey = "keys", .costId = 10002, .cost = cost, .targetId = 10104, .onConfirm = [&] {
           ++bought;
         }});
    Pass(0.1f);
    auto* question = ui.Get<CommonBuyAlertUIContext>();
    if (!question) return false;
    Node* view = question->View()->node;
    EXPECT_EQ(TextOf(view, "txtCost"), std::to_string(cost));
    EXPECT_EQ(TextOf(view, "txtOwned"), "You have 600");
    view->Find("tglNoTips")->Get<Toggle>()->SetOn(true);
    Tap(view, answer);
    Pass(0.1f);
    return true;
  };
  EXPECT_TRUE(buy(5, "btnCancel"));
  EXPECT_TRUE(buy(5, "btnConfirm"));
  EXPECT_EQ(bought, 1);
  SettingDataManager::Instance().SetUnInit();  // as after a new login
  EXPECT_FALSE(buy(5, ""));
  EXPECT_FALSE(buy(4, ""));
  EXPECT_EQ(bought, 3);
  EXPECT_TRUE(buy(50, "btnCancel"));
  EXPECT_FALSE(buy(5, ""));
  App().SkipTime(86'400);
  EXPECT_TRUE(buy(5, "btnClose"));
  EXPECT_EQ(bought, 4);
}

TEST_F(CommonTest, ARisenPriceIsAskedForAgain) {
  SetPropsCount(10002, 600);
  int64_t price = 175, paid = 0;
  AskUnlessSilenced({.costId = 10002,
                     .cost = price,
                     .costNow = [&] { return price; },
                     .onConfirm = [&] { paid = price; }});
  Pass(0.1f);
  Node* view = ui.Get<CommonBuyAlertUIContext>()->View()->node;
  price = 200;
  Tap(view, "btnConfirm");
  EXPECT_EQ(paid, 0);
  EXPECT_EQ(TextOf(view, "txtCost"), "200");
  Pass(1);
  // While something is on its way, the price may still change.
  NetLoadingUI::ShowLoading("another purchase");
  Tap(view, "btnConfirm");
  Pass(0.5f);
  EXPECT_EQ(paid, 0);
  NetLoadingUI::HideLoading("another purchase");
  Pass(0.1f);
  EXPECT_EQ(paid, 200);
}

TEST_F(CommonTest, AQuestionClosesWithTheScreenThatAskedIt) {
  auto* screen = ui.Open<CommonBuyAlertUIContext>(AlertArguments{.costId = 10002, .cost = 1});
  Pass(0.1f);
  AskUnlessSilenced({.content = "Sure?", .asker = screen->View()});
  Pass(0.1f);
  EXPECT_TRUE(ui.Has<CommonAlertUIContext>());
  ui.Close(screen);
  Pass(0.1f);
  EXPECT_FALSE(ui.Has<CommonAlertUIContext>());
}

TEST_F(CommonTest, OnlyARefusedPurchaseLeadsToWhatIsMissing) {
  constexpr int32_t kRefused = 400, kItem = Props::DragonHoney;
  SetPropsCount(kItem, 4);
  auto* price = Make<PriceLabel>("PriceTag");
  price->ShowCost(kItem, 5);
  const TcpNetworkClient::OnError callbacks[] = {LeadToMissing(kItem, 5), LeadToMissing(price)};
  for (auto& onError : callbacks)
    for (int32_t code :
         {kRefused, TcpNetworkClient::kNoReply, TcpNetworkClient::kUnreadableReply}) {
      onError(code, "Not enough");
      EXPECT_EQ(ui.Has<BackpackPropsGuideUIContext>(), code == kRefused) << code;
      ui.RemoveAll();
    }
}

TEST_F(CommonTest, AnOfferStaysUntilTheVideoHasPaidOff) {
  int rewarded = 0;
  SetPropsCount(10002, 5);
  AlertArguments question{
      .content = "Finish now?", .costId = 10002, .cost = 5, .onVideo = [&] { ++rewarded; }};
  AdsController::Instance().adsControllers.clear();
  AskUnlessSilenced(question);
  EXPECT_TRUE(ui.Has<CommonBuyAlertUIContext>()) << "without videos only the price is left";
  ui.RemoveAll();

  FakeVideos video;
  video.isReady = false;
  AskUnlessSilenced(question);
  Pass(0.1f);
  Node* view = ui.Get<WatchAdConfirmDialogUIContext>()->View()->node;
  Tap(view, "btnVideo");
  EXPECT_EQ(Toasts(), 1u);
  video.isReady = true;
  Tap(view, "btnVideo");
  EXPECT_TRUE(ui.Has<WatchAdConfirmDialogUIContext>());
  video.reward();
  EXPECT_FALSE(ui.Has<WatchAdConfirmDialogUIContext>());
  Pass(0.1f);
  video.reward();  // too late
  EXPECT_EQ(rewarded, 1);
}

TEST_F(CommonTest, ARewardRowTakesGrantsInEveryForm) {
  auto* row = Make<RewardCells>("RewardRow");
  auto shown = [&](const RewardList& rewards) {
    row->Show(rewards);
    std::string cells;
    for (Node* cell : row->node->Children())
      if (cell->Active())
        cells +=
            cell->Find("icon")->Get<Image>()->Sprite()->name + " " + TextOf(cell, "text") + ";";
    return cells;
  };
  const std::string gold = Lookup<PropsConfig>(10001)->Icon;
  EXPECT_EQ(shown(List<std::string>{"10001:5", "", "99999:2"}), gold + " 5;icon_question 2;");
  EXPECT_EQ(shown({List<int32_t>{10001}, List<int32_t>{6}}), gold + " 6;");
  EXPECT_EQ(shown(Map<int32_t, int64_t>{{10001, 7}}), gold + " 7;");
  EXPECT_EQ(shown(List<Ptr<AssertUpdate>>{nullptr, New<AssertUpdate>(10001, 8)}), gold + " 8;");
}

TEST_F(CommonTest, ACountdownStopsAtZeroAndCallsBackOnce) {
  Views::Define("Clock", R"(<View><Countdown pattern="Common/time_remain"/></View>)");
  auto* clock = Make<Countdown>("Clock");
  auto skip = [&](int seconds) {
    SkipSeconds(seconds);
    Scene::Frame(0);
  };
  int ended = 0;
  clock->RunFor(65, [&] { ++ended; });
  skip(4);
  EXPECT_EQ(clock->GetText(), "Time left: 01:01");
  skip(100);
  skip(1);
  EXPECT_EQ(clock->GetText(), "Time left: 00:00");
  EXPECT_EQ(ended, 1);
  clock->RunFor(-5, [&] { ++ended; });
  skip(1);
  EXPECT_EQ(clock->GetText(), "Time left: 00:00");
  EXPECT_EQ(ended, 1);
}

struct RewardTest : CommonTest {
  using Rewards = List<Ptr<BattleReward>>;
  Rewards rewards{New<BattleReward>(BattleReward{.itemId = 10001, .itemCount = 5}),
                  New<BattleReward>(BattleReward{.itemId = 99999, .name = "Pebble"})};

  Node* Open(RewardNotice notice = {}) {
    ui.Close<RewardUIContext>();
    notice.rewards = rewards;
    ui.Open<RewardUIContext>(notice);
    Pass(0.1f);
    return ui.Get<RewardUIContext>()->View()->node;
  }
  bool IsOpen() const { return ui.Has<RewardUIContext>(); }
};

TEST_F(RewardTest, ShowsACellForEachReward) {
  Node* view = Open();
  Node* cells = view->Find("PropsItemContainer");
  ASSERT_EQ(cells->ChildCount(), 3);
  EXPECT_FALSE(cells->Child(0)->Active());
  EXPECT_EQ(TextOf(cells->Child(1), "Name"), "Gold");
  EXPECT_EQ(TextOf(cells->Child(2), "Name"), "Pebble");
  EXPECT_EQ(TextOf(view, "AutoCloseText"), "Tap to close");
  EXPECT_EQ(cells->Child(1)->Find("icon")->LocalScale().x, 0.8f);  // it has no frame

  auto* drop = ui.Open<RewardDropUIContext>(RewardNotice{.rewards = rewards});
  Pass(0.1f);
  EXPECT_EQ(TextOf(drop->node, "AutoCloseText"), "Tap to close");
  EXPECT_EQ(drop->node->Find("PropsItemContainer")->Child(1)->Find("icon")->LocalScale().x, 1);
}

TEST_F(RewardTest, ItsArgumentsSayHowItCloses) {
  Node* view = Open({.title = "Well done", .autoClose = true});
  EXPECT_EQ(TextOf(view, "TitleText"), "Well done");
  EXPECT_EQ(TextOf(view, "AutoCloseText"), "Closes in 3 s");
  Pass(2.5f);
  EXPECT_TRUE(IsOpen());
  Pass(0.6f);
  EXPECT_FALSE(IsOpen());

  view = Open();
  Pass(4);
  EXPECT_TRUE(IsOpen());
  Tap(view, "CloseBtn");
  EXPECT_FALSE(IsOpen());

  // Taps do nothing for a while, and neither does the countdown.
  view = Open({.autoClose = true, .closeDelay = 3.5f});
  Tap(view, "CloseBtn");
  Pass(3.2f);
  EXPECT_TRUE(IsOpen());
  Pass(1);
  EXPECT_FALSE(IsOpen());

  for (int i = 0; i < 7; ++i) rewards.push_back(rewards[0]);
  view = Open({.autoClose = true});
  EXPECT_EQ(TextOf(view, "AutoCloseText"), "Tap to close");
  Pass(4);
  EXPECT_TRUE(IsOpen());
}

TEST_F(CommonTest, AResourceBarFollowsTheCount) {
  auto* bar = Make<GeneralAssetBar>("ResourceBar");
  auto* tickets = Make<GeneralAssetBar>("ArenaTicketBar");
  store.ServerData->PvPTicketMaxCount = 5;
  Pass(0.1f);
  SetPropsCount(10001, 123456);
  SetPropsCount(10006, 3);
  EXPECT_EQ(TextOf(bar->node, "countText"), "123456");
  EXPECT_EQ(TextOf(tickets->node, "countText"), "3/5");
  bar->SetCost("40");
  EXPECT_EQ(TextOf(bar->node, "countText"), "123456/40");
  bar->SetSplite(" of ");
  EXPECT_EQ(TextOf(bar->node, "countText"), "123456 of 40");
}

TEST_F(CommonTest, BarsThatCannotSellSayWhy) {
  struct Case {
    const char *bar, *count, *toast;
  };
  for (auto [view, count, toast] : {Case{"GoldBar", "0", "The shop isn't open yet"},
                                    {"TheaterBar", "0", "The shop isn't open yet"},
                                    {"PeakTicketBar", "0/10", "No purchases are left today"}}) {
    auto* bar = Make<GeneralAssetBar>(view);
    Pass(0.1f);
    EXPECT_EQ(TextOf(bar->node, "countText"), count);
    bar->node->Get<Button>()->Click();
    EXPECT_EQ(TextOf(ui.UIBinder->PopupCavas->Children().back(), "content"), toast);
  }
}

TEST_F(CommonTest, APowerBarFollowsThePlayerOnlyUntilItIsGivenAPower) {
  Views::Define("OwnPower", R"(<View><PowerPlate own="true"/></View>)");
  store.ServerData->AttributeInfo = New<AttributeInfo>();
  store.ServerData->AttributeInfo->BattleValue = 500;
  auto *own = Make<PowerBar>("OwnPower"), *monster = Make<PowerBar>("PowerPlate");
  Pass(0.1f);
  EXPECT_EQ(TextOf(own->node, "powerText"), "500");
  EXPECT_EQ(TextOf(monster->node, "powerText"), "");
  own->SetPowerCount(7);
  Events.Raise(GameEventDef::EVENT_POWER_COUNTS, 500, 600);
  Pass(1);
  EXPECT_EQ(TextOf(own->node, "powerText"), "7");
}

TEST_F(CommonTest, ATitleBarShowsTheTitlesPictureOrElseTheRank) {
  auto* bar = Make<LevelTitleBar>("TitleBar");
  auto icon = [&] { return bar->node->Find("Icon")->Get<Image>()->Sprite()->name; };
  bar->SetTitleData(1305, 2);
  EXPECT_EQ(icon(), Lookup<AppearanceConfig>(1305)->Icon[0]);
  EXPECT_EQ(TextOf(bar->node, "TitleText"), "");
  EXPECT_EQ(TextOf(bar->node, "PlateText"), "First of the Vale");
  bar->SetTitleData(0, 9999);
  EXPECT_EQ(icon(), "lookicon_title");
  EXPECT_EQ(TextOf(bar->node, "TitleText"), "Traveller I");
  EXPECT_EQ(TextOf(bar->node, "PlateText"), "");
}

TEST_F(CommonTest, TheGuidesMaskIsClearedWithoutCallingTheGuide) {
  int changes = 0;
  auto before = std::exchange(ui.BeforeChange, [&] {
    ++changes;
    ui.ClearHollowOutArea();
  });
  Node* control = Views::Make("ButtonPrimary", canvas);
  ui.ShowHollowOutMask(control);
  EXPECT_TRUE(Scene::Find("HollowOutMask"));
  ui.Open<TipsUIContext>("Hello");
  EXPECT_FALSE(Scene::Find("HollowOutMask"));
  EXPECT_EQ(changes, 1);
  ui.BeforeChange = before;
}

TEST_F(CommonTest, ExperienceIsShownWithinTheLevel) {
  Views::Define("Bar", R"(<View><Node><_ExpBar/><Image name="expBar"/><Text name="expText"/>
      <Text name="LevelNum"/><Text name="LevelName"/><Node name="Fire"/></Node></View>)");
  auto& game = *store.ServerData->GameData;
  store.ServerData->UpgradeTask = New<UpgradeTask>(UpgradeTask{.LevelTaskId = 20002});
  auto& second = Lookup<GameLevelConfig>(10002);
  int64_t needed = second->TotalExp - second->PreviousExp;
  game.Level = 2;
  game.TotalExp = int32_t(second->PreviousExp + needed / 4);
  auto* bar = Make<ExpBar>("Bar");
  auto* image = bar->node->Find("expBar")->Get<Image>();
  int announced = 0;
  Events.Register(GameEventDef::EVENT_SHOW_LEVEL_UPGRADE_ANIM, [&] { ++announced; });
  Pass(0.1f);
  EXPECT_FLOAT_EQ(image->FillAmount(), 0.25f);
  EXPECT_EQ(TextOf(bar->node, "expText"), fmt::format("{}/{}", needed / 4, needed));
  EXPECT_FALSE(bar->node->Find("Fire")->Active());

  game.TotalExp = int32_t(second->TotalExp);
  Events.Raise(GameEventDef::EVENT_GAME_EXP);
  EXPECT_TRUE(bar->node->Find("Fire")->Active());
  Pass(0.3f);
  EXPECT_EQ(image->FillAmount(), 1);
  EXPECT_EQ(announced, 0);

  game.Level = 5;  // which asks for a rise in rank, but for no experience
  Events.Raise(GameEventDef::EVENT_GAME_EXP);
  EXPECT_EQ(TextOf(bar->node, "expText"), "");

  game.Level = 7;
  Events.Raise(GameEventDef::EVENT_GAME_LEVEL);
  EXPECT_EQ(announced, 1);
  EXPECT_EQ(TextOf(bar->node, "LevelNum"), "Lv7");
  EXPECT_EQ(TextOf(bar->node, "LevelName"), "Step 2");  // the first rank ends at level 5
}

TEST_F(CommonTest, ARingRunsRoundWhenALevelIsPassed) {
  auto& game = *store.ServerData->GameData;
  auto& first = Lookup<GameLevelConfig>(10001);
  game.Level = 1;
  game.TotalExp = int32_t(first->TotalExp * 8 / 10);
  auto* ring = Make<RoundExpBar>("ExpRing")->node->Find("expBar")->Get<Image>();
  Pass(0.1f);
  EXPECT_FLOAT_EQ(ring->FillAmount(), 0.8f);
  EXPECT_NEAR(ring->node->Parent()->Find("expLightPoint")->LocalRotation(), 360 - 288, 0.1);
  game.TotalExp = int32_t(first->TotalExp * 3 / 10);
  Events.Raise(GameEventDef::EVENT_GAME_EXP);
  Pass(0.35f);
  EXPECT_FLOAT_EQ(ring->FillAmount(), 0.8f);  // a light sweeps over what is there
  Pass(0.2f);
  EXPECT_LT(ring->FillAmount(), 0.3f);
  Pass(0.4f);
  EXPECT_FLOAT_EQ(ring->FillAmount(), 0.3f);

  auto* effect = ring->node->Parent()->Find("expSkeleton")->Get<SkeletonGraphic>();
  EXPECT_FALSE(effect->node->Active());
  game.TotalExp = int32_t(first->TotalExp);
  Events.Raise(GameEventDef::EVENT_GAME_EXP);
  Pass(0.3f);
  EXPECT_TRUE(effect->node->Active());
  EXPECT_EQ(effect->State().Playing(0), "fallexp");
}

TEST_F(CommonTest, CoinsFlyInAndCallBackOnce) {
  auto* coins = Make<CurrencyCollect>("CoinBurst");
  auto flying = [&] {
    Node* all = coins->node->Child("parentOfCurrency");
    return all ? all->ChildCount() : 0;
  };
  int arrived = 0;
  struct Case {
    int amount, icons;
  };
  for (auto [amount, icons] : {Case{10, 3}, {150, 10}, {250, 10}}) {
    coins->BoombToCollectCurrency(amount, {1, 1}, [&] { ++arrived; });
    coins->BoombToCollectCurrency(amount, {1, 1}, [&] { arrived += 100; });
    EXPECT_EQ(flying(), icons);
    coins->StopAni();
    EXPECT_EQ(flying(), 0);
  }
  coins->BoombToCollectCurrency(10, {1, 1}, [&] { arrived += 100; });
  coins->node->SetActive(false);
  EXPECT_EQ(flying(), 0);
  coins->BoombToCollectCurrency(10, {1, 1}, [&] { arrived += !coins->IsPlaying(); });
  Pass(1.2f);
  EXPECT_EQ(arrived, 0);
  Pass(0.2f);
  EXPECT_EQ(arrived, 1);
  EXPECT_EQ(flying(), 0);

  auto* count = Make<CurrencyFloatCount>("FloatingCount");
  count->Play(25, [&] { ++arrived; });
  EXPECT_EQ(count->node->Child(1)->Get<Text>()->GetText(), "+25");
  Pass(0.7f);
  EXPECT_EQ(count->node->ChildCount(), 1);
  EXPECT_EQ(arrived, 2);
}

TEST_F(CommonTest, AScreenBringsItsMusicAndTakesItAway) {
  auto& audio = AudioManager::Instance();
  auto playing = [&] { return audio.node->Get<AudioSource>()->Clip()->Length(); };  // all differ
  audio.PlayBackgroundMusic(Sound::ValeMusic);
  Pass(0.5f);
  double before = playing();
  auto open = [&](const char* sound) {
    Views::Define(
        "Loud",
        fmt::format(R"(<View><Node><_BackgroundMusicBinder SoundId="{}"/></Node></View>)", sound));
    Node* made = Views::Make("Loud", canvas);
    Pass(0.5f);
    return made;
  };
  Node* lower = open("FightMusic");
  lower->SetActive(false);
  lower->SetActive(true);
  double ofLower = playing();
  EXPECT_NE(ofLower, before);
  Node* upper = open("Reward");
  EXPECT_NE(playing(), ofLower);
  upper->DisposeAndDestroy();
  Pass(0.5f);
  EXPECT_EQ(playing(), ofLower);
  lower->DisposeAndDestroy();
  Pass(0.5f);
  EXPECT_EQ(playing(), before);
}

TEST_F(CommonTest, TheConsoleShowsTheEndOfTheLog) {
  Ref<Node> console = Scene::Find("ConsoleToScreen");
  Scene::Load("LoadingScene");
  Pass(0.1f);
  ASSERT_TRUE(console);
  for (int i = 0; i < 60; ++i) Log::Warning("line {}", i);
  Log::Warning("{}", std::string(130, 'x'));
  ShowLogConsole(true);
  Pass(0.1f);
  std::string shown = TextOf(console.Get(), "log");
  auto lines = Utf8::Split(shown, '\n');
  ASSERT_EQ(lines.size(), 50u);
  EXPECT_EQ(lines[0], "line 12");
  EXPECT_EQ(lines[48].size(), 120u);
  EXPECT_EQ(lines[49].size(), 10u);
  ShowLogConsole(false);
  EXPECT_EQ(TextOf(console.Get(), "log"), "");
}

TEST_F(CommonTest, AToastGoesByItself) {
  Toast::ShowToast("Hello", 3);
  Toast::ShowToast("");
  Toast::Show("Common/not_open_yet");
  EXPECT_EQ(Toasts(), 2u);
  Pass(1.9f);
  EXPECT_EQ(Toasts(), 2u);
  Pass(0.3f);
  EXPECT_EQ(Toasts(), 1u);
  Pass(1);
  EXPECT_EQ(Toasts(), 0u);
}

TEST_F(CommonTest, ALongToastStaysUntilItIsReadAndStandsOnlyOnce) {
  constexpr const char* kLong =
      "The road to Adventure opens at level 10, and so does the first dragon's nest";
  for (int tap = 0; tap < 3; ++tap) Toast::ShowToast(kLong);
  EXPECT_EQ(Toasts(), 1u);
  Pass(2.8f);
  EXPECT_EQ(Toasts(), 1u);
  Pass(1);
  EXPECT_EQ(Toasts(), 0u);
}

TEST_F(CommonTest, ARepeatedToastLeavesNoGap) {
  for (auto* text : {"Not yet", "Level 10", "Level 10"}) Toast::ShowToast(text, 2);
  Pass(0.1f);
  float height = 0;
  for (Node* each : ui.UIBinder->PopupCavas->Children())
    height = std::max(height, each->AnchoredPosition().y);
  EXPECT_LT(height, 200);
  EXPECT_GT(height, 50);
}

TEST_F(CommonTest, TheLabelsOfGreyButtonsLookAlike) {
  std::set<uint32_t> colors;
  for (std::string kind : {"Primary", "Second", "Quiet", "Danger"}) {
    Views::Define("Grey", "<View><Button" + kind + " text=\"Common/confirm\"/></View>");
    auto* button = Make<Button>("Grey");
    button->SetInteractable(false);
    DrawList list;
    Display::Collect(list);
    for (auto& corner : button->node->GetInChildren<Text>()->Laid().Quads().vertices)
      colors.insert(corner.color);
  }
  EXPECT_EQ(colors.size(), 1u);
}

TEST_F(CommonTest, AnnouncementsComeOneAfterTheOther) {
  auto* marquee = Make<SystemMarqueeText>("Marquee");
  Pass(0.1f);
  for (std::string each : {"  ", "first", "second"})
    Events.Raise(GameEventDef::EVENT_CHAT_MARQUEE_CHANGE, each);
  EXPECT_EQ(TextOf(marquee->node, "text"), "first");
  Pass(9);
  EXPECT_EQ(TextOf(marquee->node, "text"), "second");
  Pass(9);
  EXPECT_EQ(TextOf(marquee->node, "text"), "");

  for (std::string each : {"third", "fourth"}) marquee->AddMessage(each);
  marquee->ClearMessage();
  Pass(9);
  EXPECT_EQ(TextOf(marquee->node, "text"), "");
}

TEST_F(CommonTest, TheIntroductionTakesItsTextsOnlyFromTwoArguments) {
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
    Node* dialog = Scene::Find("DialogIntroductionUIView");
    EXPECT_EQ(TextOf(dialog, "Content"), each.content);
    EXPECT_EQ(dialog->GetInChildren<Text>()->GetText(), each.title);
    Play("tap page/Content\ngone page/Content");
  }
}

}  // namespace
