#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>

#include "engine/base/Shared.h"

namespace DezariDozeror::DTO {
struct MapStatus;
}

namespace GuildWar {

// Tells in one line what each fight that the player has won on the map was worth. It hears of the
// fights by the map's polls.
class FightReport {
 public:
  // A server may list its latest report first or last, and none has an id. So a report is new if
  // it wasn't listed before the fight.
  using Known = std::multiset<std::string>;

  void Follow(const DezariDozeror::DTO::MapStatus& status);

 private:
  void Begin();
  void End();

  bool wasFighting = false;
  Ptr<std::optional<Known>> knownBefore;    // empty until the server has answered
  std::map<int32_t, int64_t> spoilsBefore;  // the counts of what fights can drop, by item id
};

}  // namespace GuildWar
