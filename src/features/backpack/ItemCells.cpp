#include "features/backpack/ItemCells.h"

#include "foundation/config/Items.h"

void BackpackGoodsItem::SetGoods(const Ptr<PropsConfig>& item, int64_t count,
                                 const GoodsState& state) {
  cell->Init2(item, count, true);
  SetLock(state.isShowLock);
  SetMask(state.isShowMask);
  SetAnimation(state.animatiorEnum);
}

void BackpackGoodsItem::SetAnimation(BackpackGoodsAnimatiorEnum animatiorEnum) {
  bool claimable = animatiorEnum == BackpackGoodsAnimatiorEnum::RUN;
  ready->SetActive(claimable);
  ClickListener->node->SetActive(claimable);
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
