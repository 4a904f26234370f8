/*
 * Checks how the actions of a fight are put into words and how these lines behave in the log
 * panel. The first test reads BattleDetail records from JSON and compares their sentences without
 * markup. The second raises the log event with records of its own and follows the lines between
 * the compact and the extended view. The two views share one set of lines, so only the view in use
 * holds any.
 */
#include "engine/scene/Scene.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "features/campaign/AdventureLogText.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "records/Battle.h"
#include "tests/features/campaign/CampaignTest.h"

namespace {

struct AdventureLogTextTest : CleanTest {};

TEST_F(AdventureLogTextTest, EachKindOfActionHasItsWords) {
  std::string fairy = Localize("TalentConfig/10003_talent_name");
  std::string spell = Localize("TalentConfig/10003_talent_skill_name");
  std::string dragon = Localize("DragonGenie/10001_dragon_genie_name");
  std::string breath = Localize("DragonGenie/10001_dragon_genie_skill_name");
  // Player 1 is Ann and player 2 Yeti. These pieces end with a comma, so each needs another field
  // after it to make valid JSON.
  const std::string left = R"("SelfId": 1, "TargetId": 2, )",
                    right = R"("SelfId": 2, "TargetId": 1, )";
  const std::string talent = R"("Talent": {"talentId": 10003}, )", genie = R"("GenieId": 10001, )";
  // A plain attack tells of poison as the attacker's deed, a talent as the victim's state, and a
  // genie's line leaves it out. An action aimed at oneself "uses" its skill instead of hitting.
  // Symbol and gifted actions give no line. The damage of 5000000000 is there because it doesn't
  // fit into 32 bits.
  const std::pair<std::string, std::string> cases[] = {
      {left + R"("Damage": 5000000000, "IsCrit": true, "IsStun": true)",
       "Ann lands a critical hit, stuns the enemy, strikes Yeti hard for 5000000000, Yeti is "
       "stunned"},
      {left + R"("IsCombo": true, "IsMiss": true)", "Ann strikes again, Yeti dodges"},
      {left + R"("Damage": 7, "HealthRecovery": 2, "IsDeath": true)",
       "Ann hits Yeti for 7, recovers 2, Ann defeats Yeti"},
      {right +
           R"("IsCounter": true, "IsPoison": true, "Damage": 7, "HealthRecovery": 2, "IsDeath": true)",
       "Yeti counters, poisons the enemy, hits Ann for 7, recovers 2, Yeti defeats Ann"},
      {right + R"("Damage": 9, "IsCrit": true)",
       "Yeti lands a critical hit, strikes Ann hard for 9"},
      {right + talent + R"("Damage": 3, "IsPoison": true, "IsStun": true)",
       fairy + " hits Ann for 3, Ann is poisoned, Ann is stunned"},
      {left + talent + R"("Damage": 3, "IsPoison": true)",
       fairy + " hits Yeti for 3, Yeti is poisoned"},
      {talent + R"("SelfId": 1, "TargetId": 1)", fairy + " uses " + spell + ", Ann grows stronger"},
      {talent + R"("SelfId": 2, "TargetId": 2, "HealthRecovery": 4)",
       fairy + " uses " + spell + ", Yeti recovers 4"},
      {genie + R"("SelfId": 1, "TargetId": 1)", dragon + " uses " + breath},
      {left + genie + R"("Damage": 6, "IsPoison": true)", dragon + " hits Yeti for 6"},
      {left + R"("SymbolId": 10001, "IsBurn": true)", ""},
      {R"("GiftedId": 10003, "SelfId": 1, "TargetId": 1, "Damage": 6)", ""},
  };
  for (auto& [json, expected] : cases) {
    BattleDetail action;
    // This has to stop the test, since a record that failed to load could otherwise pass for one
    // of the cases that expect no words.
    ASSERT_TRUE(Json::Read("{" + json + "}", action));
    EXPECT_EQ(WithoutMarkup(AdventureLogText("Ann", "Yeti").GetTextToString(action)), expected);
  }
}

struct AdventureLogTest : CampaignTest {};

TEST_F(AdventureLogTest, TheLinesMoveWithTheModeAndTheNewestStaysInView) {
  Play("tap AdventureBtn\nuntil BtnChallenge");
  Node* log = Scene::Find("AdventureCurtainUIView")->Find("AdventureLog");
  auto act = [](int32_t round, int64_t damage) {
    auto action = New<BattleDetail>();
    action->SelfId = 1;
    action->round = round;
    action->Damage = damage;
    Events.Raise(GameEventDef::EVENT_ADVENTURE_LOG_CHANG, action);
  };
  auto lines = [log](const char* content) { return log->Find(content)->ChildCount(); };
  // The log isn't active yet, so this action must leave no line behind.
  act(5, 1);
  EXPECT_EQ(lines("DefaultContent"), 0);

  log->SetActive(true);
  // Round 0 is shown as round 1, while rounds 1 and 2 below keep their own numbers.
  act(0, 1);
  Play(R"(expect DefaultTitleText "Round 1")");
  // These 19 lines and the one before make 20, and all of them must move to the extended view when
  // the mode changes.
  for (int64_t damage = 2; damage <= 20; ++damage) act(2, damage);
  Play("wait 0.1\ntap LogExtendBtn\nwait 0.1\nexpect ExtendTitleText \"Round 2\"");
  EXPECT_EQ(lines("DefaultContent"), 0);
  EXPECT_EQ(lines("ExtendContent"), 20);
  EXPECT_TRUE(Shows("\"Rowan hits Sun Lion for 20\""));
  EXPECT_FALSE(Shows("\"Rowan hits Sun Lion for 3\""));
  float fullHeight = log->Find("ExtendNode")->Size().y;

  // Switching the log off and on empties it, so the next fight starts without old lines.
  log->SetActive(false);
  log->SetActive(true);
  EXPECT_EQ(lines("ExtendContent"), 0);
  act(1, 7);
  Play("wait 0.1\nexpect ExtendTitleText \"Round 1\"");
  EXPECT_TRUE(Shows("\"Rowan hits Sun Lion for 7\""));
  // The extended panel grows with its lines, so with a single one it must be less than half as
  // high as with twenty.
  EXPECT_LT(log->Find("ExtendNode")->Size().y, fullHeight / 2);

  // Of a long entry the compact panel doesn't show only the end.
  Play("tap LogShrinkBtn");
  // Shrinking has moved the only line back to this content, so it is the first child. It is made
  // long before the next action arrives, so that the panel has to scroll to show the new line.
  log->Find("DefaultContent")
      ->Child(0)
      ->Get<Text>()
      ->SetText("Lion hits Rowan" + std::string(40, 'W'));
  act(1, 8);
  Play("wait 0.1");
  EXPECT_TRUE(Shows("\"Rowan hits Sun Lion for 8\""));
  EXPECT_FALSE(Shows("\"Lion hits Rowan\""));
}

}  // namespace
