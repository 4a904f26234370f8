/*
 * Builds the local player's fighter and strength figure from equipment, level and talent
 * collections, and keeps the collections' levels and a generated ranking. BattleDragonEntity adds
 * the flat values of equipment and level first, so that ApplyBonus meets the full sums afterwards.
 * GetTotalCE builds such a fighter for its figure, so it follows the same path. The collections
 * come from one static map, which is filled on first use.
 */
#include "data/local/LocalBattle.h"

#include <fmt/format.h>

#include "data/DataManager.h"
#include "data/Hooks.h"
#include "data/LocalDataManager.h"
#include "data/LocalSave.h"
#include "data/local/LocalData.h"
#include "engine/base/Random.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/fights/Attributes.h"

namespace {

// Added to the level to give the id of its row: level 12 has the row 10012.
constexpr int32_t kLevelRowBase = 10000;

void AddEquipmentAndLevel(BattleAttributeData& attributes, const GameData& game) {
  for (auto& [slot, piece] : game.Equipments)
    if (piece) AddAttributes(attributes, *piece);
  if (auto& level = Lookup<GameLevelConfig>(kLevelRowBase + game.Level)) {
    attributes.hp += level->BaseHp;
    attributes.defense += level->BaseDefense;
    attributes.attack += level->BaseAttack;
    attributes.speed += level->BaseSpeed;
  }
}

void AddCollectionBonuses(BattleAttributeData& attributes) {
  // The collections are summed before anything is applied, so two attack bonuses of 0.1 reach
  // ApplyBonus as a single 0.2.
  BonusAttributeData bonus;
  for (auto& row : ConfigManager::Instance().GetList<TalentCollectionConfig>()) {
    auto collection = TalentCollectionData::GetData(row->Id);
    // Level 0 is skipped because GetBonusValue counts from level 1 and would otherwise give the
    // initial bonus less one step.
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

}  // namespace

Ptr<BattleEntity> GameLocalData::BattleDragonEntity() const {
  auto fighter = New<BattleEntity>();
  fighter->id = 1;
  // An id below 1 and an id without a row both lead to the default body.
  auto look = BattlePreviewDragonId < 1 ? nullptr : Lookup<DragonConfig>(BattlePreviewDragonId);
  fighter->bodyPrefab = look ? look->BattlePrefabName : "BattleEntity_FlameDragon";
  fighter->attributeData = New<BattleAttributeData>();
  AddEquipmentAndLevel(*fighter->attributeData, *Player().GameData);
  AddCollectionBonuses(*fighter->attributeData);
  fighter->genie = FirstWith(&DragonDetail::Id, BattleGenieId, GenieDatas);
  DataHooks::AttachBattleHandlers(*fighter, InUseTalentIds);
  return fighter;
}

int64_t GameLocalData::GetTotalCE() const {
  BattleAttributeData own = *BattleDragonEntity()->attributeData;
  float rates = own.crit + own.combo + own.counter + own.stun + own.miss + own.suckBlood +
                own.antCrit + own.antCombo + own.antCounter + own.antStun + own.antMiss +
                own.antSuckBlood;
  // Hp 1000, attack 100, defense 50 and speed 10 make 1000 + 1000 + 350 + 150 = 2500. Rates that
  // sum to 0.5 add 0.5 * 100 * 10 = 500, which gives 3000.
  int64_t base = own.hp + own.attack * 10 + own.defense * 7 + own.speed * 15;
  return WholePart(rates * float(own.attack) * 10 + float(base));
}

void BonusAttributeData::AddUpBonus(BonusTypeEnum type, float value) {
  // The enum's value is the index of the field: 1 reaches Hp, the second one. A value past the
  // last field is ignored, and so is a negative one, which turns into a huge size_t.
  auto& fields = TypeOf<BonusAttributeData>().fields();
  if (size_t(type) >= fields.size()) return;
  *reinterpret_cast<float*>(reinterpret_cast<char*>(this) + fields[size_t(type)].offset) += value;
}

Ptr<TalentCollectionData> TalentCollectionData::GetData(int32_t collectionId) {
  static Map<int32_t, Ptr<TalentCollectionData>> loaded;
  // A reference into the map, so the record that is loaded or created below stays there and later
  // callers share it, with its current level.
  auto& data = loaded[collectionId];
  auto key = fmt::format("TalentCollectionData_{}", collectionId);
  if (!data) data = LocalSave::Load<TalentCollectionData>(key);
  if (!data) data = New<TalentCollectionData>(collectionId);
  return data;
}
void TalentCollectionData::Save() const {
  LocalSave::Save(fmt::format("TalentCollectionData_{}", configId), *this);
}

const Ptr<TalentCollectionConfig>& TalentCollectionData::getConfig() {
  return Lookup(config, configId);
}
float TalentCollectionData::GetBonusValue() {
  // With an initial bonus of 0.05 and a step of 0.01, level 3 gives 0.05 + 0.01 * 2 = 0.07.
  return getConfig()->PermanentBonusInit + getConfig()->PermanentBonusAdd * float(level - 1);
}
void TalentCollectionData::AddUpBonus(BonusAttributeData& sum) {
  if (float value = GetBonusValue(); value > 0)
    sum.AddUpBonus(getConfig()->PermanentBonusType, value);
}

void PvPRankData1::Init() {
  rankList = kEmpty;
  // The first entry gets the id 20000, 3000 points and level 200, the last one 20199, 1010 points
  // and level 1, so the list begins in falling order of score.
  for (int32_t i = 0; i < 200; ++i) {
    rankList.push_back(New<PvPUser>(20000 + i, 3000 - 10 * i, fmt::format("Player{}", i),
                                    Random::Range(10001, 10011), 200 - i));
  }
  auto& self = *LocalDataManager::Instance().LocalData;
  currentUser = New<PvPUser>(self.UserId, 1000, self.UserName);
  // With 1000 points the player belongs below the last entry's 1010, which agrees with the initial
  // currentRank of 201.
  rankList.push_back(currentUser);
}

Ptr<PvPUser> PvPRankData1::GetCurrentUserData() {
  auto& self = *LocalDataManager::Instance().LocalData;
  // Searches only while currentUser is unset, which it is in a restored record, as FIELDS leaves
  // it out. A match at index 4 gives rank 5 and ends the loop.
  for (size_t i = 0; !currentUser && i < rankList.size(); ++i) {
    if (rankList[i]->userId != self.UserId) continue;
    currentUser = rankList[i];
    currentRank = int32_t(i) + 1;
  }
  if (currentUser) {
    // Renewed at each call, since the chosen dragon and the level can change after the entry was
    // made.
    currentUser->dragonId = self.BattlePreviewDragonId;
    currentUser->level = Player().GameData->Level;
  }
  return currentUser;
}
