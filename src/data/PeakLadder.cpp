#include "data/PeakLadder.h"

#include "data/Editing.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "records/modes/PeakRules.h"

const Ptr<TopBattlePeakData>& PeakLadder::Current() {
  static const Ptr<TopBattlePeakData> none;
  auto& player = DataManager::Instance().ServerData;
  return player && player->topBattleData ? player->topBattleData->topBattlePeakData : none;
}

void PeakLadder::Store(const Ptr<TopBattlePeakData>& ladder) {
  if (!ladder) return;
  EditPlayer().topBattleData->topBattlePeakData = ladder;
  Events.Raise(EventOf(GameEventDef::EVNET_UPDATE_PROPS, Props::PeakTicket));
  Events.Raise(EVENT_PEAK_LADDER_UPDATE);
}

void PeakLadder::PassSeconds(int64_t seconds) {
  if (!Current()) return;
  int64_t tickets = Player().GetPropsCount(Props::PeakTicket);
  if (int64_t due = Peak::CountDownToTickets(Current()->RefreshTime, tickets, seconds))
    EditPlayer().SetPropsCount(Props::PeakTicket, tickets + due);
}
