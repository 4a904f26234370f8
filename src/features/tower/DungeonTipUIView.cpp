#include "features/tower/DungeonTipUIView.h"

#include "data/DungeonData.h"

SCREEN_SOURCE(DungeonTipUI)

void DungeonTipUIView::OnShow(std::function<void()> onConfirm) {
  CheckBtn->OnChange([](bool isTicked) { DungeonData::Instance().SetIsShowTip(!isTicked); });
  NextBtn->OnClick([this, onConfirm] {
    if (onConfirm) onConfirm();
    Close();
  });
}
