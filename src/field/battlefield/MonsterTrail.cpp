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

std::string Key(const char* name) { return Player().RoleId + name; }

// Lists of the table may be shorter than there are levels.
template <class T>
T OfLevel(const List<T>& values, int32_t level, T otherwise) {
  return values.empty() ? otherwise : values[std::min(size_t(level), values.size()) - 1];
}

}  // namespace

void MonsterTrail::Load() {
  index = int32_t(Preferences::GetInt(Key("monsterIndex"), 0));
  level = int32_t(Preferences::GetInt(Key("monsterLevel"), 1));
  stage = int32_t(Preferences::GetInt(Key("monsterStage"), 1));
  Settle();
}

void MonsterTrail::Advance() {
  ++index;
  Settle();
  Save();
}

// Also brings back what an older table has left behind.
void MonsterTrail::Settle() {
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
  Preferences::SetInt(Key("monsterIndex"), index);
  Preferences::SetInt(Key("monsterLevel"), level);
  Preferences::SetInt(Key("monsterStage"), stage);
  Preferences::Flush();
}

std::string MonsterTrail::Name() const { return fmt::format("Lv.{}-{}", stage, level); }

const Ptr<MainMonsterConfig>& MonsterTrail::Kind() const { return Kinds()[size_t(index)]; }

Color MonsterTrail::Tint() const {
  return Utils::ToColor(OfLevel<std::string>(Kind()->MonsterColor, level, "FFFFFF"));
}
float MonsterTrail::Scale() const { return OfLevel(Kind()->MonsterScale, level, 0.6f); }
float MonsterTrail::BarHeight() const { return OfLevel(Kind()->MonsterHpY, level, 0.f); }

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
