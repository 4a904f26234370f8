#include "features/hero/RoleTalentOverViewUIView.h"

#include "data/TalentData.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/growth/GiftedTalents.h"

SCREEN_SOURCE(RoleTalentOverViewUI)

namespace {

constexpr float kUsualFontSize = 32, kLongNameFontSize = 25;
constexpr const char* kDerivedNames[] = {"attack", "life", "defense", "speed"};

TalentBonus::Line DescribeSum(BonusTypeEnum type, float sum) {
  bool isFlat = type <= BonusTypeEnum::Speed;
  return {
      .name = Utils::GetAttributeName2(type),
      .value = "+" + (isFlat ? std::to_string(int64_t(sum)) : FloatExtensions::ToPercentage(sum)),
      .fontSize = type > BonusTypeEnum::AntMiss ? kLongNameFontSize : kUsualFontSize};
}

}  // namespace

void RoleTalentOverViewUIView::OnStart() {
  std::vector<Ptr<GiftedConfig>> learned;
  for (auto& [id, talent] : GetGiftedTalents().AllGifted)
    learned.push_back(Lookup<GiftedConfig>(id));
  TalentContent.OnFill(
      [this](RoleTalentItem& cell, auto&) { cell.ShowSelected(PickGiftedConfig); });
  TalentContent.OnTap([this](const Ptr<GiftedConfig>& row) { Select(row); });
  TalentContent.Show(learned);
  if (!TalentContent.Records().empty()) Select(TalentContent.Records().front());
  FillBonuses();
}

void RoleTalentOverViewUIView::Select(const Ptr<GiftedConfig>& row) {
  PickGiftedConfig = row;
  SkillDetail->SetText(DescribeGiftedTalent(row, GetGiftedTalents().GetGiftedLevel(row->Id)));
  TalentContent.Refresh();
}

void RoleTalentOverViewUIView::FillBonuses() {
  auto sums = GetGiftedTalents().GetCardsBonusTypeSumValues();
  auto derived = RoleGiftedData::GetDerivedBonuses(sums);
  std::vector<TalentBonus::Line> lines;
  for (size_t i = 0; i < derived.size(); ++i) {
    lines.push_back({.name = Texts::Get("CharacterAttributes", kDerivedNames[i]),
                     .value = "+" + FloatExtensions::ToPercentage(derived[i]),
                     .fontSize = kUsualFontSize});
  }
  for (auto& [type, sum] : sums)
    if (type < BonusTypeEnum::Strength) lines.push_back(DescribeSum(type, sum));
  BonusContent.Show(lines);
}
