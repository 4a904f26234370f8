#include "features/talents/Talents.h"

#include <tuple>

#include "data/TalentData.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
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

std::string DescribeSkill(const TalentConfig& row, float first, float second) {
  if (row.BattleEffectInit.empty() || row.BattleEffectInit.size() > 2) return "";
  return Format(Utils::TextOf("TalentConfig", row.Id, "_battle_effect_desc"),
                FloatExtensions::ToPercentage(first), FloatExtensions::ToPercentage(second));
}

std::string DescribeBonus(const TalentCollectionConfig& row, float bonus) {
  return Utils::GainText(Texts::Get("CharacterAttributes", row.PermanentBonus1Desc),
                         FloatExtensions::ToPercentage(bonus));
}

// The first term of the table is a percentage.
float GetPromisedBonus(const TalentCollectionConfig& row, int32_t level) {
  return row.PermanentBonusInit / 100 + row.PermanentBonusAdd * float(level);
}

void Reload() {
  AskedBy poll(Asker::Poll);
  Commands::GetTalentData();
}

}  // namespace Talents
