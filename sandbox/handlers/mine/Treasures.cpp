/*
 * Runs a player's mine: it draws treasure parts, wears or grinds them, strengthens the hammer,
 * tracks bonds and turns the result into battle attributes. MineOf gives access to the shared
 * state. A part from FindTreasure waits in `Temp`, where SetupTreasure or ForgetTreasure takes the
 * first one. `AttributeInfo` is a stored sum of the hammer and the worn parts, so a change to
 * either must be followed by SumUpMine, and then by UpdatePower. Bonds and suits aren't in that
 * sum; treasuresPower adds them separately.
 */
#include "sandbox/handlers/mine/Treasures.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"
#include "foundation/config/Enums.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/config/TreasureMine.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/DragonSoul.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/mine/Shaft.h"
#include "sandbox/world/Chance.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/SeededChance.h"
#include "sandbox/world/Unlocks.h"

namespace Sandbox {
namespace {

using MineData = TreasureData::TreasureData;
using TreasureData::TreasureBondData;
using TreasureData::TreasurePart;
using AttributeTypes = DragonSoulAttributeData;

// Attack, life, defence and speed of a plain part of level 1.
constexpr float kPlainTreasure[] = {5, 45, 5, 1};
// The two gains count for each level or quality above 1. The rate grows with quality alone.
constexpr float kGainPerLevel = 0.12f, kGainPerQuality = 0.25f, kTreasureRatePerQuality = 0.001f;
constexpr int32_t kDustPerQuality = 3;
constexpr int32_t kLevelOfFirstRivalMiner = 45;

// What each suit raises, from the id 1 on.
constexpr BonusTypeEnum kSuitEffects[] = {
    BonusTypeEnum::FinalIncreaseDemage, BonusTypeEnum::FinalReduceDemage,
    BonusTypeEnum::IncreaseHeal, BonusTypeEnum::IncreaseCritDemage};

// A part has two different plain attributes. Higher levels add a rate and a resistance.
Ptr<TreasurePart> MakeTreasure(const TreasureConfig& slot, int32_t level, int32_t quality,
                               int32_t suit) {
  auto part = New<TreasurePart>(slot.Id - 1, slot.Id, level, quality);
  part->SkillId = slot.HasSuit() ? suit : 0;
  constexpr int32_t kPlainTypes = AttributeTypes::kFirstRate;
  // The offset runs from 1 to kPlainTypes - 1, so the second type can't equal the first. All four
  // are drawn, even when the level unlocks fewer.
  const int32_t types[] = {
      part->Type % kPlainTypes, (part->Type + Random::Range(1, kPlainTypes)) % kPlainTypes,
      Random::Range(AttributeTypes::kFirstRate, AttributeTypes::kFirstResistance),
      Random::Range(AttributeTypes::kFirstResistance, AttributeTypes::kTypeCount)};
  // Level 16 and quality 2 give (1 + 0.12 * 15) * (1 + 0.25 * 1) = 3.5, so a plain life of 45
  // becomes 157.5 before luck and rounding.
  float growth =
      (1 + kGainPerLevel * float(level - 1)) * (1 + kGainPerQuality * float(quality - 1));
  // Ends at the first unlock level that the part misses; those after it aren't looked at.
  for (size_t i = 0; i < std::size(types) && level >= slot.UnlockLevel[i]; ++i) {
    float luck = Random::Range(0.85f, 1.15f);
    // Rates leave `growth` out and stay unrounded: quality 4 gives 0.004 before luck, which
    // rounding would turn into 0.
    float value = types[i] < kPlainTypes ? std::round(kPlainTreasure[types[i]] * growth * luck)
                                         : kTreasureRatePerQuality * float(quality) * luck;
    part->Attribute.push_back(New<TreasureData::TreasureAttribute>(types[i], value));
  }
  return part;
}

// Builds the sums anew from the hammer's base values and the worn parts, so nothing of a replaced
// part remains in them.
void SumUpMine(MineData& mine) {
  auto& hammer = *TreasureData::HammerLevel(mine.QuaLevel);
  auto sums = New<DragonSoulAttributeInfo>(float(hammer.BaseHp), float(hammer.BaseDefense),
                                           float(hammer.BaseAttack));
  for (auto& part : mine.Parts)
    for (auto& each : part->Attribute) sums->OfType(each->AType) += each->Value;
  mine.AttributeInfo = sums;
}

// The order matters: the part has to be in place before the sums are taken over the worn parts.
void WearTreasure(MineData& mine, const Ptr<TreasurePart>& part) {
  mine.SetupTreasure(part);
  mine.SetupSkills();
  SumUpMine(mine);
}

// Wears the part on trial and compares the battle value before and after. The trial works on a
// copied list of parts and an empty list of skills, so that it doesn't write into the lists kept
// in `real`, and `mine = real` then brings the old state back. The result is negative when the
// part would make the player weaker.
int64_t MeasureTreasureGain(Player& player, const Ptr<TreasurePart>& part) {
  auto& mine = MineOf(player);
  MineData real = mine;
  int64_t before = AttributesOf(player).BattleValue;
  mine.Parts = mine.Parts.Copy();
  mine.TreasureSkillData = kEmpty;
  WearTreasure(mine, part);
  int64_t after = AttributesOf(player).BattleValue;
  mine = real;
  return after - before;
}

// A bond asks for a suit, or for at least a quality. Returns whether the book has changed.
bool EnterInBook(MineData& mine, TreasurePart& part) {
  bool isNew = false;
  for (auto& bond : mine.TreasureBonds) {
    auto& row = *Lookup<TreasureBondConfig>(bond->Id);
    for (size_t i = 0; i < row.TreasureType.size(); ++i) {
      // A place once filled stays filled, even when the part is ground later.
      if (row.TreasureType[i] != part.Type || bond->TreasureReady[i]) continue;
      int32_t wanted = row.QualityNum[i];
      // With 3 wanted, a part of suit 3 fits and one of suit 1 doesn't. A part without a suit
      // needs quality 3 or more.
      if (part.SkillId ? part.SkillId != wanted : part.Quality < wanted) continue;
      bond->TreasureReady[i] = true;
      isNew = true;
    }
  }
  return isNew;
}

Ptr<TreasurePart> RequirePendingTreasure(Player& player) {
  if (!MineOf(player).HasTemp()) throw Refusal("No treasure is waiting");
  return MineOf(player).Temp[0];
}

// `Temp` must not be empty here. Both commands make sure of it with RequirePendingTreasure, which
// looks at the same first place.
void DropPendingTreasure(MineData& mine) { mine.Temp.Edit().erase(mine.Temp.begin()); }

// Returns the rune dust that the part brings.
int32_t GrindTreasure(Player& player, const TreasurePart& part) {
  // Quality 4 and level 15 give 3 * 4 + 15 / 4 = 15, as the integer division drops the fraction.
  int32_t dust = kDustPerQuality * part.Quality + part.Level / 4;
  Grant(player, {{Props::RuneDust, dust}});
  return dust;
}

Command getTreasure("GetTreasure", [](Player& player) { return MineOf(player); });

Command setupTreasure("SetupTreasure", [](Player& player) {
  auto& mine = MineOf(player);
  auto part = RequirePendingTreasure(player);
  // Fetched before WearTreasure puts the new part in its place. When nothing was replaced, there
  // is nothing to grind and the dust is 0.
  auto replaced = mine.GetReplacedPart(part);
  WearTreasure(mine, part);
  DropPendingTreasure(mine);
  UpdatePower(player);
  return TreasureData::TreasureSetupResult{bool(replaced),
                                           replaced ? GrindTreasure(player, *replaced) : 0};
});

Command forgetTreasure("ForgetTreasure", [](Player& player) {
  auto part = RequirePendingTreasure(player);
  DropPendingTreasure(MineOf(player));
  return GrindTreasure(player, *part);
});

// At the last level the bar fills and stays full.
Command strengthenHammer("Strengthen", [](Player& player, int32_t count) {
  RequireMine(player);
  auto& mine = MineOf(player);
  if (mine.MaterialNeeded() < 1) throw Refusal("The hammers are as strong as they can be");
  // The count can't run past the current level, so nothing is lost when `QuaExp` goes back to 0
  // after a rise.
  if (count < 1 || count > mine.MaterialNeeded()) throw Refusal("That isn't what the level takes");
  Pay(player, {{TreasureData::HammerLevel(mine.QuaLevel)->CostItem, count}});
  // `Arousal` keeps the total over all levels, and FindTreasure takes its quality chances from it.
  // `QuaExp` counts within the level.
  mine.Arousal += count;
  mine.QuaExp += count;
  if (mine.MaterialNeeded() == 0 && TreasureData::HammerLevel(mine.QuaLevel + 1)) {
    ++mine.QuaLevel;
    mine.QuaExp = 0;
    SumUpMine(mine);
    UpdatePower(player);
  }
  return TreasureData::TreasureStrengthResult{mine.Arousal, mine.QuaLevel, mine.QuaExp};
});

Command activateTreasureBond("UpgradeTreasureCollection", [](Player& player, int32_t id) {
  auto bond = FirstWith(&TreasureBondData::Id, id, MineOf(player).TreasureBonds);
  if (!bond) throw Refusal("There is no such bond");
  if (bond->Activated) throw Refusal("This bond is active");
  if (!std::ranges::all_of(bond->TreasureReady, [](bool isReady) { return isReady; }))
    throw Refusal("Some of its treasures are still missing");
  // treasuresPower leaves the bond out until this is set, so the power has to be updated after it.
  bond->Activated = true;
  UpdatePower(player);
});

// Rivals keep no mine. Their hammer's values, counted thrice, stand for all of it.
void AddRivalsMine(Player& rival, AttributeInfo& hero) {
  // Level 47 gives 2 / 3 = 0 and adds nothing, 48 gives hammer level 1 and 75 gives 10. A level
  // without a row falls back to the last one.
  int32_t level = (rival.data.GameData->Level - kLevelOfFirstRivalMiner) / 3;
  if (level < 1) return;
  auto hammer = TreasureData::HammerLevel(level);
  if (!hammer) hammer = ConfigManager::Instance().GetLastConfig<TreasureQuaLevelConfig>();
  hero.Attack += 3 * hammer->BaseAttack;
  hero.Hp += 3 * hammer->BaseHp;
  hero.Defense += 3 * hammer->BaseDefense;
}

PowerShare treasuresPower([](Player& player, AttributeInfo& hero) {
  if (IsRivalId(player.id)) return AddRivalsMine(player, hero);
  // Tested before MineOf, which would otherwise set up a mine for a player who hasn't unlocked it.
  if (!HasMine(player)) return;
  auto& mine = MineOf(player);
  for (int32_t type = 0; type < AttributeTypes::kTypeCount; ++type)
    AddAttribute(hero, type, mine.AttributeInfo->OfType(type));
  for (auto& suit : mine.TreasureSkillData)
    AddAttribute(hero, int32_t(kSuitEffects[suit->SkillId - 1]),
                 Lookup<TreasureSkillConfig>(suit->SkillId)->EffectAt(suit->Level));
  for (auto& bond : mine.TreasureBonds)
    for (size_t i = 0; bond->Activated && i < bond->BonusType.size(); ++i)
      AddBonus(hero, BonusTypeEnum(bond->BonusType[i]), bond->BonusValue[i]);
});

Veteran veteransMine([](Player& player) {
  SeededChance chance("veteran's mine");
  auto& mine = MineOf(player);
  mine.Level = 16;
  mine.TotalExp = 42;
  mine.MapType = 2;
  mine.TreasureMap =
      Shaft::Make({"211342", "321234", "411123", "231532", "324352", "234223", "352243"});
  mine.QuaLevel = 10;
  mine.Arousal = mine.QuaExp = 24;
  // The total is the 24 of the current level plus the cost of levels 1 to 9.
  for (int32_t level = 1; level < mine.QuaLevel; ++level)
    mine.Arousal += TreasureData::HammerLevel(level)->CostNum;

  constexpr struct {
    int32_t level, quality, suit;
  } kWorn[] = {{15, 4, 0}, {14, 3, 0}, {11, 5, 0}, {16, 2, 0}, {13, 4, 3}, {10, 3, 1}, {15, 3, 3}};
  // One entry for each slot, from id 1 on. The hammer's level is set earlier because WearTreasure
  // sums up with it.
  for (int32_t slot = 1; auto [level, quality, suit] : kWorn) {
    mine.Temp = {MakeTreasure(*Lookup<TreasureConfig>(slot++), level, quality, suit)};
    EnterInBook(mine, *mine.Temp[0]);
    WearTreasure(mine, mine.Temp[0]);
  }
  mine.Temp = kEmpty;
  mine.TreasureBonds[0]->Activated = true;
});

}  // namespace

TreasureData::TreasureData& MineOf(Player& player) {
  auto& mine = player.Own<MineData>("TreasureMine");
  // A level above 0 marks a mine that is set up. A new one gets level 1 below, so the rest runs
  // once.
  if (mine.Level > 0) return mine;
  mine.RoleId = player.id;
  mine.Level = mine.QuaLevel = mine.MapType = 1;
  mine.TreasureMap =
      Shaft::Make({"321523", "232232", "342253", "223322", "253242", "322323", "234252"});
  for (auto& row : ConfigManager::Instance().GetList<TreasureBondConfig>()) {
    // One flag for each type of the bond, as EnterInBook walks both lists with the same index.
    List<BoolItem> found(std::vector<BoolItem>(row->TreasureType.size()));
    mine.TreasureBonds.push_back(
        New<TreasureBondData>(row->Id, found, false, row->BonusType, row->BonusValue));
  }
  SumUpMine(mine);
  return mine;
}

bool HasMine(Player& player) { return HasUnlocked(player, Feature::Mine); }

void RequireMine(Player& player) {
  if (!HasMine(player)) throw Refusal("The mine isn't open yet");
}

bool FindTreasure(Player& player) {
  auto& mine = MineOf(player);
  std::vector<Ptr<TreasureConfig>> slots;
  for (auto& slot : ConfigManager::Instance().GetList<TreasureConfig>())
    if (slot->UnlockSlo <= mine.Level && !FirstWith(&TreasurePart::ConfigId, slot->Id, mine.Temp))
      slots.push_back(slot);
  if (slots.empty()) return false;

  auto chances = TreasureData::ChancesAt(mine.Arousal);
  List<int32_t> qualities;
  List<float> weights;
  for (int32_t quality = 1; quality <= TreasureData::kQualities; ++quality) {
    if (chances[quality - 1] <= 0) continue;
    qualities.push_back(quality);
    weights.push_back(chances[quality - 1]);
  }
  int32_t quality = Utils::GetRandom(1, qualities, weights)[0];
  auto& slot = *DrawAny(slots);
  // The draw adds from -2 to 1. A mine of level 1 could thus come to -1, hence the floor of 1.
  int32_t level = std::max(1, mine.Level + Random::Range(-2, 2));
  // Drawn for any slot; MakeTreasure sets it to 0 when the slot has no suit.
  int32_t suit = Random::Range(0, int32_t(std::size(kSuitEffects))) + 1;

  auto part = MakeTreasure(slot, level, quality, suit);
  mine.Temp.push_back(part);
  part->BattleValue = MeasureTreasureGain(player, part);
  if (EnterInBook(mine, *part)) player.Push("UpdateTreasureBonds", mine.TreasureBonds);
  return true;
}

}  // namespace Sandbox
