/*
 * Fills a panel with sixteen attribute values and up to four skill lines. Show walks a fixed table
 * of types and finds the text of each by its place in that table, while ValueText turns the sum of
 * one type into a plain number or a percentage. Nothing is kept between calls, so each Show sets
 * every value anew and switches each skill line on or off.
 */
#include "ui/attributes/AttributeOverview.h"

#include "engine/base/Format.h"
#include "engine/ui/Text.h"
#include "foundation/config/Enums.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/growth/DragonSoul.h"

COMPONENT_SOURCE(AttributeOverview)

namespace {

// The view needs the nodes MainSoulText0 to MainSoulText3. Skills past the fourth are not shown.
constexpr size_t kOverviewSkillLines = 4;

// Dodge stands before life steal here.
// clang-format off
constexpr BonusTypeEnum kOverviewRows[] = {
    BonusTypeEnum::Attack, BonusTypeEnum::Hp, BonusTypeEnum::Defense, BonusTypeEnum::Speed,
    BonusTypeEnum::Crit, BonusTypeEnum::Combo, BonusTypeEnum::Counter, BonusTypeEnum::Stun,
    BonusTypeEnum::Miss, BonusTypeEnum::SuckBlood,
    BonusTypeEnum::AntCrit, BonusTypeEnum::AntCombo, BonusTypeEnum::AntCounter,
    BonusTypeEnum::AntStun, BonusTypeEnum::AntMiss, BonusTypeEnum::AntSuckBlood};
// clang-format on

}  // namespace

void AttributeOverview::Show(const Ptr<DragonSoulAttributeInfo>& sums,
                             const std::vector<SkillLine>& skills) {
  // The number in the node's name is the place in kOverviewRows, not the value of the enum:
  // BonusType8 shows Miss and BonusType9 SuckBlood. Reordering the table moves values to other
  // nodes.
  for (size_t i = 0; i < std::size(kOverviewRows); ++i)
    node->Find(Format("BonusType{0}", i))->Get<Text>()->SetText(ValueText(sums, kOverviewRows[i]));

  skillBox->SetActive(!skills.empty());
  for (size_t i = 0; i < kOverviewSkillLines; ++i) {
    Node* line = skillBox->Find(Format("MainSoulText{0}", i));
    line->SetActive(i < skills.size());
    // The line is hidden by now, and going on would read past the end of `skills`.
    if (i >= skills.size()) continue;
    auto& [name, effect, level] = skills[i];
    line->Get<Text>()->SetText(Localize(
        "Common/tagged", name,
        Localize("Common/with_remark", effect, Format("<color=#ADFB3F>{0}/4</color>", level))));
  }
}

std::string AttributeOverview::ValueText(const Ptr<DragonSoulAttributeInfo>& sums,
                                         BonusTypeEnum type) {
  float value = sums ? sums->OfType(int32_t(type)) : 0;
  if (int32_t(type) < DragonSoulAttributeData::kFirstRate) return Format("{0}", value);
  return FloatExtensions::ToPercentage(value);
}
