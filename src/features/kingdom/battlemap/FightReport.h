#pragma once

#include <cstdint>
#include <map>

namespace DezariDozeror::DTO {
struct MapStatus;
}

namespace GuildWar {

// Tells in one line what each fight that the player has won on the map was worth. It hears of the
// fights by the map's polls.
class FightReport {
 public:
  void Follow(const DezariDozeror::DTO::MapStatus& status);

 private:
  bool wasFighting = false;
  std::map<int32_t, int64_t> spoilsBefore;  // the counts of what fights can drop, by item id
};

}  // namespace GuildWar
