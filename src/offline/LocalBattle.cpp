/*
 * Reads and saves the levels of talent collections, turns a level into a permanent bonus, and
 * builds a ranking list of generated opponents. A collection comes out of the cache in
 * LocalDataManager, takes its numbers from its config row, and adds its bonus to sums that the
 * caller owns.
 */
#include "offline/LocalBattle.h"

#include <fmt/format.h>

#include "data/DataManager.h"
#include "data/LocalSave.h"
#include "engine/base/Random.h"
#include "foundation/config/Companions.h"
#include "offline/LocalData.h"
#include "offline/LocalDataManager.h"
#include "records/Lookup.h"
#include "records/Player.h"

void BonusAttributeData::AddUpBonus(BonusTypeEnum type, float value) {
  // The enum value is the index of the field in FIELDS, so no switch is needed. A type beyond the
  // last field is ignored.
  auto& fields = TypeOf<BonusAttributeData>().fields();
  if (size_t(type) >= fields.size()) return;
  *reinterpret_cast<float*>(reinterpret_cast<char*>(this) + fields[size_t(type)].offset) += value;
}

Ptr<TalentCollectionData> TalentCollectionData::GetData(int32_t collectionId) {
  // This is a reference to the cache slot, so the assignments below fill the cache. A collection
  // that was never saved starts at level 0.
  auto& data = LocalDataManager::Instance().talentCollections[collectionId];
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
  // Level 1 gives the initial bonus alone. With 0.02 at first and 0.01 per level, level 3 gives
  // 0.02 + 0.01 * 2 = 0.04.
  return getConfig()->PermanentBonusInit + getConfig()->PermanentBonusAdd * float(level - 1);
}
void TalentCollectionData::AddUpBonus(BonusAttributeData& sum) {
  if (float value = GetBonusValue(); value > 0)
    sum.AddUpBonus(getConfig()->PermanentBonusType, value);
}

void PvPRankData1::Init() {
  rankList = kEmpty;
  // Scores fall from 3000 to 1010 and levels from 200 to 1, so the player, who is appended with
  // 1000, keeps the list in descending order.
  for (int32_t i = 0; i < 200; ++i) {
    rankList.push_back(New<PvPUser>(20000 + i, 3000 - 10 * i, fmt::format("Player{}", i),
                                    Random::Range(10001, 10011), 200 - i));
  }
  auto& self = *LocalDataManager::Instance().LocalData;
  currentUser = New<PvPUser>(self.UserId, 1000, self.UserName);
  rankList.push_back(currentUser);
}

Ptr<PvPUser> PvPRankData1::GetCurrentUserData() {
  auto& self = *LocalDataManager::Instance().LocalData;
  // The search runs only while currentUser is unset, as it is not one of the FIELDS.
  for (size_t i = 0; !currentUser && i < rankList.size(); ++i) {
    if (rankList[i]->userId != self.UserId) continue;
    currentUser = rankList[i];
    currentRank = int32_t(i) + 1;
  }
  if (currentUser) {
    currentUser->dragonId = self.BattlePreviewDragonId;
    currentUser->level = Player().GameData->Level;
  }
  return currentUser;
}
