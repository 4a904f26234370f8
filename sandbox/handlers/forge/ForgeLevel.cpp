#include <algorithm>

#include "engine/base/Time.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "sandbox/Handler.h"

// The forge grows for gold and time. Hourglasses, videos, diamonds and the guild shorten it.
namespace Sandbox {
namespace {

constexpr int32_t kGift = 10, kGemsForVideo = 50;
constexpr int64_t kHourglassSeconds = 300, kVideoSeconds = 1800, kVideoPause = 1800;
constexpr int64_t kHelpDelay = 5, kHelpPart = 10;

struct ForgeLevel {
  int64_t end = 0, nextVideo = 0;  // Unix seconds; no end: nothing under way
  bool welcomed = false;
  FIELDS(end, nextVideo, welcomed)
};
ForgeLevel& StateOf(Player& player) { return player.Own<ForgeLevel>("ForgeLevel"); }

void Follow(Player& player) {
  auto& state = StateOf(player);
  int64_t left = std::max<int64_t>(0, state.end - Time::UnixSeconds());
  GameData& game = *player.data.GameData;
  game.BuildingDeviceUpgradeNeedTime = state.end ? left : 0;
  game.BuildingDeviceNextAdTime = state.nextVideo;
  if (state.end == 0) return;
  if (left > 0) return player.server.After(double(left), [&player] { Follow(player); });
  state.end = 0;
  player.data.AssistanceTime = 0;
  player.Push("BuildingDeviceLevelUp", ++game.BuildingDeviceLevel);
}

Arrival arrive([](Player& player) {
  if (!player.data.IsRoleInit) return;
  if (!std::exchange(StateOf(player).welcomed, true))
    player.data.GameData->Asserts[Props::Hourglass] = kGift;
  Follow(player);
});

BuildingDeviceUpgrade Shorten(Player& player, int64_t seconds) {
  auto& state = StateOf(player);
  state.end = std::max(Time::UnixSeconds(), state.end - seconds);
  Follow(player);
  return {Time::UnixSeconds(), player.data.GameData->BuildingDeviceUpgradeNeedTime,
          state.nextVideo};
}

void CheckUnderWay(Player& player) {
  if (StateOf(player).end == 0) throw Refusal("The forge isn't growing just now");
}

Command upgrade("UpgradeBuildingDeviceLevel", [](Player& player) {
  auto& state = StateOf(player);
  auto& levels = ConfigManager::Instance();
  int32_t row = 10000 + player.data.GameData->BuildingDeviceLevel;
  if (state.end != 0) throw Refusal("The forge is growing already");
  if (row == levels.GetLastConfig<DragonChestLevelConfig>()->Id)
    throw Refusal("The forge can't grow any more");
  auto& cost = *levels.Get<DragonChestLevelConfig>(row);
  player.Add(Props::Gold, -cost.CostGoldCount);
  player.data.AssistanceTime = 0;
  state.end = Time::UnixSeconds() + cost.StageCostTime * 60;
  return Shorten(player, 0);
});

Command accelerate("BuildingDeviceAccelerateUpgrade", [](Player& player, int32_t count) {
  CheckUnderWay(player);
  if (count < 1) throw Refusal("No hourglass chosen");
  player.Add(Props::Hourglass, -count);
  return Shorten(player, count * kHourglassSeconds);
});

Command watch("BuildingDeviceAdAccelerateUpgrade", [](Player& player) {
  CheckUnderWay(player);
  auto& state = StateOf(player);
  if (Time::UnixSeconds() < state.nextVideo) throw Refusal("The next video is not ready yet");
  state.nextVideo = Time::UnixSeconds() + kVideoPause;
  return Shorten(player, kVideoSeconds);
});

Command pay("BuildingDeviceDiamondAccelerateUpgrade", [](Player& player) {
  CheckUnderWay(player);
  player.Add(Props::Gems, -kGemsForVideo);
  return Shorten(player, kVideoSeconds);
});

// Members answer after a while. All that the client sees of it is that the level comes earlier.
Command askGuild("RequestUnionAssistance", [](Player& player) {
  CheckUnderWay(player);
  if (player.data.UnionId.empty()) throw Refusal("Join a guild first");
  player.data.AssistanceTime = 1;
  player.server.After(kHelpDelay, [&player] {
    int64_t left = StateOf(player).end - Time::UnixSeconds();
    if (left > 0) Shorten(player, left / kHelpPart);
  });
  return true;
});

}  // namespace
}  // namespace Sandbox
