/*
 * Finds the texts by which areas and groups are shown.
 */
#include "features/kingdom/hub/GroupTexts.h"

#include "engine/base/Language.h"
#include "foundation/utils/Localize.h"

std::string GuildWar::AreaName(const std::string& area) {
  auto name = Texts::Find("DezariDozeror", "dk_area_" + Language::Lower(area));
  return name.value_or(Texts::Literal(area));
}

std::string GuildWar::GroupName(size_t index) {
  // The keys count from 1, so index 0 takes dk_teambattledetail_group1.
  return Localize(Format("DezariDozeror/dk_teambattledetail_group{0}", index + 1));
}
