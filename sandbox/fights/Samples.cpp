/*
 * Makes reproducible fights by running the resolver on made-up fighters. SampleFight picks an
 * attempt function by name and calls it with rising seeds until one returns a record. An attempt
 * builds its fighters anew, because a fight leaves its wounds on them, and returns null when the
 * fight didn't end as the sample needs. WithOpponent then gives the record the look of its right
 * side.
 */
#include "sandbox/fights/Samples.h"

#include <stdexcept>
#include <vector>

#include "foundation/config/Props.h"
#include "sandbox/Sentence.h"
#include "sandbox/fights/Resolver.h"

namespace Sandbox {
namespace {

// The first seed whose fight ends as its name says is used, so changed tables don't spoil a sample.
constexpr uint32_t kSeedsToTry = 200;

Fighter PlainFighter(int64_t health, int64_t attack) {
  Fighter fighter;
  fighter.attributes = {.hp = health,
                        .defense = 400,
                        .attack = attack,
                        .speed = 100,
                        .crit = 0.3f,
                        .combo = 0.2f,
                        .stun = 0.08f,
                        .counter = 0.2f,
                        .miss = 0.15f,
                        .suckBlood = 0.1f};
  return fighter;
}

Fighter SampleHero(int64_t health) {
  Fighter hero = PlainFighter(health, 2400);
  hero.roleId = "sample-hero";
  hero.circleIndex = 1;
  hero.AddCompanions({10001, 10003, 10004}, {}, {10001, 10004}, {});
  for (int32_t rune : {10001, 10011}) hero.AddRune(rune, 1);
  for (int32_t gifted : {10002, 10003}) hero.AddGifted(gifted, 1);
  return hero;
}

Fighter SampleRival() {
  Fighter rival = PlainFighter(26000, 2200);
  rival.roleId = "sample-rival";
  rival.circleIndex = 4;
  rival.AddCompanions({10002, 10003, 10015}, {2, 3, 1}, {10003, 10002}, {});
  for (int32_t rune : {10002, 10006, 10016}) rival.AddRune(rune, 1);
  rival.AddGifted(10004, 1);
  return rival;
}

// Replaces the whole right side of the record with a new entity, so further details of that side
// have to be set afterwards, as DamageFight does.
Ptr<BattleData> WithOpponent(Ptr<BattleData> record, const char* body, const char* name) {
  record->right = New<BattleEntity>();
  record->right->bodyPrefab = body;
  record->right->name = Localized(name);
  return record;
}

Ptr<BattleData> WonDuel(uint32_t seed) {
  Fighter hero = SampleHero(36000), rival = SampleRival();
  auto record = ResolveFight(hero, rival, kUsualRounds, seed);
  // A win within five rounds is turned down too, so that the sample has at least six rounds to
  // show.
  if (!record->IsWin || record->BattleRounds.size() < 6) return nullptr;
  record->Rewards = {{Props::Gold, 12500}, {Props::Gems, 120}, {Props::Stamina, 60}};
  return WithOpponent(record, "BattleEntity_Man_Right", "Marigold");
}

Ptr<BattleData> LostFight(uint32_t seed) {
  Fighter hero = SampleHero(16000), monster = PlainFighter(60000, 4200);
  monster.AddCompanions({10001, 10004}, {4, 2}, {}, {});
  auto record = ResolveFight(hero, monster, kUsualRounds, seed);
  // IsWin would also be false if the rounds ran out, so only the hero's own health tells a real
  // defeat.
  if (hero.Health() > 0 || record->BattleRounds.size() < 4) return nullptr;
  return WithOpponent(record, "BattleEntity_Yeti", "Yeti");
}

Ptr<BattleData> UndecidedFight(uint32_t seed) {
  Fighter hero = SampleHero(36000), monster = PlainFighter(90000, 1800);
  auto record = ResolveFight(hero, monster, 4, seed);
  // Both must still stand after at most four rounds, or the fight was decided by a death.
  if (hero.Health() < 1 || monster.Health() < 1) return nullptr;
  return WithOpponent(record, "BattleEntity_Golem", "Golem");
}

// Has no outcome to turn down, so the first seed always serves.
Ptr<BattleData> DamageFight(uint32_t seed) {
  Fighter hero = SampleHero(36000), boss = PlainFighter(INT32_MAX, 1700);
  boss.onlyCountsDamage = boss.isBoss = true;
  auto record = WithOpponent(ResolveFight(hero, boss, 5, seed), "BattleEntity_Treant", "Treant");
  record->right->isBattleForDamage = true;
  record->DamageSize = {2000, 5000, 9000, 15000, 25000, 50000, 100000};
  return record;
}

Ptr<BattleData> ChainFight(uint32_t seed) {
  Fighter hero = SampleHero(36000);
  std::vector<Fighter> monsters(3, PlainFighter(8000, 1500));
  for (size_t i = 0; i < monsters.size(); ++i) monsters[i].monsterId = 10001 + int32_t(i);
  auto record = ResolveChain(hero, monsters, 6, seed);
  // The monsters enter in order, so once the second has fallen the first has too. Their health has
  // to be asked, as a chain is never recorded as won.
  if (monsters[1].Health() > 0) return nullptr;
  return WithOpponent(record, "BattleEntity_Lion", "Lion");
}

}  // namespace

Ptr<BattleData> SampleFight(std::string_view name) {
  constexpr struct {
    std::string_view name;
    Ptr<BattleData> (*attempt)(uint32_t seed);
  } kSamples[] = {{"won", WonDuel},
                  {"lost", LostFight},
                  {"rounds", UndecidedFight},
                  {"damage", DamageFight},
                  {"chain", ChainFight}};
  for (auto& sample : kSamples) {
    // Samples with another name make no attempt. If seeds 0 to 199 all fail for the right one, the
    // loop ends and the error below is thrown as for an unknown name.
    for (uint32_t seed = 0; sample.name == name && seed < kSeedsToTry; ++seed)
      if (auto record = sample.attempt(seed)) return record;
  }
  throw std::runtime_error("there is no sample fight \"" + std::string(name) + "\"");
}

}  // namespace Sandbox
