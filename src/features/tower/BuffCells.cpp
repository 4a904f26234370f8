#include "features/tower/BuffCells.h"

#include <algorithm>

#include "foundation/config/Campaign.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "ui/common/PropsUI.h"

COMPONENT_SOURCE(DungeonAttributeItem)
COMPONENT_SOURCE(DungeonBuffPickItem)

namespace {

bool ImprovesHeldBuff(const DungeonBonusAttributeData& offer) {
  return std::ranges::any_of(DungeonData::Instance().Additions(), [&](auto& held) {
    return held->AType == offer.AType && held->Quality == offer.Quality;
  });
}

}  // namespace

std::string BuffNameOf(int32_t buffId) {
  auto& row = Lookup<DungeonTowerBuffConfig>(buffId);
  return row ? Texts::Find("CharacterAttributes", row->BuffName).value_or(row->BuffName) : "";
}

std::string DescribeHeldBuff(const DungeonBonusAttributeData& buff) {
  return Utils::GainText(BuffNameOf(buff.ConfigId),
                         FloatExtensions::ToPercentage(buff.Value * float(buff.Level)));
}

void DungeonAttributeItem::Show(const DungeonData::Buff& buff, int32_t unlockLevelId) {
  AttributeData = buff;
  bool isOpen = DungeonData::Instance().HasReached(unlockLevelId);
  nodeContent->SetActive(!isOpen);
  nodeIcon->SetActive(isOpen && !buff);
  nodeSkill->SetActive(isOpen && buff);
  if (isOpen) {
    if (buff) ShowBuff(*buff);
    return;
  }
  auto& level = Lookup<DungeonTowerConfig>(unlockLevelId);
  unlockText->SetText(level ? Localize("Tower/slot_opens", level->Chapter, level->LevelNum) : "");
}

void DungeonAttributeItem::ShowBuff(const DungeonBonusAttributeData& buff) {
  auto& row = Lookup<DungeonTowerBuffConfig>(buff.ConfigId);
  auto attribute =
      row ? FirstWith(&AttributeIconConfig::AttributeType, BonusTypeEnum(row->BuffType),
                      ConfigManager::Instance().GetList<AttributeIconConfig>())
          : nullptr;
  skillBorder->SetSprite(row ? row->BgName : PropsUI::kUnknownBorder);
  skillIcon->SetSprite(attribute ? attribute->Icon : PropsUI::kUnknownIcon);
  skillContent->SetText(BuffNameOf(buff.ConfigId));
  if (row) skillContent->SetColor(Utils::ToColor(row->TxtColor));
  skillLevel->SetText(Utils::LevelText(buff.Level));
}

bool DungeonAttributeItem::CheckIsSelected(int32_t buffId) const {
  return AttributeData && AttributeData->ConfigId == buffId;
}

void DungeonBuffPickItem::Show(const DungeonData::Buff& offer) {
  node->SetActive(bool(offer));
  dungeonAttributeItem->Show(offer);
  if (!offer) return;
  dungeonAttributeItem->CheckUp(ImprovesHeldBuff(*offer));
  AttributeText->SetText(Format("{0}\n+{1}", BuffNameOf(offer->ConfigId),
                                FloatExtensions::ToPercentage(offer->Value)));
}

void DungeonBuffPickItem::MarkIfChosen(int32_t buffId) {
  dungeonAttributeItem->CheckSelected(buffId);
  Pick->SetActive(dungeonAttributeItem->CheckIsSelected(buffId));
}
