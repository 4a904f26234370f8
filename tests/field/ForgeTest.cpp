#include "data/LocalDataManager.h"
#include "data/local/LocalData.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "field/equipment/DragonPreviewUIView.h"
#include "field/equipment/DragonSelectUIView.h"
#include "field/forge/ChestAutoOpenUIView.h"
#include "field/forge/ChestOpenUIView.h"
#include "field/forge/DragonEggUpgradeUIView.h"
#include "field/forge/EggUpgradeAccelerateUIView.h"
#include "foundation/config/Props.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Settings.h"
#include "tests/field/FieldTest.h"
#include "ui/common/GenieConfirmDialogUIView.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// The dialogs around the forge, with the real views.
struct ForgeTest : FieldTest {
  UIManager& ui = UIManager::Instance();

  template <class Screen, class... Values>
  Node* Open(Values... arguments) {
    auto* screen = ui.Open<Screen>(arguments...);
    Pass(0.5);
    return screen->GetView()->node;
  }
  static void Tap(const Node* on, const char* name) { on->Find(name)->Get<Button>()->Click(); }
  static std::string TextOf(const Node* of, const char* name) {
    Node* label = of->Find(name);
    return label->Active() ? label->GetInChildren<Text>()->GetText() : "";
  }

  // A piece that waits for a decision on both sides.
  Ptr<EquipmentData> Draw(int64_t gain) {
    auto piece = New<EquipmentData>();
    piece->Id = "piece " + std::to_string(++drawn);
    piece->ConfigId = 10001;
    piece->Quality = piece->Level = 3;
    piece->Attack = piece->Hp = 100;
    piece->BattleValue = gain;
    Client().GameData->TempEquipments.push_back(piece);
    Server().GameData->TempEquipments.push_back(New<EquipmentData>(*piece));
    return piece;
  }
  static bool IsPending(const Ptr<EquipmentData>& piece) {
    auto& pending = Client().GameData->TempEquipments;
    return std::ranges::count(pending, piece) > 0;
  }
  int drawn = 0;
};

