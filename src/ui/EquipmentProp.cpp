#include "ui/EquipmentProp.h"

#include "foundation/config/Items.h"
#include "foundation/utils/Numbers.h"
#include "records/Equipment.h"
#include "records/RewardPiece.h"
#include "ui/common/PropsUI.h"

Ptr<EquipmentData> Utils::AddEquipmentProp(Node* parent, const Ptr<PropsConfig>& row,
                                           OnNode callback, bool isShowName) {
  auto piece = PieceOfItem(*row);
  LoadChildPrefab(parent, "PropsWithAnim", [=](Node* cell) {
    cell->Get<PropsUI>()->ShowPiece(piece, true);
    auto* name = cell->Find("Name")->Get<Text>();
    name->SetText(piece->getEqiuoNameByQuality());
    name->SetColor(ToColor(row->TxtColor));
    name->node->SetActive(isShowName);
    if (callback) callback(cell);
  });
  return piece;
}
