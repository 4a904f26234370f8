/*
 * Checks the code that computes battles on the client, from single blows through whole rounds to
 * complete battles of the local player. The first tests work on bare entities made by EntityWith
 * and read turns through Summary. LocalFighterTest then works on the shared BattleManager and the
 * local data, where equipment, level and dragon make up the fighter. Chances are mostly 0 or 1, so
 * that results can be stated exactly.
 */
#include "battle/BattleManager.h"
#include "data/LocalDataManager.h"
#include "data/local/LocalData.h"
#include "engine/base/Random.h"
#include "engine/json/Json.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Hero.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/fights/Blows.h"
#include "records/modes/Arena.h"
#include "tests/Fixture.h"

namespace {

// The attributes must be in place before Init, which takes the starting health from them. They are
// copied into a new object, so a fight can't change the caller's table.
BattleEntity EntityWith(int32_t id, BattleAttributeData attributes) {
  BattleEntity entity;
  entity.id = id;
  entity.attributeData = New<BattleAttributeData>(attributes);
  entity.Init();
  return entity;
}

// One word an action: the side, then c for a combo, r for a counter, m for a miss, d for a death.
std::string Summary(const BattleActions& actions) {
  std::string text;
  for (auto& each : actions) {
    text += (text.empty() ? "" : " ") + std::to_string(each->SelfId);
    // A flag serves as the length of the string, so false adds nothing and true adds one letter. A
    // deadly counter by side 2 reads 2rd.
    text += std::string(each->IsCombo, 'c') + std::string(each->IsCounter, 'r') +
            std::string(each->IsMiss, 'm') + std::string(each->IsDeath, 'd');
  }
  return text;
}

TEST(BattleRecord, IsTurnedToTheOpponentsView) {
  PvPBattleData duel;
  Json::Read(R"({"SelfRankInit": 1, "SelfRankAdd": 2, "TargetRankInit": 3, "TargetRankAdd": 4,
      "BattleData": {"LeftId": 1, "RightId": 2, "LeftMaxHp": 10, "RightMaxHp": 20, "IsWin": true,
      "LeftMagicCircleIndex": 3, "LeftSymbolActive": true,
      "BattleRounds": [null, {"LeftStatus": {"Hp": 7}}]}})",
             duel);
  // Taken from the record and not from the literal above, so both sides of the last comparison
  // went through the same writer.
  std::string before = Json::Write(duel);
  duel.Invert();
  BattleData& record = *duel.BattleData;
  EXPECT_EQ(std::tuple(duel.SelfRankInit, duel.SelfRankAdd), std::tuple(3, 4));
  EXPECT_EQ(std::tuple(record.LeftId, record.LeftMaxHp, record.LeftMagicCircleIndex),
            std::tuple(2, 20, -1));
  // IsWin keeps its value while the fields of the two sides trade places.
  EXPECT_TRUE(record.IsWin && record.RightSymbolActive);
  // The null before this round has to survive the turn without being followed.
  EXPECT_EQ(record.BattleRounds[1]->RightStatus->Hp, 7);
  duel.Invert();
  EXPECT_EQ(Json::Write(duel), before);
}

TEST(Blows, DealDamageByTheFormula) {
  // Without a crit, (1000 - 400) * (1 + 0.2 - 0.1) = 660; with one, the factor grows by 1 + 0.5
  // and gives 1560. Resistances are taken off the rates, so antCrit 1 cancels a certain crit and
  // 0.3 - 0.5 heals nothing. A reduction of 3 would turn the damage negative, but 1 is the least.
  // The last case needs more than 32 bits.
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
  // Each case is taken as a copy, because the health is filled in here while the table itself is
  // const.
  for (auto [own, other, damage, healing] : cases) {
    own.hp = 200;
    other.hp = int64_t(1) << 41;
    BattleEntity attacker = EntityWith(1, own), attacked = EntityWith(2, other);
    // Lowered after Init, so that the attacker has room to heal below its limit of 200.
    attacker.hp = 100;
    BattleDetail blow;
    Blows().setDamage(blow, attacker, attacked);
    EXPECT_EQ(std::tuple(blow.Damage, blow.HealthRecovery), std::tuple(damage, healing));
    EXPECT_EQ(attacked.hp, other.hp - damage);
    EXPECT_EQ(attacker.hp, healing > 0 ? 200 : 100);
  }
}

