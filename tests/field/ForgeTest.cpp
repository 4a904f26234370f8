#include "driver/Sight.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "features/ads/AdManager.h"
#include "field/forge/ChestAutoOpenUIView.h"
#include "field/forge/ChestOpenUIView.h"
#include "field/forge/DragonEggUpgradeUIView.h"
#include "field/forge/EggUpgradeAccelerateUIView.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Times.h"
#include "net/commands/Field.h"
#include "progress/quests/TaskManager.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Settings.h"
#include "sandbox/handlers/forge/Pieces.h"
#include "sandbox/world/Hero.h"
#include "tests/Arrows.h"
#include "tests/Dots.h"
#include "tests/field/FieldTest.h"
#include "ui/common/CommonAlertUIView.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// The dialogs around the forge, with the real views.
struct ForgeTest : FieldTest {
  static bool IsPending(const Ptr<EquipmentData>& piece) {
    auto& pending = Client().GameData->TempEquipments;
    return std::ranges::count(pending, piece) > 0;
  }
};

TEST_F(ForgeTest, ABetterPieceIsSeenAtAGlance) {
  auto worn = New<EquipmentData>();
  worn->ConfigId = 10001;
  worn->Quality = 2;
  worn->Attack = 90;
  worn->Hp = 110;
  Rect strike = ScreenRect(*Scene::Find("Egg"));
  struct Case {
    int64_t gain;
    bool isWorn;
    const char *power, *golden, *attack, *life, *defence;
  };
  for (auto& [gain, isWorn, power, golden, attack, life, defence] :
       {Case{123456, true, "+123456", "EquipCommitBtn", "up", "down", ""},
        {0, true, "+0", "SellBtn", "up", "down", ""},
        {-5, true, "-5", "SellBtn", "up", "down", ""},
        {5, false, "+5", "EquipCommitBtn", "", "", ""}}) {
    SCOPED_TRACE(power);
    Node* view = Open<ChestOpenUIContext>(Draw(gain), isWorn ? worn : nullptr);
    EXPECT_EQ(TextOf(view, "PowerText"), power);
    EXPECT_EQ(Print(view->Find(golden)->Get<Image>()->Sprite()), "button_primary");
    for (Vec2 corner : {strike.Min(), Vec2(strike.Right() - 1, strike.Top() - 1)})
      EXPECT_EQ(ControlAt(corner), view->Find(golden));
    EXPECT_EQ(view->Find("OldDragonInfo")->Active(), isWorn);
    auto mark = [&](const char* attribute) -> std::string {
      Node* shown = view->Find("NewDragonInfo")->Find(attribute)->Find("UpDownImg");
      return shown->Active() ? shown->Get<StateSwitcher>()->Shown()->Name() : "";
    };
    EXPECT_THAT(std::vector({mark("attack"), mark("hp"), mark("defense")}),
                ElementsAre(attack, life, defence));
    Tap(view, "CloseBtn");
    Pass(0.1);
  }
}

TEST_F(ForgeTest, WhateverCountsForThePowerHasItsArrow) {
  Sandbox::Player& player = PlayerOnServer();
  auto& slots = Server().GameData->Equipments;
  slots = {};
  for (int drawn = 0, compared = 0; compared < 25; ++drawn) {
    ASSERT_LT(drawn, 200);
    auto piece = Sandbox::DrawPiece(player, 1 + drawn % 9);
    auto worn = std::exchange(slots[piece->Index], piece);
    if (!worn) continue;
    ++compared;
    AttributeInfo after = Sandbox::AttributesOf(player);
    slots[piece->Index] = worn;
    Node* view = Open<ChestOpenUIContext>(piece, worn);
    EXPECT_EQ(CountArrows(view), CompareHeroes(Sandbox::AttributesOf(player), after))
        << Json::Write(worn) << Json::Write(piece);
    Tap(view, "CloseBtn");
    Pass(0.1);
    slots[piece->Index] = piece;
  }
}

