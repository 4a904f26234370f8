#include "field/battlefield/DropItem2.h"

#include "engine/base/Time.h"
#include "records/Equipment.h"

void DropItem2::Show(EquipmentData& piece) {
  EquipmentId = piece.Id;
  icon->SetSprite(piece.getIconBgQuality());
  Background->SetColor(piece.getQualityColor());
  SetVisible(true);
  better->SetActive(piece.BattleValue > 0);
}

void DropItem2::SetVisible(bool visible) {
  for (Node* each : {icon->node, Background->node, Shadow.Get(), better.Get()})
    each->SetActive(visible);
}

void DropItem2::Burst(Vec3 coinEntry, Vec3 expEntry, std::function<void()> onEnd) {
  SetVisible(false);
  ExpCollect->BoombToCollectCurrency(10, expEntry);
  CoinCollect->BoombToCollectCurrency(10, coinEntry, std::move(onEnd));
}

void DropItem2::OnPointerClick(PointerEvent&) {
  if (Time::Game() < clickedUntil) return;
  clickedUntil = Time::Game() + 1;
  if (clickListener) clickListener(EquipmentId);
}
