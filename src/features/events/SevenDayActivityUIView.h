#pragma once

#include "engine/base/EventBus.h"
#include "features/events/NewbieActivityTabView.h"
#include "features/events/SevenDayActivityTabView.h"
#include "ui/widgets/Countdown.h"

namespace GameEventDef {

EVENT(EVENT_OPENSERVER_HOLIDAY_DATA_REFRESH, Ptr<SevenDayActivityData>)  // none: ask the server

}  // namespace GameEventDef

// The trial of a season's first week: its tasks, its packs and its exchange.
class SevenDayActivityUIView : public UIView {
  COMPONENT(SevenDayActivityUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void AskForTrial();
  void InitUi(const SevenDayActivityData& data);

  Element<Countdown> TimeText{this, "TimeText"};
  Element<NewbieActivityTabView> trialTab{this, "NewbieActivityTab"};
  Element<SevenDayPackTabView> packTab{this, "OpenServerTab"};
  Element<SevenDayExchangeTabView> exchangeTab{this, "ExchangeActivityTabView"};
};

SCREEN(SevenDayActivityUI, .ScreenFillRate = 100)
