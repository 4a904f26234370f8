/*
 * Gives the dragon soul screens their shared lookups: the soul and its worn parts come from the
 * server data, names, texts and looks from the config tables. A part or quality without a row
 * yields an empty name, the frame of an empty cell or an unchanged text colour.
 */
#include "features/souls/Souls.h"

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Format.h"
#include "engine/scene/Node.h"
#include "engine/ui/Text.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Settings.h"
#include "records/fights/Attributes.h"

namespace Souls {

// The static empty record lets this return a reference even without server data, so WornPart can
// search Parts with no null check.
const DragonSoulData& Owned() {
  static const DragonSoulData none;
  auto& player = DataManager::Instance().ServerData;
  return player && player->DragonSoulData ? *player->DragonSoulData : none;
}

Part WornPart(int32_t type) { return FirstWith(&DragonSoulItemData::Type, type, Owned().Parts); }

const DragonSoulAutoSetting& AutoSetting() { return *Settings().DragonSoulAutoSetting; }

std::string PartName(const DragonSoulItemData& part) {
  if (!Lookup<DragonSoulConfig>(part.ConfigId)) return "";
  return Utils::TextOf("DragonSoul", part.ConfigId, "_dragon_soul_name");
}

std::string QualityName(int32_t quality) {
  auto row = Utils::GetQualityConfig(quality);
  return row ? Utils::TextOf("DragonQuality", row->Id, "_dragon_quality_name") : "";
}

std::string SkillName(int32_t skillId) {
  return Utils::TextOf("DragonSoulSkill", skillId, "_dragon_soul_skill_name");
}

std::string SkillEffect(const DragonSoulSkillConfig& skill, int32_t level) {
  return Format(TranslateCell(skill.Describe),
                FloatExtensions::ToPercentage(skill.EffectAt(level)));
}

std::string AttributeName(int32_t type) { return Utils::GetAttributeName2(BonusTypeEnum(type)); }

std::string AttributeValueText(const DragonSoulAttributeData& attribute) {
  // Types from kFirstRate up hold fractions, so 0.05 reads "+5%"; the values below it are shown as
  // whole numbers.
  bool isRate = attribute.AType >= DragonSoulAttributeData::kFirstRate;
  return "+" + (isRate ? FloatExtensions::ToPercentage(attribute.Value)
                       : Utils::NumberToString(WholePart(attribute.Value)));
}

void ShowPartIcon(DragonSoulItemData& part, Image* icon, Image* frame) {
  // GetIcon is called only when the config row exists. An empty name then hides the icon's node,
  // while the frame stays visible in any case.
  std::string sprite = part.GetConfig() ? part.GetIcon() : "";
  icon->node->SetActive(!sprite.empty());
  icon->SetSprite(sprite);
  frame->SetSprite(part.GetQualityConfig() ? part.GetQualityConfig()->IconName : "cell_empty");
}

void PaintByQuality(Text* text, int32_t quality) {
  if (auto row = Utils::GetQualityConfig(quality)) text->SetColor(Utils::GetColor(row->ColorStr));
}

}  // namespace Souls