TEST_F(ForgeTest, ABetterPieceIsSeenAtAGlance) {
  auto worn = New<EquipmentData>();
  worn->ConfigId = 10001;
  worn->Quality = 2;
  worn->Attack = 90;
  worn->Hp = 110;
  struct Case {
    int64_t gain;
    bool isWorn;
    const char *power, *golden, *attack, *life, *defence;
  };
  for (auto& [gain, isWorn, power, golden, attack, life, defence] :
       {Case{123456, true, "+123.46 K", "CommitBtn", "up", "down", ""},
        {0, true, "+0", "SellBtn", "up", "down", ""},
        {-5, true, "-5", "SellBtn", "up", "down", ""},
        {5, false, "+5", "CommitBtn", "", "", ""}}) {
    SCOPED_TRACE(power);
    Node* view = Open<ChestOpenUIContext>(Draw(gain), isWorn ? worn : nullptr);
    EXPECT_EQ(TextOf(view, "PowerText"), power);
    EXPECT_EQ(Print(view->Find(golden)->Get<Image>()->Sprite()), "button_primary");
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

TEST_F(ForgeTest, AsksBeforeSomethingGoodIsLostUnlessToldNotTo) {
  struct Case {
    int64_t gain;
    const char* button;
    bool asks;
  };
  Client().UnLockIds["10001"] = 2;
  for (auto& [gain, button, asks] : {Case{1, "SellBtn", true},
                                     {0, "SellBtn", false},
                                     {-1, "CommitBtn", true},
                                     {0, "CommitBtn", false}}) {
    SCOPED_TRACE(std::string(button) + std::to_string(gain));
    auto piece = Draw(gain);
    Tap(Open<ChestOpenUIContext>(piece, Ptr<EquipmentData>()), button);
    Pass(0.3);
    EXPECT_EQ(IsPending(piece), asks);
    if (!asks) continue;

    // Whoever cancels has not decided anything.
    Node* question = ui.Get<GenieConfirmDialogUIContext>()->GetView()->node;
    question->Find("CheckBox")->Get<Toggle>()->SetOn(true);
    Tap(question, "CancelBtn");
    Pass(0.1);
    Tap(ui.Get<ChestOpenUIContext>()->GetView()->node, button);
    Pass(0.3);
    EXPECT_TRUE(IsPending(piece));
    question = ui.Get<GenieConfirmDialogUIContext>()->GetView()->node;
    question->Find("CheckBox")->Get<Toggle>()->SetOn(true);
    Tap(question, "Confirm");
    Pass(0.3);
    EXPECT_FALSE(IsPending(piece));

    piece = Draw(gain);
    Tap(Open<ChestOpenUIContext>(piece, Ptr<EquipmentData>()), button);
    EXPECT_FALSE(IsPending(piece));
  }
}

TEST_F(ForgeTest, QuestionsShowAPriceAndABoxOnRequest) {
  struct Case {
    std::vector<std::string> arguments;
    std::string price;
    bool box, ticked;
  };
  for (auto& [arguments, price, box, ticked] : {Case{{"Sure?"}, "", false, false},
                                                {{"Sure?", "0"}, "", false, false},
                                                {{"Sure?", "1"}, "", true, false},
                                                {{"Sure?", "0", "gem", "0"}, "0", false, false},
                                                {{"Sure?", "2", "gem", ""}, "", true, true}}) {
    Arguments given;
    for (auto& each : arguments) given.Add(each);
    auto* screen = ui.OpenScreen("GenieConfirmDialogUIContext", given);
    Pass(0.1);
    Node* view = screen->GetView()->node;
    EXPECT_EQ(TextOf(view, "DiamondText"), price);
    EXPECT_EQ(view->Find("CheckBox")->Active(), box);
    EXPECT_EQ(view->Find("CheckBox")->Get<Toggle>()->IsOn(), ticked);
    Tap(view, "Confirm");
    Pass(0.1);
    EXPECT_FALSE(ui.Has<GenieConfirmDialogUIContext>());
  }
}

TEST_F(ForgeTest, AWornPieceShowsInItsSlotAndTellsMore) {
  Node* slot = field->node->Find("slot0");
  EXPECT_FALSE(slot->Find("cell")->Active());
  DataManager::Instance().SetupEquipment(Draw(5));
  Pass(0.5);
  EXPECT_EQ(TextOf(slot, "text"), "Lv3");
  slot->Get<Button>()->Click();
  Pass(0.1);
  Node* card = ui.Get<DragonSelectUIContext>()->GetView()->node;
  EXPECT_TRUE(card->Find("SellBtn")->Active());
  Tap(card, "CommitBtn");
  Pass(0.1);
  EXPECT_TRUE(ui.Has<DragonPreviewUIContext>());
  EXPECT_FALSE(ui.Has<DragonSelectUIContext>());

  card = Open<DragonSelectUIContext>(Client().GetEquipment(0), "RoleDetail");
  EXPECT_FALSE(card->Find("SellBtn")->Active() || card->Find("CommitBtn")->Active());
}

TEST_F(ForgeTest, RulesOfTheAutomaticModeAgree) {
  Node* view = Open<ChestAutoOpenUIContext>();
  auto box = [&](const char* name) { return view->Find(name)->Get<Toggle>(); };
  // Which of "and" and "or" is on after a tap on a box.
  struct Case {
    const char *tapped, *joined;
  };
  for (auto [tapped, joined] : {Case{"CheckAND", ""},
                                {"CheckBoxPower", ""},
                                {"CheckOR", ""},
                                {"CheckBoxAttr2", "and"},
                                {"CheckOR", "or"},
                                {"CheckBoxAttr1", "or"},
                                {"CheckOR", "or"},
                                {"CheckAND", "and"},
                                {"CheckBoxAttr2", "and"},
                                {"CheckBoxAttr1", ""}}) {
    box(tapped)->SetOn(!box(tapped)->IsOn());
    std::string shown =
        std::string(box("CheckAND")->IsOn() ? "and" : "") + (box("CheckOR")->IsOn() ? "or" : "");
    EXPECT_EQ(shown, joined) << tapped;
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
  EXPECT_TRUE(field->IsAutoOpen());
  SettingDataManager::Instance().SetUnInit();
  SettingDataManager::Instance().Init();
  auto& saved = *SettingDataManager::Instance().SettingData->ChestAutoSetting;
  EXPECT_EQ(saved.quality, 2);
  EXPECT_EQ(saved.secondaryAttribute1, 5);
  EXPECT_EQ(saved.consumeAmountValue, 1);
  EXPECT_TRUE(saved.isEnable1 && saved.isPowerUpChecked && saved.isPowerUpCheckedAnd);
  EXPECT_FALSE(saved.isEnable2 || saved.isPowerUpCheckedOr);
}

TEST_F(ForgeTest, TheForgeGrowsForGoldAndTime) {
  auto& server = application.Server()->FindPlayer(Client().RoleId);
  int32_t level = server.data.GameData->BuildingDeviceLevel = 11;
  Client().GameData->BuildingDeviceLevel = level;
  server.Add(Props::Gold, 1'000'000);
  Pass(0.1);
  Node* view = Open<DragonEggUpgradeUIContext>();
  EXPECT_EQ(TextOf(view, "UpgradeTime"), "");
  Tap(view, "UpgradeBtn");
  Pass(0.5);
  EXPECT_THAT(TextOf(view, "UpgradeTime"), HasSubstr("11:5"));
  EXPECT_EQ(TextOf(view, "AccelerateItem"), "10/3");

  Node* items = Open<EggUpgradeAccelerateUIContext>();
  EXPECT_EQ(TextOf(items, "ItemCountText"), "3/3");
  Tap(items, "AddBtn");
  Tap(items, "ReduceBtn");
  Pass(0.1);
  EXPECT_EQ(TextOf(items, "ItemCountText"), "2/3");
  Tap(items, "CommitBtn");
  Pass(1.5);
  EXPECT_FALSE(ui.Has<EggUpgradeAccelerateUIContext>());
  EXPECT_EQ(Client().GetPropsCount(Props::Hourglass), 8);
  EXPECT_THAT(TextOf(view, "UpgradeTime"), HasSubstr("01:5"));

  ASSERT_TRUE(PassUntil([&] { return Client().GameData->BuildingDeviceLevel > level; }, 130));
  Pass(0.1);
  EXPECT_EQ(TextOf(view, "currentLevelInDailog"), std::to_string(level + 1));
  EXPECT_EQ(TextOf(view, "UpgradeTime"), "");
  EXPECT_EQ(server.data.GameData->BuildingDeviceLevel, level + 1);
}

TEST_F(ForgeTest, OneLookFightsAndOneStaysAtHome) {
  auto& local = *LocalDataManager::Instance().LocalData;
  local.UnlockDragonIds = {10003, 10001};
  auto piece = Draw(1);
  Node* view = Open<DragonPreviewUIContext>(piece);
  Node* list = view->Find("ListContent");
  auto shown = [&](const char* mark) {
    std::vector<int> places;
    for (int i = 1; i < list->ChildCount(); ++i)
      if (list->Child(i)->Find(mark)->Active()) places.push_back(i);
    return places;
  };
  EXPECT_THAT(shown("pickImage"), ElementsAre(1));
  EXPECT_THAT(shown("lockMask"), ElementsAre(3, 4, 5, 6, 7, 8, 9));
  EXPECT_EQ(local.SelectPreviewDragonId, 0);
  list->Child(2)->Get<Button>()->Click();
  Tap(view, "HomeBtn");
  EXPECT_EQ(local.SelectPreviewDragonId, 10001);
  EXPECT_EQ(local.HomePreviewDragonId, 10001);
  EXPECT_THAT(shown("homeIcon"), ElementsAre(2));
  EXPECT_EQ(piece->SkeletonName, "dragon");
  local = {};
}

}  // namespace
