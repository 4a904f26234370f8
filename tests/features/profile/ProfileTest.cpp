/*
 * Checks what the profile screens show for a role. Several tests write the role as JSON into the
 * command that opens a page, then read the text of named nodes. The others go further: one
 * compares the server's answer with the player's own record there, one counts the reports of a
 * day, and two open a rival's profile and ask for a friendly fight. Script commands run in order,
 * one to a line, and a page gets a short wait to settle before it is read or tapped.
 */
#include "driver/Sight.h"
#include "engine/json/Json.h"
#include "features/profile/RoleDetailUIView.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Profile.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/Profile.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonSoul.h"
#include "records/growth/MagicCircle.h"
#include "records/growth/Runes.h"
#include "records/growth/Talent.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

using testing::HasSubstr;
using testing::Not;

struct ProfileTest : VeteranTest {
  // A line break ends a script command, so the breaks inside a raw JSON literal have to go, or the
  // record would be cut after its first line. Earlier screens are removed so that nothing they
  // showed can be mistaken for the new page.
  void Open(const std::string& page, std::string record) {
    std::erase(record, '\n');
    UIManager::Instance().RemoveAll();
    Play("open RoleDetail" + page + "UIContext " + record + "\nwait 0.3");
  }
  void OpenRival(const std::string& id) {
    RoleDetailManager::OpenProfile(id, "2");
    Play("until BattleBtn\nwait 0.3");
  }
  // Tells two kinds of nothing apart: a node that isn't visible gives "(hidden)", a visible one
  // without text gives an empty string.
  static std::string Shown(const char* name) {
    Node* found = FindVisible(name);
    return found ? TextOn(*found) : "(hidden)";
  }
};

TEST_F(ProfileTest, TheServerDescribesWhatThePlayerReallyHas) {
  Ptr<RoleDetailInfoData> role;
  Commands::GetPlayerInfo(Client().RoleId, [&](const Ptr<RoleDetailInfoData>& got) { role = got; });
  // The callback fills the role later, while PassUntil lets the game run. The test stops here if
  // no answer comes, as the lines below would follow a null pointer.
  ASSERT_TRUE(PassUntil([&] { return bool(role); }));
  auto& me = Server();
  EXPECT_EQ(role->AttributeInfo->BattleValue, me.AttributeInfo->BattleValue);
  EXPECT_EQ(role->Equipments.size(), me.GameData->Equipments.size());
  EXPECT_NE(role->UnionName, "");
  EXPECT_EQ(role->MainDragon->Number(), me.DragonData->InBattleDragonId);
  EXPECT_EQ(role->CoopDragon->Number(), role->MainDragon->CooperateId);
  EXPECT_EQ(role->Talents[2]->ConfigId, me.Talent->InBattleTalents[2]);
  EXPECT_EQ(role->CircleAttribute->BaseHp, me.MagicCircle->CurrentAttribute->BaseHp);
  EXPECT_EQ(role->DragonSoul->AttributeInfo.Get("attack"),
            me.DragonSoulData->AttributeInfo->Attack);
  // Worn runes are keyed by number in the player's record and by text in the answer.
  auto rune = me.SymbolData->GetSymbolDetail(me.SymbolData->InBattleSymbolIds[1]);
  EXPECT_EQ(role->Symbols["1"]->SymbolId, rune->ConfigId);
  EXPECT_EQ(role->Symbols["1"]->BaseHp, rune->BaseHp);
  EXPECT_EQ(role->Symbols["1"]->Inscripts[0],
            me.SymbolData->GetInscriptInSocket(rune->ConfigId, 0)->ConfigId);
}

TEST_F(ProfileTest, TwoReportsAreAllowedEachDay) {
  // Asking uses up a report: of four questions a day, the first two get a yes. The second round
  // shows that the next day starts afresh.
  for (int day = 0; day < 2; ++day) {
    for (bool allowed : {true, true, false, false})
      EXPECT_EQ(RoleDetailUIView::IsCanReportToday(), allowed);
    Play("skip 1d");
  }
}

TEST_F(ProfileTest, AFriendlyFightChangesNothingAndLeadsBackToTheProfile) {
  std::string items = Json::Write(Server().GameData->Asserts);
  Play("open GeneralRankPopUIContext 3\nwait 0.3");
  OpenRival("10000903");
  // A refusal and then an empty answer must each leave the profile usable, since the next tap
  // needs BattleBtn to be there still.
  Play(R"(server refuse GetPvPBattleDataFree 1
          tap BattleBtn
          wait 0.6
          server null GetPvPBattleDataFree 1
          tap BattleBtn
          wait 0.6)");

  Play(R"(tap BattleBtn
          expect sent GetPvPBattleDataFree 10000903
          until PvPBattleUIView
          gone RoleDetailUIView 0.1
          gone GeneralRankPopUIView 0.1
          until "Mossy" 2
          always tap CloseBtn while PvPSuccessUIView
          until BattleBtn
          until GeneralRankPopUIView 0.1
          expect RoleIdText "10000903")");
  EXPECT_EQ(Json::Write(Server().GameData->Asserts), items);
}

TEST_F(ProfileTest, AFightThatComesAfterTheProfileHasClosedIsNotPlayed) {
  OpenRival("10000903");
  // The answer is held for 4 seconds and the profile closes after 3.2. The further 1.2 make 4.4,
  // so the fight arrives when its profile is gone.
  Play(R"(server delay GetPvPBattleDataFree 4 1
          tap BattleBtn
          wait 3.2
          tap CloseBtn
          wait 1.2
          gone PvPBattleUIView 0.1)");
}

