#include "progress/redpoints/EventDotsLogic.h"

#include "data/ActivityManager.h"
#include "foundation/GameEventDef.h"

using namespace GameEventDef;

void EventDotsLogic::InitEvents() {
  AddGlobalEvent(EVENT_ACTIVITY_DATA_REFRESH, [this] { Refresh(); });
  // The event may end before the server sends the next schedule.
  AddGlobalEvent(EVENT_ACTIVITY_ENTRANCE_UPDATE, [this] { ClearIfClosed(); });
}

bool EventDotsLogic::IsOpen() const { return ActivityManager::Instance().CanEnter(activity); }

void EventDotsLogic::Refresh() {
  ClearIfClosed();
  if (IsOpen()) Ask();
}

void EventDotsLogic::ClearIfClosed() {
  if (IsOpen()) return;
  for (RedPointConst point : points) SetRedPointNum(point, 0);
}