TEST_F(ForgeTest, ABusyFingerSeesEachOfSeveralPiecesAndNoneForLong) {
  auto worn = Draw(1);
  for (auto* side : {&Client(), &Server()}) {
    side->GameData->Equipments[worn->Index] = worn;
    side->GameData->TempEquipments = kEmpty;
  }
  for (int piece = 0; piece < 5; ++piece) Draw(-1);
  Play("until SellBtn\nwait 1");
  Vec2 place = ScreenRect(*FindVisible("SellBtn")).Center();
  double begin = Time::Real();
  for (; Sent("SellEquipment").size() < 5 && Time::Real() < begin + 20; Pass(0.3)) TapNow(place);
  EXPECT_GT(Time::Real() - begin, 2);
  EXPECT_LT(Time::Real() - begin, 3.5);
}

TEST_F(ForgeTest, AQuestsGuideHoldsUpAFoundPieceOnlyUntilThePlayerHasSeenTheWay) {
  TaskManager::Instance().GuideTo(*Scene::Find("TuPoBtn")->Get<Pressable>(), [] {});
  Draw(-1);
  Play("wait 2.5\ngone SellBtn 0.1\nuntil SellBtn 2");
}

TEST_F(ForgeTest, AsksBeforeSomethingGoodIsLostUnlessToldNotTo) {
  struct Case {
    int64_t gain;
    const char* button;
    bool asks;
  };
  Client().UnLockIds[KeyOf(Feature::FirstSteps)] = 2;
  for (auto& [gain, button, asks] : {Case{1, "SellBtn", true},
                                     {0, "SellBtn", false},
                                     {-1, "EquipCommitBtn", true},
                                     {0, "EquipCommitBtn", false}}) {
    SCOPED_TRACE(std::string(button) + std::to_string(gain));
    auto piece = Draw(gain);
    Tap(Open<ChestOpenUIContext>(piece, Ptr<EquipmentData>()), button);
    Pass(0.3);
    EXPECT_EQ(IsPending(piece), asks);
    if (!asks) continue;

    // Whoever cancels has not decided anything.
    Node* question = ui.Get<CommonAlertUIContext>()->GetView()->node;
    question->Find("tglNoTips")->Get<Toggle>()->SetOn(true);
    Tap(question, "btnCancel");
    Pass(0.1);
    Tap(ui.Get<ChestOpenUIContext>()->GetView()->node, button);
    Pass(0.3);
    EXPECT_TRUE(IsPending(piece));
    question = ui.Get<CommonAlertUIContext>()->GetView()->node;
    question->Find("tglNoTips")->Get<Toggle>()->SetOn(true);
    Tap(question, "btnConfirm");
    Pass(0.3);
    EXPECT_FALSE(IsPending(piece));

    piece = Draw(gain);
    Tap(Open<ChestOpenUIContext>(piece, Ptr<EquipmentData>()), button);
    EXPECT_FALSE(IsPending(piece));
  }
}

TEST_F(ForgeTest, AQuestionSurvivesANewStateAndClosesWithThePieceThatItIsAbout) {
  Client().UnLockIds[KeyOf(Feature::FirstSteps)] = 2;
  for (bool isStillPending : {true, false}) {
    auto piece = Draw(-1);
    Tap(Open<ChestOpenUIContext>(piece, Ptr<EquipmentData>()), "EquipCommitBtn");
    Pass(0.3);
    if (!isStillPending) Client().GameData->TempEquipments.clear();
    Events.Raise(GameEventDef::EVENT_PLAYERDATA_INIT);
    Pass(0.3);
    auto* question = ui.Get<CommonAlertUIContext>();
    EXPECT_EQ(bool(question), isStillPending);
    if (question) Tap(question->GetView()->node, "btnConfirm");
    Pass(0.5);
    EXPECT_FALSE(ui.Has<ChestOpenUIContext>());
    EXPECT_EQ(Sent("SetupEquipment").size(), 1u);
  }
}

TEST_F(ForgeTest, ALostReplyShowsTheSlotAsTheNewStateHasIt) {
  auto piece = Draw(5);
  int drawn = 0;
  auto handle = Events.Register(GameEventDef::EVENT_DRAGON_DATA_UPDATE, [&] { ++drawn; });
  Fault("lose SetupEquipment 1");
  DataManager::SetupEquipment(piece);
  EXPECT_TRUE(PassUntil([&] { return drawn > 0; }));
  EXPECT_EQ(Client().GetEquipment(piece->Index)->Id, piece->Id);
}

