/*
 * Works out the local player's battle attributes and condenses them into one strength figure.
 * BattleDragonEntity starts from new attributes, adds the flat values of the equipment and of the
 * level's row, and then scales attack, hp, defense and speed by the collections' bonuses, so the
 * flat part has to come first. GetTotalCE builds a new fighter and keeps no result, so changed
 * equipment shows at its next call.
 */
#include "data/DataManager.h"
#include "data/local/LocalBattle.h"
#include "data/local/LocalData.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "records/Battle.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"

namespace {

// The id of a level's row is this plus the level, such as 10030 for level 30.
constexpr int32_t kLevelZeroId = 10000;

// The source is a piece of equipment or a sum of bonuses.
void AddRates(BattleAttributeData& sum, const auto& source) {
  sum.crit += source.Crit;
  sum.combo += source.Combo;
  sum.counter += source.Counter;
  sum.stun += source.Stun;
  sum.suckBlood += source.SuckBlood;
  sum.miss += source.Miss;
  sum.antCrit += source.AntCrit;
  sum.antCombo += source.AntCombo;
  sum.antCounter += source.AntCounter;
  sum.antStun += source.AntStun;
  sum.antSuckBlood += source.AntSuckBlood;
  sum.antMiss += source.AntMiss;
}

void AddEquipmentAndLevel(BattleAttributeData& sum) {
  const GameData& game = *Player().GameData;
  for (auto& [slot, piece] : game.Equipments) {
    // A slot can be listed without holding a piece.
    if (!piece) continue;
    sum.hp += piece->Hp;
    sum.defense += piece->Defense;
    sum.attack += piece->Attack;
    sum.speed += piece->Speed;
    AddRates(sum, *piece);
  }
  auto& level = *Lookup<GameLevelConfig>(kLevelZeroId + game.Level);
  sum.hp += level.BaseHp;
  sum.defense += level.BaseDefense;
  sum.attack += level.BaseAttack;
  sum.speed += level.BaseSpeed;
}

void AddCollectionBonuses(BattleAttributeData& sum) {
  // Summed over the collections first: two attack bonuses of 0.1 give the factor 1.2, whereas
  // applying them in turn would give 1.21.
  BonusAttributeData bonus;
  for (auto& row : ConfigManager::Instance().GetList<TalentCollectionConfig>()) {
    auto collection = TalentCollectionData::GetData(row->Id);
    if (collection->level > 0) collection->AddUpBonus(bonus);
  }
  // Rates are added as they are; only the four base values at the end are multiplied.
  AddRates(sum, bonus);
  sum.IncreaseHeal += bonus.IncreaseHeal;
  sum.IncreaseCritDamage += bonus.IncreaseCritDamage;
  sum.ReduceCritDamage += bonus.ReduceCritDamage;
  sum.FinalIncreaseDamage += bonus.FinalIncreaseDamage;
  sum.FinalReduceDamage += bonus.FinalReduceDamage;
  sum.IncreaseSprite += bonus.IncreaseSprite;
  sum.ReduceSprite += bonus.ReduceSprite;
  // The conversion cuts off the fraction: an attack of 105 with a bonus of 0.5 gives 157.5 and is
  // stored as 157.
  sum.attack = int64_t((1 + bonus.Attack) * float(sum.attack));
  sum.hp = int64_t((1 + bonus.Hp) * float(sum.hp));
  sum.defense = int64_t((1 + bonus.Defense) * float(sum.defense));
  sum.speed = int64_t((1 + bonus.Speed) * float(sum.speed));
}

}  // namespace

Ptr<BattleEntity> GameLocalData::BattleDragonEntity() const {
  auto fighter = New<BattleEntity>();
  fighter->id = 1;
  // An id below 1 means that no dragon is chosen, so the default body is used without a lookup.
  fighter->bodyPrefab = BattlePreviewDragonId < 1
                            ? "BattleEntity_FlameDragon"
                            : Lookup<DragonConfig>(BattlePreviewDragonId)->BattlePrefabName;
  fighter->attributeData = New<BattleAttributeData>();
  AddEquipmentAndLevel(*fighter->attributeData);
  AddCollectionBonuses(*fighter->attributeData);
  return fighter;
}

int64_t GameLocalData::GetTotalCE() const {
  Ptr<BattleAttributeData> sum = BattleDragonEntity()->attributeData;
  float rates = sum->crit + sum->combo + sum->counter + sum->stun + sum->miss + sum->suckBlood +
                sum->antCrit + sum->antCombo + sum->antCounter + sum->antStun + sum->antMiss +
                sum->antSuckBlood;
  // Hp 500, attack 40, defense 20 and speed 10 make 500 + 400 + 140 + 150 = 1190. Rates that sum
  // to 0.5 add 0.5 * 40 * 10 = 200, which gives 1390. Without attack the rates add nothing.
  int64_t base = sum->hp + sum->attack * 10 + sum->defense * 7 + sum->speed * 15;
  return int64_t(rates * float(sum->attack) * 10 + float(base));
}
