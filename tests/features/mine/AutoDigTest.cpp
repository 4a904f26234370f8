#include <set>

#include "data/DataManager.h"
#include "driver/Sight.h"
#include "engine/ui/Toggle.h"
#include "features/mine/MinecavesAutoDigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "records/Settings.h"
#include "tests/features/mine/MineFixture.h"
#include "ui/Pages.h"
#include "ui/UIManager.h"

namespace {

using testing::IsEmpty;

struct AutoDigTest : InMineTest {
  static bool IsAuto() { return MinecavesAutoDigManager::Instance().IsAuto(); }
  static bool IsTicked(const char* box) { return FindVisible(box)->Get<Toggle>()->IsOn(); }

  void GiveCard(int32_t level) {
    for (GamePlayerData* each : {&Client(), &Server()}) {
      each->GotLifelongCard = true;
      each->LifelongCardLevel = level;
    }
  }
  // Parts up to that quality are discarded.
  void StartAuto(int32_t quality) {
    EditSettings().treasureAutoSetting->quality = quality;
    if (IsAuto()) Play("wait 0.5\ntap btnAuto");
    Play("wait 0.5\ntap btnAuto\nuntil btnAutoCommit\ntap btnAutoCommit");
  }
};

TEST_F(AutoDigTest, WithTheBestCardItDigsUntilTheHammersRunOutAndLosesNoPartThatPassed) {
  GiveCard(713);
  SetHammers(62);
  std::vector<Mine::Part> found;
  Events.Register(GameEventDef::EVENT_MINECAVES_SHOW_DIG_RESULT, [&](const Mine::DigResult& dig) {
    std::set<int32_t> slots;
    for (auto& part : dig->Treasure) {
      found.push_back(part);
      EXPECT_TRUE(slots.insert(part->Type).second);
    }
  });
  std::vector<Mine::Part> kept;
  Events.Register(GameEventDef::EVENT_MINECAVES_SETUP_ITEM,
                  [&](const Mine::Part& part) { kept.push_back(part); });

  Play(
      "tap btnAuto\nuntil \"Up to six hammers at a time\"\nchoose dropdownQ 3\ntap checkBox4Power\n"
      "tap checkBoxAccelrate\ntap btnAutoCommit\nalways tap btnCommit\n"
      "until \"Not enough hammers\" 60\nwait 1");
  EXPECT_FALSE(IsAuto());
  // The last dig's parts may still be pending.
  size_t judged = found.size() - Mine::Owned().Temp.size();
  found.resize(judged);
  std::erase_if(found, [](auto& part) { return part->Quality < 3 || part->BattleValue < 1; });
  EXPECT_EQ(kept, found);
  EXPECT_GT(kept.size(), 2u);
  EXPECT_EQ(Sent("ForgetTreasure").size(), judged - kept.size());
  EXPECT_GT(Sent("ForgetTreasure").size(), 2u);
  EXPECT_EQ(Sent("AutoExcavator").size(), 11u);
  EXPECT_EQ(Server().GetPropsCount(Props::Hammer), 0);
  ExpectSameMine();
}

TEST_F(AutoDigTest, AccelerationDoublesThePaceAndLeavingTheMineStopsIt) {
  GiveCard(711);
  StartAuto(9);
  Play("tap btnGrid\nwait 6");
  EXPECT_EQ(Sent("AutoExcavator").size(), 4u);
  EXPECT_THAT(Sent("Excavator"), IsEmpty());
  Play("tap btnAuto\nwait 0.5\ngone checkBoxAccelrate 0");
  EXPECT_FALSE(IsAuto());
  Play("tap btnAuto\nuntil checkBoxAccelrate\ntap checkBoxAccelrate\ntap btnAutoCommit\nwait 6");
  EXPECT_GE(Sent("AutoExcavator").size(), 12u);
  Play("tap btnClose");
  EXPECT_FALSE(IsAuto());
}

TEST_F(AutoDigTest, ItWaitsWhileAnotherScreenHidesTheMine) {
  StartAuto(9);
  Play("open BusinessRightUIContext\nwait 4");
  EXPECT_TRUE(IsAuto());
  EXPECT_THAT(Sent("AutoExcavator"), IsEmpty());
  Play("tap CloseBtn\nwait 2.5\nexpect sent AutoExcavator");
}

TEST_F(AutoDigTest, ItRestsBesideAPartThatWasPutOffAndGoesOnOnceThatIsDecided) {
  ComeBackTo(
      R"([{"Type": 0, "ConfigId": 1, "Quality": 3}, {"Type": 1, "ConfigId": 2, "Quality": 2}])");
  Play("tap panel/btnClose");
  StartAuto(2);
  Play("until btnCommit\nwait 1.5\ntap panel/btnClose\nwait 2\nexpect btnAuto Resting");
  EXPECT_THAT(Sent("ForgetTreasure"), IsEmpty());
  EXPECT_THAT(Sent("AutoExcavator"), IsEmpty());

  // A decision that is still on its way counts.
  Play(
      "server delay SetupTreasure 0.2\ntap btnGrid\nuntil btnCommit\ntap btnCommit\n"
      "tap panel/btnClose\nexpect sent ForgetTreasure\nwait 1\nexpect sent AutoExcavator\n"
      "expect btnAuto Stop");
}

TEST_F(AutoDigTest, StartedAgainItDiscardsOnlyWhatItHasJudged) {
  ComeBackTo(
      R"([{"Type": 1, "ConfigId": 2, "Quality": 2}, {"Type": 0, "ConfigId": 1, "Quality": 3}])");
  Play("tap panel/btnClose\nserver delay ForgetTreasure 5");
  StartAuto(2);
  Pass(3);
  StartAuto(2);
  Play("until btnCommit\nwait 0.5");
  EXPECT_EQ(Sent("ForgetTreasure").size(), 1u);
  EXPECT_EQ(Mine::PendingPart()->Quality, 3);
}

TEST_F(AutoDigTest, OnlyARefusalStopsIt) {
  const struct {
    const char* fault;
    bool stops;
  } cases[] = {{"refuse AutoExcavator 1", true},     {"refuse ForgetTreasure 1", true},
               {"drop AutoExcavator 1", false},      {"lose AutoExcavator 1", false},
               {"drop ForgetTreasure 1", false},     {"delay ForgetTreasure 11 1", false},
               {"disconnect AutoExcavator 1", false}};
  for (auto& [fault, stops] : cases) {
    SCOPED_TRACE(fault);
    Play(std::string("server ") + fault);
    StartAuto(9);
    ASSERT_TRUE(IsAuto());
    if (stops) {
      ASSERT_TRUE(PassUntil([] { return !IsAuto(); }));
    } else {
      Pass(16);
      Sent("AutoExcavator").clear();
      EXPECT_TRUE(PassUntil([this] { return Sent("AutoExcavator").size() > 2; }, 15));
      Play("tap btnAuto");
    }
    Pass(1.5);
    ExpectSameMine();
    if (FindVisible("btnCommit")) Play("tap panel/btnClose");
  }
}

TEST_F(AutoDigTest, AFindWaitsBehindTheHammersWindow) {
  StartAuto(0);
  Play("tap btnUpgrateHammer\nuntil btnStrong");
  ASSERT_TRUE(Json::Read(R"([{"Type": 0, "ConfigId": 1, "Quality": 3}])", MineOnServer().Temp));
  Play("server reinit\nwait 4\ngone btnCommit 0");
  EXPECT_LT(Sent("GetTreasure").size(), 6u);
  Play("tap panel/btnClose\nuntil btnCommit\nwait 1\nuntil btnCommit 0");
}

TEST_F(AutoDigTest, TheSettingsShowWhatIsStored) {
  Play(
      "tap btnAuto\nuntil dropdownQ\nchoose dropdown1_1 \"Combo\"\nchoose dropdown2_2 "
      "\"Tide\"\ntap checkBox4Power");
  EXPECT_TRUE(IsTicked("checkBox4OrAttr1") && IsTicked("checkBox4And"));
  Play("tap checkBox4Or");
  EXPECT_FALSE(IsTicked("checkBox4And"));
  Play(
      "expect summary \"with Combo, or if it makes me stronger, and always Tide. I dig until\"\n"
      "tap checkBox4OrAttr1\ntap checkBox4OrAttr2");
  EXPECT_FALSE(FindVisible("checkBox4Or"));
  Play(
      "tap btnAutoCommit\nwait 0.5\ntap btnAuto\nwait 0.5\ntap btnAuto\nuntil dropdownQ\n"
      "expect dropdown1_1 Combo\n"
      "expect dropdown2_2 Tide");
  auto& setting = *EditSettings().treasureAutoSetting;
  EXPECT_FALSE(IsTicked("checkBox4OrAttr1") || setting.isEnable1 || setting.isEnableCombination);
  EXPECT_TRUE(IsTicked("checkBox4Power"));
  EXPECT_EQ(setting.secondaryAttribute1, 2);

  TreasureData::TreasurePart weakTide;
  Json::Read(R"({"Quality": 1, "BattleValue": -1, "SkillId": 2})", weakTide);
  EXPECT_FALSE(MinecavesAutoDigManager::CheckCondition(weakTide, setting));
  Play("tap checkBox4OrAttr2\ntap btnAutoCommit");
  EXPECT_TRUE(MinecavesAutoDigManager::CheckCondition(weakTide, setting));
  weakTide.SkillId = 3;
  EXPECT_FALSE(MinecavesAutoDigManager::CheckCondition(weakTide, setting));
}

TEST_F(AutoDigTest, ItNeedsItsUnlockOrTheCardAndAccelerationNeedsTheCard) {
  Play("tap btnAuto\nuntil \"Needs the Lifelong Card\"");
  Play("tap checkBoxAccelrate\nuntil \"You need the Lifelong Card\"\ngone checkBoxAccelrate");
  EXPECT_FALSE(EditSettings().treasureAutoSetting->isAccerlationChecked);

  UIManager::Instance().RemoveAll();
  OpenMine();
  Client().GameData->Level = 50;
  Client().UnLockIds.erase(KeyOf(Feature::AutoDigging));
  UIManager::Instance().RemoveAll();
  OpenMine();
  Play("until autoLock\ntap btnAuto\nuntil \"Reach level 64\"\nwait 0.5\ngone dropdownQ 0");
  GiveCard(712);
  Pages::Outdate();
  Play("gone autoLock\ntap btnAuto\nuntil \"Up to two hammers at a time\"");
}

}  // namespace
