/*
 * Wires the screen on which the tower's picks are spent: a tap sends the current choice through
 * the base class, and each new set of offers updates the count of picks left, with a short pulse,
 * before the base shows the cards. When the automatic mode is switched on, the screen gives way to
 * the list of held buffs.
 */
#include "features/tower/DungeonBuffPickUIView.h"

#include "engine/anim/Tween.h"
#include "features/tower/DungeonBuffPresetUIView.h"
#include "features/tower/DungeonBuffUIView.h"
#include "features/tower/TowerEvents.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(DungeonBuffPickUI)

void DungeonBuffPickUIView::OnShow() {
  SelectBtn->OnClick([this] { SaveChoice(); });
  FastBtn->OnClick(OpenScreen<DungeonBuffPresetUIContext>);
  AddGlobalEvent(GameEventDef::EVENT_DUNGEON_AUTO_CHANGE, [this](bool isOn) {
    if (isOn) HandOverToAutoMode();
  });
}

void DungeonBuffPickUIView::ShowOffers(const List<DungeonData::Buff>& offers) {
  ShowPicksLeft();
  Tween::Sequence(NumView.Get())
      .Then(Tween::Scale(NumView.Get(), 1.2f, 0.2f))
      .Then(Tween::Scale(NumView.Get(), 1, 0.2f));
  BuffPickView::ShowOffers(offers);
}

void DungeonBuffPickUIView::ShowPicksLeft() {
  NumText->SetText(Localize("Common/refresh_remain_des", DungeonData::Instance().GetResidueNum()));
}

void DungeonBuffPickUIView::HandOverToAutoMode() {
  UIManager::Instance().Close<DungeonBuffPresetUIContext>();
  Close();
  UIManager::Instance().Open<DungeonBuffUIContext>();
  // The main screen answers with Ask(Step::Pick). An asked step doesn't wait for dialogs to close,
  // so the picking runs beneath the buff list opened above.
  Events.Raise(GameEventDef::EVENT_DUNGEON_SET_AUTO_IN_BUFF_PICK);
}
