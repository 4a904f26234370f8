/*
 * Shows the text of a victory and raises one event with true on showing and false on hiding, so a
 * listener can follow whether the window is up.
 */
#include "features/kingdom/battlemap/DKBattleResultUIViews.h"

#include "features/kingdom/WarEvents.h"
#include "foundation/GameEventDef.h"

SCREEN_SOURCE(DKBattleResultWinUI)
SCREEN_SOURCE(DKBattleResultFailUI)
SCREEN_SOURCE(DKBaseFallenUI)

void DKBattleResultWinUIView::OnShow(std::string winText) {
  sentence->SetText(winText);
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_POP_UP, true);
}

void DKBattleResultWinUIView::OnHide() {
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_POP_UP, false);
}