// The question about the sale is still loading when the dialog that asked it closes.
TEST_F(ForgeTest, SellAndEquipInOneFrameWearThePieceAndSellNothing) {
  auto piece = Draw(5);
  Node* dialog = Open<ChestOpenUIContext>(piece, Ptr<EquipmentData>());
  // Within a frame, so that the dialog is freed at its end.
  Utils::DelayInvoke(field, 0, [dialog] {
    Tap(dialog, "SellBtn");
    Tap(dialog, "EquipCommitBtn");
  });
  Pass(0.5);
  if (auto* question = ui.Get<CommonAlertUIContext>()) Tap(question->GetView()->node, "btnConfirm");
  Pass(0.5);
  EXPECT_THAT(Sent("SetupEquipment"), ElementsAre(piece->Id));
  EXPECT_THAT(Sent("SellEquipment"), testing::IsEmpty());
}

TEST_F(ForgeTest, TheSecondPieceForASlotShowsItsGainOverTheFirst) {
  Draw(3000)->Attack = 500;
  Server().GameData->TempEquipments[0]->Attack = 500;
  Draw(124);
  Fault("delay SetupEquipment 3 1");
  Play(R"(tap Egg
          until EquipCommitBtn
          wait 0.5)");
  EXPECT_FALSE(Scene::Find("OldDragonInfo"));
  Play(R"(tap EquipCommitBtn
          until OldDragonInfo
          expect NewEquipmentPower "-2876"
          wait 4)");
  // The server's own figure follows.
  EXPECT_LT(Server().GameData->TempEquipments[0]->BattleValue, 0);
  Play("expect synced");
}

TEST_F(ForgeTest, TheCoinsForAReplacedPieceAreThoseThatTheServerPays) {
  std::vector<int32_t> shown;
  Events.Register(
      GameEventDef::EVENT_TEMP_EQUIPMENT_REMOVAL, field,
      [&](const List<Ptr<SellEquipmentData>>& sold) { shown.push_back(sold[0]->Gold); });
  int64_t before = Client().GetPropsCount(Props::Gold);
  for (int32_t gold : {30, 50}) {
    auto piece = Draw(5);
    piece->Gold = Server().GameData->TempEquipments.back()->Gold = gold;
    DataManager::Instance().SetupEquipment(piece);
    Pass(1);
  }
  EXPECT_THAT(shown, ElementsAre(30));
  EXPECT_EQ(Client().GetPropsCount(Props::Gold), before + 30);
}

TEST_F(ForgeTest, RulesOfTheAutomaticModeAgree) {
  Node* view = Open<ChestAutoOpenUIContext>();
  auto box = [&](const char* name) { return view->Find(name)->Get<Toggle>(); };
  // What the summary says after a tap on a control, and whether "both" and "either" are shown.
  struct Case {
    const char *tapped, *kept;
    bool hasTwoConditions;
  };
  for (auto [tapped, kept, hasTwoConditions] :
       {Case{"CheckBoxPower", "above, if it makes me stronger.", false},
        {"CheckBoxAttr2", "above with any attribute, if it makes", true},
        {"CheckOR", "above with any attribute, or if it makes", true},
        {"CheckBoxAttr1", "attribute or any attribute, or if", true},
        {"CheckAND", "attribute or any attribute, if", true},
        {"CheckBoxAttr2", "above with any attribute, if", true},
        {"CheckBoxPower", "above with any attribute.", false},
        {"CheckBoxAttr1", "above. I strike for one piece", false},
        {"CheckBoxPower", "above, if it makes me stronger.", false}}) {
    box(tapped)->SetOn(!box(tapped)->IsOn());
    EXPECT_THAT(TextOf(view, "summary"), HasSubstr(kept)) << tapped;
    EXPECT_EQ(box("CheckAND")->node->Active(), hasTwoConditions) << tapped;
    EXPECT_EQ(box("CheckAND")->IsOn() != box("CheckOR")->IsOn(), hasTwoConditions) << tapped;
  }

  // A wish ticks its filter; what needs a card stays off.
  view->Find("Dropdown1.1")->Get<Dropdown>()->SetIndex(5);
  EXPECT_TRUE(box("CheckAND")->IsOn());
  box("CheckBoxAccelrate")->SetOn(true);
  EXPECT_FALSE(box("CheckBoxAccelrate")->IsOn());
  view->Find("QualityDropdown")->Get<Dropdown>()->SetIndex(2);
  Tap(view, "ConsumeMinusBtn");
  Tap(view, "ConsumeAddBtn");
  Tap(view, "CommitBtn");
  EXPECT_TRUE(field->isAutoOpen());
  SettingDataManager::SetUnInit();
  auto& saved = *Settings().ChestAutoSetting;
  EXPECT_EQ(saved.quality, 2);
  EXPECT_EQ(saved.secondaryAttribute1, 5);
  EXPECT_EQ(saved.consumeAmountValue, 1);
  EXPECT_TRUE(saved.isEnable1 && saved.isPowerUpChecked && saved.isPowerUpCheckedAnd);
  EXPECT_FALSE(saved.isEnable2 || saved.isPowerUpCheckedOr);
}

