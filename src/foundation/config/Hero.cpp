/*
 * Defines the ConfigTables object for the hero row types and converts CellPoint to and from text.
 * Both conversions hand the work to the Vec2 versions.
 */
#include "foundation/config/Hero.h"

#include "engine/base/Log.h"
#include "foundation/ConfigTables.h"

static const ConfigTables<GameLevelConfig, GameLevelDescriptionContentConfig, LevelTaskConfig,
                          LevelTaskListConfig, MainMonsterConfig, MainMonsterAttConfig,
                          SeniorMonsterConfig, AppearanceConfig, CreateRoleConfig,
                          SkeletonPrefabConfig, BuffConfig, SkillBuffConfig, SkillConfig>
    heroTables;

bool Parse(std::string_view text, CellPoint& value) {
  if (text.find(',') == text.npos) return false;  // half a place is a fault of the table
  // The cast selects the Vec2 overload; without it this function would call itself without end. On
  // failure the value is reset, so no half-read place remains.
  if (!Parse(text, static_cast<Vec2&>(value))) {
    Log::Debug("no numbers: {}", std::string(text));
    value = {};
  }
  return true;
}

// Needs the cast for the same reason as Parse.
std::string Print(const CellPoint& value) { return Print(static_cast<const Vec2&>(value)); }
