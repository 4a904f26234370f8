/*
 * Lists the learned talents, describes the picked one and adds up the bonuses of all. OnStart
 * fills the list and picks its first entry; later taps go through Select, which redraws the cells.
 * The sums are computed once, when the screen starts.
 */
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
constexpr BonusTypeEnum kBaseTypes[] = {BonusTypeEnum::Attack, BonusTypeEnum::Hp,
                                        BonusTypeEnum::Defense, BonusTypeEnum::Speed};

}  // namespace

void RoleTalentOverViewUIView::OnStart() {
  std::vector<Ptr<GiftedConfig>> learned;
  for (auto& [id, talent] : GetGiftedTalents().AllGifted)
    learned.push_back(Lookup<GiftedConfig>(id));
  // Runs as a cell is filled, so the Refresh in Select moves the highlight. It has to be set
  // before the list is shown.
  TalentContent.OnFill(
      [this](RoleTalentItem& cell, auto&) { cell.ShowSelected(PickGiftedConfig); });
  TalentContent.OnTap([this](const Ptr<GiftedConfig>& row) { Select(row); });
  TalentContent.Show(learned);
  details->SetActive(!TalentContent.Records().empty());
  // With nothing learned there is no first record to select and nothing to sum.
  if (TalentContent.Records().empty()) return;
  Select(TalentContent.Records().front());
  FillBonuses();
}

void RoleTalentOverViewUIView::Select(const Ptr<GiftedConfig>& row) {
  PickGiftedConfig = row;
  SkillDetail->SetText(DescribeGiftedTalent(row, GetGiftedTalents().GetGiftedLevel(row->Id)));
  TalentContent.Refresh();
}

// Talents raise the four base attributes by whole points, by a share, or by both.
void RoleTalentOverViewUIView::FillBonuses() {
  auto sums = GetGiftedTalents().GetCardsBonusTypeSumValues();
  auto shares = RoleGiftedData::GetDerivedBonuses(sums);
  std::vector<TalentBonus::Line> lines;
  // Types behind AntMiss in the enum get the smaller font.
  auto add = [&](BonusTypeEnum type, const std::string& value) {
    lines.push_back(
        {.name = Utils::GetAttributeName2(type),
         .value = value,
         .fontSize = type > BonusTypeEnum::AntMiss ? kLongNameFontSize : kUsualFontSize});
  };
  // Shares and kBaseTypes go by the same index, so their order has to agree.
  for (size_t i = 0; i < shares.size(); ++i) {
    std::string value;
    // The fraction is cut off, so a sum of 0.6 adds no points. Points of 120 with a share give
    // "+120 +" and the percentage; a share alone starts with "+". Without either the line is left
    // out.
    if (auto points = int64_t(sums[kBaseTypes[i]])) value = "+" + Utils::NumberToString(points);
    if (shares[i] > 0)
      value += (value.empty() ? "+" : " +") + FloatExtensions::ToPercentage(shares[i]);
    if (!value.empty()) add(kBaseTypes[i], value);
  }
  // The base attributes are listed above, so only the rates between Speed and Strength follow.
  for (auto& [type, sum] : sums)
    if (type > BonusTypeEnum::Speed && type < BonusTypeEnum::Strength && sum > 0)
      add(type, "+" + FloatExtensions::ToPercentage(sum));
  BonusContent.Show(lines);
}
