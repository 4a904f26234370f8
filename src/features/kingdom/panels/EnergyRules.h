#pragma once

#include <cstdint>
#include <optional>
#include <string>

struct HealingRoomInfo;

namespace Props {
constexpr int32_t DragonFruit = 10906;
}

namespace GuildWar {

// How full a bar of energy is, from 0 to 1. Without a cap it is empty.
float EnergyShare(double energy, double cap);

int32_t WeaknessLevelOf(const HealingRoomInfo& room);  // 0 when not weakened
// The least energy with which the player may leave the base. It is higher while weakened.
int32_t RequiredEnergyOf(const HealingRoomInfo& room);
// The most that the reserve can add to the player's energy.
int32_t ReplenishLimitOf(const HealingRoomInfo& room);

// `since` is when the battle began, or 0 if that is unknown.
bool WasEnergyReset(const HealingRoomInfo& room, int64_t since);

struct Weakness {
  int32_t level = 0;
  int32_t percent = 0;  // of the energy cap, needed to leave the base
  int64_t secondsLeft = 0;
};
// None when the player isn't weakened, or no longer.
std::optional<Weakness> WeaknessOf(const HealingRoomInfo& room, int64_t now);

// Returns the Unix time of "2026-03-02T10:00:00.123+08:00". Without an offset the time is UTC.
std::optional<int64_t> ParseDateTime(const std::string& text);

}  // namespace GuildWar
