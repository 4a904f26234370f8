#include "features/passes/BusinessWarOrderUIView.h"

#include "foundation/GameEventDef.h"

COMPONENT_SOURCE(BusinessWarOrderContainer)
SCREEN_SOURCE(BusinessWarOrderUI)

void BusinessWarOrderContainer::OnBind() {
  RewardTrackPage::OnBind();
  if (checkIn) track = Passes::kCheckInTrack;
  TimeText->format = Utils::TimeToString;
}

void BusinessWarOrderContainer::OnStart() {
  AddGlobalEvent(GameEventDef::EVENT_WARORDER_CHANGE, [this] { Request(); });
  Select(track);
}

void BusinessWarOrderContainer::OnUnlocked(const Passes::Track&) {
  Events.Raise(GameEventDef::EVENT_WARORDER_CHECKIN_CHANGE);
}

// At the end of the season the hidden tabs ask too, or they would keep its dots.
void BusinessWarOrderUIView::DoUpdate() {
  TimedPage* const pages[] = {levels, checkIn, tasks, packs};
  bool hasSeasonEnded = false;
  for (TimedPage* page : pages) hasSeasonEnded |= page->TakeTimeUp();
  if (!hasSeasonEnded) return;
  Pages::Outdate();
  for (TimedPage* page : pages)
    if (!page->Active()) page->Request();
}
