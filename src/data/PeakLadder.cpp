/*
 * Keeps the arena's ladder and foresees its tickets between two replies. Store marks the present
 * time, and CountTickets and FollowTicketCount both charge the seconds since the mark to the
 * ladder's countdown through CountDown, so that no second counts twice.
 */
#include "data/PeakLadder.h"

#include <utility>

#include "data/Editing.h"
#include "data/StateChanges.h"
#include "engine/base/Time.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "records/modes/PeakRules.h"

namespace {

// Returns how many tickets have fallen due since the last call.
int64_t CountDown() {
  auto& ladder = PeakLadder::Current();
  if (!ladder) return 0;
  // Reads the old mark and sets the new one in one step: marked at 100 and called at 107, this
  // passes 7 seconds, and the next call starts at 107.
  int64_t now = Time::UnixSeconds(), passed = now - std::exchange(ladder->countedUntil, now);
  return Peak::CountDownToTickets(ladder->RefreshTime, Player().GetPropsCount(Props::PeakTicket),
                                  passed);
}

}  // namespace

const Ptr<TopBattlePeakData>& PeakLadder::Current() {
  static const Ptr<TopBattlePeakData> none;
  auto& player = DataManager::Instance().ServerData;
  return player && player->topBattleData ? player->topBattleData->topBattlePeakData : none;
}

void PeakLadder::Store(const Ptr<TopBattlePeakData>& ladder) {
  if (!ladder) return;
  ladder->countedUntil = Time::UnixSeconds();
  EditPlayer().topBattleData->topBattlePeakData = ladder;
  AnnounceChange(&TopBattleData::topBattlePeakData);
}

void PeakLadder::CountTickets() {
  if (int64_t due = CountDown())
    SetPropsCount(Props::PeakTicket, Player().GetPropsCount(Props::PeakTicket) + due);
}

void PeakLadder::FollowTicketCount(int64_t count) {
  constexpr int32_t kMostDelay = 5;  // of the countdown, which came with a reply
  // Only the countdown is brought up to date. The tickets due aren't added, because the server's
  // count is about to replace the stored one.
  CountDown();
  auto& ladder = Current();
  bool hasCome = count > Player().GetPropsCount(Props::PeakTicket);
  // If the count grows with 3 seconds left, that is taken for the awaited ticket and the countdown
  // starts over. With 200 seconds left the ticket has another source, and the countdown runs on.
  if (ladder && hasCome && ladder->RefreshTime <= kMostDelay)
    ladder->RefreshTime = Peak::SecondsPerTicket();
}
