/*
 * Checks locally computed battles, from the order of events in a round to the rewards. The first
 * two tests hand ready-made entities to BattleSimulator::buildBattleRounds. The others first
 * change the shared game data and local save of a new player, then ask for a fighter, a battle or
 * a power value built from them.
 */
#include "engine/json/Json.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Hero.h"
#include "offline/BattleSimulator.h"
#include "offline/LocalData.h"
#include "offline/LocalDataManager.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "tests/Fixture.h"
#include "tests/battle/Fighters.h"

namespace {

// Each hook appends its own word, so a single string shows which hooks ran, how often and in what
// order.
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
  // Chances of 1 make crit, combo and stun certain, so the expected string doesn't depend on luck.
  // It holds "round" once because the battle ends in its first round.
  BattleEntity left = EntityWith(1, {.hp = 9, .attack = 5, .crit = 1, .combo = 1, .stun = 1});
  BattleEntity right = EntityWith(2, {.hp = 20});
  auto recorder = New<HookRecorder>();
  left.talentHandlers.push_back(recorder);
  BattleSimulator::buildBattleRounds(left, right);
  EXPECT_EQ(recorder->calls, "battle round attack crit stun crit combo attack ");
}

TEST(Simulator, LiftsAStunAfterTheNextRoundAndStopsAtTheLimit) {
  BattleEntity left = EntityWith(1, {.hp = 99}), right = EntityWith(2, {.hp = 99});
  right.isStun = true;
  auto rounds = BattleSimulator::buildBattleRounds(left, right);
  // An assert, because the lines below index into rounds up to 3.
  ASSERT_EQ(rounds.size(), size_t(BattleSimulator::kSimulatedRounds));
  // The stunned side still sits out here, leaving one entry; from rounds[2] on both sides act.
  EXPECT_EQ(rounds[1]->Details.size(), 1u);
  EXPECT_EQ(Summary(rounds[2]->Details[0]->Details), "1");  // at equal speed
  EXPECT_EQ(Summary(rounds[2]->Details[1]->Details), "2");
  EXPECT_EQ(rounds[3]->LeftStatus->Hp, 98);

  // Left struck first at equal speed, so a faster right must open the battle.
  right.speed = 1;
  EXPECT_EQ(Summary(BattleSimulator::buildBattleRounds(left, right)[0]->Details[0]->Details), "2");
}

// The reference is bound to the save that exists when the fixture is built, so a test must not let
// the manager replace that object.
struct LocalFighterTest : NewPlayerTest {
  BattleSimulator& simulator = BattleSimulator::Instance();
  GameLocalData& local = *LocalDataManager::Instance().LocalData;
};

TEST_F(LocalFighterTest, IsMadeOfEquipmentLevelAndDragon) {
  auto piece = New<EquipmentData>();
  piece->Attack = 90;
  piece->Crit = 0.5f;
  Client().GameData->Equipments = {{0, piece}};
  auto dragon = New<DragonDetail>("7", 10003);
  local.GenieDatas = {dragon};
  local.BattleGenieId = "7";
  auto& level = *Lookup<GameLevelConfig>(10001);
  int64_t attack = level.BaseAttack + 90;

  auto fighter = local.BattleDragonEntity();
  EXPECT_EQ(fighter->bodyPrefab, "BattleEntity_FlameDragon");
  EXPECT_EQ(fighter->attributeData->attack, attack);
  EXPECT_EQ(fighter->genieBattleHandler->HandleGenieId(), 10003);
  EXPECT_EQ(fighter->genieBattleHandler->genieData, dragon);
  // The Crit of 0.5 adds nothing to this sum; the 90 attack adds 90 * 15 = 1350.
  EXPECT_EQ(local.GetTotalCE(),
            attack * 15 + level.BaseHp + level.BaseDefense * 7 + level.BaseSpeed * 15);
  // Not each dragon has a handler, so callers must expect an empty result.
  EXPECT_FALSE(simulator.GetGenieBattleHandler(New<DragonDetail>("8", 10006)));
}

TEST_F(LocalFighterTest, FightsTheSimulatorsOpponents) {
  auto duel =
      simulator.GetPvPBattleData({.hp = 5, .FinalReduceDamage = 1}, "BattleEntity_Man_Right");
  EXPECT_TRUE(duel->IsWin);
  EXPECT_EQ(duel->BattleRounds.size(), 1u);
  EXPECT_EQ(Json::Write(duel->Rewards), R"({"10001":2000,"10007":2})");

  auto dungeon = simulator.getGenieDungeonBattleData({});
  EXPECT_EQ(dungeon->RightMaxHp, 2147483647);
  // The opponent hits with seven tenths of the player's attack, such as 70 against 100.
  EXPECT_EQ(dungeon->right->attack, dungeon->left->attack * 7 / 10);

  // An id without a usable level gives no battle rather than a default one.
  local.CurrentAdventureLevelId = 1;
  EXPECT_FALSE(simulator.getCurrentAdventureBattleData());

  EggDungeonConfig lair;
  lair.Index = 4;
  lair.Hp = 5;
  lair.FstProps = {10002, 10003};
  // One count for two props: 10002 gets its 30 and 10003, having no count, is left out of the
  // rewards.
  lair.FstPropsCount = {30};
  EXPECT_EQ(Json::Write(simulator.StartEggDungeonBattle(lair)->Rewards), R"({"10002":30})");
  // Running the action records the lair's Index and empties WinAction, so one win can't be counted
  // twice.
  simulator.WinAction();
  EXPECT_EQ(local.EggDungeonQuickIndex, 4);
  EXPECT_FALSE(simulator.WinAction);
}

TEST_F(LocalFighterTest, ItsPowerCountsLevelAndEquipment) {
  auto level = Lookup<GameLevelConfig>(10000 + Client().GameData->Level);
  auto piece = New<EquipmentData>();
  piece->Hp = 100;
  piece->Attack = 10;
  // Neither rate enters the sum below, while Hp counts once and the 10 attack counts as 150.
  piece->Crit = piece->AntMiss = 0.25f;
  Client().GameData->Equipments = {{0, piece}};
  int64_t attack = level->BaseAttack + 10;
  EXPECT_EQ(local.GetTotalCE(),
            attack * 15 + level->BaseHp + 100 + level->BaseDefense * 7 + level->BaseSpeed * 15);
}

}  // namespace
