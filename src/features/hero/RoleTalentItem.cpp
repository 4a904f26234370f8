/*
 * Draws single talents and whole tiers of the tree. The tier's Show fills its load bar and links,
 * then calls Show and ShowLinks on each talent's item. That order matters, since ShowLinks reads
 * the config that Show stores. Whether a tier is open is asked of GetGiftedTalents at each drawing
 * and not kept, so a change appears with the next Show.
 */
#include "features/hero/RoleTalentItem.h"

#include <algorithm>

#include "battle/bodies/BattleEffects.h"
#include "data/TalentData.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "records/growth/GiftedTalents.h"

COMPONENT_SOURCE(RoleTalentItem)
COMPONENT_SOURCE(RoleTalentListItem)

namespace {

void TintByState(Image* image, bool isOpen) {
  // Both settings are written in either state, so an item loses its grey when its tier opens.
  image->SetColor(Color::Hex(isOpen ? 0xFFFFFF : 0x888888));
  image->SetGrey(!isOpen);
}

// The colour tells the kind of bonus: a passive effect, a main attribute, a rate, or a trait.
const char* GetFrameOf(BonusTypeEnum type) {
  // The ranges follow the order of the enum, so a new bonus type gets its frame by where it is
  // inserted.
  if (type < BonusTypeEnum::Attack) return "cell_iris";
  if (type <= BonusTypeEnum::Speed) return "cell_leaf";
  return type < BonusTypeEnum::Strength ? "cell_sky" : "cell_orange";
}

}  // namespace

std::string DescribeGiftedTalent(const Ptr<GiftedConfig>& row, int32_t level) {
  // The level needn't be the learned one; the hero's page passes the next level for its preview.
  return Format(Utils::TextOf("GiftedConfig", row->Id, "_gifted_desc"),
                RoleGiftedData::GetBonusValue(level, row));
}

bool RoleTalentItem::IsOpen() const {
  return GetGiftedTalents().IsTierOpen(giftedConfig->GiftedLevel, giftedConfig->NeedNum);
}

void RoleTalentItem::Show(const Ptr<GiftedConfig>& row) {
  // Stored first, because IsOpen reads it.
  giftedConfig = row;
  int32_t level = GetGiftedTalents().GetGiftedLevel(row->Id);
  Frame->SetSprite(IsOpen() ? GetFrameOf(row->BonusType) : "cell_stone");
  Icon->SetSprite(row->Icon);
  TintByState(Icon, IsOpen());
  Lock->SetActive(!IsOpen());
  Pick->SetActive(level > 0);
  // At the highest level both Pick and Full are on.
  Full->SetActive(level >= row->MaxLevel);
  Count->SetText(fmt::format("{}/{}", level, row->MaxLevel));
}

void RoleTalentItem::ShowLinks(bool hasNextTier, bool isNextTierOpen) {
  TopLink->node->SetActive(giftedConfig->GiftedLevel > 1);
  TintByState(TopLink, IsOpen());
  BottomLink->node->SetActive(hasNextTier);
  // The lower link takes the state of the next tier, and so matches the upper links of the items
  // below it.
  TintByState(BottomLink, isNextTierOpen);
}

void RoleTalentItem::ShowSelected(const Ptr<GiftedConfig>& selected) {
  Light->SetActive(giftedConfig && selected && giftedConfig->Id == selected->Id);
}

void RoleTalentItem::PlayUpgrade() { BattleEffects::PlayOnce(*UpgradeParticle, "boxeffect"); }

void RoleTalentListItem::Show(const Ptr<RoleConfigsData>& tier, int32_t index) {
  const RoleGiftedData& tree = GetGiftedTalents();
  auto tiers = tree.GetRoleConfigsData();
  // At either end of the tree the neighbour is null.
  auto above = Utils::TryGetValue(tiers, index - 1), below = Utils::TryGetValue(tiers, index + 1);
  bool isOpen = tree.IsTierOpen(tier->GiftedLevel, tier->NeedNum);
  bool isNextOpen = below && tree.IsTierOpen(tier->GiftedLevel + 1, below->NeedNum);

  int32_t spent = tree.GetLevelCostNum(tier->GiftedLevel);
  // This also catches a CostMax of 0, which would otherwise divide below. With 6 spent of 20 the
  // bar fills to 0.3.
  bool isFull = spent >= tier->CostMax;
  LoadCount->SetText(tier->CostMax);
  LoadBar->SetSprite(isFull ? "bar_leaf" : "bar_sky");
  LoadBar->SetFillAmount(isFull ? 1 : float(spent) / float(tier->CostMax));
  LinkPoint->node->SetActive(tier->GiftedLevel > 1);
  TintByState(LinkPoint, isOpen);
  // The links lead up to the tier above, so the wider of the two decides. The first tier passes 0
  // and shows none.
  ShowRowLinks(above ? std::max(above->GiftedConfigs.size(), tier->GiftedConfigs.size()) : 0,
               isOpen);

  for (auto& row : tier->GiftedConfigs) {
    // GiftedLocation counts from 1, children from 0.
    Node* place = RoleTalentItems->Child(row->GiftedLocation - 1);
    if (!place) continue;
    place->SetActive(true);
    auto* item = place->Get<RoleTalentItem>();
    item->Show(row);
    item->ShowLinks(below != nullptr, isNextOpen);
  }
}

// The four links lie between the five places.
void RoleTalentListItem::ShowRowLinks(size_t widestTier, bool isOpen) {
  for (Node* link : RowLinks->Children()) {
    // Two talents stand at places 2 and 4, which the links with index 1 and 2 join by way of place
    // 3. Three talents reach the outer places and need all four links, and a single one needs
    // none.
    bool isInner = link->Index() == 1 || link->Index() == 2;
    link->SetActive(widestTier >= 3 || (widestTier == 2 && isInner));
    TintByState(link->Get<Image>(), isOpen);
  }
}
