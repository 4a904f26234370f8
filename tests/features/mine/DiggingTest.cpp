#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "driver/Sight.h"
#include "engine/base/Format.h"
#include "engine/scene/Node.h"
#include "engine/ui/Pointer.h"
#include "features/mine/MinecavesOpenUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/TreasureMine.h"
#include "records/Lookup.h"
#include "tests/features/mine/MineFixture.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct DiggingTest : InMineTest {
  static bool IsRevealed() { return UIManager::Instance().Has<MinecavesOpenUIContext>(); }

  // Each block of the server's window stands in its place with its picture, and can be tapped if
  // it is open.
  void ExpectWindowShown() {
    Rect shaft = ScreenRect(*FindVisible("shaft"));
    for (int32_t y = 0; y < TreasureData::kRows; ++y) {
      for (int32_t x = 0; x < TreasureData::kColumns; ++x) {
        SCOPED_TRACE(Format("grid_{0}_{1}", x, y));
        auto& cell = *MineOnServer().TreasureMap[y][x];
        auto grids = FindNodes(Format("grid_{0}_{1}", x, y));
        ASSERT_EQ(grids.size(), 1u);
        EXPECT_NEAR(ScreenRect(*grids[0]).Top(), shaft.Top() - shaft.height * float(y) / 7, 1);
        EXPECT_EQ(Print(grids[0]->Find("imgGrid")->Get<Image>()->Sprite()),
                  Lookup<TreasureExcavateConfig>(cell.Id)->Icon);
        EXPECT_EQ(grids[0]->Find("btnEmpty")->Active(), cell.Id == 1 || !cell.Status);
      }
    }
  }

  // The markers of the new part's attributes.
  static std::vector<std::string> Markers() {
    std::vector<std::string> markers;
    for (Node* row : FindVisible("minecavesInfo_1")->Find("attributeLabels")->Children()) {
      Node* arrow = row->Find("imgUp", true);
      markers.push_back(arrow                       ? Print(arrow->Get<Image>()->Sprite())
                        : row->Find("imgNew", true) ? "new"
                                                    : "");
    }
    return markers;
  }
};

TEST_F(DiggingTest, TheShaftScrollsAfterTheHammerAndTheFindIsRevealedLast) {
  // A chest above a pocket of empty land.
  MineOnServer().TreasureMap[4][2]->Id = 5;
  MineOnServer().TreasureMap[5][2]->Id = MineOnServer().TreasureMap[6][2]->Id = 1;
  // One dig before the level that unlocks the last slot.
  MineOnServer().Level = 17;
  MineOnServer().TotalExp = Lookup<TreasureLevelConfig>(17)->LevelupExp - 1;
  Play("tap btnClose");
  OpenMine();
  ExpectWindowShown();
  Play("until treasureItem_8/btnOpt/lockGroup 0");

  int32_t rows = 0;
  Events.Register(GameEventDef::EVENT_MINECAVES_GRIDS_ADD, [&](int32_t count) { rows = count; });
  Play("tap grid_2_4/btnGrid\nuntil swing 0\nwait 0.4");
  EXPECT_GE(rows, 2);
  EXPECT_EQ(FindVisible("wheel_1")->Turn(), 0);
  Play("gone swing\nwait 0.15");
  EXPECT_GT(FindVisible("wheel_1")->Turn(), 0);
  EXPECT_FALSE(IsRevealed());
  Play("until btnCommit 0.3");
  EXPECT_FLOAT_EQ(FindVisible("wheel_2")->Turn(), -30.f * float(rows));
  ExpectWindowShown();
  Play("gone treasureItem_8/btnOpt/lockGroup 0");

  // While the part is pending, a tap brings it back in place of a dig, also one on the part.
  Play("tap panel/btnClose\ntap btnGrid\nuntil btnCommit");
  Play("tap panel/btnClose\ntap btnEmpty\nuntil btnCommit");
  EXPECT_EQ(Sent("Excavator").size(), 1u);
}

TEST_F(DiggingTest, AnotherCaveShowsItsOwnRock) {
  Play("tap btnSwitchMap\nuntil GoBtn\nwait 0.5");
  for (auto& cell : MineOnServer().TreasureMap[6]) cell->Id = 5;
  Play("tap GoBtn\ngone GoBtn\nwait 0.5");
  ExpectWindowShown();
}

TEST_F(DiggingTest, NoDigIsSentWhileAnotherIsUnanswered) {
  Play(
      "server delay Excavator 5 1\ntap grid_3_3/btnGrid\nwait 3.5\ntap grid_2_4/btnGrid\n"
      "until \"Excavating\"\nuntil btnCommit");
  EXPECT_THAT(Sent("Excavator"), ElementsAre("3,3"));
  ExpectWindowShown();
}

TEST_F(DiggingTest, BlocksThatAreTappedDuringADigComeNext) {
  Play("tap grid_2_4/btnGrid\nwait 0.3\ntap grid_1_3/btnGrid\nwait 0.3\ntap grid_3_3/btnGrid");
  Play("until btnCommit");
  EXPECT_THAT(Sent("Excavator"), ElementsAre("2,4", "1,3", "3,3"));
}

