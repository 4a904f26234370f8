/*
 * On confirmation a ticked box switches the tip off, then the caller's action runs, and the screen
 * closes last.
 */
#include "features/tower/DungeonTipUIView.h"

#include "data/DungeonData.h"

SCREEN_SOURCE(DungeonTipUI)

void DungeonTipUIView::OnShow(std::function<void()> onConfirm) {
  NextBtn->OnClick([this, onConfirm] {
    if (CheckBtn->IsOn()) DungeonData::Instance().SetIsShowTip(false);
    if (onConfirm) onConfirm();
    Close();
  });
}
