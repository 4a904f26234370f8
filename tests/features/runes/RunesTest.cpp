/*
 * Checks the rune screens: the sorted list, the chest, the detail with its upgrades and
 * breakthroughs, and the sockets. Tests prepare the client's record, drive the screens by script
 * and check which commands are sent and what is displayed. Where a command's effect has to match
 * on both sides, the server's record is prepared too and "expect synced" compares them. Raising an
 * event by hand stands in for a server answer or makes an open screen take in a changed record.
 */
#include "data/DataManager.h"
#include "driver/Sight.h"
#include "engine/anim/Figures.h"
#include "engine/base/Format.h"
#include "engine/scene/Scene.h"
#include "features/runes/RuneStonesContent.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;

struct RunesTest : VeteranTest {
  void OpenTab(int index) {
    Play("open DragonMasterMainUIContext " + std::to_string(index) + "\nuntil closeBtn\nwait 0.3");
  }
  template <class T>
  static T* Part(const char* path) {
    // The path must exist, as a missing node isn't caught here.
    return Scene::Find(path)->Get<T>();
  }
  static std::string_view ChestAnimation() {
    return Part<SkeletonGraphic>("chestSkeletonAnim")->State().Playing(0);
  }
  // Delivers a result without a draw, so the test decides which qualities the chest has to
  // announce.
  static void ReceiveDraw(const char* json) {
    List<Ptr<AssertUpdate>> drawn;
    Json::Read(json, drawn);
    Events.Raise(GameEventDef::EVENT_SYMBOL_GET_RESULT, drawn);
  }
};

TEST_F(RunesTest, RunesStandByWearingOwningFragmentsQualityLevelTypeAndId) {
  // The pointer is cleared first, so that the veteran's own runes don't mix with the ones read
  // here.
  Json::Read(R"({"InBattleSymbolIds": {"1": 10001}, "AllSymbols": {"10001": {"Level": 1},
      "10005": {"Level": 10}, "10010": {"Level": 20}, "10011": {"Level": 1}, "10004": {"Level": 90}}})",
             Client().SymbolData = nullptr);
  SetPropsCount(22011, 10);
  SetPropsCount(22006, 10);
  SetPropsCount(22020, 9);
  auto idsOf = [](int32_t type, size_t count) {
    std::vector<int32_t> ids;
    for (auto& row : SortedRunes(type)) ids.push_back(row->Id);
    // Cuts the list but doesn't pad it: nine are asked of type 4 below, and its five runes come
    // back.
    ids.resize(std::min(count, ids.size()));
    return ids;
  };
  // 10001 is worn and leads. 10011 has its ten fragments and passes 10010 in spite of its lower
  // level, while 10004 comes last of the owned runes even at level 90, since quality counts before
  // level. Among the rest, 10006 leads with ten fragments.
  EXPECT_THAT(idsOf(0, 8), ElementsAre(10001, 10011, 10010, 10005, 10004, 10006, 10020, 10015));
  EXPECT_THAT(idsOf(4, 9), ElementsAre(10020, 10019, 10017, 10018, 10016));
}

TEST_F(RunesTest, ARuneMovesUpWhenItsTypeIsChosenOnceItsFragmentsSuffice) {
  Play("open RuneStonesUIContext\nuntil tglType_3\nwait 0.3\ntap tglType_3\nwait 0.3");
  auto toadstoolLeads = [] {
    std::string names = TextOn(*Scene::Find("RuneStonesUIView"));
    // If "Toadstool" is missing, find gives the largest possible position and the answer is no.
    return names.find("Toadstool") < names.find("Clover");
  };
  EXPECT_FALSE(toadstoolLeads());
  Play("give 22013 30\nwait 0.3");
  EXPECT_FALSE(toadstoolLeads());
  // Fragments alone don't move a rune in the open list. Another type has to be chosen first, so
  // that choosing type 3 again sorts anew.
  Play("tap tglType_2\nwait 0.3\ntap tglType_3\nwait 0.3");
  EXPECT_TRUE(toadstoolLeads());
}

