#include <algorithm>

#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/GlobalNumber.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Privileges.h"
#include "records/growth/Levels.h"
#include "sandbox/Handler.h"
#include "sandbox/Server.h"
#include "sandbox/handlers/forge/Kills.h"
#include "sandbox/handlers/forge/Pieces.h"
#include "sandbox/handlers/monstermanual/Fragments.h"
#include "sandbox/handlers/sidebar/SpecialBoss.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Progress.h"

// Each kill draws a piece of equipment, which the player wears or sells. Bosses drop better pieces.
namespace Sandbox {
namespace {

constexpr int64_t kStaminaOfADay = 2'000, kStaminaOfANewcomer = 500;
constexpr int32_t kPursuitSteps = 30;
constexpr int32_t kPiecesOfABoss = 3, kFragmentsOfASpecialBoss = 10;
enum Challenge { kNone, kDevil, kSpecialBoss };

void PayOutForPiece(Player& player, const EquipmentData& sold) {
  player.Add(Props::Gold, sold.Gold);
  AddExp(player, sold.Exp);
  CountProgress(player, TaskTypeEnum::SellEquipmentTimes);
  CountProgress(player, TaskTypeEnum::SellEquipmentGolds, sold.Gold);
}

// Removes a piece from those that wait to be worn or sold. Returns none for an unknown id.
Ptr<EquipmentData> TakeWaitingPiece(GameData& game, const std::string& id) {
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
void PushBossCounts(Player& player) {
  auto& data = player.data;
  player.Push("BossUpdate",
              BossCounts{data.BossStorageMaxCount, data.BossStorageCurCount, data.BossMaxProgress,
                         data.BossCurProgress, data.BossMaxDayCount, data.BossTodayCount});
}

// Each kill is a step of the pursuit; a finished pursuit is stored as one fight with the devil.
void AdvancePursuit(Player& player) {
  auto& data = player.data;
  if (data.BossStorageCurCount >= data.BossStorageMaxCount) return;
  if (++data.BossCurProgress >= data.BossMaxProgress) {
    data.BossCurProgress = 0;
    ++data.BossStorageCurCount;
  }
  PushBossCounts(player);
}

// Spends one try at the devil or the special boss. Returns the least quality of its first piece.
int32_t SpendBossTry(Player& player, int32_t challenge) {
  auto& data = player.data;
  if (challenge == kDevil) {
    if (data.BossStorageCurCount < 1 || data.BossTodayCount >= data.BossMaxDayCount)
      throw Refusal("No fight is saved up yet");
    --data.BossStorageCurCount;
    ++data.BossTodayCount;
    PushBossCounts(player);
  } else {
    SpendSpecialBossTry(player);
  }
  auto& qualities = GlobalTexts(GlobalSetting::BossDropQualities);
  size_t row = std::min<size_t>(data.GameData->BuildingDeviceLevel, qualities.size()) - 1;
  return std::stoi(qualities[row]);
}

Arrival forge([](Player& player) {
  auto& data = player.data;
  if (!data.IsRoleInit) return;
  GameData& game = *data.GameData;
  for (auto* list : {&game.TempEquipments, &game.RewardEquipments}) list->Edit();
  data.BossMaxProgress = kPursuitSteps;
});

void RefillStamina(Player& player) {
  int64_t most = player.data.GameData->Level > 1 ? kStaminaOfADay : kStaminaOfANewcomer;
  player.Add(Props::Stamina, std::max<int64_t>(0, most - player.Count(Props::Stamina)));
}

NewDay forgeDay([](Player& player) {
  RefillStamina(player);
  player.data.BossTodayCount = 0;
  PushBossCounts(player);
});

// The veteran meets the monsters of its level, and has pursuits stored.
Veteran forgeVeteran([](Player& player) {
  auto& data = player.data;
  data.MonsterIndex =
      Lookup<MainMonsterAttConfig>(data.GameData->BuildingDeviceLevel)->CountRange[0];
  data.BossStorageCurCount = 3;
  RefillStamina(player);
});

// A better forge can draw several pieces for one monster.
int32_t MostDrawsForKill(const Player& player) {
  auto& row = LookupLevel<DragonChestLevelConfig>(player.data.GameData->BuildingDeviceLevel);
  return row ? row->CostEnergyLimit : 1;
}

// `more` tells whether the automatic mode is on, then its filter, which the server ignores. Its
// last two numbers are the boss that was killed and the kind of draw.
Command build("BuildEquipment", [](Player& player, int32_t count, List<int32_t> more) {
  GameData& game = *player.data.GameData;
  int32_t challenge = more[7], type = more[8], leastQuality = 1;
  if (type != 0) {
    count = CollectFlightSpoils(player);
  } else if (challenge != kNone) {
    count = kPiecesOfABoss;
    leastQuality = SpendBossTry(player, challenge);
    if (challenge == kSpecialBoss) DropCardFragments(player, kFragmentsOfASpecialBoss);
  } else {
    int64_t times = more[0] != 0 ? Cards::HeldValueOf(player.data, Cards::kForgeMultiplier) : 1;
    int64_t wanted = std::min(count, MostDrawsForKill(player)) * std::max<int64_t>(times, 1);
    count =
        int32_t(std::clamp<int64_t>(wanted, 1, std::max<int64_t>(1, player.Count(Props::Stamina))));
    player.Add(Props::Stamina, -count);
    AdvancePursuit(player);
    RewardKill(player);
  }
  if (type == 0) {
    ++player.data.MonsterIndex;
    CountProgress(player, TaskTypeEnum::KillMonsterTimes);
  }
  CountProgress(player, TaskTypeEnum::BuildEquipmentTimes, count);

  List<Ptr<EquipmentData>> drawn = kEmpty;
  for (int32_t i = 0; i < count; ++i) {
    drawn.push_back(DrawPiece(player, leastQuality));
    game.TempEquipments.push_back(drawn.back());
    leastQuality = 1;  // only the first piece is guaranteed
  }
  return drawn;
});

Command sell("SellEquipment", [](Player& player, List<std::string> ids) {
  List<std::string> sold = kEmpty;
  for (auto& id : ids) {
    auto piece = TakeWaitingPiece(*player.data.GameData, id);
    if (!piece) continue;
    PayOutForPiece(player, *piece);
    sold.push_back(id);
  }
  return sold;
});

// What a pending piece would gain depends on what is worn.
void ResendPendingPieces(Player& player) {
  GameData& game = *player.data.GameData;
  for (auto* list : {&game.TempEquipments, &game.RewardEquipments})
    for (auto& piece : *list) piece->BattleValue = MeasurePowerGain(player, piece);
  player.Push("TempEquipmentsUpdate", game.TempEquipments);
}

Command setUp("SetupEquipment", [](Player& player, std::string id) {
  GameData& game = *player.data.GameData;
  for (auto& [slot, worn] : game.Equipments)
    if (worn->Id == id) return worn;  // the request came twice
  auto piece = TakeWaitingPiece(game, id);
  if (!piece) throw Refusal("This piece is gone");
  auto worn = std::exchange(game.Equipments[piece->Index], piece);
  if (worn) PayOutForPiece(player, *worn);
  UpdatePower(player);
  CountProgress(player, TaskTypeEnum::QualityEquipmentCount);
  ResendPendingPieces(player);
  return piece;
});

}  // namespace
}  // namespace Sandbox