TEST_F(ForgeTest, TheListsShowWhatTickingTheirFilterApplies) {
  auto& settings = *EditSettings().ChestAutoSetting;
  settings.secondaryAttribute1 = 5;
  settings.isPowerUpChecked = settings.isEnable2 = true;
  Node* view = Open<ChestAutoOpenUIContext>();
  EXPECT_EQ(TextOf(view, "Dropdown1.1"), "Life Steal");
  EXPECT_EQ(TextOf(view, "Dropdown1.2"), "Any");
  EXPECT_TRUE(view->Find("CheckAND")->Get<Toggle>()->IsOn());
}

TEST_F(ForgeTest, TheRulesOfTheAutomaticModeGrowWithTheForge) {
  Node* view = Open<ChestAutoOpenUIContext>();
  std::string before = TextOf(view, "MaxConsumeAmountText");
  Client().GameData->BuildingDeviceLevel = 30;
  Events.Raise(GameEventDef::EVENT_CHEST_LEVEL_UP);
  EXPECT_NE(TextOf(view, "MaxConsumeAmountText"), before);
}

// The forge is on its way to the next level, which takes hours.
struct ForgeUpgradeTest : ForgeTest {
  ForgeUpgradeTest() {
    Server().GameData->BuildingDeviceLevel = Client().GameData->BuildingDeviceLevel = 30;
    Play(R"(give 10001 2000000000
            tap EggLevelUpgradeBtn
            wait 0.5
            tap UpgradeBtn
            until UpgradeTime)");
  }
  static int64_t SecondsLeft() {
    return Client().GetBuildingDeviceUpgradeEnd() - Time::UnixSeconds();
  }
};

TEST_F(ForgeUpgradeTest, IsShortenedForGemsOrAVideo) {
  int64_t before = SecondsLeft();
  const std::string pay = "wait 0.6\ntap AdBtn\nwait 0.5\ntap btnConfirm\nwait 1";
  PlayerOnServer().Add(Props::Gems, -PlayerOnServer().Count(Props::Gems));
  Play(pay + "\nuntil BackpackPropsGuideUIView\nwait 0.5\ntap CloseBtn");
  EXPECT_TRUE(Sent("BuildingDeviceDiamondAccelerateUpgrade").empty());
  Play("give 10002 60\n" + pay);
  EXPECT_EQ(Client().GetPropsCount(Props::Gems), 10);
  EXPECT_NEAR(double(before - SecondsLeft()), 1800, 10);

  int videos = 0;
  Events.Register(GameEventDef::EVENT_RING_AD_TIME, field, [&] { ++videos; });
  AdManager::Instance().FinshAdCallback(1);
  Play("until AdTimeText\ntap CloseBtn\ngone DragonEggUpgradeUIView");
  EXPECT_EQ(videos, 1);
  AdManager::Instance().FinshAdCallback(1);
  Pass(1);
  EXPECT_EQ(Sent("BuildingDeviceAdAccelerateUpgrade").size(), 1u);
}

TEST_F(ForgeUpgradeTest, ASlowReplyIsPaidOnceAndTheOfferNamesTheTimeLeft) {
  Play(R"(give 10002 500
          give 10005 9999
          server delay BuildingDeviceDiamondAccelerateUpgrade 2.5 1
          tap AdBtn
          until "Shorten it by 30 minutes"
          wait 0.5
          tap btnConfirm
          wait 0.6)");
  EXPECT_TRUE(FindVisible("AdBtn")->Get<Button>()->Waiting());
  Play("wait 3");
  EXPECT_EQ(Sent("BuildingDeviceDiamondAccelerateUpgrade").size(), 1u);

  Commands::BuildingDeviceAccelerateUpgrade(int32_t(SecondsLeft() / 300));
  Play("wait 0.5\ntap AdBtn\nuntil \"Finish it now\"\nwait 3");
  Play("expect txtContent \"takes " + Utils::GetTimeFormat(SecondsLeft() - 1) + "\"");
  Play("skip 5m\ngone btnVideo 2");
}

