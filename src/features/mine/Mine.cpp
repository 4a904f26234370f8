#include "features/mine/Mine.h"

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/json/Json.h"
#include "engine/scene/Node.h"
#include "engine/ui/Graphic.h"
#include "features/souls/Souls.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/TreasureMine.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/TableTexts.h"
#include "records/Lookup.h"
#include "records/Settings.h"

namespace Mine {

const TreasureData::TreasureData& Owned() {
  static const TreasureData::TreasureData none;
  auto& mine = DataManager::Instance().treasureData;
  return mine ? *mine : none;
}

Part PendingPart() { return Owned().HasTemp() ? Owned().Temp[0] : nullptr; }

bool IsPending(const Part& part) {
  Part pending = PendingPart();
  return pending == part || Json::Write(pending) == Json::Write(part);
}

const TreasureAutoSetting& AutoSetting() { return *Settings().treasureAutoSetting; }

std::string SlotName(int32_t configId) {
  if (!Lookup<TreasureConfig>(configId)) return "";
  return Utils::TextOf("TreasureConfig", configId, "_treasure_name");
}

std::string PartName(TreasureData::TreasurePart& part) {
  return part.GetConfig() ? TranslateCell(part.ItemName()) : "";
}

std::string SkillName(int32_t skillId) {
  return Utils::TextOf("TreasureSkill", skillId, "_treasure_skill_name");
}

void ShowPartIcon(TreasureData::TreasurePart& part, Image* icon, Image* frame) {
  std::string sprite = part.GetConfig() ? part.GetIcon() : "";
  icon->node->SetActive(!sprite.empty());
  icon->SetSprite(sprite);
  auto& quality = part.GetQualityConfig();
  if (frame) frame->SetSprite(quality ? quality->IconName : "bg_border_00");
}

std::string AttributeValueText(const TreasureData::TreasureAttribute& attribute) {
  return Souls::AttributeValueText({attribute.AType, attribute.Value});
}

}  // namespace Mine
