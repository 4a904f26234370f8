/*
 * Replays the records of resolved fights and checks that their actions add up to the health they
 * report. Spectator keeps its own health for both sides, applies each action in order, compares
 * the result with the status of every round and gathers the kinds of effects it met in `seen`.
 * Random fighters from AnyFighter give breadth, while those from Plain have round numbers, so that
 * damage and round counts can be worked out by hand. A fight leaves its wounds in the fighters, so
 * tests read healths beforehand and copy or heal fighters that they use again.
 */
#include <algorithm>
#include <set>

#include "engine/json/Json.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Guild.h"
#include "foundation/config/Runes.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/GiftedTalents.h"
#include "records/growth/MagicCircle.h"
#include "records/growth/Runes.h"
#include "records/growth/Talent.h"
#include "sandbox/Player.h"
#include "sandbox/fights/Resolver.h"
#include "sandbox/fights/Samples.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rivals.h"
#include "tests/Fixture.h"

namespace Sandbox {
namespace {

using testing::ElementsAre;

// Follows a record as playback does, and checks its bars against the record's statuses.
class Spectator {
 public:
  // Watch doesn't clear this, so it gathers kinds over several records, and a whole series of
  // fights can be asked to show each kind once.
  std::set<std::string> seen;

  // `monsterHealth` has the health with which each fighter of the right side enters.
  void Watch(const BattleData& record, int64_t heroHealth, std::vector<int64_t> monsterHealth,
             bool onlyCountsDamage = false) {
    isChain = !record.MonsterIds.empty();
    entering = std::move(monsterHealth);
    // Assigning whole sides also clears the death and the damage left from the record watched
    // before.
    sides[0] = {heroHealth, record.LeftMaxHp};
    // In a chain, healing is limited by the health with which the monster enters, not by
    // RightMaxHp. `monsterHealth` needs at least one value.
    sides[1] = {entering[0], isChain ? entering[0] : record.RightMaxHp, onlyCountsDamage};
    int32_t number = 0;
    for (auto& round : record.BattleRounds) {
      ASSERT_EQ(round->Round, ++number);
      // A death ends the record, except in a chain, where Play puts the next monster on its feet
      // before another round starts.
      ASSERT_FALSE(sides[0].isDead || sides[1].isDead);
      ASSERT_EQ(round->LeftStatus->Hp, sides[0].health) << "round " << number;
      ASSERT_EQ(round->RightStatus->Hp, sides[1].health) << "round " << number;
      // Health may reach zero within a round, as a talent can still revive the fighter, but at the
      // start of the next one he must be up again.
      ASSERT_TRUE(sides[0].health > 0 && sides[1].health > 0) << "down, but not dead";
      NoteStates(*round->RightStatus);
      for (auto& group : round->Details)
        for (auto& action : group->Details) Play(record, *action);
    }
    // A chain is not a win, even when its last monster has fallen.
    EXPECT_EQ(record.IsWin, sides[1].isDead && !isChain);
    EXPECT_EQ(number == record.MaxRound || sides[0].isDead || sides[1].isDead, true);
    EXPECT_LE(number, record.MaxRound);
    // Overkill counts in full: 1000 damage against 100 health adds 1000. The sum also runs on
    // through the monsters of a chain.
    EXPECT_EQ(record.LeftTotalDamage, sides[1].damageTaken);
  }

  int64_t HeroHealth() const { return sides[0].health; }

 private:
  struct Side {
    int64_t health = 0, maximum = 0;
    bool onlyCountsDamage = false, isDead = false;
    int64_t damageTaken = 0;
  };

  void Note(bool happened, const std::string& what) {
    if (happened) seen.insert(what);
  }

  void NoteStates(const EntityStatus& status) {
    Note(status.IsStun, "stunned");
    Note(status.IsPoison, "poisoned");
    Note(status.IsBurn, "burning");
    Note(status.IsFrozen, "frozen");
  }

  void Hurt(Side& side, const BattleDetail& action, const std::string& kind) {
    if (action.Damage < 1) return;
    Note(true, kind + " damage");
    // What a fighter does to himself lowers his health, but stays out of the total that the record
    // credits to his opponent.
    if (action.TargetId != action.SelfId) side.damageTaken += action.Damage;
    if (!side.onlyCountsDamage) side.health = std::max<int64_t>(0, side.health - action.Damage);
    // This holds in one direction: zero health without a death leaves room for a revival, while a
    // death with health left is an error.
    EXPECT_TRUE(!action.IsDeath || side.health == 0);
    side.isDead |= action.IsDeath;
  }

