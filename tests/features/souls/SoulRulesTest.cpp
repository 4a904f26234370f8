#include "engine/json/Json.h"
#include "features/souls/BuildDragonSoulAuto.h"
#include "foundation/ConfigManager.h"
#include "records/Settings.h"
#include "tests/Fixture.h"

namespace {

struct SoulRulesTest : CleanTest {};

TEST_F(SoulRulesTest, TheFilterKeepsWhatWasAskedFor) {
  // The part is of quality 5, with skill 2, combo (place 2) and stun resistance (place 4).
  const struct {
    const char* filter;
    int64_t gain;
    bool isKept;
  } cases[] = {
      {R"("quality": 4)", -1, true},
      {R"("quality": 5, "isEnableCombination": true)", 1, false},
      {R"("isEnable1": true, "secondaryAttribute1": 2, "tertiaryAttribute1": 4)", -1, true},
      {R"("isEnable1": true, "secondaryAttribute1": 2, "tertiaryAttribute1": 3)", 1, false},
      {R"("isEnable1": true, "secondaryAttribute1": 1)", 1, false},
      {R"("secondaryAttribute1": 1)", 1, true},
      {R"("isEnableCombination": true, "isPowerUpChecked": true)", -1, true},
      {R"("isEnableCombination": true, "MainSoulSkillIndex": 2, "isPowerUpChecked": true)", -1,
       true},
      {R"("isEnableCombination": true, "MainSoulSkillIndex": 3, "isPowerUpChecked": true)", -1,
       false},
      {R"("isEnableCombination": true, "MainSoulSkillIndex": 3)", -1, true},
      {R"("isPowerUpChecked": true)", 0, false},
      {R"("isPowerUpChecked": true, "isEnable1": true, "secondaryAttribute1": 1)", 1, true},
      {R"("isPowerUpChecked": true, "isPowerUpCheckedAnd": true, "isEnable1": true)", 0, false},
      {R"("isPowerUpChecked": true, "isPowerUpCheckedAnd": true, "isEnable1": true)", 1, true},
      {R"("isPowerUpChecked": true, "isPowerUpCheckedAnd": true, "isEnable1": true,
          "secondaryAttribute1": 1)",
       1, false},
      {R"("isPowerUpChecked": true, "isPowerUpCheckedOr": true)", 0, false},
      {R"("isPowerUpChecked": true, "isPowerUpCheckedOr": true, "isEnable1": true)", 0, true},
      {R"("isPowerUpChecked": true, "isPowerUpCheckedOr": true, "isEnable1": true,
          "secondaryAttribute1": 1)",
       1, true},
  };
  DragonSoulItemData part;
  Json::Read(R"({"Quality": 5, "SkillId": 2, "Attribute": [{"AType": 13}, {"AType": 5}]})", part);
  for (auto& [json, gain, isKept] : cases) {
    DragonSoulAutoSetting filter;
    ASSERT_TRUE(Json::Read("{" + std::string(json) + "}", filter));
    part.BattleValue = gain;
    EXPECT_EQ(BuildDragonSoulAuto::CheckCondition(part, filter), isKept) << json << " " << gain;
  }
}

TEST_F(SoulRulesTest, EachChanceBelongsToItsOwnQuality) {
  ConfigManager::Instance()
      .GetCollectionInstance("DragonSoulQualityConfig")
      ->ParseJsonConfigData(R"([
      {"Id": 1, "LevelRange": "1,100", "Quality1": 6000, "Quality2": 3000, "LevelBonus2": 10,
       "Quality3": 1000, "LevelBonus3": 5},
      {"Id": 2, "LevelRange": "101,200", "Quality2": 1, "Quality4": 2000, "Quality7": 500,
       "LevelBonus7": 5},
      {"Id": 3, "LevelRange": "201,300", "Quality9": 7}])");
  const std::pair<int64_t, QualityChances> cases[] = {{0, {}},
                                                      {1, {0.5985f, 0.301f, 0.1005f}},
                                                      {200, {0, 0.7f, 0, 0.2f, 0, 0, 0.1f}},
                                                      {201, {0, 0, 0, 0, 0, 0, 0, 0, 1}}};
  for (auto& [arousal, chances] : cases)
    EXPECT_THAT(SoulChancesAt(arousal), testing::Pointwise(testing::FloatNear(1e-6f), chances))
        << arousal;
}

TEST_F(SoulRulesTest, AReplacedPartTakesItsSkillAlong) {
  DragonSoulData soul;
  Json::Read(R"({"Parts": [{"Type": 0, "SkillId": 3}, {"Type": 1, "SkillId": 2},
                           {"Type": 2, "SkillId": 1}, {"Type": 3, "SkillId": 2}],
                 "DragonSoulSkillData": [{"SkillId": 3, "Level": 1}],
                 "Temp": {"Type": 0, "ConfigId": 10001}})",
             soul);
  soul.WearPendingPart();
  EXPECT_FALSE(soul.Temp);
  EXPECT_EQ(soul.Parts.size(), 4u);
  EXPECT_EQ(Json::Write(soul.DragonSoulSkillData),
            R"([{"SkillId":2,"Level":2},{"SkillId":1,"Level":1}])");
}

}  // namespace
