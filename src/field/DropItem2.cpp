/*
 * Draws a dropped piece of equipment and reports taps by its id.
 */
#include "field/DropItem2.h"

#include "data/records/Equipment.h"
#include "engine/base/Time.h"

void DropItem2::Show(EquipmentData& piece) {
  EquipmentId = piece.Id;
  icon->SetSprite(piece.getIconBgQuality());
  Background->SetColor(piece.getQualityColor());
  better->SetActive(piece.BattleValue > 0);
}

void DropItem2::OnPointerClick(PointerEvent&) {
  if (Time::Game() < clickedUntil) return;
  // Further taps are ignored until game time has advanced by 1.
  clickedUntil = Time::Game() + 1;
  if (clickListener) clickListener(EquipmentId);
}
