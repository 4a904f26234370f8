/*
 * Gives the goddesses' screens their shared record, sort order and texts. The talent texts read a
 * talent from the goddess's row and take its value at the given stage, then write it as an
 * attribute gain or into the goddess's own sentence.
 */
#include "features/goddesses/GoddessTexts.h"

#include <algorithm>
#include <tuple>

#include "data/DataManager.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Player.h"

namespace Goddesses {

const FairyData& Stored() {
  // Static, so the returned reference stays valid and callers need no null test.
  static const FairyData none;
  return Player().FairyData ? *Player().FairyData : none;
}

std::vector<Ptr<GoddessConfig>> InCollectionOrder() {
  auto& table = ConfigManager::Instance().GetList<GoddessConfig>();
  std::vector<Ptr<GoddessConfig>> rows(table.begin(), table.end());
  // The minus signs put high values first: quality 5 at level 3 sorts before quality 4 at level 9.
  // The id comes last and settles ties, since this sort doesn't keep the order of equal rows.
  auto place = [](const Ptr<GoddessConfig>& row) {
    auto detail = Stored().DetailOf(row->Id);
    return detail->IsUnlock ? std::tuple(0, -row->Quality, -int64_t(detail->Level), row->Id)
                            : std::tuple(1, 0, int64_t(0), row->Id);
  };
  std::ranges::sort(rows, {}, place);
  return rows;
}

std::string NameOf(int32_t goddessId) { return Utils::TextOf("Godess", goddessId, "_name"); }

std::string AttributeName(int32_t type) { return Utils::GetAttributeName2(BonusTypeEnum(type)); }

std::string StageName(int32_t levelRowId) {
  return Texts::Find("GoddessLevelConfig", Format("{0}_goddess_level_stage_name", levelRowId))
      .value_or("");
}

std::string AttributeText(int32_t type, float fraction) {
  return Utils::GainText(AttributeName(type), FloatExtensions::ToPercentage(fraction));
}

std::string FirstTalentText(const GoddessConfig& row, int32_t stage) {
  FightTalent talent(row.FightTalent1);
  if (talent.type <= FightTalent::kLastAttribute)
    return AttributeText(talent.type, talent.At(stage));
  // These two types show a whole number, with the fraction cut off, so 12.9 reads 12. The others
  // show a percentage.
  bool isFlat = talent.type == 101 || talent.type == 104;
  return Format(Utils::TextOf("GoddessConfig", row.Id, "_god_talent_des"),
                isFlat ? std::to_string(int64_t(talent.At(stage)))
                       : FloatExtensions::ToPercentage(talent.At(stage)));
}

std::string SecondTalentText(const GoddessConfig& row, int32_t stage) {
  FightTalent talent(row.FightTalent2);
  return AttributeText(talent.type, talent.At(stage));
}

}  // namespace Goddesses
