/*
 * Shows the worn pieces in two views, a panel with the hero's attributes and a square grid, both
 * read from the player's equipment by slot number. Each view fills itself on start and then
 * follows the update events: the panel redraws the slot that the event names, while the grid
 * redraws all its cells. Both share one tap handler, which opens the detail card.
 */
#include "features/equipment/DragonsPanel.h"

#include <cmath>

#include "data/DataManager.h"
#include "engine/ui/Button.h"
#include "features/equipment/DragonSelectUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(DragonsPanel)
COMPONENT_SOURCE(DragonsGrid)

namespace {

// The piece is looked up at the tap and not captured here, since the slot may hold another piece
// by then.
void OpenDetailCardOnTap(Node* cell, int32_t slot) {
  cell->GetOrAdd<Button>()->OnClick([slot] {
    if (auto piece = Player().GetEquipment(slot)) {
      UIManager::Instance().Open<DragonSelectUIContext>(piece);
    } else {
      Toast::Show("Forge/empty_slot");
    }
  });
}

}  // namespace

void DragonsPanel::OnStart() {
  for (size_t i = 0; i < dragons.size(); ++i) {
    dragons[i]->Show(Player().GetEquipment(int32_t(i)));
    OpenDetailCardOnTap(dragons[i]->node, int32_t(i));
  }
  updateAttr();
  AddGlobalEvent(GameEventDef::EVENT_ATTRIBUTE_INFO_UPDATE, [this] { updateAttr(); });
  AddGlobalEvent(GameEventDef::EVENT_DRAGON_DATA_UPDATE,
                 [this](int32_t index) { updateDragons(index); });
}

// An index outside the panel's slots is ignored. A slot that has become empty is still redrawn,
// but without the animation.
void DragonsPanel::updateDragons(int32_t index) {
  if (index < 0 || size_t(index) >= dragons.size()) return;
  auto piece = Player().GetEquipment(index);
  dragons[size_t(index)]->Show(piece);
  if (piece) dragons[size_t(index)]->PlayRefreshAnimation();
}

void DragonsPanel::updateAttr() {
  auto& hero = *Player().AttributeInfo;
  AtkText->SetText(Utils::NumberToString(hero.Attack));
  HpText->SetText(Utils::NumberToString(hero.Hp));
  DefText->SetText(Utils::NumberToString(hero.Defense));
  SpdText->SetText(Utils::NumberToString(hero.Speed));
}

void DragonsGrid::OnStart() {
  FitToCanvas();
  for (int i = 0; i < node->ChildCount(); ++i) OpenDetailCardOnTap(node->Child(i), i);
  updateUI();
  AddGlobalEvent(GameEventDef::EVENT_DRAGON_DATA_UPDATE, [this](int32_t) { updateUI(); });
}

// The grid stands in the left half of its parent, which becomes as wide as the canvas.
void DragonsGrid::FitToCanvas() {
  float canvas = node->GetInParents<Canvas>()->node->Size().x;
  float side = canvas * 0.45f;
  node->Parent()->SetSize({canvas, canvas / 2});
  node->SetSize({side, side});
  node->SetLocalPosition({-canvas / 4, -canvas / 4});

  // On a canvas 1200 wide, side is 540, padding 32, spacing 16 and cell (540 - 96) / 3 = 148.
  // Three cells, two gaps and two paddings take 444 + 32 + 64 = 540, so a row holds exactly three;
  // an odd padding leaves one unit over.
  float padding = std::floor(side * 0.06f), spacing = std::floor(padding / 2);
  float cell = (side - 3 * padding) / 3;
  auto* grid = node->Get<Layouts::Grid>();
  grid->SetPadding({padding, padding, padding, padding});
  grid->SetSpacing({spacing, spacing});
  grid->SetCell({cell, cell});
}

void DragonsGrid::updateUI() {
  auto& selected = DataManager::Instance().SelectDragonData;
  for (int i = 0; i < node->ChildCount(); ++i) {
    auto piece = Player().GetEquipment(i);
    auto* item = node->Child(i)->Get<DragonItem>();
    item->Show(piece);
    item->AnimName("");
    // Pieces are compared by id; an empty slot or no selected piece hides the mark.
    item->selectIcon->SetActive(piece && selected && selected->Id == piece->Id);
  }
}
