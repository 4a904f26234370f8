/*
 * Shows the offered buff above copies of a slot template, and hands the ConfigId of the held buff
 * to be replaced to the caller's callback before it closes. Only a slot that is filled and whose
 * level has been reached takes a tap.
 */
#include "features/tower/DungeonBuffSelectUIView.h"

#include "engine/base/Format.h"
#include "foundation/utils/Lookups.h"

SCREEN_SOURCE(DungeonBuffSelectUI)

void DungeonBuffSelectUIView::OnShow(std::function<void(int32_t)> onChosen,
                                     DungeonData::Buff offer) {
  constexpr size_t kMostSlots = 8;
  offered->Show(offer);
  std::vector<int32_t> levels = DungeonData::SlotLevels();
  for (size_t i = 0; i < std::min(levels.size(), kMostSlots); ++i) AddSlot(int32_t(i), levels[i]);
  // Disabled until Select has run, so the callback doesn't get the initial -1 of CurrID.
  NextBtn->SetInteractable(false);
  NextBtn->OnClick([this, onChosen] {
    if (onChosen) onChosen(CurrID);
    Close();
  });
}

void DungeonBuffSelectUIView::AddSlot(int32_t index, int32_t unlockLevelId) {
  Node* copy =
      slotTemplate->node->Clone(slotTemplate->node->Parent(), Format("AttributeItem_{0}", index));
  copy->SetActive(true);
  options.emplace_back(copy->Get<DungeonAttributeItem>());
  auto held = Utils::TryGetValue(DungeonData::Instance().Additions(), index);
  options.back()->Show(held, unlockLevelId);
  if (held && DungeonData::Instance().HasReached(unlockLevelId))
    copy->Add<Button>()->OnClick([this, id = held->ConfigId] { Select(id); });
}

void DungeonBuffSelectUIView::Select(int32_t heldId) {
  CurrID = heldId;
  // Every cell is told, so the mark leaves the former choice.
  for (auto& option : options) option->CheckSelected(heldId);
  NextBtn->SetInteractable(true);
}
