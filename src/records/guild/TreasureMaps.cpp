#include "records/guild/TreasureMaps.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/json/Json.h"

namespace TreasureMaps {

const Size* SizeOf(int32_t fragment) {
  auto* found = std::ranges::find(kSizes, fragment, &Size::fragment);
  return found == std::end(kSizes) ? nullptr : found;
}

Levels ReadLevels() {
  constexpr const char* kKey = "DezariDozerorSeedData/treasure_reward_data";
  TreasureRewardData table;
  Json::Read(Assets::Read(kKey), table);
  return table.treasureRewardData;
}

Progress Progress::After(int32_t gainedExp, const Levels& levels) const {
  int64_t total = int64_t(exp) + gainedExp;
  bool hasNextLevel = maxExp > 0 && level >= 0 && size_t(level) < levels.size();
  if (total < maxExp || !hasNextLevel)
    return {level, int32_t(std::min<int64_t>(total, maxExp)), maxExp};
  return {level + 1, int32_t(total - maxExp), levels[size_t(level)]->ExpRequired};
}

Progress ProgressOf(const TreasureMapDataCollection& treasure) {
  return {treasure.levelMap, treasure.currentExp, treasure.maxExp};
}

void Use(TreasureMapDataCollection& treasure, TreasureNotification& map, const Levels& levels) {
  const Size* size = SizeOf(map.type);
  if (map.isReceive || !size) return;
  map.isReceive = true;
  Progress next = ProgressOf(treasure).After(size->exp, levels);
  treasure.levelMap = next.level;
  treasure.currentExp = next.exp;
  treasure.maxExp = next.maxExp;
}

}  // namespace TreasureMaps
