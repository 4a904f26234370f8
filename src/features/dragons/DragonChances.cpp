/*
 * Fills two screens that list figures by dragon quality: the chances of an offer, and what a
 * partner gives. Each screen builds its lines from configuration when it starts and passes them to
 * a list of `DragonQualityLine` elements.
 */
#include "features/dragons/DragonChances.h"

#include "foundation/config/Dragons.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/growth/Dragon.h"

COMPONENT_SOURCE(DragonQualityLine)
SCREEN_SOURCE(DragonRefreshProbablityUI)
SCREEN_SOURCE(DragonCooperateProbablityUI)

using FloatExtensions::ToPercentage;

void DragonQualityLine::Show(const Line& line, int32_t index) {
  // The index counts from 0 and the names from 1, so the first line is "probablity1".
  node->SetName("probablity" + std::to_string(index + 1));
  auto& kinds = ConfigManager::Instance().GetList<DragonGenieConfig>();
  // The banner belongs to the kinds, so it is borrowed from the first one of this quality. If
  // there is none, the sprite is left as it is.
  if (auto kind = FirstWith(&DragonGenieConfig::Quality, line.quality, kinds))
    banner->SetSprite(kind->QualityBanner);
  Name->SetText(
      Utils::TextOf("DragonQuality", kFirstQualityId + line.quality, "_dragon_quality_name"));
  value->SetText(line.text);
}

void DragonRefreshProbablityUIView::OnStart() {
  std::vector<DragonQualityLine::Line> chances;
  // The row's id serves as the quality.
  for (auto& row : ConfigManager::Instance().GetList<DragonRandomQualityConfig>())
    chances.push_back({row->Id, ToPercentage(row->Probability)});
  lines.Show(chances);
}

void DragonCooperateProbablityUIView::OnStart() {
  std::vector<DragonQualityLine::Line> gifts;
  for (int32_t quality = 1; quality <= Dragons::kBestQuality; ++quality) {
    auto share = Dragons::PartnerShare(quality), chance = Dragons::PartnerChance(quality);
    // Tests whether the values exist, not their size: a share of 0 would still be listed.
    if (!share || !chance) continue;
    gifts.push_back({quality, Localize("Common/dragon_colab_equip_des", ToPercentage(*share),
                                       ToPercentage(*chance))});
  }
  lines.Show(gifts);
}
