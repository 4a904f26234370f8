#include "sandbox/handlers/forge/ForgeLevel.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "records/growth/Levels.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Progress.h"

// An upgrade of the forge costs gold and takes time, which hourglasses, videos, gems and the guild
// shorten.
namespace Sandbox {
namespace {

constexpr int32_t kStartingHourglasses = 10, kGemsForVideo = 50;
constexpr int64_t kHourglassSeconds = 300, kVideoSeconds = 1800, kVideoPause = 1800;

struct ForgeLevel {
  int64_t end = 0, nextVideo = 0;  // Unix seconds; `end` is 0 while no upgrade runs
  bool welcomed = false;
  int64_t lastSeen = 0;
  FIELDS(end, nextVideo, welcomed, lastSeen)
};

// When the clock has been set back, the deadlines move back with it.
ForgeLevel& UpgradeOf(Player& player) {
  auto& state = player.Own<ForgeLevel>("ForgeLevel");
  int64_t now = Time::UnixSeconds();
  int64_t setBack = std::exchange(state.lastSeen, now) - now;
  for (int64_t* deadline : {&state.end, &state.nextVideo})
    if (setBack > 0 && *deadline != 0) *deadline -= setBack;
  state.nextVideo = std::min(state.nextVideo, now + kVideoPause);
  return state;
}

void UpdateTimes(Player& player) {
  auto& state = UpgradeOf(player);
  GameData& game = *player.data.GameData;
  game.BuildingDeviceUpgradeNeedTime = std::max<int64_t>(0, state.end - Time::UnixSeconds());
  game.BuildingDeviceNextAdTime = state.nextVideo;
}
StateRefresh updateTimes(UpdateTimes);

// Updates the time left, and finishes the upgrade when none is.
void UpdateUpgrade(Player& player) {
  UpdateTimes(player);
  auto& state = UpgradeOf(player);
  if (state.end == 0) return;
  GameData& game = *player.data.GameData;
  int64_t left = game.BuildingDeviceUpgradeNeedTime;
  if (left > 0) return player.server.After(double(left), [&player] { UpdateUpgrade(player); });
  state.end = 0;
  player.data.AssistanceTime = 0;
  player.Push("BuildingDeviceLevelUp", ++game.BuildingDeviceLevel);
  CountProgress(player, TaskTypeEnum::BuildEquipmentLevel);
}

Arrival arrive([](Player& player) {
  if (!player.data.IsRoleInit) return;
  if (!std::exchange(UpgradeOf(player).welcomed, true))
    player.data.GameData->Asserts[Props::Hourglass] = kStartingHourglasses;
  UpdateUpgrade(player);
});

BuildingDeviceUpgrade ShortenUpgrade(Player& player, int64_t seconds) {
  auto& state = UpgradeOf(player);
  state.end = std::max(Time::UnixSeconds(), state.end - seconds);
  UpdateUpgrade(player);
  return {Time::UnixSeconds(), player.data.GameData->BuildingDeviceUpgradeNeedTime,
          state.nextVideo};
}

void RequireRunningUpgrade(Player& player) {
  if (UpgradeOf(player).end == 0) throw Refusal("The forge isn't growing just now");
}

Command upgrade("UpgradeBuildingDeviceLevel", [](Player& player) {
  auto& state = UpgradeOf(player);
  int32_t level = player.data.GameData->BuildingDeviceLevel;
  if (state.end != 0) throw Refusal("The forge is growing already");
  if (level == ConfigManager::Instance().GetLastConfig<DragonChestLevelConfig>()->Level)
    throw Refusal("The forge can't grow any more");
  auto& cost = *LookupLevel<DragonChestLevelConfig>(level);
  player.Add(Props::Gold, -cost.CostGoldCount);
  player.data.AssistanceTime = 0;
  state.end = Time::UnixSeconds() + cost.StageCostTime * 60;
  return ShortenUpgrade(player, 0);
});

Command accelerate("BuildingDeviceAccelerateUpgrade", [](Player& player, int32_t count) {
  RequireRunningUpgrade(player);
  if (count < 1) throw Refusal("No hourglass chosen");
  player.Add(Props::Hourglass, -count);
  return ShortenUpgrade(player, count * kHourglassSeconds);
});

Command watch("BuildingDeviceAdAccelerateUpgrade", [](Player& player) {
  RequireRunningUpgrade(player);
  auto& state = UpgradeOf(player);
  if (Time::UnixSeconds() < state.nextVideo) throw Refusal("The next video is not ready yet");
  state.nextVideo = Time::UnixSeconds() + kVideoPause;
  return ShortenUpgrade(player, kVideoSeconds);
});

Command pay("BuildingDeviceDiamondAccelerateUpgrade", [](Player& player) {
  RequireRunningUpgrade(player);
  player.Add(Props::Gems, -kGemsForVideo);
  return ShortenUpgrade(player, kVideoSeconds);
});

}  // namespace

int64_t ForgeUpgradeSecondsLeft(Player& player) {
  return std::max<int64_t>(0, UpgradeOf(player).end - Time::UnixSeconds());
}

void ShortenForgeUpgrade(Player& player, int64_t seconds) {
  if (UpgradeOf(player).end == 0) return;
  ShortenUpgrade(player, seconds);
  player.PushAll();  // no push tells only the new time
}

}  // namespace Sandbox
