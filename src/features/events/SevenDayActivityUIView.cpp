/*
 * Asks for the trial when opened and after a share, then hands one reply to the countdown, the
 * tabs and, by event, the red points.
 */
#include "features/events/SevenDayActivityUIView.h"

#include "foundation/GameEventDef.h"
#include "net/commands/Activities.h"
#include "records/Activities.h"

SCREEN_SOURCE(SevenDayActivityUI)

void SevenDayActivityUIView::OnStart() {
  AddGlobalEvent(GameEventDef::EVENT_SHARE_SUCCESS, [this] { AskForTrial(); });
  Asks([this] { AskForTrial(); });
}

void SevenDayActivityUIView::AskForTrial() {
  Commands::GetServerOpenTrial(WhileOpen([this](const Ptr<SevenDayActivityData>& data) {
    // Must return before the event is raised, since an event without a record would make the red
    // points ask again.
    if (!data) return;
    InitUi(*data);
    Events.Raise(GameEventDef::EVENT_OPENSERVER_HOLIDAY_DATA_REFRESH, data);
  }));
}

void SevenDayActivityUIView::InitUi(const SevenDayActivityData& data) {
  TimeText->RunFor(data.RemainingTime);
  exchangeTab->SetExchangeData(data.Exchanges);
  packTab->SetPackData(data.GiftPackBuy);
  trialTab->SetData(data.Task);
  trialTab->SetTarget(data.TargetProgress, data.TargetReward);
}
