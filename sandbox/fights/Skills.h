#pragma once

#include <array>
#include <string>

#include "foundation/config/BaseConfig.h"
#include "foundation/config/Enums.h"

// When a skill is used. Hit, Crit, Combo, Counter and Stun are the owner's own blows; Dodge and
// Struck are the opponent's. LowHealth is a harm that leaves less than half. Death is a lethal one,
// which only a talent that heals can undo. FullEnergy gives the owner an energy bar.
ENUM(SkillTrigger, FightStart, RoundStart, Hit, Crit, Combo, Counter, Stun, Dodge, Struck,
     LowHealth, Death, FullEnergy)

// What a talent, dragon, rune or gifted talent does in a fight. One of them may have several rows.
// Only the local server reads this table.
struct FightSkillConfig : BaseConfig {
  int32_t TalentId = 0, DragonId = 0, RuneId = 0, GiftedId = 0;  // one of them is set
  SkillTrigger Trigger = {};
  int32_t Every = 1;  // every nth trigger counts; a dragon's RoundStart follows its SkillRound
  int32_t Limit = 0;  // uses in a fight; 0 is no limit, but means once for LowHealth and Death

  // Each amount is a fraction, or "{0}" or "{1}" for a value of the owner's row at its level.
  std::string Chance = "1";
  std::string Damage;        // of the owner's attack; defence doesn't lessen it
  std::string Drain;         // of that damage, restored to the owner
  std::string Heal;          // of the owner's maximum health
  std::string Recoil;        // the same, lost but never lethal; only gifted talents can show it
  std::string Stun, Freeze;  // chances; a frozen fighter can't dodge, counter or combo
  std::string Poison;        // of the owner's attack, dealt as each round begins
  std::string Burn;          // the same, taken with each blow landed, in place of life steal
  int32_t Rounds = 1;        // that poison, burn and frost last after the current one
  // Each use raises the owner's attribute or lowers the opponent's for the rest of the fight.
  BonusTypeEnum Attribute = {};
  std::string Boost, Weaken;
  std::string Effect;  // the figure that a talent shows
  FIELDS_OF(BaseConfig, TalentId, DragonId, RuneId, GiftedId, Trigger, Every, Limit, Chance, Damage,
            Drain, Heal, Recoil, Stun, Freeze, Poison, Burn, Rounds, Attribute, Boost, Weaken,
            Effect)
  static constexpr auto References =
      "TalentConfig: TalentId; DragonGenieConfig: DragonId; SymbolConfig: RuneId; GiftedConfig: "
      "GiftedId; skeleton: Effect";
};

namespace Sandbox {

// A row of that table as one fighter has it.
struct Skill {
  Ptr<FightSkillConfig> row;
  std::array<float, 2> values{};  // of "{0}" and "{1}"
  int32_t every = 1;
  bool isCoopDragon = false;
  float chanceFactor = 1;  // a co-operating dragon skips some of its turns

  // Returns 0 for an empty amount, and throws for one that can't be read.
  float Amount(const std::string& text) const;
};

}  // namespace Sandbox
