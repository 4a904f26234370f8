/*
 * Checks the small calculations that records do on their own data together with the config tables.
 * Each test supplies its tables as JSON text through Table(), which a replaced
 * ConfigManager::ReadText hands out, builds records with Make() and compares the answers with
 * numbers worked out by hand. Tables and texts are put in place before the methods that look them
 * up are called.
 */
#include <gmock/gmock.h>

#include "data/DataManager.h"
#include "data/TalentData.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "foundation/ConfigManager.h"
#include "offline/LocalTalentData.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "records/Profile.h"
#include "records/Shop.h"
#include "records/growth/DragonSoul.h"
#include "records/growth/DragonValley.h"
#include "records/growth/Runes.h"
#include "records/growth/Talent.h"
#include "records/modes/TreasureMine.h"
#include "tests/Fixture.h"

namespace {

using testing::ElementsAre;
using testing::Pair;

// Fields that the JSON leaves out keep the defaults of a new record, such as the SecondaryIndex of
// -1 tested below.
template <class T>
Ptr<T> Make(std::string_view json) {
  auto record = New<T>();
  Json::Read(json, *record);
  return record;
}

// The default initializer of `before` runs ahead of the constructor's body, so it still gets the
// reader that the body replaces.
struct RecordsTest : CleanTest {
  std::map<std::string, std::string> tables;
  decltype(ConfigManager::ReadText) before = ConfigManager::ReadText;

  RecordsTest() {
    // A table that a test didn't supply reads as an empty text, because operator[] adds it.
    ConfigManager::ReadText = [this](const std::string& path) { return tables[path]; };
    Texts::SetLocales({"en"});
  }
  // The replaced reader captures this fixture and must not outlive it.
  ~RecordsTest() override { ConfigManager::ReadText = before; }
  void Table(const std::string& name, const std::string& rows) {
    tables["Assets/ConfigSource/" + name + ".json"] = rows;
  }
};

// The lists have five entries, so Quality 7 gets the last icon, "e", while its name is the text
// with 4 in its key. Quality 3 takes the third of both. The row with the colour and the quality's
// name has Id 10007 for Quality 7.
TEST_F(RecordsTest, EquipmentLooksAndIsCalledByItsQuality) {
  Table("EquipmentConfig", R"([{"Id": 3001, "Icon": "a,b,c,d,e", "EquipmentName": "1,2,3,4,5"}])");
  Table("DragonQualityConfig", R"([{"Id": 10007, "ColorStr": "#FF0000", "StarCount": 3}])");
  Texts::AddTable("en", "EquipmentConfig", R"({"3001_4_name": "Axe", "3001_3_name": "Stick"})");
  Texts::AddTable("en", "DragonQuality", R"({"10007_dragon_quality_name": "Epic"})");

  auto piece = Make<EquipmentData>(R"({"ConfigId": 3001, "Quality": 7})");
  EXPECT_EQ(piece->SecondaryIndex, -1);
  EXPECT_EQ(piece->getIconBgQuality(), "e");
  EXPECT_EQ(piece->getEqiuoNameByQuality(), "Axe");
  EXPECT_EQ(piece->getQualityName(), "Epic");
  EXPECT_EQ(piece->getQualityColor(), Color::Hex(0xFF0000));
  EXPECT_EQ(piece->getOpenName(), "Open_it_07");

  piece->Quality = 3;
  EXPECT_EQ(piece->getIconBgQuality(), "c");
  EXPECT_EQ(piece->getEqiuoNameByQuality(), "Stick");
}

// The config describes four bonuses, but Level 2 yields two. The value of the second comes from
// the player's record, its name from the texts.
TEST_F(RecordsTest, TalentsGiveOneMoreBonusWithEachOfTheFirstLevels) {
  Table("TalentConfig", R"([{"Id": 10001, "PermanentBonus1Desc": "atk", "PermanentBonus1Type": 0,
      "PermanentBonus2Desc": "hp", "PermanentBonus2Type": 1, "PermanentBonus1Init": 0.5,
      "PermanentBonus1Add": 0.25, "PermanentBonus3Desc": "hp", "PermanentBonus4Desc": "hp"}])");
  Table("TalentCollectionConfig", R"([{"Id": 1, "PermanentBonusType": "Hp"}])");
  Texts::AddTable("en", "CharacterAttributes", R"({"atk": "Attack", "hp": "Life"})");
  // There is no player yet, so there is no detail either.
  EXPECT_FALSE(TalentData::GetTalentDetail(10001));

  auto& store = EditState();
  store.ServerData = Make<GamePlayerData>(R"({"Talent": {
      "AllTalents": {"10001": {"ConfigId": 10001, "Level": 2, "PermanentBonus2Value": 0.5}},
      "Collections": [{"ConfigId": 1, "BonusValue": 0.1}, {"ConfigId": 1, "BonusValue": 0.2}]}})");
  auto bonuses = TalentData::GetTalentDetail(10001)->GetBonus();
  ASSERT_EQ(bonuses.size(), 2);
  EXPECT_EQ(bonuses[1].type, BonusTypeEnum::Hp);
  EXPECT_EQ(bonuses[1].name, "Life");
  EXPECT_EQ(bonuses[1].value, 0.5f);
  // Two collections give Hp, 0.1 and 0.2; the first one counts, not their sum.
  EXPECT_EQ(TalentData::GetCollectionBonus(BonusTypeEnum::Hp), 0.1f);
  EXPECT_EQ(TalentData::GetCollectionBonus(BonusTypeEnum::Attack), 0);

  // The local talent works its value out from the config: 0.5 + 0.25 = 0.75 at level 6.
  LocalTalentData local{.configId = 10001, .level = 6};
  EXPECT_EQ(local.GetBonus()[0].value, 0.75f);
}

