#include "features/passes/BusinessWarOrderUIView.h"

#include "foundation/GameEventDef.h"

COMPONENT_SOURCE(BusinessWarOrderContainer)
SCREEN_SOURCE(BusinessWarOrderUI)

void BusinessWarOrderContainer::OnBind() {
  RewardTrackPage::OnBind();
  if (checkIn) track = Passes::kCheckInTrack;
}

void BusinessWarOrderContainer::OnStart() {
  AddGlobalEvent(GameEventDef::EVENT_WARORDER_CHANGE, [this] { Request(); });
  Select(track);
}

void BusinessWarOrderContainer::OnUnlocked(const Passes::Track&) {
  Events.Raise(GameEventDef::EVENT_WARORDER_CHECKIN_CHANGE);
}

void BusinessWarOrderUIView::OnStart() {
  TabBtns->SetSelectedIndex(0);
  AddGlobalEvent(GameEventDef::EVENT_NEW_DAY, [this] { AskForHiddenTabs(); });
}

// The hidden tabs ask at midnight and at the end of the season, or they would keep its dots.
void BusinessWarOrderUIView::AskForHiddenTabs() {
  for (TimedPage* page : {levels.Get(), checkIn.Get(), tasks.Get(), packs.Get()})
    if (!page->Active()) page->Request();
}

void BusinessWarOrderUIView::DoUpdate() {
  bool hasSeasonEnded = false;
  for (TimedPage* page : {levels.Get(), checkIn.Get(), tasks.Get(), packs.Get()})
    hasSeasonEnded |= page->TakeTimeUp();
  if (!hasSeasonEnded) return;
  Pages::Outdate();
  AskForHiddenTabs();
}
