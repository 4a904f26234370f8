#include <algorithm>

#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Lookups.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "sandbox/Handler.h"

// What a kill pays: the forge draws equipment, which is worn or sold, and bosses come for more.
namespace Sandbox {
namespace {

constexpr int32_t kDevilQualities = 37;
constexpr int32_t kFirstRank = 20001;
constexpr int64_t kStaminaOfADay = 20'000;
constexpr int32_t kPursuitSteps = 30, kPursuitsStored = 10, kPursuitsADay = 20;
constexpr int32_t kPiecesOfABoss = 3;
enum Challenge { kNone, kDevil, kSpecialBoss };

template <class Row>
const Ptr<Row>& Table(int32_t id) {
  return ConfigManager::Instance().Get<Row>(id);
}

// The chances that a piece can add, first those of its second attribute, then those of its third.
// Their weights begin at this row.
constexpr int32_t kFirstChance = 10005;
struct Chance {
  float EquipmentData::*piece;
  float AttributeInfo::*hero;
};
constexpr Chance kChances[] = {
    {&EquipmentData::Crit, &AttributeInfo::Crit},
    {&EquipmentData::Combo, &AttributeInfo::Combo},
    {&EquipmentData::Counter, &AttributeInfo::Counter},
    {&EquipmentData::Stun, &AttributeInfo::Stun},
    {&EquipmentData::SuckBlood, &AttributeInfo::SuckBlood},
    {&EquipmentData::Miss, &AttributeInfo::Miss},
    {&EquipmentData::AntCrit, &AttributeInfo::AntCrit},
    {&EquipmentData::AntCombo, &AttributeInfo::AntCombo},
    {&EquipmentData::AntCounter, &AttributeInfo::AntCounter},
    {&EquipmentData::AntStun, &AttributeInfo::AntStun},
    {&EquipmentData::AntSuckBlood, &AttributeInfo::AntSuckBlood},
    {&EquipmentData::AntMiss, &AttributeInfo::AntMiss},
};

// Of a hero who wears `instead` in its slot.
AttributeInfo Strength(const GameData& game, const EquipmentData* instead = nullptr) {
  auto& level = *Table<GameLevelConfig>(10000 + game.Level);
  AttributeInfo hero;
  hero.Hp = level.BaseHp;
  hero.Attack = level.BaseAttack;
  hero.Defense = level.BaseDefense;
  hero.Speed = level.BaseSpeed;
  auto add = [&](const EquipmentData& piece) {
    hero.Hp += piece.Hp;
    hero.Attack += piece.Attack;
    hero.Defense += piece.Defense;
    hero.Speed += piece.Speed;
    for (auto& chance : kChances) hero.*chance.hero += piece.*chance.piece;
  };
  for (auto& [slot, piece] : game.Equipments)
    if (!instead || slot != instead->Index) add(*piece);
  if (instead) add(*instead);

  auto weight = [](int32_t row) { return Table<AttributeIconConfig>(row)->Power; };
  double power = double(hero.Attack) * weight(10001) + double(hero.Hp) * weight(10002) +
                 double(hero.Defense) * weight(10003) + double(hero.Speed) * weight(10004);
  for (int32_t i = 0; i < int32_t(std::size(kChances)); ++i)
    power += double(hero.*kChances[i].hero) * 100 * weight(kFirstChance + i);
  hero.BattleValue = int64_t(power);
  return hero;
}

void UpdateStrength(Player& player) {
  player.data.AttributeInfo = New<AttributeInfo>(Strength(*player.data.GameData));
  player.Push("AttributeInfoUpdate", player.data.AttributeInfo);
}

template <class Row>
float DrawChance(int32_t index, int32_t quality) {
  auto& range = Table<Row>(10001 + index)->Quality[quality - 1];
  return Random::Range(range[0], range[1]);
}

Ptr<EquipmentData> Draw(const GameData& game, int32_t leastQuality) {
  auto& slots = ConfigManager::Instance().GetList<DragonConfig>();
  auto& slot = *slots[Random::Range(0, int32_t(slots.size()))];
  auto& odds = Table<OpenQualityConfig>(10000 + game.BuildingDeviceLevel)->Quality;
  int32_t drawn =
      int32_t(Utils::DrawByWeight(1, List<float>({odds.begin(), odds.end()})).at(0)) + 1;

  auto piece = New<EquipmentData>();
  piece->Id = Random::Guid();
  piece->ConfigId = slot.Id;
  piece->Index = slot.Id - 10001;
  piece->Level = std::max(1, game.Level + Random::Range(-2, 2));
  piece->Quality = std::max(leastQuality, drawn);
  auto grown = [&](float base, float bonus) {
    return int64_t(base * (1 + bonus * float(piece->Level - 1)) *
                   (1 + slot.QualityBonus * float(piece->Quality - 1)) * Random::Range(0.9f, 1.1f));
  };
  piece->Attack = grown(slot.BaseAttack, slot.AtkLevelBonus);
  piece->Hp = grown(slot.BaseHp, slot.HpLevelBonus);
  piece->Defense = grown(slot.BaseDefense, slot.DefLevelBonus);
  piece->Speed = grown(slot.BaseSpeed, slot.SpeedLevelBonus);
  if (piece->Quality >= 3) {
    piece->SecondaryIndex = Random::Range(0, 6);
    piece->SecondaryValue =
        DrawChance<SecondaryAttributeConfig>(piece->SecondaryIndex, piece->Quality);
    (*piece).*kChances[piece->SecondaryIndex].piece = piece->SecondaryValue;
  }
  if (piece->Quality >= 5) {
    piece->TertiaryIndex = Random::Range(0, 6);
    piece->TertiaryValue =
        DrawChance<TertiaryAttributeConfig>(piece->TertiaryIndex, piece->Quality);
    (*piece).*kChances[piece->TertiaryIndex + 6].piece = piece->TertiaryValue;
  }
  piece->Gold = slot.SellGold * piece->Level;
  piece->Exp = slot.SellExp * piece->Level;
  piece->BattleValue = Strength(game, piece.Get()).BattleValue - Strength(game).BattleValue;
  return piece;
}

void AddExp(Player& player, int32_t exp) {
  GameData& game = *player.data.GameData;
  game.TotalExp += exp;
  int32_t before = game.Level;
  int32_t last = ConfigManager::Instance().GetLastConfig<GameLevelConfig>()->Level;
  while (game.Level < last && game.TotalExp >= Table<GameLevelConfig>(10000 + game.Level)->TotalExp)
    ++game.Level;
  player.Push("ExpUpdate", ExpUpdate{game.TotalExp, game.Level});
  if (game.Level > before) UpdateStrength(player);
}

void Pay(Player& player, const EquipmentData& sold) {
  player.Add(Props::Gold, sold.Gold);
  AddExp(player, sold.Exp);
}

// Takes a piece that nobody has decided on; none when there is no such piece.
Ptr<EquipmentData> Take(GameData& game, const std::string& id) {
  for (auto* list : {&game.TempEquipments, &game.RewardEquipments}) {
    auto& pieces = list->Edit();
    auto found = std::ranges::find_if(pieces, [&](auto& piece) { return piece->Id == id; });
    if (found == pieces.end()) continue;
    auto piece = *found;
    pieces.erase(found);
    return piece;
  }
  return nullptr;
}

struct BossCounts {
  int32_t BossStorageMaxCount, BossStorageCurCount, BossMaxProgress, BossCurProgress,
      BossMaxDayCount, BossTodayCount;
  FIELDS(BossStorageMaxCount, BossStorageCurCount, BossMaxProgress, BossCurProgress,
         BossMaxDayCount, BossTodayCount)
};
void PushBosses(Player& player) {
  auto& data = player.data;
  player.Push("BossUpdate",
              BossCounts{data.BossStorageMaxCount, data.BossStorageCurCount, data.BossMaxProgress,
                         data.BossCurProgress, data.BossMaxDayCount, data.BossTodayCount});
}

// Every kill leads the hero a step nearer to the devil.
void Pursue(Player& player) {
  auto& data = player.data;
  if (data.BossStorageCurCount >= data.BossStorageMaxCount) return;
  if (++data.BossCurProgress >= data.BossMaxProgress) {
    data.BossCurProgress = 0;
    ++data.BossStorageCurCount;
  }
  PushBosses(player);
}

// What a boss drops at least.
int32_t Fight(Player& player, int32_t challenge) {
  auto& data = player.data;
  if (challenge == kDevil) {
    if (data.BossStorageCurCount < 1 || data.BossTodayCount >= data.BossMaxDayCount)
      throw Refusal("No pursuit times");
    --data.BossStorageCurCount;
    ++data.BossTodayCount;
    PushBosses(player);
  } else {
    auto& boss = player.Own<SpecialBossData>("SpecialBoss");
    if (boss.ChallengeTimes < 1) throw Refusal("No challenges today");
    --boss.ChallengeTimes;
    player.Push("SpecialBossUpdate", boss);
  }
  auto& qualities = Table<GameGlobalConfig>(kDevilQualities)->Value;
  size_t row = std::min<size_t>(data.GameData->BuildingDeviceLevel, qualities.size()) - 1;
  return std::stoi(qualities[row]);
}

Arrival forge([](Player& player) {
  auto& data = player.data;
  if (!data.IsRoleInit) return;
  GameData& game = *data.GameData;
  for (auto* list : {&game.TempEquipments, &game.RewardEquipments}) list->Edit();
  if (!data.UnLockIds.contains("10005")) data.UnLockIds["10005"] = 1;  // the automatic mode
  data.BossMaxProgress = kPursuitSteps;
  data.BossStorageMaxCount = kPursuitsStored;
  data.BossMaxDayCount = kPursuitsADay;
  data.PvPTicketMaxCount = 10;
  if (!data.UpgradeTask) data.UpgradeTask = New<UpgradeTask>(kFirstRank, kFirstRank + 1);
  UpdateStrength(player);

  auto& boss = player.Own<SpecialBossData>("SpecialBoss");
  player.server.After(1, [&player, &boss] { player.Push("SpecialBossUpdate", boss); });
});

void RefillStamina(Player& player) {
  player.Add(Props::Stamina, std::max<int64_t>(0, kStaminaOfADay - player.Count(Props::Stamina)));
}

NewDay forgeDay([](Player& player) {
  RefillStamina(player);
  player.data.BossTodayCount = 0;
  PushBosses(player);
  auto& boss = player.Own<SpecialBossData>("SpecialBoss");
  boss = {Time::UnixSeconds(), Time::UnixSeconds() + 3600, 1};
  player.Push("SpecialBossUpdate", boss);
});

// The rank, the forge and the monsters keep pace with the level, and every slot holds a piece.
Veteran forgeVeteran([](Player& player) {
  auto& data = player.data;
  GameData& game = *data.GameData;
  while (Table<LevelTaskConfig>(kFirstRank + game.Stage - 1)->MaxLevel < game.Level) ++game.Stage;
  data.UpgradeTask = New<UpgradeTask>(kFirstRank + game.Stage - 1, kFirstRank + game.Stage);
  game.BuildingDeviceLevel = 1 + (game.Level - 1) / 5;
  data.MonsterIndex = Table<MainMonsterAttConfig>(game.BuildingDeviceLevel)->CountRange[0];
  data.BossStorageCurCount = 3;
  RefillStamina(player);
  while (game.Equipments.size() < ConfigManager::Instance().GetList<DragonConfig>().size()) {
    auto piece = Draw(game, 1);
    game.Equipments[piece->Index] = piece;
  }
});

// `more` holds what the automatic mode looks for, which is no affair of the forge, and at its end
// the boss that has fallen and the kind of the draw.
Command build("BuildEquipment", [](Player& player, int32_t count, List<int32_t> more) {
  GameData& game = *player.data.GameData;
  int32_t challenge = more[7], type = more[8], leastQuality = 1;
  if (challenge != kNone || type != 0) {
    count = kPiecesOfABoss;
    if (challenge != kNone) leastQuality = Fight(player, challenge);
  } else {
    count = std::clamp<int32_t>(count, 1, std::max<int64_t>(1, player.Count(Props::Stamina)));
    player.Add(Props::Stamina, -count);
    Pursue(player);
  }
  if (type == 0) ++player.data.MonsterIndex;

  List<Ptr<EquipmentData>> drawn = kEmpty;
  for (int32_t i = 0; i < count; ++i) {
    drawn.push_back(Draw(game, leastQuality));
    game.TempEquipments.push_back(drawn.back());
    leastQuality = 1;  // one such piece is enough
  }
  return drawn;
});

Command sell("SellEquipment", [](Player& player, List<std::string> ids) {
  List<std::string> sold = kEmpty;
  for (auto& id : ids) {
    auto piece = Take(*player.data.GameData, id);
    if (!piece) continue;
    Pay(player, *piece);
    sold.push_back(id);
  }
  return sold;
});

Command setUp("SetupEquipment", [](Player& player, std::string id) {
  GameData& game = *player.data.GameData;
  for (auto& [slot, worn] : game.Equipments)
    if (worn->Id == id) return worn;  // asked for twice
  auto piece = Take(game, id);
  if (!piece) throw Refusal("This piece is gone");
  auto worn = std::exchange(game.Equipments[piece->Index], piece);
  if (worn) Pay(player, *worn);
  UpdateStrength(player);
  return piece;
});

}  // namespace
}  // namespace Sandbox
