/*
 * Declares a dialog that is opened with a callback and an offer, and reports the chosen held buff
 * through that callback.
 */
#pragma once

#include "features/tower/BuffCells.h"
#include "ui/UIContext.h"

// Lets the player choose the held buff whose slot an offered one takes.
class DungeonBuffSelectUIView : public UIView {
  COMPONENT(DungeonBuffSelectUIView, UIView)
 public:
  void OnShow(std::function<void(int32_t heldId)> onChosen, DungeonData::Buff offer);

 private:
  void AddSlot(int32_t index, int32_t unlockLevelId);
  void Select(int32_t heldId);

  Element<DungeonAttributeItem> offered{this, "AttributeItem_top"};
  Element<DungeonAttributeItem> slotTemplate{this, "slotTemplate"};
  Element<Button> NextBtn{this, "NextBtn"};
  std::vector<Ref<DungeonAttributeItem>> options;
  // The ConfigId of the selected buff, not its slot index; -1 until the first selection.
  int32_t CurrID = -1;
};

SCREEN(DungeonBuffSelectUI, .Layer = UILayer::Top, .IsSnapshot = true)
