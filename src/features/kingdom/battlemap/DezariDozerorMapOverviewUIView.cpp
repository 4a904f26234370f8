#include "features/kingdom/battlemap/DezariDozerorMapOverviewUIView.h"

#include "features/kingdom/WarEvents.h"
#include "foundation/GameEventDef.h"

SCREEN_SOURCE(DezariDozerorMapOverviewUI)

void DezariDozerorMapOverviewUIView::OnInitCompleted() {
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_POP_UP, true);
}

void DezariDozerorMapOverviewUIView::OnHide() {
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_POP_UP, false);
}