TEST(Blows, MakeUpATurn) {
  // Three blows of 5 use up 15 health, hence 1 1c 1cd. With stun the target loses its counter, so
  // the third turn is a single blow. The last case shows that the stun protects just the first
  // blow from a miss and that a combo ends after ten repeats.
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

// Writes down the order in which a fight calls its talent hooks. The test keeps its own pointer to
// it beside the one in the entity, to read the calls afterwards.
struct HookRecorder : TalentBattleEffectBaseHandler {
  std::string calls;
  int32_t HandleTalentId() const override { return 1; }
  void BeforeBattleStart(BattleEntity&, BattleEntity&) override { calls += "battle "; }
  void BeforeRoundStart(BattleRound&, BattleEntity&, BattleEntity&) override { calls += "round "; }
  void OnCirticalHit(BattleActions&, BattleEntity&, BattleEntity&) override { calls += "crit "; }
  void OnStunHit(BattleActions&, BattleEntity&, BattleEntity&) override { calls += "stun "; }
  void OnComboHit(BattleActions&, BattleEntity&, BattleEntity&) override { calls += "combo "; }
  void OnAttack(BattleActions&, BattleEntity&, BattleEntity&) override { calls += "attack "; }
};

TEST(Simulator, CallsTheTalentHooksInOrder) {
  // A crit doubles the 5 to 10, so two blows finish the 20 health: the certain combo runs just
  // once, and the crit hook twice.
  BattleEntity left = EntityWith(1, {.hp = 9, .attack = 5, .crit = 1, .combo = 1, .stun = 1});
  BattleEntity right = EntityWith(2, {.hp = 20});
  auto recorder = New<HookRecorder>();
  left.talentHandlers.push_back(recorder);
  BattleManager::buildBattleRounds(left, right);
  EXPECT_EQ(recorder->calls, "battle round attack crit stun crit combo attack ");
}

TEST(Simulator, LiftsAStunAfterTheNextRoundAndStopsAtTheLimit) {
  // Without attack each blow does the least damage, 1, so nobody falls before the limit of rounds.
  BattleEntity left = EntityWith(1, {.hp = 99}), right = EntityWith(2, {.hp = 99});
  right.isStun = true;
  auto rounds = BattleManager::buildBattleRounds(left, right);
  ASSERT_EQ(rounds.size(), size_t(BattleManager::kSimulatedRounds));
  // The right side is still stunned here, so only the left one has a turn.
  EXPECT_EQ(rounds[1]->Details.size(), 1u);
  EXPECT_EQ(Summary(rounds[2]->Details[0]->Details), "1");  // at equal speed
  EXPECT_EQ(Summary(rounds[2]->Details[1]->Details), "2");
  // 99 - 1: up to here the left side was hit once, in the round before, when the stun was gone.
  EXPECT_EQ(rounds[3]->LeftStatus->Hp, 98);

  right.speed = 1;
  // The entities carry their state over from the first run. The right side can act at once because
  // that run lifted its stun.
  EXPECT_EQ(Summary(BattleManager::buildBattleRounds(left, right)[0]->Details[0]->Details), "2");
}

struct LocalFighterTest : NewPlayerTest {
  BattleManager& manager = BattleManager::Instance();
  GameLocalData& local = *LocalDataManager::Instance().LocalData;
};

TEST_F(LocalFighterTest, IsMadeOfEquipmentLevelAndDragon) {
  auto piece = New<EquipmentData>();
  piece->Attack = 90;
  piece->Crit = 0.5f;
  Client().GameData->Equipments = {{0, piece}};
  auto dragon = New<DragonDetail>("7", 10003);
  local.GenieDatas = {dragon};
  // Has to match the id given to the dragon above; the fighter's body and handler follow from it.
  local.BattleGenieId = "7";
  auto& level = *Lookup<GameLevelConfig>(10001);
  int64_t attack = level.BaseAttack + 90;

  auto fighter = local.BattleDragonEntity();
  EXPECT_EQ(fighter->bodyPrefab, "BattleEntity_FlameDragon");
  EXPECT_EQ(fighter->attributeData->attack, attack);
  EXPECT_EQ(fighter->genieBattleHandler->HandleGenieId(), 10003);
  EXPECT_EQ(fighter->genieBattleHandler->genieData, dragon);
  // Attack and speed count 15 times, defense 7 times and health once. The crit rate of the piece
  // adds nothing.
  EXPECT_EQ(local.GetTotalCE(),
            attack * 15 + level.BaseHp + level.BaseDefense * 7 + level.BaseSpeed * 15);
  // A kind of dragon that has no handler gives null.
  EXPECT_FALSE(manager.GetGenieBattleHandler(New<DragonDetail>("8", 10006)));
}

TEST_F(LocalFighterTest, FightsTheSimulatorsOpponents) {
  auto duel = manager.GetPvPBattleData({.hp = 5, .FinalReduceDamage = 1}, "BattleEntity_Man_Right");
  EXPECT_TRUE(duel->IsWin);
  // 5 health don't last beyond the first round, so the battle is over after one.
  EXPECT_EQ(duel->BattleRounds.size(), 1u);
  EXPECT_EQ(Json::Write(duel->Rewards), R"({"10001":2000,"10007":2})");

  auto dungeon = manager.getGenieDungeonBattleData({});
  // The dungeon's opponent has the largest signed 32-bit number as health, and 70% of the
  // fighter's own attack, rounded down.
  EXPECT_EQ(dungeon->RightMaxHp, 2147483647);
  EXPECT_EQ(dungeon->right->attack, dungeon->left->attack * 7 / 10);

  local.CurrentAdventureLevelId = 1;
  EXPECT_FALSE(manager.getCurrentAdventureBattleData());

  EggDungeonConfig lair;
  lair.Index = 4;
  lair.Hp = 5;
  lair.FstProps = {10002, 10003};
  lair.FstPropsCount = {30};
  // Rewards pair up by place as long as both lists last. 10003 has no count and is dropped.
  EXPECT_EQ(Json::Write(manager.StartEggDungeonBattle(lair)->Rewards), R"({"10002":30})");
  // Starting the battle set this action. Running it stores the index of the lair and clears the
  // action, so it can't run for a second win.
  manager.WinAction();
  EXPECT_EQ(local.EggDungeonQuickIndex, 4);
  EXPECT_FALSE(manager.WinAction);
}

}  // namespace
