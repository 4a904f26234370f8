/*
 * Builds the player's fighter for a battle on the device and rates its power. Attributes start
 * empty, take in equipment and level, and then the bonuses of the talent collections. The genie
 * and the handlers of the talents in use are attached last. The power is worked out from a newly
 * built fighter, so it follows the current state of the records.
 */
#include "data/DataManager.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "offline/BattleSimulator.h"
#include "offline/LocalBattle.h"
#include "offline/LocalData.h"
#include "records/Battle.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/fights/Attributes.h"
#include "records/growth/Levels.h"

namespace {

void AddEquipmentAndLevel(BattleAttributeData& attributes, const GameData& game) {
  for (auto& [slot, piece] : game.Equipments)
    if (piece) AddAttributes(attributes, *piece);
  // A level without a config row adds nothing, and the equipment still counts.
  if (auto& level = LookupLevel<GameLevelConfig>(game.Level)) {
    attributes.hp += level->BaseHp;
    attributes.defense += level->BaseDefense;
    attributes.attack += level->BaseAttack;
    attributes.speed += level->BaseSpeed;
  }
}

void AddCollectionBonuses(BattleAttributeData& attributes) {
  // Bonuses from all collections are summed first, so each kind is applied to the attributes once.
  BonusAttributeData bonus;
  for (auto& row : ConfigManager::Instance().GetList<TalentCollectionConfig>()) {
    auto collection = TalentCollectionData::GetData(row->Id);
    // Level 0 means not owned. GetBonusValue would count one step below the initial bonus there,
    // so such collections must be skipped.
    if (collection->level > 0) collection->AddUpBonus(bonus);
  }
  AddRates(attributes, bonus);
  AddResistances(attributes, bonus);
  AddModifiers(attributes, bonus);
  ApplyBonus(attributes, BonusTypeEnum::Attack, bonus.Attack);
  ApplyBonus(attributes, BonusTypeEnum::Hp, bonus.Hp);
  ApplyBonus(attributes, BonusTypeEnum::Defense, bonus.Defense);
  ApplyBonus(attributes, BonusTypeEnum::Speed, bonus.Speed);
}

void AttachHandlers(BattleEntity& fighter, const List<int32_t>& talentIds) {
  auto& simulator = BattleSimulator::Instance();
  for (int32_t id : talentIds) {
    // Talents for which the simulator has no handler are left out.
    if (auto handler = simulator.GetPlayerTalentBattleHandler(id))
      fighter.talentHandlers.push_back(handler);
  }
  fighter.genieBattleHandler = simulator.GetGenieBattleHandler(fighter.genie);
}

}  // namespace

Ptr<BattleEntity> GameLocalData::BattleDragonEntity() const {
  auto fighter = New<BattleEntity>();
  fighter->id = 1;
  // An id below 1 means that no dragon was chosen. That case and an id without a row both fall
  // back to the default prefab.
  auto look = BattlePreviewDragonId < 1 ? nullptr : Lookup<DragonConfig>(BattlePreviewDragonId);
  fighter->bodyPrefab = look ? look->BattlePrefabName : "BattleEntity_FlameDragon";
  fighter->attributeData = New<BattleAttributeData>();
  // The player's GameData must be loaded by now, because it is dereferenced unchecked.
  AddEquipmentAndLevel(*fighter->attributeData, *Player().GameData);
  AddCollectionBonuses(*fighter->attributeData);
  // The genie has to be set before AttachHandlers, which asks for the handler that fits it.
  fighter->genie = FirstWith(&DragonDetail::Id, BattleGenieId, GenieDatas);
  AttachHandlers(*fighter, InUseTalentIds);
  return fighter;
}

int64_t GameLocalData::GetTotalCE() const {
  BattleAttributeData own = *BattleDragonEntity()->attributeData;
  float rates = own.crit + own.combo + own.counter + own.stun + own.miss + own.suckBlood +
                own.antCrit + own.antCombo + own.antCounter + own.antStun + own.antMiss +
                own.antSuckBlood;
  // Hp 2810, attack 480, defense 390 and speed 140 give 2810 + 4800 + 2730 + 2100 = 12440. Rates
  // that sum to 0.25 then add 0.25 * 480 * 10 = 1200, for a power of 13640.
  int64_t base = own.hp + own.attack * 10 + own.defense * 7 + own.speed * 15;
  return WholePart(rates * float(own.attack) * 10 + float(base));
}
