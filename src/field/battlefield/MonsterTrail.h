#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Math.h"
#include "engine/base/Shared.h"

struct MainMonsterAttConfig;
struct MainMonsterConfig;

// The monsters of the field in their order: all kinds once, then all of them again in the next
// colour, and after the last colour the next stage begins. The device remembers the place.
class MonsterTrail {
 public:
  void Load();
  void Advance();

  std::string Name() const;  // "Wave 3-2"
  const Ptr<MainMonsterConfig>& Kind() const;
  Color Tint() const;
  float Scale() const;
  float BarHeight() const;

 private:
  void WrapAround();
  void Save() const;

  int32_t index = 0, level = 1, stage = 1;
};

// The health of monsters and bosses, which grows with the number of kills.
struct MonsterStrength {
  static Ptr<MainMonsterAttConfig> RowOf(int64_t kills);
  static int64_t Health(int64_t kills);
  static int64_t BossHealth(int64_t kills);
};
