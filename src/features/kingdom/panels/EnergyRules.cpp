#include "features/kingdom/panels/EnergyRules.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

#include "records/guild/GuildWarEnergy.h"
#include "records/guild/GuildWarMap.h"

namespace GuildWar {

int32_t WeaknessLevelOf(const HealingRoomInfo& room) {
  return room.WeakenedState ? room.WeakenedState->Level : 0;
}

float EnergyShare(double energy, double cap) {
  return cap > 0 ? float(std::clamp(energy / cap, 0.0, 1.0)) : 0;
}

int32_t RequiredEnergyOf(const HealingRoomInfo& room) {
  if (!room.Config) return 0;
  return WeaknessLevelOf(room) != 0 ? room.Config->WeakenedMinEnergy
                                    : room.Config->MinEnergyRequired;
}

int32_t ReplenishLimitOf(const HealingRoomInfo& room) {
  int64_t reserve = room.Energyball ? room.Energyball->CurrentEnergy : 0;
  int64_t missing = int64_t(room.FightEnergy) - room.CurrentEnergy;
  return int32_t(std::max<int64_t>(0, std::min(reserve, missing)));
}

bool WasEnergyReset(const HealingRoomInfo& room, int64_t since) {
  return since > 0 && room.Config && ParseDateTime(room.Config->LastResetTime).value_or(0) > since;
}

std::optional<Weakness> WeaknessOf(const HealingRoomInfo& room, int64_t now) {
  int32_t level = std::min(WeaknessLevelOf(room), WarEnergy::kMostWeakness);
  if (level < 1) return std::nullopt;
  auto start = ParseDateTime(room.WeakenedState->StartTime);
  int32_t seconds = level * WarEnergy::kWeaknessSecondsPerLevel;
  if (!start || *start + seconds <= now) return std::nullopt;
  return Weakness{level, WarEnergy::kPercentToLeave[level], *start + seconds - now};
}

std::optional<int64_t> ParseDateTime(const std::string& text) {
  using namespace std::chrono;
  int y = 0, h = 0, min = 0, s = 0, read = 0;
  unsigned m = 0, d = 0;
  if (std::sscanf(text.c_str(), "%4d-%2u-%2u%*1[T ]%2d:%2d:%2d%n", &y, &m, &d, &h, &min, &s,
                  &read) != 6)
    return std::nullopt;
  year_month_day date{year(y), month(m), day(d)};
  if (!date.ok()) return std::nullopt;
  seconds time = sys_days(date).time_since_epoch() + hours(h) + minutes(min) + seconds(s);

  if (size_t sign = text.find_first_of("+-", size_t(read)); sign != text.npos) {
    int offsetHours = 0, offsetMinutes = 0;
    if (std::sscanf(text.c_str() + sign + 1, "%2d:%2d", &offsetHours, &offsetMinutes) < 1)
      return std::nullopt;
    minutes offset = hours(offsetHours) + minutes(offsetMinutes);
    time += text[sign] == '+' ? -offset : offset;
  }
  return time.count();
}

}  // namespace GuildWar
