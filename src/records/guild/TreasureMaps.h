#pragma once

#include "records/guild/GuildWarTreasure.h"

// The rules of the guild war's treasure maps, which the screens and the local server share.
namespace TreasureMaps {

struct Size {
  int32_t fragment;  // the item that a map is made of
  int32_t exp;       // that the guild gains when a member uses the map
  const char* word;
  int32_t TreasureSenderReceiverData::* count;
};
inline constexpr Size kSizes[] = {{10908, 5, "small", &TreasureSenderReceiverData::type1},
                                  {10909, 10, "medium", &TreasureSenderReceiverData::type2},
                                  {10910, 20, "big", &TreasureSenderReceiverData::type3}};
// Returns null for an item that is no fragment.
const Size* SizeOf(int32_t fragment);

using Levels = List<Ptr<TreasureRewardDataList>>;
Levels ReadLevels();

struct Progress {
  int32_t level = 0, exp = 0, maxExp = 0;

  // Rises by one level at most. At the last level, or with a `maxExp` of 0, the bar stays full.
  Progress After(int32_t gainedExp, const Levels& levels) const;
  float Fill() const { return maxExp > 0 ? float(exp) / float(maxExp) : 1; }
  bool operator==(const Progress&) const = default;
};
Progress ProgressOf(const TreasureMapDataCollection& treasure);

// Marks an unused map as used, and adds its experience to the guild's.
void Use(TreasureMapDataCollection& treasure, TreasureNotification& map, const Levels& levels);

}  // namespace TreasureMaps
