/*
 * Checks how a duel's record is turned around and how single blows and whole turns are worked out,
 * without a stage. Each case builds two entities from attributes, runs Blows on them and compares
 * the outcome with a table. Chances are set to 0 or 1, so luck plays no part and a turn can be
 * written down as one exact text.
 */
#include <gtest/gtest.h>

#include "engine/json/Json.h"
#include "records/modes/Arena.h"
#include "tests/battle/Fighters.h"

namespace {

TEST(BattleRecord, IsTurnedToTheOpponentsView) {
  PvPBattleData duel;
  Json::Read(R"({"SelfRankInit": 1, "SelfRankAdd": 2, "TargetRankInit": 3, "TargetRankAdd": 4,
      "BattleData": {"LeftId": 1, "RightId": 2, "LeftMaxHp": 10, "RightMaxHp": 20, "IsWin": true,
      "LeftMagicCircleIndex": 3, "LeftSymbolActive": true,
      "BattleRounds": [null, {"LeftStatus": {"Hp": 7}}]}})",
             duel);
  std::string before = Json::Write(duel);
  duel.Invert();
  BattleData& record = *duel.BattleData;
  EXPECT_EQ(std::tuple(duel.SelfRankInit, duel.SelfRankAdd), std::tuple(3, 4));
  // The right side named no circle, so its default of -1 arrives on the left.
  EXPECT_EQ(std::tuple(record.LeftId, record.LeftMaxHp, record.LeftMagicCircleIndex),
            std::tuple(2, 20, -1));
  EXPECT_TRUE(record.IsWin && record.RightSymbolActive);
  EXPECT_EQ(record.BattleRounds[1]->RightStatus->Hp, 7);
  duel.Invert();
  EXPECT_EQ(Json::Write(duel), before);
}

TEST(Blows, DealDamageByTheFormula) {
  // The third case gives (1000 - 400) * (1 + 0.2 - 0.1 + 1 + 0.5) = 1560, and a tenth of that,
  // 156, heals. In the first case an edge of 1 point stays 1, with neither a crit bonus nor
  // healing.
  const struct {
    BattleAttributeData attacker, attacked;
    int64_t damage, healing;
  } cases[] = {{{.attack = 100, .crit = 1, .suckBlood = 1}, {.defense = 99}, 1, 0},
               {{.attack = 1000, .FinalIncreaseDamage = 0.2f},
                {.defense = 400, .FinalReduceDamage = 0.1f},
                660,
                0},
               {{.attack = 1000,
                 .crit = 1,
                 .suckBlood = 0.1f,
                 .IncreaseCritDamage = 0.5f,
                 .FinalIncreaseDamage = 0.2f},
                {.defense = 400, .FinalReduceDamage = 0.1f},
                1560,
                156},
               {{.attack = 1000, .crit = 1, .suckBlood = 0.3f},
                {.antCrit = 1, .antSuckBlood = 0.5f},
                1000,
                0},
               {{.attack = 1000}, {.FinalReduceDamage = 3}, 1, 0},
               {{.attack = int64_t(1) << 40}, {}, int64_t(1) << 40, 0}};
  for (auto [own, other, damage, healing] : cases) {
    own.hp = 200;
    other.hp = int64_t(1) << 41;
    BattleEntity attacker = EntityWith(1, own), attacked = EntityWith(2, other);
    attacker.hp = 100;
    BattleDetail blow;
    Blows().setDamage(blow, attacker, attacked);
    EXPECT_EQ(std::tuple(blow.Damage, blow.HealthRecovery), std::tuple(damage, healing));
    EXPECT_EQ(attacked.hp, other.hp - damage);
    // 100 + 156 would make 256, but health stops at the 200 of the attributes, while the blow
    // still reports 156.
    EXPECT_EQ(attacker.hp, healing > 0 ? 200 : 100);
  }
}

TEST(Blows, MakeUpATurn) {
  // A counter comes before the combo: its 9 damage kills the attacker, so the second turn ends
  // there. In the last case the stunned target can't dodge the first blow, the later ones miss,
  // and the combo stops after ten.
  const struct {
    BattleAttributeData attacker, attacked;
    bool attackedIsStunned;
    const char* turn;
  } cases[] = {
      {{.hp = 9, .attack = 5, .combo = 1}, {.hp = 15}, false, "1 1c 1cd"},
      {{.hp = 9, .attack = 5, .combo = 1}, {.hp = 99, .attack = 9, .counter = 1}, false, "1 2rd"},
      {{.hp = 9, .attack = 5, .stun = 1}, {.hp = 99, .attack = 9, .counter = 1}, false, "1"},
      {{.hp = 9, .attack = 5}, {.hp = 99, .miss = 1}, false, "1m"},
      {{.hp = 9, .attack = 5, .combo = 1},
       {.hp = 99, .miss = 1},
       true,
       "1 1cm 1cm 1cm 1cm 1cm 1cm 1cm 1cm 1cm 1cm"}};
  for (auto& each : cases) {
    BattleEntity attacker = EntityWith(1, each.attacker), attacked = EntityWith(2, each.attacked);
    attacked.isStun = each.attackedIsStunned;
    EXPECT_EQ(Summary(Blows().buildBattleDetails(attacker, attacked)), each.turn);
  }
}

}  // namespace