TEST_F(DiggingTest, ABlockThatScrollsAwayIsPassedOver) {
  // The crystal lies above a tunnel to the last but one row.
  MineOnServer().TreasureMap[5][2]->Id = TreasureData::kEmptyLand;
  Play("tap btnClose");
  OpenMine();
  Play(
      "server delay Excavator 1 1\ntap grid_2_4/btnGrid\nwait 0.3\ntap grid_3_0/btnGrid\nwait 0.3\n"
      "tap grid_1_3/btnGrid\nwait 4");
  EXPECT_THAT(Sent("Excavator"), ElementsAre("2,4", "1,2"));
}

TEST_F(DiggingTest, TheNextBlockWaitsUntilThePlayerHasChosenAboutAFind) {
  Play("tap grid_3_3/btnGrid\nwait 0.45\ntap grid_2_4/btnGrid\nuntil btnCommit\nwait 2");
  EXPECT_THAT(Sent("Excavator"), ElementsAre("3,3"));
  Play("tap btnCommit\nwait 3");
  EXPECT_THAT(Sent("Excavator"), ElementsAre("3,3", "2,4"));
}

TEST_F(DiggingTest, AFindTakesNoTapThatWasMeantForTheNextBlock) {
  Play("tap grid_3_3/btnGrid\nuntil btnCommit\nwait 0.15");
  EXPECT_TRUE(Pointer::IsStrayTap(TouchPoint("btnCommit")));
}

TEST_F(DiggingTest, ABlockThatIsTappedDuringADigIsForgottenWhenTheMineLoadsAnew) {
  Play("server delay Excavator 1.5 1\nserver garble Excavator 1");
  Play("tap grid_2_4/btnGrid\nwait 0.6\ntap grid_1_3/btnGrid\nwait 8");
  EXPECT_THAT(Sent("Excavator"), ElementsAre("2,4"));
}

TEST_F(DiggingTest, AfterEachFaultTheMineIsTheServersAgain) {
  Play("always tap RewardUIView/CloseBtn");
  for (std::string fault : {"refuse", "drop", "null", "garble", "zero", "reorder"}) {
    SCOPED_TRACE(fault);
    Play("server " + fault + " Excavator 1\ntap btnGrid");
    Play(fault == "drop" ? "wait 12" : "wait 3");
    ExpectSameMine();
    ExpectWindowShown();
    if (!Mine::PendingPart()) continue;
    SettingDataManager::Instance().Silence(MinecavesOpenUIView::kBeforeKeeping);
    Play("tap btnCommit\ngone MinecavesOpenUIView");
  }
  EXPECT_EQ(Sent("Excavator").size(), 6u);
}

TEST_F(DiggingTest, SeveralFindsAreDecidedOneByOne) {
  // The veteran's last slot is empty, and the orb is one of two parts of the third suit.
  auto orb = MineOnServer().Parts[4];
  ComeBackTo(Format(R"([
      {{"Type": 7, "ConfigId": 8, "Level": 3, "Quality": 2, "SkillId": 2, "BattleValue": 90,
        "Attribute": [{{"AType": 0, "Value": 9.9}}, {{"AType": 1, "Value": 80}}]}},
      {{"Type": 4, "ConfigId": 5, "Level": 3, "Quality": 2, "Attribute": [
        {{"AType": 0, "Value": {0}}}, {{"AType": {1}, "Value": 9999}}, {{"AType": 16, "Value": 0.125}},
        {{"AType": {2}, "Value": 0}}]}},
      {{"Type": 0, "ConfigId": 1, "Level": 1, "Quality": 1, "BattleValue": -5}}])",
                    orb->Attribute[0]->Value, orb->Attribute[1]->AType, orb->Attribute[2]->AType));
  Play(
      "expect minecavesInfo_0 \"No attribute bonus\"\ngone btnSell 0\n"
      "expect minecavesInfo_1 \"Opens at level 6\"\nuntil \"+9\" 0");
  EXPECT_THAT(Markers(), ElementsAre("new", "new", "", ""));

  // The second tap comes too soon to be meant for the next part.
  Play(
      "tap btnCommit\nuntil btnSell\ntap btnSell\nwait 0.5\nexpect minecavesInfo_0 \"Grove Orb\"\n"
      "gone power 0\nexpect minecavesInfo_1 12.5%\nexpect skill_3 Tide");
  EXPECT_THAT(Sent("ForgetTreasure"), IsEmpty());
  EXPECT_THAT(Markers(),
              ElementsAre("", "newalert_icon_arrowheadup", "new", "newalert_icon_arrowheaddown"));

  Mine::PendingPart()->Attribute = MineOnServer().Temp[0]->Attribute = kEmpty;
  Play("tap btnCommit\nuntil \"-5\"\nwait 0.5\ntap btnSell\ngone MinecavesOpenUIView");
  for (auto& suit : Mine::Owned().TreasureSkillData) EXPECT_EQ(suit->Level, 1);
  ExpectSameMine();
}