// A part is compared with the worn one of its type only once it is in Temp.
TEST_F(RecordsTest, TheMineWearsOnePartOfEachTypeAndCountsTheirSkills) {
  Table("TreasureLevelConfig", R"([{"Id": 1, "LevelupExp": 10}, {"Id": 2, "LevelupExp": 5}])");
  auto mine = Make<TreasureData::TreasureData>(R"({"Level": 1, "Parts": [
      {"Type": 3, "SkillId": 7}, {"Type": 3}, {"Type": 1, "SkillId": 7}, {"Type": 2, "SkillId": 5}]})");
  auto found = Make<TreasureData::TreasurePart>(R"({"Type": 3, "SkillId": 5})");
  EXPECT_FALSE(mine->GetReplacedPart(found));
  mine->Temp = {found};
  EXPECT_EQ(mine->GetReplacedPart(found), mine->Parts[0]);

  // Two parts have skill 7, which makes Level 2; the part without a SkillId adds no entry.
  mine->SetupSkills();
  ASSERT_EQ(mine->TreasureSkillData.size(), 2);
  EXPECT_EQ(mine->TreasureSkillData[0]->SkillId, 7);
  EXPECT_EQ(mine->TreasureSkillData[0]->Level, 2);

  // The new part takes the place of the first with Type 3, so the number of parts stays 4.
  mine->SetupTreasure(found);
  EXPECT_EQ(mine->Parts[0], found);
  EXPECT_EQ(mine->Parts.size(), 4);

  // Level 1 costs 10 of the 16, which leaves 6. That would cover the 5 of level 2, but the table
  // has no level 3, so level and rest stay.
  mine->AddExp(16);
  EXPECT_EQ(mine->Level, 2);
  EXPECT_EQ(mine->TotalExp, 6);
}

TEST_F(RecordsTest, ADisposedValleyKeepsOnlyItsPacks) {
  auto valley =
      Make<DragonExploringData>(R"({"DragonMap": {"1": [{}]}, "Task": [{}], "PackList": [{}]})");
  valley->Dispose();
  EXPECT_TRUE(valley->TreeLimit.IsNone());
  // The sum of two sizes is 0 only if both are empty.
  EXPECT_EQ(valley->DragonMap.size() + valley->Task.size(), 0);
  EXPECT_EQ(valley->PackList.size(), 1);
}

// Inscription "c" sits in symbol 9 and isn't free until ResetSymbol() releases it. Grouped by
// ConfigId, "a", "b" and "c" then become one entry with Count 3, while the player's own "a" keeps
// its Count of 1.
TEST_F(RecordsTest, FreeInscriptionsAreCountedByKind) {
  Table("InscriptConfig", R"([{"Id": 1, "InlayType": 2}, {"Id": 2, "InlayType": 2}])");
  auto runes = Make<Symbol::SymbolData>(R"({"Inscripts": [{"Id": "a", "ConfigId": 1},
      {"Id": "b", "ConfigId": 1}, {"Id": "c", "ConfigId": 1, "SymbolId": 9}, {"Id": "d", "ConfigId": 2}]})");
  EXPECT_EQ(runes->GetInscriptByType(2, false).size(), 3);
  runes->ResetSymbol({"c"});
  auto kinds = runes->GetInscriptByType(2, true);
  ASSERT_EQ(kinds.size(), 2);
  EXPECT_EQ(kinds[0]->Count, 3);
  EXPECT_EQ(runes->Inscripts[0]->Count, 1);
  EXPECT_FALSE(runes->HasInscriptByType(3));
}

// At 2 one addition is included: 0.1 + 0.05 gives 15%, 0.3 + 0.025 gives 32.5%. The last argument
// appends the addition in brackets.
TEST_F(RecordsTest, RunesSayWhatTheyDoAndWhatAStarAdds) {
  Table("SymbolConfig",
        R"([{"Id": 4, "BattleEffectInit": "0.1,0.3", "BattleEffectAdd": "0.05,0.025"}])");
  Texts::AddTable("en", "SymbolConfig", R"({"4_symbol_battle_effect_desc": "{0}, and {1} more"})");
  using Runes = Symbol::SymbolData;
  EXPECT_EQ(Runes::GetSymbolSkillDesc(4, 0, false), "10%, and 30% more");
  EXPECT_EQ(Runes::GetSymbolSkillDesc(4, 2, true),
            "15% <color=#BAFF74>(+5%)</color>, and 32.5% <color=#BAFF74>(+2.5%)</color> more");
}

TEST_F(RecordsTest, SmallAnswers) {
  // The clock goes from 1,000 s to 4,601 s, which is 3,601 s later and one more than EndTime.
  Time::SetUnixMilliseconds(1'000'000);
  auto pack = Make<LimitGiftPack>(R"({"EndTime": 3600})");
  EXPECT_EQ(pack->GetNewTime(), 3600);
  Time::SetUnixMilliseconds(4'601'000);
  EXPECT_EQ(pack->GetNewTime(), -1);

  // Everything up to and including "robot" is left out of the shown id. The map sorts by key,
  // hence "10086" comes first.
  std::map<std::string, std::string> shown;
  for (const char* id : {"robot1234", "s1_robot9", "10086"}) {
    shown[id] = RoleDetailInfoData{.RoleId = id}.ShowRoleId();
  }
  EXPECT_THAT(shown, ElementsAre(Pair("10086", "10086"), Pair("robot1234", "1234"),
                                 Pair("s1_robot9", "9")));

  // Even when the sole piece has Quality 0, the best quality is at least 1.
  auto game = Make<GameData>(R"({"TempEquipments": [{"Quality": 0}]})");
  EXPECT_EQ(game->GetBestQuality(), 1);
}

}  // namespace