TEST_F(RunesTest, TheChestTellsTheBestQualityBeforeItsResults) {
  OpenTab(3);
  Play("wait 0.6");
  EXPECT_EQ(ChestAnimation(), "idle");
  // The animation follows the best of the three fragments, not the first or last, and the button
  // stays locked while it plays.
  ReceiveDraw(R"([{"Id": 22001}, {"Id": 22009}, {"Id": 22002}])");
  EXPECT_EQ(ChestAnimation(), "lv3");
  EXPECT_FALSE(Part<Button>("btnOpen")->Interactable());
  Play("wait 2.2");
  EXPECT_TRUE(Part<Button>("btnOpen")->Interactable());
  Play("until item_3/itemGroup\ngone item_4 0.1\nwait 0.4\ntap btnCloce\nwait 0.3");

  ReceiveDraw(R"([{"Id": 10001, "Count": 1}])");
  EXPECT_EQ(ChestAnimation(), "lv1");
  Play("until RuenGetOneUIView\ngone itemGroup 0.1\ntap btnClose");
  EXPECT_EQ(ChestAnimation(), "idle");

  // Closing the screen during the animation must not lose the result: it appears at once.
  ReceiveDraw(R"([{"Id": 22001, "Count": 1}])");
  Play("tap closeBtn\nuntil RuenGetOneUIView 0.2");
}

TEST_F(RunesTest, TheChestsUntilASureRuneAreRightAlsoIfTheServerCountsOn) {
  // The count runs on past each cycle of 50: the next sure rune is number 150, and 150 - 144 = 6.
  Client().SymbolData->GetSymbolTimes = 144;
  OpenTab(3);
  Play("expect txtSsr \"SSR: 6\"");
}

TEST_F(RunesTest, MissingKeysAreOfferedForGemsUntilThePlayerSilencesTheQuestion) {
  // Leaves fewer keys than ten chests need, so the missing ones are offered for gems. The first
  // purchase costs 180, which takes the gems from 24800 to 24620.
  Play("give 10104 -4993");
  OpenTab(3);
  Play("tap tglTen\ntap tglSkip\ntap btnOpen\nuntil tglNoTips\nexpect txtCost 180");
  Play("wait 0.3\ntap btnConfirm\nexpect sent GetSymbol 10\nuntil btnCloce\nwait 0.4");
  Play("tap btnCloce\nexpect diamondBar \"24620\"\ntap btnOpen\nuntil tglNoTips\nwait 0.3");
  // Confirming alone didn't stop the question; ticking tglNoTips does. The choice holds after the
  // screen is closed and opened again, as do the switches for ten and for skipping.
  Play("tap tglNoTips\ntap btnConfirm\nexpect sent GetSymbol 10\nuntil btnCloce\nwait 0.4");
  Play("tap btnCloce\ntap closeBtn");
  OpenTab(3);
  Play("tap btnOpen\nexpect sent GetSymbol 10\nuntil btnCloce 0.5");
}

TEST_F(RunesTest, TenMoreWithoutSkippingAreShownOnlyOnce) {
  OpenTab(3);
  Play("tap tglTen\ntap btnOpen\nuntil item_10/itemGroup\nwait 0.4\ntap btnOpen");
  // The second ten replace the first on the open results. Waiting 2.6 seconds after closing
  // outlasts the chest's animation, so a second showing would be noticed.
  Play("gone item_10/itemGroup 1\nuntil item_10/itemGroup 1\ntap btnCloce\nwait 2.6");
  Play("gone RuenGetTenUIView 0.1\nexpect txtCostKey 10");
  EXPECT_TRUE(Part<Button>("btnOpen")->Interactable());
}

TEST_F(RunesTest, TheDetailWalksThroughTheFilteredList) {
  OpenTab(2);
  // The walk starts on the first rune of the filtered type, so there is no way back. Wearing
  // Regrowth later moves it to the front, and from there four steps reach the fifth and last.
  Play("tap runeStoneHole_3\nuntil \"Old Pine Lv21\"\nwait 0.3");
  EXPECT_FALSE(Part<Button>("btnPrev")->Interactable());
  Play(
      "tap btnNext\nuntil \"New Leaf Lv8\" 0.1\ngive 22012 3\nwait 0.1\nexpect txtChipCount "
      "\"8\"");
  Play("tap btnNext\nuntil \"Regrowth Lv5\" 0.1\ngone hole_2 0.1\ntap btnDress\ngone btnDress 1");
  EXPECT_FALSE(Part<Button>("btnPrev")->Interactable()) << "the worn rune leads the list";
  Play("tap btnNext\ntap btnNext\ntap btnNext\ntap btnNext\nuntil \"Toadstool\" 0.1");
  EXPECT_FALSE(Part<Button>("btnNext")->Interactable());
}

