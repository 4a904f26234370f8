/*
 * Builds the fighters that a fight starts from, out of a player's data or a monster's row.
 * Attributes are added up first; then each fielded talent, dragon, rune or gifted talent brings
 * the skills whose `FightSkillConfig` row names its id, with up to two values raised to its level.
 * The main dragon must be added before its partner, because `AddDragon` tells them apart by what
 * is already in `dragons`.
 */
#include "sandbox/fights/Fighter.h"

#include <algorithm>
#include <cmath>

#include "foundation/config/Companions.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/MonsterRow.h"
#include "foundation/config/Runes.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/GiftedTalents.h"
#include "records/growth/MagicCircle.h"
#include "records/growth/Runes.h"
#include "records/growth/Talent.h"
#include "sandbox/Player.h"
#include "sandbox/world/Hero.h"

namespace Sandbox {
namespace {

template <class T>
T ItemOr(const List<T>& list, size_t index, T otherwise) {
  return index < list.size() ? list[index] : otherwise;
}

// Level 1 has the first value, and lower levels count as 1. A first value of 100 with a growth of
// 20 gives 160 at level 4.
float AtLevel(float first, float growth, int32_t level) {
  return first + growth * float(std::max(level, 1) - 1);
}

template <class Row>
std::array<float, 2> BattleEffectsOf(const Row& row, int32_t level) {
  // A value that the row's lists leave out is 0.
  auto value = [&](size_t i) {
    return AtLevel(ItemOr(row.BattleEffectInit, i, 0.f), ItemOr(row.BattleEffectAdd, i, 0.f),
                   level);
  };
  return {value(0), value(1)};
}

// `owner` chooses the column that is compared with the id, so one search serves talents, dragons,
// runes and gifted talents.
std::vector<Skill> SkillsOf(int32_t FightSkillConfig::* owner, int32_t id,
                            std::array<float, 2> values) {
  std::vector<Skill> skills;
  for (auto& row : ConfigManager::Instance().GetList<FightSkillConfig>())
    if (*row.*owner == id) skills.push_back({row, values, row->Every});
  return skills;
}

void Learn(Fighter& fighter, const std::vector<Skill>& skills) {
  fighter.skills.insert(fighter.skills.end(), skills.begin(), skills.end());
}

void FieldTalents(Fighter& fighter, const Talent& owned) {
  for (int32_t id : owned.InBattleTalents) {
    auto talent = owned.AllTalents.Get(id);
    // `Level` only decides whether the talent is owned; its skills grow with `BattleEffectLevel`.
    if (talent && talent->Level > 0) fighter.AddTalent(id, talent->BattleEffectLevel);
  }
}

void FieldDragons(Fighter& fighter, const DragonGenieData& owned) {
  auto own = owned.Deployed();
  if (!own) return;
  // The deployed dragon goes first, which makes it the main one.
  fighter.AddDragon(own->ConfigId, own->SkillLevel);
  if (auto partner = owned.Find(own->CooperateId))
    fighter.AddDragon(partner->ConfigId, partner->SkillLevel);
}

void FieldRunes(Fighter& fighter, const Symbol::SymbolData& owned) {
  // A rune has its stars in place of a level.
  for (auto& [slot, id] : owned.InBattleSymbolIds)
    if (auto rune = owned.AllSymbols.Get(id)) fighter.AddRune(id, rune->Star);
}

void FieldGifted(Fighter& fighter, const RoleGiftedData& owned) {
  for (auto& [id, gifted] : owned.AllGifted)
    if (gifted && gifted->Level > 0) fighter.AddGifted(id, gifted->Level);
}

}  // namespace

bool Fighter::HasEnergy() const {
  return std::ranges::any_of(
      skills, [](const Skill& skill) { return skill.row->Trigger == SkillTrigger::FullEnergy; });
}

void Fighter::AddTalent(int32_t id, int32_t skillLevel) {
  auto row = Lookup<TalentConfig>(id);
  if (!row) return;
  talents.push_back(id);
  // Kept in step with `talents`, index by index. An unknown id returns earlier and adds to
  // neither.
  talentLevels.push_back(std::max(skillLevel, 1));
  Learn(*this, SkillsOf(&FightSkillConfig::TalentId, id, BattleEffectsOf(*row, skillLevel)));
}

void Fighter::AddDragon(int32_t id, int32_t skillLevel) {
  auto row = Lookup<DragonGenieConfig>(id);
  // A third dragon is ignored.
  if (!row || dragons.size() == 2) return;
  std::array values{AtLevel(row->SkillAttackInit, row->SkillAttackAdd, skillLevel),
                    AtLevel(row->SkillAttackInit2, row->SkillAttackAdd2, skillLevel)};
  bool isPartner = !dragons.empty();
  if (isPartner) {
    // A partner strengthens the main dragon's skills by a share that depends on the main dragon's
    // quality: a boost of 0.25 turns a first value of 0.8 into 1. This has to happen before the
    // partner's skills join the list, or they would be raised as well.
    float boost = Dragons::MainSkillBoost(Lookup<DragonGenieConfig>(dragons[0])->Quality);
    for (Skill& skill : skills)
      if (skill.row->DragonId) skill.values[0] *= 1 + boost;
  }
  for (Skill& skill : SkillsOf(&FightSkillConfig::DragonId, id, values)) {
    // Skills that open a round take their interval from the dragon's row instead of the skill's.
    if (skill.row->Trigger == SkillTrigger::RoundStart) skill.every = row->SkillRound;
    skill.isCoopDragon = isPartner;
    // Multiplies the chance of each of the partner's skills; a quality without an entry makes it
    // 0.
    if (isPartner) skill.chanceFactor = Dragons::PartnerChance(row->Quality).value_or(0);
    skills.push_back(skill);
  }
  dragons.push_back(id);
}

void Fighter::AddRune(int32_t id, int32_t star) {
  if (auto row = Lookup<SymbolConfig>(id))
    Learn(*this, SkillsOf(&FightSkillConfig::RuneId, id, BattleEffectsOf(*row, star)));
}

void Fighter::AddGifted(int32_t id, int32_t level) {
  auto row = Lookup<GiftedConfig>(id);
  if (!row) return;
  float value = AtLevel(row->BaseEffect, row->AddEffect, level);
  // Gifted talents have a single value, so the second is 0.
  Learn(*this, SkillsOf(&FightSkillConfig::GiftedId, id, {value, 0}));
}

void Fighter::AddCompanions(const List<int32_t>& talentIds, const List<int32_t>& skillLevels,
                            const List<int32_t>& dragonIds, const List<int32_t>& dragonLevels) {
  // Talents without a listed level get level 1.
  for (size_t i = 0; i < talentIds.size(); ++i) AddTalent(talentIds[i], ItemOr(skillLevels, i, 1));
  for (size_t i = 0; i < dragonIds.size(); ++i) {
    auto row = Lookup<DragonGenieConfig>(dragonIds[i]);
    if (!row) continue;
    int32_t level = ItemOr(dragonLevels, i, 1);
    auto isReached = [level](int32_t needed) { return needed <= level; };
    // Turns the dragon's own level into that of its skills by counting the thresholds it has
    // reached: with thresholds 1, 10 and 20, level 12 gives 2. A count of 0 works like 1 in
    // `AtLevel`.
    AddDragon(row->Id, int32_t(std::ranges::count_if(row->SkillLevels, isReached)));
  }
}

Fighter FighterOf(Player& player) {
  const GamePlayerData& data = player.data;
  Fighter fighter;
  fighter.name = data.Name;
  fighter.roleId = data.RoleId;

  AttributeInfo hero = AttributesOf(player);
  AddAttributes(fighter.attributes, hero);
  AddModifiers(fighter.attributes, hero);
  ApplyBonus(fighter.attributes, BonusTypeEnum::FightAttr, hero.FightAttr);
  ApplyBonus(fighter.attributes, BonusTypeEnum::AntAttr, hero.AntAttr);
  fighter.reduceHeal = hero.ReduceHeal;

  if (data.MagicCircle)
    fighter.circleIndex = data.MagicCircle->BattleCircleId % MagicCircle::kIdOfIndexZero;
  if (data.Talent) FieldTalents(fighter, *data.Talent);
  if (data.DragonData) FieldDragons(fighter, *data.DragonData);
  if (data.SymbolData) FieldRunes(fighter, *data.SymbolData);
  if (data.GiftedData) FieldGifted(fighter, *data.GiftedData);
  return fighter;
}

void FitForDuel(Fighter& duelist, int32_t level) {
  constexpr float kUnchangedLevel = 60;
  float share = float(level) / kUnchangedLevel;
  // At level 30 the share is 0.5 and its fourth power 0.0625, so the defence bonus is -0.9375 and
  // health stays as it is. At level 90 defence is unchanged and the health bonus is 0.5.
  ApplyBonus(duelist.attributes, BonusTypeEnum::Defense, std::min(std::pow(share, 4.f), 1.f) - 1);
  ApplyBonus(duelist.attributes, BonusTypeEnum::Hp, std::max(share, 1.f) - 1);
}

Fighter MonsterOf(const MonsterRow& row) {
  // `roleId` stays empty, which is how `ResolveFight` knows that it has no winner's id to record.
  Fighter monster;
  monster.monsterId = row.Id;
  monster.name = row.MonsterName;
  AddAttributes(monster.attributes, row);
  monster.AddCompanions(row.BattleTalents, row.TalentLevels, row.BattleDragon, row.DragonLevels);
  return monster;
}

}  // namespace Sandbox
