#include "field/battlefield/MonsterTrail.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/Preferences.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Numbers.h"
#include "records/Player.h"

namespace {

const List<Ptr<MainMonsterConfig>>& Kinds() {
  return ConfigManager::Instance().GetList<MainMonsterConfig>();
}

std::string PreferenceKey(const char* name) { return Player().RoleId + name; }

// A counter that is missing or out of range starts at `first`.
int32_t ReadCounter(const char* name, int32_t first) {
  constexpr int64_t kHighest = 1'000'000'000;
  int64_t stored = Preferences::GetInt(PreferenceKey(name), first);
  return stored < first || stored > kHighest ? first : int32_t(stored);
}

// Returns the entry of a level, or the last one when the list is shorter.
template <class T>
T ValueOfLevel(const List<T>& values, int32_t level, T otherwise) {
  return values.empty() ? otherwise : values[std::min(size_t(level), values.size()) - 1];
}

}  // namespace

void MonsterTrail::Load() {
  index = ReadCounter("monsterIndex", 0);
  level = ReadCounter("monsterLevel", 1);
  stage = ReadCounter("monsterStage", 1);
  WrapAround();
}

void MonsterTrail::Advance() {
  ++index;
  WrapAround();
  Save();
}

// Carries over to the next level or stage, also when the table has shrunk since the last start.
void MonsterTrail::WrapAround() {
  if (size_t(index) >= Kinds().size()) {
    index = 0;
    ++level;
  }
  if (size_t(level) > Kinds()[0]->MonsterColor.size()) {
    level = 1;
    ++stage;
  }
}

void MonsterTrail::Save() const {
  Preferences::SetInt(PreferenceKey("monsterIndex"), index);
  Preferences::SetInt(PreferenceKey("monsterLevel"), level);
  Preferences::SetInt(PreferenceKey("monsterStage"), stage);
}

std::string MonsterTrail::Name() const { return Localize("Field/monster_wave", stage, level); }

const Ptr<MainMonsterConfig>& MonsterTrail::Kind() const { return Kinds()[size_t(index)]; }

Color MonsterTrail::Tint() const {
  return Utils::ToColor(ValueOfLevel<std::string>(Kind()->MonsterColor, level, "FFFFFF"));
}
float MonsterTrail::Scale() const { return ValueOfLevel(Kind()->MonsterScale, level, 0.6f); }
float MonsterTrail::BarHeight() const { return ValueOfLevel(Kind()->MonsterHpY, level, 0.f); }

Ptr<MainMonsterAttConfig> MonsterStrength::RowOf(int64_t kills) {
  auto& rows = ConfigManager::Instance().GetList<MainMonsterAttConfig>();
  for (auto& row : rows)
    if (kills <= row->CountRange[1]) return row;
  return rows.back();
}

int64_t MonsterStrength::Health(int64_t kills) {
  auto row = RowOf(kills);
  return row->BaseHp + int64_t(float(kills - row->CountRange[0]) * row->HpLevelBonus);
}

int64_t MonsterStrength::BossHealth(int64_t kills) {
  auto row = RowOf(kills);
  return row->BossBaseHp + int64_t(float(kills - row->CountRange[0]) * row->BossHpLevelBonus);
}
