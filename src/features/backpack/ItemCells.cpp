#include "features/backpack/ItemCells.h"

#include "features/backpack/ItemDetailPopups.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "ui/UIManager.h"

void BackpackGoodsItem::OnBind() {
  ElementHost::OnBind();
  ClickDetailsr->OnClick([this] {
    UIManager::Instance().Open<BackpackItemDetailPopupUIContext>(propsConfig, node, count);
  });
}

void BackpackGoodsItem::SetGoods(const Ptr<PropsConfig>& item, int64_t amount,
                                 const GoodsState& state) {
  propsConfig = item;
  cell->Init(item);
  SetCount(amount);
  Name->SetText(item ? Utils::TextOf("ItemAttributes", item->Id, "_items_attribute_name") : "");
  if (item) Name->SetColor(Utils::ToColor(item->TxtColor));
  if (state.badgeId != EBadgeIDEnum::NONE) Badge->SetBadgeID(state.badgeId);
  SetLock(state.isShowLock);
  SetMask(state.isShowMask);
  SetAnimation(state.animatiorEnum);
}

// Unlike other cells this one writes the count out in full.
void BackpackGoodsItem::SetCount(int64_t value) {
  count = value;
  CountText->SetText(std::to_string(count));
}

void BackpackGoodsItem::SetAnimation(BackpackGoodsAnimatiorEnum animatiorEnum) {
  bool claimable = animatiorEnum == BackpackGoodsAnimatiorEnum::RUN;
  ready->SetActive(claimable);
  ClickDetailsr->node->SetActive(!claimable);
}

void BackpackGoodsItem::SetMask(bool received) {
  MaskReceived->SetActive(received);
  ClickListener->SetInteractable(!received);
  if (received) SetAnimation(BackpackGoodsAnimatiorEnum::IDLE);
}

void BackpackGoodsItem::SetLock(bool locked) {
  cell->LockMask->SetActive(locked);
  ClickListener->SetInteractable(!locked);
}

void BackpackItem::SetItem(const Ptr<PropsConfig>& item, int64_t count) {
  cell->Init2(item, count);
}

void DebrisListItem::OnBind() {
  ElementHost::OnBind();
  AddBtn->OnClick([this] {
    if (canChanged && canChanged(propsId, true)) SetCount(count + 1);
  });
  MinusBtn->OnClick([this] {
    if (count == 0) return;
    SetCount(count - 1);
    if (canChanged) canChanged(propsId, false);
  });
  SetCount(0);
}

void DebrisListItem::SetItem(const Ptr<PropsConfig>& item, int64_t amount) {
  propsId = item->Id;
  cell->Init2(item, amount, true);
}

void DebrisListItem::SetCount(int32_t value) {
  count = value;
  CountText->SetText(count);
}