TEST_F(RunesTest, WhileTenLevelsAreTooDearATapRaisesOne) {
  int64_t dust = Client().GetPropsCount(Props::RuneDust);
  Play("open RuneStoneDetailUIContext 10001\nuntil btnUp\nwait 0.3");
  int64_t price = std::stoll(TextOn(*FindVisible("txtAsseet2")));
  Play("tap tglTen\nwait 0.1");
  EXPECT_GT(std::stoll(TextOn(*FindVisible("txtAsseet2"))), price);
  // Gives or takes just enough to leave the price of one level: with 5000 dust and a price of 100,
  // it gives -4900. The label then falls back to that price.
  Play(Format("give {0} {1}\nwait 0.3\nexpect txtAsseet2 {2}", Props::RuneDust, price - dust,
              price));
  Play("tap btnUp\nexpect sent UpgradeSymbol \"10001,1\"\nexpect synced");
}

TEST_F(RunesTest, TenLevelsEndAtTheStarsCap) {
  // Both sides get the same level, or the server would work from another one and the records would
  // differ. Three below the cap, a request for ten shrinks to 3.
  for (GamePlayerData* side : {&Client(), &Server()}) {
    auto rune = side->SymbolData->GetSymbolDetail(10001);
    rune->Level = rune->MaxLevel - 3;
  }
  Play("open RuneStoneDetailUIContext 10001\nuntil btnUp\nwait 0.3\ntap tglTen\ntap btnUp");
  Play("expect sent UpgradeSymbol \"10001,3\"\nuntil capNote\nexpect synced");
}

TEST_F(RunesTest, ARuneAtItsLimitsSaysSo) {
  auto rune = Client().SymbolData->GetSymbolDetail(10001);
  rune->Star = 10;
  rune->Level = 1;
  Play("open RuneStoneDetailUIContext 10001\nuntil btnReset\nwait 0.3");
  Play("gone btnBreak 0.1\ntap btnReset\nuntil \"It is at its first level already\" 2");
  // Only five levels remain up to 110, so the price isn't that of ten.
  rune->Level = 105;
  Play("tap tglTen\nexpect txtAsseet2 \"1110\"");
  const struct {
    int32_t star, level;
    const char* note;
  } caps[] = {{2, 30, "Break through"}, {10, 110, "Highest level"}};
  for (auto& cap : caps) {
    rune->Star = cap.star;
    rune->Level = cap.level;
    // The record was changed behind the screen's back; the event makes it show the new state.
    // Level 30 is the cap of star 2, so a breakthrough helps, while star 10 has none left.
    Events.Raise(GameEventDef::EVENT_SYMBOL_DATA_UPDATE);
    Play(std::string("gone btnUp 0.1\nexpect capNote \"") + cap.note + "\"");
  }
}

TEST_F(RunesTest, TheBreakthroughClosesWithTheLastStar) {
  Play("give 22005 500\nopen RuneStoneDetailUIContext 10005\nuntil btnBreak\nwait 0.3");
  Play("tap btnBreak\nuntil btnBreakout\nwait 0.3");
  // The rune starts with four stars, so each round is named after the star it gains. After the
  // last, both the window and the button that opened it are gone.
  for (int32_t star = 5; star <= Symbol::SymbolData::GetMaxStar(); ++star)
    Play("tap btnBreakout\nexpect sent BreakThroughSymbol\nwait 0.6");
  Play("gone RuneBreakoutUIView 1\ngone btnBreak 0.1");
}

TEST_F(RunesTest, AnInscriptionIsSetIntoASocketThatTheServerLeftOut) {
  // Without a list of sockets, filling the second must still work and leave the first empty.
  Client().SymbolData->GetSymbolDetail(10005)->InscriptIds = nullptr;
  Play("open RuneStoneDetailUIContext 10005\nuntil btnBreak\nwait 0.3\ntap hole_2/btnOperate");
  Play("until btnMerge\nwait 0.3\ntap item 2\ntap btnReplace\nuntil btnUnload 1\ntap btnClose");
  Play("expect hole_2 \"Polished Ruby\"\nuntil hole_1/emptyGroup 0.1");
}

TEST_F(RunesTest, TheScreensDoWithoutRuneData) {
  // Only the client loses its record, and each screen has to open as if no rune were owned.
  Client().SymbolData = nullptr;
  OpenTab(2);
  Play("tap btnCodex\nuntil \"Runes owned: 0/4\"\nwait 0.3\ntap btnClose\ntap \"Starfall\"");
  Play("until btnBreak\nwait 0.3\ntap btnBreak\nuntil btnDress 1");
}

}  // namespace
