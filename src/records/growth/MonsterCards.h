#pragma once

#include <map>
#include <optional>

#include "engine/base/Reflect.h"
#include "foundation/config/Enums.h"

struct CardCollectionConfig;
struct GamePlayerData;
struct MonsterCardCollectionDetail;
struct MonsterCardDetail;

// The `Type` of a row of CardConfig.
enum class CardType { Monster = 1, Collection };

struct CardFragments {
  int64_t owned, needed;  // for the card's next level
};

struct MonsterCardsAllData {
  std::string RoleId;
  Map<std::string, Ptr<MonsterCardDetail>> MonsterCards;           // by id
  Map<std::string, Ptr<MonsterCardCollectionDetail>> Collections;  // by id
  FIELDS(RoleId, MonsterCards, Collections)

  // The player's record, or an empty one.
  static const MonsterCardsAllData& Of(const GamePlayerData& player);

  // Both are 0 for a card that isn't unlocked.
  int32_t GetMonsterLevel(int32_t cardId) const;
  int32_t GetMonsterBonusValue(int32_t cardId) const;
  // The lowest level among the collection's cards.
  int32_t GetCollectionLevel(int32_t collectionId) const;
  // What a step of a collection is worth; they count from 0.
  static float GetStepValue(const CardCollectionConfig& collection, int32_t step);
  // A collection is worth its highest step that is reached.
  static float BonusAtLevel(const CardCollectionConfig& collection, int32_t level);
  // Writes down the collections of a card that have another level now. The client and the local
  // server do this alike, since no reply tells of it.
  void UpdateCollectionsOf(int32_t cardId);

  // Returns none for a card at its top level, and for an unknown one.
  static std::optional<CardFragments> GetFragments(const GamePlayerData& player, int32_t cardId);
  static bool GetIsCanUpdrede(const GamePlayerData& player, int32_t cardId);
  static bool CanUpgradeAny(const GamePlayerData& player, CardType type);
  static std::string GetFragmentText(const GamePlayerData& player, int32_t cardId);
  static float GetFragmentValue(const GamePlayerData& player, int32_t cardId);  // may pass 1

  // Both have an entry for every type from Attack to AntAttr. The cards that belong to collections
  // count with the collections.
  std::map<BonusTypeEnum, float> GetCardsBonusTypeSumValues() const;
  std::map<BonusTypeEnum, float> GetCollectionsBonusTypeSumValues() const;
};

struct MonsterCardDetail {
  int32_t ConfigId = 0;
  int32_t Level = 0;      // 0 when not unlocked
  int32_t BonusType = 0;  // a BonusTypeEnum
  int32_t BonusValue = 0;
  FIELDS(ConfigId, Level, BonusType, BonusValue)
};

struct MonsterCardCollectionDetail {
  int32_t ConfigId = 0, Level = 0;
  List<int32_t> MonsterIds;
  float BonusType = 0;  // a BonusTypeEnum with decimals
  float BonusValue = 0;
  FIELDS(ConfigId, Level, MonsterIds, BonusType, BonusValue)
};