  void Heal(Side& side, const BattleDetail& action, const std::string& kind) {
    if (action.HealthRecovery == 0) return;
    EXPECT_FALSE(side.isDead);
    // The name depends on the health before the change: at 0 it is a revival, otherwise a positive
    // amount is a heal and a negative one a cost.
    Note(true, kind + (side.health == 0            ? " revival"
                       : action.HealthRecovery > 0 ? " heal"
                                                   : " cost"));
    // Healing stops at the maximum: 9500 of 10000 with 800 more gives 10000. A cost has no floor
    // here, so one that uses up the health fails the check at the start of the next round.
    side.health = std::min(side.health + action.HealthRecovery, side.maximum);
  }

  // The first matching case decides how an action counts, so their order matters. A dragon's
  // action that poisons has a GenieId as well as IsPoison and must count as the dragon's; the
  // later case is for poison damage without a GenieId.
  void Play(const BattleData& record, const BattleDetail& action) {
    bool isLeft = action.SelfId == record.LeftId;
    Side &self = sides[isLeft ? 0 : 1], &other = sides[isLeft ? 1 : 0];
    NoteFlags(action);
    if (action.NextMonster) {
      EXPECT_TRUE(sides[1].isDead);
      // MonsterIndex belongs to the monster that fell, so index 0 brings in entering[1]. at()
      // throws when the record calls more monsters than Watch was given.
      sides[1].health = sides[1].maximum = entering.at(size_t(action.MonsterIndex) + 1);
      sides[1].isDead = false;
    } else if (action.IsLog || action.Energy != 0) {
      EXPECT_EQ(action.Damage, 0);
    } else if (action.Talent) {
      if (action.HealthRecovery > 0) return Heal(self, action, "talent");
      Hurt(other, action, "talent");
    } else if (action.GenieId > 0) {
      Hurt(other, action, "dragon");
      // One action of a dragon may both hurt and heal, while those of talents and runes are taken
      // as one or the other.
      Heal(self, action, "dragon");
    } else if (action.SymbolId > 0) {
      if (action.Damage > 0) return Hurt(other, action, "rune");
      Heal(self, action, "rune");
    } else if (action.GiftedId > 0) {
      bool onSelf = action.TargetId == action.SelfId;
      Hurt(onSelf ? self : other, action, onSelf ? "gifted self" : "gifted");
      Heal(self, action, "gifted");
    } else if (action.IsPoison) {
      Hurt(other, action, "poison");
    } else if (!action.IsMiss) {
      Hurt(other, action, "blow");
      Heal(self, action, "blow");
    }
  }

  void NoteFlags(const BattleDetail& action) {
    Note(action.NextMonster, "next monster");
    Note(action.IsLog && !action.Log.empty(), "log");
    Note(action.Energy > 0, "energy gained");
    Note(action.Energy < 0, "energy spent");
    Note(action.EnergyAttack, "energy attack");
    Note(action.Talent && action.Talent->effectLayerCount > 1, "stack");
    Note(action.IsCoopDragon, "co-op");
    Note(action.IsCrit, "crit");
    Note(action.IsMiss, "miss");
    Note(action.IsCombo, "combo");
    Note(action.IsCounter, "counter");
    Note(action.IsStun, "stun");
    Note(action.IsPoison && action.GenieId > 0, "poison");
    Note(action.IsBurn, "burn");
    Note(action.IsFrozen, "freeze");
    Note(action.IsDeath, "death");
  }