TEST_F(DiggingTest, EachWarningIsSilencedOnlyByItsOwnConfirmedTick) {
  ComeBackTo(R"([{"Type": 0, "ConfigId": 1, "Quality": 1, "BattleValue": -5},
                 {"Type": 1, "ConfigId": 2, "Quality": 1, "BattleValue": -6},
                 {"Type": 2, "ConfigId": 3, "Quality": 1, "BattleValue": 7}])");
  Play("tap btnCommit\nuntil tglNoTips\ntap tglNoTips\ntap btnCancel\nwait 0.5");
  EXPECT_THAT(Sent("SetupTreasure"), IsEmpty());
  Play(
      "tap btnCommit\nuntil tglNoTips\ntap tglNoTips\ntap btnConfirm\nuntil \"-6\"\nwait 0.5\n"
      "server refuse SetupTreasure 1\ntap btnCommit\nwait 0.6\nexpect txtPower -6\n"
      "tap btnCommit\nuntil \"+7\"\nwait 0.5\ntap btnSell\nuntil btnConfirm");
  EXPECT_THAT(Sent("ForgetTreasure"), IsEmpty());
}

TEST_F(DiggingTest, NothingIsLeftOfTheAttributesOfReplacedParts) {
  auto& mine = MineOnServer();
  ASSERT_TRUE(
      Json::Read(R"([{"Type": 0, "ConfigId": 1, "Attribute": [{"AType": 10, "Value": 0.01}]},
                             {"Type": 1, "ConfigId": 2, "Attribute": [{"AType": 10, "Value": 0.25}]}])",
                 mine.Parts));
  mine.AttributeInfo = New<DragonSoulAttributeInfo>();
  mine.AttributeInfo->OfType(10) = 0.01f + 0.25f;  // rounded
  ComeBackTo(R"([{"Type": 0, "ConfigId": 1, "Quality": 1, "BattleValue": 7},
                 {"Type": 1, "ConfigId": 2, "Quality": 1, "BattleValue": 8}])");
  Play("tap btnCommit\nuntil \"+8\"\nwait 0.5\ntap btnCommit\ngone btnCommit\nwait 0.5");
  EXPECT_EQ(Mine::Owned().AttributeInfo->OfType(10), 0);
}

TEST_F(DiggingTest, TheHammerTakesWhatIsOwnedAndItsDotEndsWithItsLastLevel) {
  Play(
      "give 10082 -5000\ntap btnUpgrateHammer\nuntil btnStrong\ntap btnStrong\nuntil "
      "BackpackPropsGuideUIView\nwait 0.4\ntap BackpackPropsGuideUIView/btnMask\ngone "
      "BackpackPropsGuideUIView\nexpect txtStone "
      "1\ngone imgUp 0\n"
      "give 10082 30\nuntil minecavesUpgradeItem_2/chance/imgUp\ngone "
      "minecavesUpgradeItem_1/chance/imgUp 0\n"
      "wait 0.5\ntap btnStrong\nuntil \"54/60\"");
  EXPECT_THAT(Sent("Strengthen"), ElementsAre("30"));

  MineOnServer().QuaLevel = 30;
  Play("give 10082 500\ntap panel/btnClose\ntap btnClose");
  OpenMine();
  Play(
      "until hammerDot\ntap btnUpgrateHammer\nuntil \"Max Level\"\n"
      "tap btnStrong\nuntil \"160/160\"\ngone hammerDot");
}

TEST_F(DiggingTest, ARefusedStrengtheningShowsTheHammerAsTheServerHasIt) {
  Play("tap btnUpgrateHammer\nuntil \"24/60\"\nwait 0.3");
  MineOnServer().QuaExp = 54;
  Play("tap btnStrong");
  Play("until \"That isn't what the level takes\"\nuntil \"54/60\" 1");
}

TEST_F(DiggingTest, ACavesDotShowsUntilThePlayerGoesThere) {
  Play("gone cavesDot 0\ntap btnClose");
  MineOnServer().Level = 24;
  OpenMine();
  Play(
      "gone lockGroup 0\nuntil txtEmpty\nuntil cavesDot\n"
      "tap btnSwitchMap\nuntil mapDot/redpointDisplay\ntap GoBtn 2\n"
      "gone cavesDot\nexpect txtCaveName \"Ember Deep\"");
  EXPECT_EQ(Print(FindVisible("imgBackground")->Get<Image>()->Sprite()), "mine_4/background");
}

struct MineWithoutDataTest : VeteranTest {};

TEST_F(MineWithoutDataTest, EveryScreenOpensAndAFailedLoadIsRepeated) {
  EditState().treasureData = nullptr;
  Play(
      "server null GetTreasure 1\nopen MinecavesMapUIContext\nuntil btnAuto\n"
      "tap btnExoticBook\nuntil UnGet\ngone ActivedBtn 0\ntap closeBtn\n"
      "tap btnSwitchMap\nuntil GoBtn\ntap closeBtn\n"
      "tap btnUpgrateHammer\nuntil btnStrong\ntap panel/btnClose\n"
      "tap btnAttrTips\nuntil BonusType0\ntap panel/CloseBtn\n"
      "tap btnAuto\nuntil btnAutoCommit\ntap btnAutoCommit\nuntil \"Crystal Hollow\"");
}

}  // namespace
