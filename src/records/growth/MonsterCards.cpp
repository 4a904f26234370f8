/*
 * Works out what a player's monster cards and their collections are worth, and whether a card can
 * be upgraded. Card levels are the source: a collection's level is the lowest among its cards, and
 * its bonus follows from that level. The fragment functions all rest on GetFragments, which sets
 * the fragments the player holds against the price row for the card's present level. The bonus
 * sums read the stored collection records, so UpdateCollectionsOf has to run after a card's level
 * changes or they go stale.
 */
#include "records/growth/MonsterCards.h"

#include <algorithm>

#include "foundation/config/Companions.h"
#include "records/Lookup.h"
#include "records/Player.h"

namespace {

// The row that unlocks a card, so a price is found by adding the card's level: level 0 reads row
// 10001, level 3 reads row 10004.
constexpr int32_t kCardUnlockRow = 10001;  // of CardUpgradeConfig

// Fills in a 0 for each type first, so a caller finds an entry even when the player owns nothing.
// Cards without a row in CardConfig are left out.
std::map<BonusTypeEnum, float> SumCardsOfType(const MonsterCardsAllData& owned, CardType cardType) {
  std::map<BonusTypeEnum, float> sums;
  for (int32_t type = 0; type <= int32_t(BonusTypeEnum::AntAttr); ++type)
    sums[BonusTypeEnum(type)] = 0;
  for (auto& [id, card] : owned.MonsterCards) {
    if (!card) continue;
    auto& row = Lookup<CardConfig>(card->ConfigId);
    if (row && CardType(row->Type) == cardType)
      sums[BonusTypeEnum(card->BonusType)] += float(card->BonusValue);
  }
  return sums;
}

}  // namespace

const MonsterCardsAllData& MonsterCardsAllData::Of(const GamePlayerData& player) {
  // One shared empty record, so the returned reference stays valid and a player without data reads
  // as level 0 for any card.
  static const MonsterCardsAllData none;
  return player.MonsterCardData ? *player.MonsterCardData : none;
}

int32_t MonsterCardsAllData::GetMonsterLevel(int32_t cardId) const {
  auto card = MonsterCards.Get(std::to_string(cardId));
  return card ? card->Level : 0;
}

int32_t MonsterCardsAllData::GetMonsterBonusValue(int32_t cardId) const {
  auto card = MonsterCards.Get(std::to_string(cardId));
  return card ? card->BonusValue : 0;
}

int32_t MonsterCardsAllData::GetCollectionLevel(int32_t collectionId) const {
  auto& row = Lookup<CardCollectionConfig>(collectionId);
  // The first card's level seeds the minimum below, so an empty list has to leave here.
  if (!row || row->CollectionIds.empty()) return 0;
  int32_t lowest = GetMonsterLevel(row->CollectionIds[0]);
  // One locked card holds the whole collection back: levels 5, 3 and 0 give 0.
  for (int32_t cardId : row->CollectionIds) lowest = std::min(lowest, GetMonsterLevel(cardId));
  return lowest;
}

float MonsterCardsAllData::GetStepValue(const CardCollectionConfig& collection, int32_t step) {
  return collection.PermanentBonusInit + collection.PermanentBonusAdd * float(step);
}

float MonsterCardsAllData::BonusAtLevel(const CardCollectionConfig& collection, int32_t level) {
  // With thresholds 5, 10 and 20, level 12 reaches two of them, which is step 1: the initial bonus
  // plus one addition. Below 5 nothing is reached and the bonus is 0.
  auto reached =
      std::ranges::count_if(collection.MinTalentLevels, [=](int32_t at) { return at <= level; });
  return reached > 0 ? GetStepValue(collection, int32_t(reached) - 1) : 0;
}

// Call this after the card's new level is stored, since the collection's level is computed from
// MonsterCards.
void MonsterCardsAllData::UpdateCollectionsOf(int32_t cardId) {
  for (auto& row : ConfigManager::Instance().GetList<CardCollectionConfig>()) {
    if (std::ranges::count(row->CollectionIds, cardId) == 0) continue;
    int32_t level = GetCollectionLevel(row->Id);
    auto& known = Collections[std::to_string(row->Id)];
    // A collection without a record yet passes this test and gets one, even at level 0.
    if (known && known->Level == level) continue;
    known =
        New<MonsterCardCollectionDetail>(row->Id, level, row->CollectionIds.Copy(),
                                         float(row->PermanentBonusType), BonusAtLevel(*row, level));
  }
}

std::optional<CardFragments> MonsterCardsAllData::GetFragments(const GamePlayerData& player,
                                                               int32_t cardId) {
  auto& card = Lookup<CardConfig>(cardId);
  // The top level has no row, which is no reason for the warning of a look-up.
  auto& prices = ConfigManager::Instance().GetList<CardUpgradeConfig>();
  auto price = std::ranges::find(prices, kCardUnlockRow + Of(player).GetMonsterLevel(cardId),
                                 [](auto& row) { return row->Id; });
  if (!card || price == prices.end()) return std::nullopt;
  return CardFragments{player.GetPropsCount(card->FragmentId), (*price)->FragmentCount};
}

bool MonsterCardsAllData::GetIsCanUpdrede(const GamePlayerData& player, int32_t cardId) {
  auto fragments = GetFragments(player, cardId);
  // Holding exactly the needed number is enough. A card at its top level has no fragments record
  // and so can't be upgraded.
  return fragments && fragments->owned >= fragments->needed;
}

bool MonsterCardsAllData::CanUpgradeAny(const GamePlayerData& player, CardType type) {
  return std::ranges::any_of(ConfigManager::Instance().GetList<CardConfig>(), [&](auto& row) {
    return CardType(row->Type) == type && GetIsCanUpdrede(player, row->Id);
  });
}

std::string MonsterCardsAllData::GetFragmentText(const GamePlayerData& player, int32_t cardId) {
  // Without a price both numbers fall back to 0, and the text reads "0/0".
  auto [owned, needed] = GetFragments(player, cardId).value_or(CardFragments{});
  return std::to_string(owned) + "/" + std::to_string(needed);
}

float MonsterCardsAllData::GetFragmentValue(const GamePlayerData& player, int32_t cardId) {
  auto [owned, needed] = GetFragments(player, cardId).value_or(CardFragments{});
  // The test keeps the fallback of 0 needed from being a divisor. Holding 15 of 10 gives 1.5.
  return needed > 0 ? float(owned) / float(needed) : 0;
}

std::map<BonusTypeEnum, float> MonsterCardsAllData::GetCardsBonusTypeSumValues() const {
  return SumCardsOfType(*this, CardType::Monster);
}

std::map<BonusTypeEnum, float> MonsterCardsAllData::GetCollectionsBonusTypeSumValues() const {
  auto sums = SumCardsOfType(*this, CardType::Collection);
  // Adds the collections' own bonuses to those of their cards. The type is stored as a float, so
  // it goes through an integer to become the enum.
  for (auto& [id, collection] : Collections)
    if (collection) sums[BonusTypeEnum(int32_t(collection->BonusType))] += collection->BonusValue;
  return sums;
}