  Side sides[2];
  bool isChain = false;
  std::vector<int64_t> entering;
};

// These must match the words that Spectator puts together. The random fights have to show exactly
// this set, so a new kind such as "rune cost" fails their test until it is listed here, and so
// does a listed kind that no longer occurs.
const std::vector<std::string> kEverything = {"blow damage",
                                              "blow heal",
                                              "blow cost",
                                              "talent damage",
                                              "talent heal",
                                              "talent revival",
                                              "dragon damage",
                                              "dragon heal",
                                              "rune damage",
                                              "rune heal",
                                              "gifted damage",
                                              "gifted heal",
                                              "gifted self damage",
                                              "poison damage",
                                              "next monster",
                                              "log",
                                              "energy gained",
                                              "energy spent",
                                              "energy attack",
                                              "stack",
                                              "co-op",
                                              "crit",
                                              "miss",
                                              "combo",
                                              "counter",
                                              "stun",
                                              "poison",
                                              "burn",
                                              "freeze",
                                              "death",
                                              "stunned",
                                              "poisoned",
                                              "burning",
                                              "frozen"};

Fighter Plain(int64_t health, int64_t attack) {
  Fighter fighter;
  fighter.attributes = {.hp = health, .attack = attack};
  return fighter;
}

template <class Row>
int32_t AnyIdOf() {
  // The index relies on Range leaving out its upper integer bound, and the table must not be
  // empty.
  auto& rows = ConfigManager::Instance().GetList<Row>();
  return rows[size_t(Random::Range(0, int32_t(rows.size())))]->Id;
}

Fighter AnyFighter() {
  int32_t health = Random::Range(3000, 30000), attack = Random::Range(500, 3000);
  Fighter fighter = Plain(health, attack);
  fighter.attributes.defense = Random::Range(0, 700);
  fighter.attributes.speed = Random::Range(1, 4);
  for (auto type = int(BonusTypeEnum::Crit); type <= int(BonusTypeEnum::ReduceSprite); ++type)
    ApplyBonus(fighter.attributes, BonusTypeEnum(type), Random::Range(0.f, 0.4f));
  for (int i = Random::Range(0, 4); i > 0; --i) {
    // Drawing the ids in statements of their own fixes the order of the random draws. As arguments
    // beside the level, they would be drawn in an order that the compiler chooses.
    int32_t talent = AnyIdOf<TalentConfig>(), dragon = AnyIdOf<DragonGenieConfig>();
    int32_t rune = AnyIdOf<SymbolConfig>(), gifted = AnyIdOf<GiftedConfig>();
    fighter.AddTalent(talent, Random::Range(1, 6));
    fighter.AddDragon(dragon, Random::Range(1, 6));
    fighter.AddRune(rune, Random::Range(1, 6));
    fighter.AddGifted(gifted, Random::Range(1, 6));
  }
  return fighter;
}

std::vector<Ptr<BattleDetail>> ActionsOf(const BattleData& record) {
  std::vector<Ptr<BattleDetail>> actions;
  for (auto& round : record.BattleRounds)
    for (auto& group : round->Details)
      actions.insert(actions.end(), group->Details.begin(), group->Details.end());
  return actions;
}

struct ResolverTest : CleanTest {};

TEST_F(ResolverTest, TheActionsOfAThousandFightsAddUpToTheirStatuses) {
  Spectator spectator;
  for (uint32_t seed = 0; seed < 1000 && !HasFailure(); ++seed) {
    SCOPED_TRACE(seed);
    // The seed modulo five picks the kind of fight: 0 is a chain of three, 1 a boss that only
    // counts damage, the rest a single ordinary monster. Every third hero starts wounded, so seed
    // 15 sends a wounded hero into a chain.
    bool isChain = seed % 5 == 0;
    Fighter hero = AnyFighter();
    if (seed % 3 == 0) hero.wounds = hero.attributes.hp / 3;
    std::vector<Fighter> monsters;
    std::vector<int64_t> health;
    for (int i = isChain ? 3 : 1; i > 0; --i) {
      monsters.push_back(AnyFighter());
      monsters.back().isBoss = true;
      health.push_back(monsters.back().Health());
    }
    monsters[0].isBoss = seed % 5 < 2;
    monsters[0].onlyCountsDamage = seed % 5 == 1;

    int64_t heroHealth = hero.Health();
    auto record = isChain ? ResolveChain(hero, monsters, 15, seed)
                          : ResolveFight(hero, monsters[0], 15, seed);
    spectator.Watch(*record, heroHealth, health, monsters[0].onlyCountsDamage);
    EXPECT_EQ(hero.Health(), spectator.HeroHealth());
    EXPECT_EQ(record->RightTalentLevels.size(), record->ActiveTalents[record->RightId].size());
  }
  EXPECT_THAT(spectator.seen, testing::UnorderedElementsAreArray(kEverything));
}

TEST_F(ResolverTest, TheSamplesHoldEveryKindOfAction) {
  Spectator spectator;
  for (std::string name : {"won", "lost", "rounds", "damage", "chain"}) {
    SCOPED_TRACE(name);
    auto record = SampleFight(name);
    spectator.Watch(*record, record->LeftMaxHp, std::vector(3, record->RightMaxHp),
                    name == "damage");
    EXPECT_EQ(record->IsWin, name == "won");
  }
  EXPECT_THAT(spectator.seen, testing::IsSupersetOf(kEverything));
}

TEST_F(ResolverTest, TheSeedDecidesTheFight) {
  Fighter hero = AnyFighter(), monster = AnyFighter();
  auto fight = [&](uint32_t seed) {
    // Each run gets fresh copies, since the wounds of one fight would change the next.
    Fighter left = hero, right = monster;
    return Json::Write(ResolveFight(left, right, 15, seed));
  };
  EXPECT_EQ(fight(7), fight(7));
  // A short fight may end alike with two seeds, but not with many.
  std::set<std::string> courses;
  for (uint32_t seed = 1; seed <= 20; ++seed) courses.insert(fight(seed));
  EXPECT_GT(courses.size(), 1u);
}

TEST_F(ResolverTest, EverySkillRowActsWithReadableAmounts) {
  for (auto& row : ConfigManager::Instance().GetList<FightSkillConfig>()) {
    SCOPED_TRACE(row->Id);
    // Each `!!` turns an id into 0 or 1, so a sum of 1 means that exactly one kind of companion
    // owns the row.
    EXPECT_EQ(!!row->TalentId + !!row->DragonId + !!row->RuneId + !!row->GiftedId, 1);
    EXPECT_TRUE(row->Recoil.empty() || row->GiftedId);
    bool acted = false;
    for (uint32_t seed = 0; seed < 50 && !acted; ++seed) {
      Fighter hero = Plain(9000, 100), monster = Plain(900000, 1000);
      ApplyBonus(hero.attributes, BonusTypeEnum::FightAttr, 0.2f);
      // This replaces the whole list of skills, so an action with a companion's id can be put down
      // to this row.
      hero.skills = {{row, {0.5f, 0.5f}, row->Every}};
      for (auto& action : ActionsOf(*ResolveFight(hero, monster, 30, seed)))
        acted |= action->Talent || action->GenieId || action->SymbolId || action->GiftedId;
    }
    EXPECT_TRUE(acted);
  }
}

TEST_F(ResolverTest, SkillsFollowTheirRowsAndLevels) {
  Fighter hero = Plain(10000, 1000), monster = Plain(100000, 2000);
  hero.AddDragon(10001, 3);  // every second round, 60 % of the attack and 10 % for each level
  hero.AddTalent(10015, 1);  // rises once with 20 %
  monster.attributes.ReduceSprite = 0.5f;
  auto record = ResolveFight(hero, monster);
  std::vector<int64_t> dragon, revivals;
  for (auto& action : ActionsOf(*record)) {
    if (action->GenieId) dragon.push_back(action->Damage);
    if (action->Talent) revivals.push_back(action->HealthRecovery);
  }
  // Level 3 gives 0.6 + 2 × 0.1 = 0.8 of the attack of 1000, and ReduceSprite halves these 800.
  // Acting in every second of six rounds makes three times.
  EXPECT_THAT(dragon, ElementsAre(400, 400, 400));
  EXPECT_THAT(revivals, ElementsAre(2000));
  // Five blows of 2000 use up the 10000 health, the talent brings back 20 % of it, and the sixth
  // blow takes these 2000 too.
  EXPECT_EQ(record->BattleRounds.size(), 6u);

  // Both still have the wounds of the first fight, with which the hero would enter the second one
  // already beaten.
  hero.wounds = monster.wounds = 0;
  monster.reduceHeal = 1;  // which leaves nothing to rise with
  EXPECT_EQ(ResolveFight(hero, monster)->BattleRounds.size(), 5u);
}

TEST_F(ResolverTest, AChainOfBossesKeepsItsWoundsAndLosesOverkill) {
  Fighter hero = Plain(10000, 1000);
  hero.attributes.speed = 2;
  UnionBossConfig row;
  row.Hp = 2500;
  row.Attack = 0.5f;
  std::vector<Fighter> bosses(3, BossOf(row, hero));
  bosses[0].wounds = 2400;
  auto record = ResolveChain(hero, bosses, 5);
  EXPECT_EQ(record->StartMonsterHp, 100);
  EXPECT_EQ(bosses[1].Health(), 0);
  // With blows of 1000, one fells the first boss and wastes 900, three fell the second and waste
  // 500, and the fifth round leaves the last with 2500 - 1000.
  EXPECT_EQ(bosses[2].Health(), 1500);
  // The faster hero strikes first, and a boss that falls doesn't answer. Two of the five rounds
  // end a boss, which leaves three answers of 0.5 × 1000.
  EXPECT_EQ(hero.wounds, 3 * 500);
  EXPECT_TRUE(BossOf(GenieDungeonConfig(), hero).onlyCountsDamage);
}

TEST_F(ResolverTest, AMonstersRowBringsItsCompanions) {
  AdventureLevelConfig row;
  row.Hp = 700;
  row.AntMiss = 0.25f;
  row.BattleTalents = {10002, 99, 10003};
  row.TalentLevels = {4, 5};
  row.BattleDragon = {10001};
  row.DragonLevels = {45};  // past three of its skill levels
  Fighter monster = MonsterOf(row);
  EXPECT_EQ(monster.Health(), 700);
  EXPECT_EQ(monster.attributes.antMiss, 0.25f);
  EXPECT_THAT(monster.talents, ElementsAre(10002, 10003));
  // Talent 99 is dropped together with its level 5. The talent after it doesn't move up to that
  // level, but gets 1, as none is given for its own place.
  EXPECT_THAT(monster.talentLevels, ElementsAre(4, 1));
  // Level 45 is held at the third and last one, which gives 0.6 + 2 × 0.1.
  EXPECT_FLOAT_EQ(monster.skills.back().values[0], 0.8f);
}

struct PlayerFightTest : VeteranTest {};

TEST_F(PlayerFightTest, APlayerFightsARivalWithAllThatIsFielded) {
  GamePlayerData& data = Server();
  // Setting each record to null first keeps the veteran's own companions out of what is read.
  Json::Read(R"({"InBattleTalents": [10003, 0, 10001], "AllTalents": {"10001": {"Level": 0},
      "10003": {"Level": 7, "BattleEffectLevel": 2}}})",
             data.Talent = nullptr);
  Json::Read(R"({"InBattleDragonId": 5, "Dragons": [{"Id": "4", "ConfigId": 10002},
      {"Id": "5", "ConfigId": 10003, "CooperateId": 4}]})",
             data.DragonData = nullptr);
  Json::Read(R"({"InBattleSymbolIds": {"1": 10001}, "AllSymbols": {"10001": {"Star": 1}}})",
             data.SymbolData = nullptr);
  Json::Read(R"({"AllGifted": {"10003": {"Level": 1}}})", data.GiftedData = nullptr);
  data.MagicCircle = New<MagicCircle>(10003);

  Player& weakest = *Rivals(PlayerOnServer().server).front();
  Fighter hero = FighterOf(PlayerOnServer()), rival = FighterOf(weakest);
  auto record = ResolveFight(hero, rival);
  EXPECT_EQ(record->LeftMaxHp, AttributesOf(PlayerOnServer()).Hp);
  // The 0 is an empty place and 10001 has level 0, so one of the three fielded entries remains.
  EXPECT_THAT(record->ActiveTalents[record->LeftId], ElementsAre(10003));
  // Dragon 5 is fielded and names dragon 4 as its partner. The record lists their ConfigIds, the
  // leader first.
  EXPECT_THAT(record->Dragons[record->LeftId], ElementsAre(10003, 10002));
  EXPECT_EQ(record->LeftMagicCircleIndex, 3);
  EXPECT_TRUE(record->LeftSymbolActive);
  EXPECT_EQ(ActionsOf(*record).front()->GiftedId, 10003);
  EXPECT_TRUE(record->IsWin);
  EXPECT_EQ(record->winId, data.RoleId);
}

}  // namespace
}  // namespace Sandbox
