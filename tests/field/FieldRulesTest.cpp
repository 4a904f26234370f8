#include "field/battlefield/MonsterTrail.h"
#include "field/forge/AutoFilter.h"
#include "foundation/config/Hero.h"
#include "records/Equipment.h"
#include "records/Settings.h"
#include "tests/foundation/RoleTest.h"

namespace {

using FieldRulesTest = RoleTest;

TEST(AutoFilterTest, ShowsWhatThePlayerLooksFor) {
  // Of quality 4, with the second attribute 1 and the third 3, as the game counts them.
  EquipmentData piece;
  piece.Quality = 4;
  piece.SecondaryIndex = 1;
  piece.TertiaryIndex = 3;
  struct {
    const char* setting;
    int64_t gain;
    bool wanted;
  } cases[] = {
      {R"({"quality":3})", -5, true},
      {R"({"quality":4})", 5, false},
      {R"({"isEnable1":true,"secondaryAttribute1":2})", 0, true},
      {R"({"isEnable1":true,"secondaryAttribute1":2,"tertiaryAttribute1":1})", 0, false},
      {R"({"isEnable1":true,"secondaryAttribute1":1,"isEnable2":true,"tertiaryAttribute2":4})", 0,
       true},
      {R"({"isEnable2":true,"secondaryAttribute2":6})", 0, false},
      {R"({"secondaryAttribute1":6})", 0, true},
      {R"({"isPowerUpChecked":true})", 0, false},
      {R"({"isPowerUpChecked":true,"isPowerUpCheckedAnd":true})", 0, false},
      {R"({"isPowerUpChecked":true,"isPowerUpCheckedOr":true})", 0, true},
      {R"({"isPowerUpChecked":true,"isPowerUpCheckedOr":true,"isEnable1":true,"secondaryAttribute1":6})",
       5, true},
      {R"({"isPowerUpChecked":true,"isPowerUpCheckedAnd":true,"isEnable1":true,"secondaryAttribute1":6})",
       5, false},
      {R"({"isPowerUpChecked":true,"isPowerUpCheckedAnd":true,"isPowerUpCheckedOr":true,"isEnable1":true,"secondaryAttribute1":6})",
       5, true},
  };
  for (auto& [text, gain, wanted] : cases) {
    ChestAutoSetting setting;
    Json::Read(text, setting);
    piece.BattleValue = gain;
    EXPECT_EQ(IsWanted(piece, setting), wanted) << text;
  }
}

TEST_F(FieldRulesTest, MonstersComeInTheirOrderAlsoAfterARestart) {
  tables["MainMonsterConfig"] = R"([
    {"Id": 1, "MonsterSkeleton": "a", "MonsterColor": "FFFFFF,FF0000", "MonsterScale": "0.5"},
    {"Id": 2, "MonsterSkeleton": "b", "MonsterColor": "FFFFFF,00FF00", "MonsterScale": "0.5,0.7"}])";
  std::string met;
  for (int i = 0; i < 6; ++i) {
    MonsterTrail trail;
    trail.Load();
    met += fmt::format("{} {} {} {}; ", trail.Name(), trail.Kind()->MonsterSkeleton, trail.Scale(),
                       trail.Tint().b);
    trail.Advance();
  }
  EXPECT_EQ(met,
            "Wave 1-1 a 0.5 1; Wave 1-1 b 0.5 1; Wave 1-2 a 0.5 0; Wave 1-2 b 0.7 0; "
            "Wave 2-1 a 0.5 1; Wave 2-1 b 0.5 1; ");

  Preferences::SetInt("r1monsterLevel", 9);
  MonsterTrail trail;
  trail.Load();
  EXPECT_EQ(trail.Name(), "Wave 3-1");
  Preferences::SetInt("r1monsterLevel", 0);
  trail.Load();
  EXPECT_EQ(trail.Name(), "Wave 2-1");
  EXPECT_EQ(trail.Scale(), 0.5f);
}

TEST_F(FieldRulesTest, MonstersGrowWithTheKills) {
  tables["MainMonsterAttConfig"] = R"([
    {"Id": 1, "CountRange": "0,9", "BaseHp": 30, "HpLevelBonus": 1.5, "BossBaseHp": 300, "BossHpLevelBonus": 10},
    {"Id": 2, "CountRange": "10,19", "BaseHp": 100, "HpLevelBonus": 2}])";
  EXPECT_EQ(MonsterStrength::Health(0), 30);
  EXPECT_EQ(MonsterStrength::Health(9), 43);
  EXPECT_EQ(MonsterStrength::Health(10), 100);
  EXPECT_EQ(MonsterStrength::Health(25), 130);  // beyond the table
  EXPECT_EQ(MonsterStrength::BossHealth(3), 330);
}

}  // namespace
