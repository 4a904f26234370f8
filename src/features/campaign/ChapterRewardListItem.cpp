/*
 * Draws one milestone as a row with its title, its claim state and a cell for each reward,
 * rebuilding the cells on every Show.
 */
#include "features/campaign/ChapterRewardListItem.h"

#include "engine/ui/Views.h"
#include "features/backpack/ItemCells.h"
#include "foundation/config/Items.h"
#include "records/Lookup.h"
#include "ui/EquipmentProp.h"

COMPONENT_SOURCE(ChapterRewardListItem)

namespace {

constexpr float kMilestoneCellScale = 0.8f;

}  // namespace

void ChapterRewardListItem::Show(const Milestone& milestone) {
  ContentText->SetText(milestone.title);
  // Reached but unclaimed shows GetBtn, reached and claimed shows GotTips, and neither shows
  // UndoneBtn. Claimed without being reached would show none of them.
  UndoneBtn->SetActive(!milestone.isReached && !milestone.isClaimed);
  GetBtn->node->SetActive(milestone.CanBeClaimed());
  GotTips->SetActive(milestone.isReached && milestone.isClaimed);
  ShowCells(milestone);
}

void ChapterRewardListItem::ShowCells(const Milestone& milestone) {
  // A row can be shown again with another milestone, so the old cells go first.
  Content->DestroyChildren();
  for (auto& reward : milestone.items) {
    auto& item = Lookup<PropsConfig>(reward->itemId);
    // An item id without a row gets no cell, and the others still appear.
    if (!item) continue;
    auto* cell = Views::Make("BackpackGoodsItem", Content)->Get<BackpackGoodsItem>();
    cell->node->SetLocalScale(kMilestoneCellScale);
    cell->Name->node->SetActive(false);
    cell->SetGoods(item, reward->itemCount);
  }
  if (!milestone.piece) return;
  Utils::AddEquipmentProp(Content, milestone.piece,
                          [](Node* cell) { cell->SetLocalScale(kMilestoneCellScale); });
}
