#include "sandbox/world/Hero.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Props.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Levels.h"
#include "sandbox/Player.h"
#include "sandbox/world/Looks.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Ranks.h"
#include "sandbox/world/Unlocks.h"

namespace Sandbox {
namespace {

constexpr int32_t kFirstAttributeRow = 10001;
constexpr int32_t kLevelsPerForgeLevel = 5;

// The attributes in the order of their rows: first the flat ones, then the rates.
struct FlatAttribute {
  int64_t AttributeInfo::* value;
  float AttributeInfo::* bonus;
};
constexpr FlatAttribute kFlats[] = {{&AttributeInfo::Attack, &AttributeInfo::AttackBonus},
                                    {&AttributeInfo::Hp, &AttributeInfo::HpBonus},
                                    {&AttributeInfo::Defense, &AttributeInfo::DefenseBonus},
                                    {&AttributeInfo::Speed, &AttributeInfo::SpeedBonus}};
constexpr float AttributeInfo::* kRates[] = {&AttributeInfo::Crit,
                                             &AttributeInfo::Combo,
                                             &AttributeInfo::Counter,
                                             &AttributeInfo::Stun,
                                             &AttributeInfo::SuckBlood,
                                             &AttributeInfo::Miss,
                                             &AttributeInfo::AntCrit,
                                             &AttributeInfo::AntCombo,
                                             &AttributeInfo::AntCounter,
                                             &AttributeInfo::AntStun,
                                             &AttributeInfo::AntSuckBlood,
                                             &AttributeInfo::AntMiss,
                                             &AttributeInfo::IncreaseHeal,
                                             &AttributeInfo::IncreaseCritDamage,
                                             &AttributeInfo::ReduceCritDamage,
                                             &AttributeInfo::FinalIncreaseDamage,
                                             &AttributeInfo::FinalReduceDamage,
                                             &AttributeInfo::IncreaseSprite,
                                             &AttributeInfo::ReduceSprite,
                                             &AttributeInfo::ReduceHeal,
                                             &AttributeInfo::FightAttr,
                                             &AttributeInfo::AntAttr};
constexpr int32_t kFlatCount = int32_t(std::size(kFlats)), kRateCount = int32_t(std::size(kRates));

std::vector<std::function<void(Player&, AttributeInfo&)>>& PowerShares() {
  static std::vector<std::function<void(Player&, AttributeInfo&)>> shares;
  return shares;
}

const GameLevelConfig& LevelRow(int32_t level) { return *LookupLevel<GameLevelConfig>(level); }

// A rate's weight counts for each percent.
int64_t ComputePower(const AttributeInfo& hero) {
  int32_t row = kFirstAttributeRow;
  double power = 0;
  for (auto& flat : kFlats)
    power += double(hero.*flat.value) * Lookup<AttributeIconConfig>(row++)->Power;
  for (auto rate : kRates)
    power += double(hero.*rate) * 100 * Lookup<AttributeIconConfig>(row++)->Power;
  return int64_t(power);
}

}  // namespace

PowerShare::PowerShare(std::function<void(Player&, AttributeInfo&)> add) {
  PowerShares().push_back(std::move(add));
}

void AddAttribute(AttributeInfo& hero, int32_t index, double value) {
  if (index < 0 || index >= kFlatCount + kRateCount)
    throw std::out_of_range("no attribute " + std::to_string(index));
  if (index < kFlatCount)
    hero.*kFlats[index].value += std::llround(value);
  else
    hero.*kRates[index - kFlatCount] += float(value);
}

int32_t AttributeOfResistance(int32_t tertiaryIndex) {
  using enum BonusTypeEnum;
  constexpr std::array kResistances{AntCrit, AntCombo, AntCounter, AntStun, AntMiss, AntSuckBlood};
  return int32_t(kResistances.at(size_t(tertiaryIndex)));
}

void AddBonus(AttributeInfo& hero, BonusTypeEnum type, float value) {
  auto index = int32_t(type);
  if (index >= 0 && index < kFlatCount)
    hero.*kFlats[index].bonus += value;
  else
    AddAttribute(hero, index, value);
}

AttributeInfo AttributesOf(Player& player) {
  auto& level = LevelRow(player.data.GameData->Level);
  AttributeInfo hero{.Hp = level.BaseHp,
                     .Defense = level.BaseDefense,
                     .Attack = level.BaseAttack,
                     .Speed = level.BaseSpeed};
  for (auto& add : PowerShares()) add(player, hero);
  for (auto& flat : kFlats)
    hero.*flat.value += std::llround(double(hero.*flat.value) * (hero.*flat.bonus));
  hero.BattleValue = ComputePower(hero);
  return hero;
}

void UpdatePower(Player& player) {
  AddEarnedLooks(player);
  player.data.AttributeInfo = New<AttributeInfo>(AttributesOf(player));
  player.Push("AttributeInfoUpdate", player.data.AttributeInfo);
}

int64_t PowerOf(Player& player) {
  return player.data.AttributeInfo ? player.data.AttributeInfo->BattleValue : 0;
}

int64_t TalentPagesUpTo(int32_t level) {
  constexpr int32_t kPagesPerLevel = 3;
  int32_t first = UnlockLevelOf(Feature::GiftedTalents);
  return std::max(level - first + 1, 0) * kPagesPerLevel;
}

void AddExp(Player& player, int64_t exp) {
  GameData& game = *player.data.GameData;
  auto last = ConfigManager::Instance().GetLastConfig<GameLevelConfig>();
  game.TotalExp = int32_t(std::min(game.TotalExp + exp, last->TotalExp));
  int32_t before = game.Level;
  int32_t cap = std::min(last->Level, LevelCapOf(player));
  while (game.Level < cap && game.TotalExp >= LevelRow(game.Level).TotalExp) ++game.Level;
  player.Push("ExpUpdate", ExpUpdate{game.TotalExp, game.Level});
  if (game.Level == before) return;
  if (int64_t pages = TalentPagesUpTo(game.Level) - TalentPagesUpTo(before))
    player.Add(Props::TalentPage, pages);
  UpdatePower(player);
  CountProgress(player, TaskTypeEnum::MainLevel);
}

void PlaceAtLevel(Player& player, int32_t level) {
  GameData& game = *player.data.GameData;
  auto& row = LevelRow(level);
  game.Level = level;
  game.TotalExp = int32_t(row.PreviousExp + (row.TotalExp - row.PreviousExp) * 2 / 5);
  game.BuildingDeviceLevel = 1 + (level - 1) / kLevelsPerForgeLevel;

  int32_t stage = 1;
  while (Lookup<LevelTaskConfig>(kRankOfStageZero + stage)->MaxLevel < level) ++stage;
  BeginRank(player, stage);
}

}  // namespace Sandbox
