#pragma once

#include <string>
#include <vector>

#include "records/fights/Attributes.h"
#include "sandbox/fights/Skills.h"

struct MonsterRow;

namespace Sandbox {

class Player;

// One side of a fight. A mode may change it first, e.g. by ApplyBonus on its attributes.
struct Fighter {
  std::string name;
  std::string roleId;     // of a player or rival
  int32_t monsterId = 0;  // of a monster's row
  BattleAttributeData attributes;
  float reduceHeal = 0;  // of the opponent's healing skills
  // The health that is missing. A fight starts from it, and leaves its result here.
  int64_t wounds = 0;
  bool onlyCountsDamage = false;  // never loses health
  // A boss loses health only by the damage of actions, which is all that its screens add up.
  bool isBoss = false;
  int32_t circleIndex = -1;  // -1 for none
  std::vector<int32_t> talents, talentLevels, dragons;
  std::vector<Skill> skills;

  int64_t Health() const { return attributes.hp - wounds; }
  bool HasEnergy() const;

  // An id without a row is left out. The second dragon is the co-operating one.
  void AddTalent(int32_t id, int32_t skillLevel);
  void AddDragon(int32_t id, int32_t skillLevel);
  void AddRune(int32_t id, int32_t star);
  void AddGifted(int32_t id, int32_t level);
  // As monsters' rows list them. The dragons' levels are their own, not those of their skills.
  void AddCompanions(const List<int32_t>& talentIds, const List<int32_t>& skillLevels,
                     const List<int32_t>& dragonIds, const List<int32_t>& dragonLevels);
};

// A player or a rival, with all that they have fielded.
Fighter FighterOf(Player& player);

// Makes duels of equals take several rounds at every level. Defence would stop almost all that
// beginners strike with, so it counts in full only from level 60 on. Above that, companions, runes
// and talents make the blows many and hard, so lives grow.
void FitForDuel(Fighter& duelist, int32_t level);

// The monster of a row of the campaign, the tower, a dungeon or the lost city.
Fighter MonsterOf(const MonsterRow& row);

// A boss whose `Attack` is a share of its challenger's. One without `Hp` only counts damage.
template <class Row>
Fighter BossOf(const Row& row, const Fighter& challenger) {
  Fighter boss;
  boss.monsterId = row.Id;
  boss.isBoss = true;
  boss.attributes.attack = WholePart(double(challenger.attributes.attack) * row.Attack);
  boss.attributes.speed = 1;
  AddResistances(boss.attributes, row);
  if constexpr (requires { row.Hp; }) {
    boss.attributes.hp = row.Hp;
  } else {
    boss.attributes.hp = INT32_MAX;
    boss.onlyCountsDamage = true;
  }
  return boss;
}

}  // namespace Sandbox
