#include "features/talents/Talents.h"

#include <tuple>

#include "data/TalentData.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "net/Asker.h"
#include "net/commands/Talents.h"

namespace Talents {

std::vector<Ptr<TalentConfig>> ListRows() {
  std::vector<Ptr<TalentConfig>> rows;
  for (auto& row : ConfigManager::Instance().GetList<TalentConfig>())
    if (TalentData::GetTalentDetail(row->Id)) rows.push_back(row);
  return rows;
}

bool IsRarer(const TalentConfig& one, const TalentConfig& other) {
  return std::tie(one.Quality, one.Id) > std::tie(other.Quality, other.Id);
}

std::string NameOf(int32_t talentId) {
  return Utils::TextOf("TalentConfig", talentId, "_talent_name");
}

std::string SkillNameOf(int32_t talentId) {
  return Utils::TextOf("TalentConfig", talentId, "_talent_skill_name");
}

std::string CollectionNameOf(int32_t collectionId) {
  return Texts::Find("TalentCollection", fmt::format("{}_talent_collection_name", collectionId))
      .value_or("");
}

std::string FormatPercent(float fraction) { return Format("{0:f1}%", fraction * 100); }

std::string DescribeSkill(const TalentConfig& row, float first, float second) {
  if (row.BattleEffectInit.empty() || row.BattleEffectInit.size() > 2) return "";
  return Format(Utils::TextOf("TalentConfig", row.Id, "_battle_effect_desc"), FormatPercent(first),
                FormatPercent(second));
}

std::string DescribeBonus(const TalentCollectionConfig& row, float percent) {
  return Format("{0}+{1:f1}%", Texts::Get("CharacterAttributes", row.PermanentBonus1Desc), percent);
}

// The first term of the table is a percentage already.
float GetPromisedPercent(const TalentCollectionConfig& row, int32_t level) {
  return row.PermanentBonusInit + row.PermanentBonusAdd * float(level) * 100;
}

void Reload() {
  AskedBy poll(Asker::Poll);
  Commands::GetTalentData();
}

}  // namespace Talents