TEST_F(ForgeUpgradeTest, KeepsItsTimeWhenTheClockIsSetBack) {
  int64_t before = SecondsLeft();
  Time::SetUnixMilliseconds(Time::UnixMilliseconds() - int64_t(365) * 86'400'000);
  EXPECT_NEAR(double(SecondsLeft()), double(before), 5);
  Commands::BuildingDeviceAccelerateUpgrade(1);
  Pass(0.5);
  EXPECT_NEAR(double(SecondsLeft()), double(before - 300), 5);
}

TEST_F(ForgeUpgradeTest, KeepsItsTimeWhenTheServerSendsTheWholeState) {
  Pass(60);
  int64_t before = SecondsLeft();
  PlayerOnServer().PushAll();
  Pass(0.5);
  EXPECT_NEAR(double(SecondsLeft()), double(before), 5);
}

TEST_F(ForgeTest, TheForgeGrowsForGoldAndTime) {
  auto& server = PlayerOnServer();
  int32_t level = server.data.GameData->BuildingDeviceLevel = 6;
  Client().GameData->BuildingDeviceLevel = level;
  server.Add(Props::Gold, 1'000'000);
  Pass(0.1);
  Node* view = Open<DragonEggUpgradeUIContext>();
  EXPECT_EQ(TextOf(view, "UpgradeTime"), "");
  Node* newQuality = view->Find("Qualitys")->Child(7);
  EXPECT_EQ(TextOf(newQuality, "current"), "0%");
  EXPECT_EQ(TextOf(newQuality, "next"), "0.55%");
  Tap(view, "UpgradeBtn");
  Pass(0.5);
  EXPECT_THAT(TextOf(view, "UpgradeTime"), HasSubstr("11:5"));
  EXPECT_EQ(TextOf(view, "AccelerateItem"), "×3");

  Node* items = Open<EggUpgradeAccelerateUIContext>();
  EXPECT_EQ(TextOf(items, "ItemCountText"), "3/3");
  Tap(items, "AddBtn");
  Tap(items, "ReduceBtn");
  Pass(0.1);
  EXPECT_EQ(TextOf(items, "ItemCountText"), "2/3");
  // Somebody helps meanwhile, and less is needed than was chosen.
  Tap(items, "AddBtn");
  Commands::BuildingDeviceAccelerateUpgrade(1);
  Pass(0.5);
  EXPECT_EQ(TextOf(items, "ItemCountText"), "2/2");
  Tap(items, "ReduceBtn");
  Tap(items, "CommitBtn");
  Pass(1.5);
  EXPECT_FALSE(ui.Has<EggUpgradeAccelerateUIContext>());
  EXPECT_EQ(Client().GetPropsCount(Props::Hourglass), 8);
  EXPECT_THAT(TextOf(view, "UpgradeTime"), HasSubstr("01:5"));

  ASSERT_TRUE(PassUntil([&] { return Client().GameData->BuildingDeviceLevel > level; }, 130));
  Pass(0.1);
  EXPECT_EQ(TextOf(view, "currentLevelInDailog"), "Lv7");
  EXPECT_EQ(TextOf(view, "UpgradeTime"), "");
  EXPECT_EQ(server.data.GameData->BuildingDeviceLevel, level + 1);
}

TEST_F(ForgeTest, TheLastLevelOffersNoOther) {
  int32_t last = ConfigManager::Instance().GetLastConfig<DragonChestLevelConfig>()->Level;
  for (int32_t level : {last - 1, last}) {
    Client().GameData->BuildingDeviceLevel = level;
    PlayerOnServer().Add(Props::Gold, 100'000'000);
    Pass(0.1);
    EXPECT_EQ(DotsAt(RedPointConst::Ring_Gold), level < last);
    Node* view = Open<DragonEggUpgradeUIContext>();
    EXPECT_EQ(view->Find("UpgradeBtn")->Active(), level < last);
    Tap(view, "CloseBtn");
    Pass(0.1);
  }
}

}  // namespace
