#include "data/PeakLadder.h"

#include "data/Editing.h"
#include "data/StateChanges.h"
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
  AnnounceChange(&TopBattleData::topBattlePeakData);
}

void PeakLadder::PassSeconds(int64_t seconds) {
  if (!Current()) return;
  int64_t tickets = Player().GetPropsCount(Props::PeakTicket);
  if (int64_t due = Peak::CountDownToTickets(Current()->RefreshTime, tickets, seconds))
    SetPropsCount(Props::PeakTicket, tickets + due);
}