TEST_F(ProfileTest, RowsThatTheTablesLackAreLeftOut) {
  // Config id 5 has no equipment row and 10004 has one, so slot 0 stays empty while slot 3 shows
  // its level.
  const std::string record = R"({"RoleId": "robot7", "Name": "<b>Ann", "UnionName": "<u>Owls",
      "UnionLogo": 77, "Equipments": {"0": {"ConfigId": 5}, "3": {"ConfigId": 10004, "Quality": 2,
      "Level": 8}}, "MainDragon": {"ConfigId": 5, "OtherBonus": [{"Id": 5}]}, "BattleCircleId": 19999,
      "Talents": [{"ConfigId": 5, "Level": 3}], "Symbols": {"x": {"SymbolId": 5, "Inscripts": [5]}},
      "DragonSoul": {"DragonSoulSkillData": [{"SkillId": 9}], "Parts": [{"SkillId": 9}]}})";
  Open("", record);
  EXPECT_EQ(Shown("RoleIdText"), "Player ID: 7");
  EXPECT_EQ(Shown("Equipment0"), "");
  EXPECT_THAT(Shown("Equipment3"), HasSubstr("Lv8"));
  // All seven characters of "<u>Owls" are laid out. Taken as markup, the tag would vanish and
  // leave four.
  EXPECT_EQ(FindVisible("UnionNameText")->Get<Text>()->Laid().CharacterCount(), 7u);
  // Nothing is read from these pages: they only have to open, first with unknown ids and then with
  // no fields at all.
  for (const char* page : {"Dragon", "Talent", "Circle", "DragonSoul", "RuneStones"}) {
    Open(page, record);
    Open(page, "{}");
  }
}

TEST_F(ProfileTest, SwitchingLeavesNothingOfTheCompanionBefore) {
  Open("Talent", R"({"Talents": [{"ConfigId": 10015, "Level": 4, "PermanentBonus4Value": 0.125},
      {"ConfigId": 10001, "Level": 1, "BattleEffectValue": 0.04}]})");
  EXPECT_THAT(Shown("Bonus3"), HasSubstr("+12.5%"));
  EXPECT_EQ(Shown("TalentBtn2"), "(hidden)");
  // The second talent has no permanent bonus, so the rows that the first one filled must go.
  Play("tap TalentBtn1");
  EXPECT_THAT(Shown("SkillDetail"), HasSubstr("4%"));
  EXPECT_EQ(Shown("Bonus1"), "(hidden)");

  Open("Dragon", R"({"MainDragon": {"ConfigId": 10012, "OtherBonus": [{"Id": 10001, "Quality": 2,
      "Level": 3}]}, "CoopDragon": {"ConfigId": 10001, "HpBonus": 0.07}})");
  EXPECT_THAT(Shown("DragonSlot0"), HasSubstr("Lv3"));
  Play("tap CoopDragonBtn");
  // The companion's record has no slots: the node stays visible but loses the main dragon's "Lv3".
  EXPECT_EQ(Shown("DragonSlot0"), "");
  EXPECT_THAT(Shown("Bonus1"), HasSubstr("+7%"));
}

TEST_F(ProfileTest, ASoulShowsFourSkillsAndItsAttributesInTheTablesOrder) {
  Open("DragonSoul", R"({"DragonSoul": {"AttributeInfo": {"Crit": 0.05, "attack": 1234.9},
      "DragonSoulSkillData": [{"SkillId": 1, "Level": 2}, {"SkillId": 1, "Level": 1},
      {"SkillId": 2, "Level": 1}, {"SkillId": 3, "Level": 1}, {"SkillId": 4, "Level": 1}]}})");
  // The record names Crit first, the page Attack. 1234.9 is cut to 1234, not rounded, and the
  // pattern allows no decimal point before the next name.
  EXPECT_THAT(Shown("AttributeContent"),
              testing::ContainsRegex("Attack.*\\+1234[^.]*Critical.*\\+5%"));
  EXPECT_THAT(Shown("SoulContent"), HasSubstr("+4.5% (2/4)"));
  EXPECT_THAT(Shown("SoulContent"), Not(HasSubstr("Kinship")));
}

TEST_F(ProfileTest, TheRunePageStartsOnTheRecordsFirstKey) {
  // Key 4 stands before 2 in the record, so its rune is shown first. Inscription 0 is an empty
  // socket: hole 1 is hidden and 10101 appears in hole 2.
  Open("RuneStones", R"({"Symbols": {"4": {"SymbolId": 10017, "Inscripts": [0, 10101]},
      "2": {"SymbolId": 10008, "BaseHp": 90}}})");
  EXPECT_THAT(Shown("RuneNameText"), HasSubstr("Violet Rune"));
  EXPECT_EQ(Shown("RuneInscriptHole_1"), "(hidden)");
  EXPECT_THAT(Shown("RuneInscriptHole_2"), HasSubstr("Attack +1%"));
  Play(R"(tap RuneStoneHole_1
          expect RuneNameText "Violet Rune"
          tap RuneStoneHole_2
          expect RuneNameText "Blue Rune"
          expect RoleDetailRuneStonesUIView "+90"
          gone InscriptsObject 0.1)");
}

}  // namespace
