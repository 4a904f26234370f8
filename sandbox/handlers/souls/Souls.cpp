#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/DragonSoul.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"

namespace Sandbox {
namespace {

using Attribute = DragonSoulAttributeData;

constexpr int32_t kFirstPartRow = 10001, kSlots = 6, kSlotsWithSkill = 4;
constexpr int32_t kLeastQualityWithSkill = 3;
constexpr float kSkillChance = 0.4f;
constexpr int32_t kExpOfABuild = 10;

// Attack, life, defence and speed of a plain part of level 1. They grow as equipment does.
constexpr float kBaseValues[] = {60, 500, 50, 10};
constexpr float kLevelBonus = 0.15f, kQualityBonus = 0.25f, kRatePerQuality = 0.002f;

// What each skill raises, from the id 1 on.
constexpr BonusTypeEnum kSkillEffects[] = {
    BonusTypeEnum::FinalIncreaseDemage, BonusTypeEnum::FinalReduceDemage,
    BonusTypeEnum::IncreaseCritDemage, BonusTypeEnum::IncreaseSprite};
constexpr int32_t kSkillCount = int32_t(std::size(kSkillEffects));

DragonSoulData& SoulOf(Player& player) {
  auto& soul = player.data.DragonSoulData;
  if (!soul) {
    soul = New<DragonSoulData>();
    soul->RoleId = player.id;
    soul->Level = 1;
    soul->AttributeInfo = New<DragonSoulAttributeInfo>();
  }
  return *soul;
}

// What a plain attribute of the part is worth on average.
float GetTypicalValue(const DragonSoulItemData& part, int32_t type) {
  return kBaseValues[type] * (1 + kLevelBonus * float(part.Level - 1)) *
         (1 + kQualityBonus * float(part.Quality - 1));
}

Ptr<Attribute> DrawAttribute(const DragonSoulItemData& part, int32_t type) {
  float luck = Random::Range(0.85f, 1.15f);
  if (type >= Attribute::kFirstRate)
    return New<Attribute>(type, kRatePerQuality * float(part.Quality) * luck);
  return New<Attribute>(type, std::round(GetTypicalValue(part, type) * luck));
}

// A part has two different plain attributes. Higher levels of the soul add a rate and a resistance.
Ptr<DragonSoulItemData> DrawPart(const DragonSoulData& soul, int32_t slot) {
  QualityChances chances = SoulChancesAt(soul.Arousal);
  auto part = New<DragonSoulItemData>();
  part->SoulLevel = soul.Level;
  part->Type = slot;
  part->ConfigId = kFirstPartRow + slot;
  part->Level = std::max(1, soul.Level + Random::Range(-1, 2));
  part->Quality =
      int32_t(Utils::DrawByWeight(1, List<float>({chances.begin(), chances.end()})).at(0)) + 1;

  int32_t first = slot % Attribute::kFirstRate;
  const int32_t types[] = {
      first, (first + Random::Range(1, Attribute::kFirstRate)) % Attribute::kFirstRate,
      Random::Range(Attribute::kFirstRate, Attribute::kFirstResistance),
      Random::Range(Attribute::kFirstResistance, Attribute::kTypeCount)};
  auto& unlockLevels = Lookup<DragonSoulConfig>(part->ConfigId)->UnlockLevel;
  for (size_t i = 0; i < std::size(types) && soul.Level > unlockLevels[i]; ++i)
    part->Attribute.push_back(DrawAttribute(*part, types[i]));

  bool mayHaveSkill = slot < kSlotsWithSkill && part->Quality >= kLeastQualityWithSkill;
  if (mayHaveSkill && Random::Range(0.f, 1.f) < kSkillChance)
    part->SkillId = Random::Range(1, kSkillCount + 1);
  return part;
}

void SumUp(DragonSoulData& soul) {
  soul.AttributeInfo = New<DragonSoulAttributeInfo>();
  for (auto& part : soul.Parts)
    for (auto& each : part->Attribute) soul.AttributeInfo->OfType(each->AType) += each->Value;
}

void WearAndSumUp(DragonSoulData& soul) {
  soul.WearPendingPart();
  SumUp(soul);
}

int64_t MeasurePendingGain(Player& player) {
  int64_t before = AttributesOf(player).BattleValue;
  auto trial = New<DragonSoulData>(SoulOf(player));
  trial->Parts = trial->Parts.Copy();
  trial->WearPendingPart();
  auto real = std::exchange(player.data.DragonSoulData, trial);
  int64_t after = AttributesOf(player).BattleValue;
  player.data.DragonSoulData = real;
  return after - before;
}

// At the last level the bar stays full.
void AddBuildExp(Player& player) {
  auto& soul = SoulOf(player);
  int64_t needed = Lookup<DragonSoulLevelConfig>(soul.Level)->LevelupExp;
  soul.TotalExp += kExpOfABuild;
  if (soul.Level == ConfigManager::Instance().GetLastConfig<DragonSoulLevelConfig>()->Level) {
    soul.TotalExp = std::min(soul.TotalExp, needed);
  } else if (soul.TotalExp >= needed) {
    soul.TotalExp -= needed;
    ++soul.Level;
  }
  player.Push("DragonSoulExpUpdate", ExpUpdate{int32_t(soul.TotalExp), soul.Level});
}

const DragonSoulItemData& RequirePendingPart(Player& player) {
  if (!SoulOf(player).Temp) throw Refusal("No dragon soul is waiting");
  return *SoulOf(player).Temp;
}

// Returns the number of sparks that the part brings.
int64_t RecyclePart(Player& player, const DragonSoulItemData& part) {
  int64_t sparks = (part.Quality + 1) / 2;
  Grant(player, {{Props::SoulSpark, sparks}});
  return sparks;
}

DragonSoulResult EquipPendingPart(Player& player) {
  auto& soul = SoulOf(player);
  auto worn = FirstWith(&DragonSoulItemData::Type, RequirePendingPart(player).Type, soul.Parts);
  WearAndSumUp(soul);
  player.Push("DragonSoulAttributeUpdate", soul.AttributeInfo);
  UpdatePower(player);
  return {.IsReplace = bool(worn), .Recycle = worn ? RecyclePart(player, *worn) : 0};
}

// Parts of an older save have a tenth of the plain values that are drawn now.
void RaiseOldPart(DragonSoulItemData& part) {
  constexpr float kRise = 10, kLeastShare = 0.5f;
  for (auto& each : part.Attribute)
    if (each->AType < Attribute::kFirstRate &&
        each->Value < kLeastShare * GetTypicalValue(part, each->AType))
      each->Value *= kRise;
}

Arrival firstSoul([](Player& player) {
  auto& soul = SoulOf(player);
  for (auto& part : soul.Parts) RaiseOldPart(*part);
  SumUp(soul);
  if (!soul.Temp) return;
  RaiseOldPart(*soul.Temp);
  soul.Temp->BattleValue = MeasurePendingGain(player);
});

Unlocked firstEmbers(Feature::DragonSouls,
                     [](Player& player) { Grant(player, {{Props::SoulEmber, 10}}); });

Command getDragonSoul("GetDragonSoul", [](Player& player) { return SoulOf(player); });

Command buildDragonSoul("BuildDragonSoul", [](Player& player) {
  auto& soul = SoulOf(player);
  if (soul.Temp) throw Refusal("Wear or sell the waiting dragon soul first");
  Pay(player, {{Props::SoulEmber, 1}});
  soul.Temp = DrawPart(soul, Random::Range(0, kSlots));
  soul.Temp->BattleValue = MeasurePendingGain(player);
  AddBuildExp(player);
  CountProgress(player, TaskTypeEnum::DragonSoulGetTimes);
  return soul.Temp;
});

Command forgetDragonSoul("ForgetDragonSoul", [](Player& player) {
  int64_t sparks = RecyclePart(player, RequirePendingPart(player));
  SoulOf(player).Temp = nullptr;
  return sparks;
});

Command setupDragonSoul("SetupDragonSoul", EquipPendingPart);
Command replaceDragonSoul("ReplaceDragonSoul", EquipPendingPart);

Command arouseDragonSoul("Arousal", [](Player& player, int32_t count) {
  auto& soul = SoulOf(player);
  int32_t most = ConfigManager::Instance().GetLastConfig<DragonSoulQualityConfig>()->LevelRange[1];
  if (count > most - soul.Arousal) throw Refusal("The dragon soul can't be awakened that far");
  Pay(player, {{Props::SoulSpark, count}});
  return soul.Arousal += count;
});

PowerShare soulsPower([](Player& player, AttributeInfo& hero) {
  auto& soul = player.data.DragonSoulData;
  if (!soul) return;
  for (auto& part : soul->Parts)
    for (auto& each : part->Attribute) AddAttribute(hero, each->AType, each->Value);
  for (auto& skill : soul->DragonSoulSkillData)
    AddAttribute(hero, int32_t(kSkillEffects[skill->SkillId - 1]),
                 Lookup<DragonSoulSkillConfig>(skill->SkillId)->EffectAt(skill->Level));
});

// Fills a slot for each of the skills, in which 0 stands for a part without one.
void GrowSoul(Player& player, int32_t level, int32_t arousal, const std::vector<int32_t>& skills) {
  auto& soul = SoulOf(player);
  soul.Level = level;
  soul.TotalExp = Lookup<DragonSoulLevelConfig>(level)->LevelupExp * 3 / 5;
  soul.Arousal = arousal;
  for (int32_t slot = 0; int32_t skill : skills) {
    soul.Temp = DrawPart(soul, slot++);
    soul.Temp->SkillId = skill;
    WearAndSumUp(soul);
  }
}

Veteran veteransSoul([](Player& player) { GrowSoul(player, 12, 1800, {1, 2, 1, 4, 0, 0}); });

RivalShare rivalsSoul([](Player& rival) {
  int32_t ahead = LevelsPastUnlock(rival, Feature::DragonSouls);
  if (ahead < 0) return;
  std::vector<int32_t> skills(kSlots);
  for (int32_t slot = 0; slot < kSlotsWithSkill; ++slot)
    skills[slot] = Random::Range(1, kSkillCount + 1);
  int32_t lastLevel = ConfigManager::Instance().GetLastConfig<DragonSoulLevelConfig>()->Level;
  GrowSoul(rival, std::min(4 + ahead / 8, lastLevel), 12 * ahead, skills);
});

}  // namespace
}  // namespace Sandbox
