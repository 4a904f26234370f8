/*
 * Lists the pieces handed over on opening, skipping null ones. OnShow must run before OnStart,
 * which reads what it stored.
 */
#include "features/fieldbosses/BossRewardUIView.h"

#include "records/Equipment.h"
#include "ui/common/PropsCells.h"

SCREEN_SOURCE(BossRewardUI)

void BossRewardUIView::OnShow(List<Ptr<EquipmentData>> pieces) { rewards = pieces; }

void BossRewardUIView::OnStart() {
  PropObject->node->SetActive(false);
  for (auto& piece : rewards)
    if (piece) pieceCell->AddTo(propsContainer)->node->Get<EquipmentPropsItem>()->SetData(piece);
}
