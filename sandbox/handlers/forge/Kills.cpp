#include "sandbox/handlers/forge/Kills.h"

#include <algorithm>
#include <utility>

#include "engine/base/Time.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/GlobalNumber.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/GiftedTalents.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/arena/RankedArena.h"
#include "sandbox/handlers/monstermanual/Fragments.h"
#include "sandbox/world/Chance.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Rewards.h"

namespace Sandbox {
namespace {

constexpr int32_t kFlightTalent = 10001;
constexpr int32_t kMonstersOfAFlight = 24, kPiecesOfAFlight = 8;
constexpr int32_t kOneStrikeBuff = 10301, kBuffUses = 5;
constexpr int32_t kKillsPerTrigger = 17, kKillsPerDrop = 47, kKillsPerBuff = 71;
constexpr int32_t kKillsPerFragment = 83, kFragmentsOfARareKill = 2;
constexpr int32_t kKillsPerTicket = 31;
constexpr int32_t kSecondsOfRest = 8 * 3600, kSecondsOfSpeedBuff = 60;

struct Hunt {
  int64_t Kills = 0;
  int32_t FlightSpoils = 0;  // pieces that are won, but not drawn yet
  int64_t LastKillTime = 0, SpeedBuffEnd = 0;
  FIELDS(Kills, FlightSpoils, LastKillTime, SpeedBuffEnd)
};

struct FlightGauge {
  int32_t perKill, full;
};

// The setting reads "charge of a kill:full charge".
FlightGauge ReadFlightGauge() {
  constexpr auto kGauge = GlobalSetting::FlightGauge;
  return {GlobalNumber(kGauge), GlobalNumber(kGauge, 1)};
}

void SetFlightCharge(Player& player, int32_t charge) {
  if (std::exchange(player.data.OneStrikeProgress, charge) != charge)
    player.Push("UpdateOneStrikeProgress", charge);
}

// What can drop depends on the forge's level.
void DropItem(Player& player) {
  auto row =
      FirstWith(&BuildEquipmentDropsConfig::AnvilLevel, player.data.GameData->BuildingDeviceLevel,
                ConfigManager::Instance().GetList<BuildEquipmentDropsConfig>());
  if (!row) return;
  int32_t item = DrawAny(row->DropAssertId);
  DropOnBattlefield(player, {item, item == Props::Gold ? 100 * row->AnvilLevel : 2});
}

Command getOneStrikeNum("GetOneStrikeNum", [](Player& player) {
  auto& gifted = player.data.GiftedData;
  if (!gifted || gifted->GetGiftedLevel(kFlightTalent) < 1)
    throw Refusal("Activate talents to unlock");
  if (player.data.OneStrikeProgress < ReadFlightGauge().full)
    throw Refusal("You can't take off yet");
  SetFlightCharge(player, 0);
  player.Own<Hunt>("Hunt").FlightSpoils += kPiecesOfAFlight;
  return kMonstersOfAFlight;
});

// A hero who has rested strikes faster for a while. No push tells of that buff, so it comes with
// the login.
Arrival grantSpeedBuff([](Player& player) {
  Hunt& hunt = player.Own<Hunt>("Hunt");
  int64_t now = Time::UnixSeconds();
  bool hasRested = hunt.LastKillTime > 0 && now - hunt.LastKillTime >= kSecondsOfRest;
  if (hasRested) hunt.SpeedBuffEnd = now + kSecondsOfSpeedBuff;
});
StateRefresh countDownSpeedBuff([](Player& player) {
  int64_t left = player.Own<Hunt>("Hunt").SpeedBuffEnd - Time::UnixSeconds();
  player.data.SpecialBuffAccRemainTime = int32_t(std::clamp<int64_t>(left, 0, kSecondsOfSpeedBuff));
});

Veteran readyToFly([](Player& player) { player.data.OneStrikeProgress = ReadFlightGauge().full; });

}  // namespace

void RewardKill(Player& player) {
  auto& data = player.data;
  FlightGauge gauge = ReadFlightGauge();
  SetFlightCharge(player, std::min(data.OneStrikeProgress + gauge.perKill, gauge.full));
  // The client has counted this use of the buff already.
  if (data.SpecialBuffTimes > 0 && --data.SpecialBuffTimes == 0) data.SpecialBuffType = 0;

  Hunt& hunt = player.Own<Hunt>("Hunt");
  hunt.LastKillTime = Time::UnixSeconds();
  int64_t kills = ++hunt.Kills;
  if (kills % kKillsPerTrigger == 0) player.Push("TriggerTalent", data.RoleType);
  if (kills % kKillsPerTicket == 0) DropArenaTicket(player);
  if (kills % kKillsPerDrop == 0) DropItem(player);
  if (kills % kKillsPerFragment == 0) DropCardFragments(player, kFragmentsOfARareKill);
  if (kills % kKillsPerBuff == 0) {
    data.SpecialBuffType = kOneStrikeBuff;
    data.SpecialBuffTimes = kBuffUses;
    player.Push("SpecialBuffUpdate", AssertUpdate{kOneStrikeBuff, kBuffUses});
  }
}

int32_t CollectFlightSpoils(Player& player) {
  return std::exchange(player.Own<Hunt>("Hunt").FlightSpoils, 0);
}

}  // namespace Sandbox
