#include "records/growth/MonsterCards.h"

#include "foundation/config/Companions.h"
#include "records/Lookup.h"

namespace {

constexpr int32_t kMonsterCard = 1, kCollectionCard = 2;

std::map<BonusTypeEnum, float> SumCardsOfType(const MonsterCardsAllData& owned, int32_t cardType) {
  std::map<BonusTypeEnum, float> sums;
  for (int32_t type = 0; type <= int32_t(BonusTypeEnum::AntAttr); ++type)
    sums[BonusTypeEnum(type)] = 0;
  for (auto& [id, card] : owned.MonsterCards) {
    if (!card) continue;
    auto& row = Lookup<CardConfig>(card->ConfigId);
    if (row && row->Type == cardType)
      sums[BonusTypeEnum(card->BonusType)] += float(card->BonusValue);
  }
  return sums;
}

}  // namespace

std::map<BonusTypeEnum, float> MonsterCardsAllData::GetCardsBonusTypeSumValues() const {
  return SumCardsOfType(*this, kMonsterCard);
}

std::map<BonusTypeEnum, float> MonsterCardsAllData::GetCollectionsBonusTypeSumValues() const {
  auto sums = SumCardsOfType(*this, kCollectionCard);
  for (auto& [id, collection] : Collections)
    if (collection) sums[BonusTypeEnum(int32_t(collection->BonusType))] += collection->BonusValue;
  return sums;
}
