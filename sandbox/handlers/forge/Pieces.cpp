#include "sandbox/handlers/forge/Pieces.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/RewardPiece.h"
#include "records/growth/Levels.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/SeededChance.h"

namespace Sandbox {
namespace {

// The six rates that a piece's second attribute can be, then the six of its third. The hero's
// attributes have them in the same order, from this index on.
constexpr int32_t kFirstRateIndex = 4;
constexpr float EquipmentData::* kPieceRates[] = {
    &EquipmentData::Crit,    &EquipmentData::Combo,        &EquipmentData::Counter,
    &EquipmentData::Stun,    &EquipmentData::SuckBlood,    &EquipmentData::Miss,
    &EquipmentData::AntCrit, &EquipmentData::AntCombo,     &EquipmentData::AntCounter,
    &EquipmentData::AntStun, &EquipmentData::AntSuckBlood, &EquipmentData::AntMiss};

template <class Row>
float DrawRate(int32_t index, int32_t quality) {
  auto& range = Lookup<Row>(10001 + index)->Quality[quality - 1];
  return Random::Range(range[0], range[1]);
}

void DrawExtraAttributes(EquipmentData& piece) {
  if (piece.Quality >= 3) {
    piece.SecondaryIndex = Random::Range(0, 6);
    piece.SecondaryValue = DrawRate<SecondaryAttributeConfig>(piece.SecondaryIndex, piece.Quality);
  }
  if (piece.Quality >= 5) {
    piece.TertiaryIndex = Random::Range(0, 6);
    piece.TertiaryValue = DrawRate<TertiaryAttributeConfig>(piece.TertiaryIndex, piece.Quality);
  }
}

// Fills in what follows from a piece's kind, level and extra attributes.
void CompletePiece(EquipmentData& piece) {
  auto& slot = *Lookup<DragonConfig>(piece.ConfigId);
  piece.Index = slot.Id - 10001;
  piece.Gold = slot.SellGold * piece.Level;
  piece.Exp = slot.SellExp * piece.Level;
  if (piece.SecondaryIndex >= 0) piece.*kPieceRates[piece.SecondaryIndex] = piece.SecondaryValue;
  if (piece.TertiaryIndex < 0) return;
  int32_t rate = AttributeOfResistance(piece.TertiaryIndex) - kFirstRateIndex;
  piece.*kPieceRates[rate] = piece.TertiaryValue;
}

Ptr<EquipmentData> DrawForSlot(const GameData& game, const DragonConfig& slot,
                               int32_t leastQuality) {
  auto& odds = LookupLevel<OpenQualityConfig>(game.BuildingDeviceLevel)->Quality;
  int32_t drawn =
      int32_t(Utils::DrawByWeight(1, List<float>({odds.begin(), odds.end()})).at(0)) + 1;

  auto piece = New<EquipmentData>();
  piece->Id = Random::Guid();
  piece->ConfigId = slot.Id;
  piece->Level = game.Level + Random::Range(0, 3);  // as the level-up screen promises
  piece->Quality = std::max(leastQuality, drawn);
  auto grown = [&](float base, float bonus) {
    return int64_t(base * (1 + bonus * float(piece->Level - 1)) *
                   (1 + slot.QualityBonus * float(piece->Quality - 1)) * Random::Range(0.9f, 1.1f));
  };
  piece->Attack = grown(slot.BaseAttack, slot.AtkLevelBonus);
  piece->Hp = grown(slot.BaseHp, slot.HpLevelBonus);
  piece->Defense = grown(slot.BaseDefense, slot.DefLevelBonus);
  piece->Speed = grown(slot.BaseSpeed, slot.SpeedLevelBonus);
  DrawExtraAttributes(*piece);
  CompletePiece(*piece);
  return piece;
}

// Each slot has its own seed, so a rival's piece gets better with the level instead of changing.
void FillAllSlots(Player& player) {
  GameData& game = *player.data.GameData;
  for (auto& slot : ConfigManager::Instance().GetList<DragonConfig>()) {
    SeededChance chance(fmt::format("slot {} of {}", slot->Id, player.data.Name));
    auto piece = DrawForSlot(game, *slot, 1);
    game.Equipments[piece->Index] = piece;
  }
}

Veteran veteransPieces(FillAllSlots);
RivalShare rivalsPieces(FillAllSlots);

PowerShare wornPieces([](Player& player, AttributeInfo& hero) {
  for (auto& [slot, piece] : player.data.GameData->Equipments) {
    hero.Hp += piece->Hp;
    hero.Attack += piece->Attack;
    hero.Defense += piece->Defense;
    hero.Speed += piece->Speed;
    int32_t index = kFirstRateIndex;
    for (auto rate : kPieceRates) AddAttribute(hero, index++, (*piece).*rate);
  }
});

}  // namespace

int64_t MeasurePowerGain(Player& player, const Ptr<EquipmentData>& piece) {
  auto& worn = player.data.GameData->Equipments;
  int64_t before = AttributesOf(player).BattleValue;
  auto replaced = std::exchange(worn[piece->Index], piece);
  int64_t after = AttributesOf(player).BattleValue;
  if (replaced)
    worn[piece->Index] = replaced;
  else
    worn.erase(piece->Index);
  return after - before;
}

Ptr<EquipmentData> DrawPiece(Player& player, int32_t leastQuality) {
  auto& slots = ConfigManager::Instance().GetList<DragonConfig>();
  auto& slot = *slots[Random::Range(0, int32_t(slots.size()))];
  auto piece = DrawForSlot(*player.data.GameData, slot, leastQuality);
  piece->BattleValue = MeasurePowerGain(player, piece);
  return piece;
}

void GrantPiece(Player& player, int32_t itemId) {
  auto piece = PieceOfItem(*Lookup<PropsConfig>(itemId));
  piece->Id = Random::Guid();
  if (piece->SecondaryIndex < 0) DrawExtraAttributes(*piece);
  CompletePiece(*piece);
  piece->BattleValue = MeasurePowerGain(player, piece);
  player.data.GameData->RewardEquipments.push_back(piece);
  player.Push("TempEquipmentAdd", piece);
}

}  // namespace Sandbox
