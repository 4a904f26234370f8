/*
 * Adds a cell for each piece won, leaving out empty entries, and closes when the player taps the
 * button.
 */
#include "field/flight/FlyBattleRewardUIView.h"

#include "records/Equipment.h"

SCREEN_SOURCE(FlyBattleRewardUI)

void FlyBattleRewardUIView::OnShow(List<Ptr<EquipmentData>> pieces) { _rewards = pieces; }

void FlyBattleRewardUIView::OnStart() {
  for (auto& piece : _rewards)
    if (piece) itemPrefab->AddTo(layerContent)->ShowPiece(piece, true);
  btnGet->OnClick([this] { Close(); });
}
