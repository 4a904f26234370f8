/*
 * Shows the worn pieces by slot beside the hero's four attributes and keeps both up to date
 * through global events. The position in `dragons` is the slot index, for drawing, taps and
 * updates alike.
 */
#include "field/equipment/DragonsPanel.h"

#include "data/DataManager.h"
#include "engine/anim/Tween.h"
#include "field/equipment/DragonSelectUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "ui/UIManager.h"

void DragonItem::Show(const Ptr<EquipmentData>& piece) {
  cell->node->SetActive(bool(piece));
  if (piece) cell->Init(piece);
}

void DragonItem::PlayRefreshAnimation() {
  // A hidden slot has nothing to point out.
  if (!node->Active()) return;
  // The effect stays off during the wait and the pulse, and appears after 0.4 + 0.2 + 0.1 = 0.7
  // seconds.
  RefreshAnim->SetActive(false);
  Tween::Sequence(node)
      .Wait(0.4f)
      .Then(Tween::Scale(node, 1.1f, 0.2f))
      .Then(Tween::Scale(node, 1, 0.1f))
      .OnComplete([this] { RefreshAnim->SetActive(true); });
}

void DragonsPanel::OnStart() {
  for (size_t i = 0; i < dragons.size(); ++i) {
    dragons[i]->Show(Player().GetEquipment(int32_t(i)));
    dragons[i]->node->GetOrAdd<Button>()->OnClick([this, i] { itemClick(int32_t(i)); });
  }
  updateAttr();
  AddGlobalEvent(GameEventDef::EVENT_ATTRIBUTE_INFO_UPDATE, [this] { updateAttr(); });
  AddGlobalEvent(GameEventDef::EVENT_DRAGON_DATA_UPDATE, [this](int32_t index) {
    // The index comes with the event, so it is checked before it selects a slot.
    if (index < 0 || size_t(index) >= dragons.size()) return;
    auto& item = dragons[size_t(index)];
    item->Show(Player().GetEquipment(index));
    item->PlayRefreshAnimation();
  });
}

void DragonsPanel::itemClick(int32_t index) const {
  // The piece is looked up at the tap, so a replaced one opens correctly and an empty slot does
  // nothing.
  if (auto piece = Player().GetEquipment(index))
    UIManager::Instance().Open<DragonSelectUIContext>(piece);
}

void DragonsPanel::updateAttr() {
  auto& hero = *Player().AttributeInfo;
  AtkText->SetText(Utils::NumberToString(hero.Attack));
  HpText->SetText(Utils::NumberToString(hero.Hp));
  DefText->SetText(Utils::NumberToString(hero.Defense));
  SpdText->SetText(Utils::NumberToString(hero.Speed));
}
