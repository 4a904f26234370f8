#pragma once

#include <functional>

#include "data/DataManager.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "net/Command.h"
#include "records/Player.h"
#include "records/modes/Arena.h"
#include "ui/UIContext.h"
#include "ui/common/LeadToMissing.h"
#include "ui/support/AwaitedReply.h"

// The duel that a list of opponents has asked for. Only one duel can be shown, so while it is on
// its way the other rows must not spend a ticket.
class DuelRequest {
  using Fight = Ptr<PvPBattleData>;

 public:
  // Whoever is refused without a `ticket` is led to where it is found. `onNoFight` runs when a
  // request has brought no fight. The screen then asks for its opponents again, since the server
  // may offer others by now and would go on refusing the old ones.
  DuelRequest(UIView* screen, int32_t ticket, std::function<void()> onNoFight = {})
      : screen(screen), ticket(ticket), onNoFight(std::move(onNoFight)) {}

  bool IsPending() const { return wait.Running(); }

  // The duel is played also when its reply comes late or the screen has been closed, so `play` must
  // not need the screen.
  template <class Row, class... Values>
  void Send(const Row& command, OnReply<Fight> play, const Values&... arguments) {
    reply = {};
    OnReply<Fight> onReply = [play, endWait = reply.OnData()](const Fight& fight) {
      endWait(fight);
      play(fight);
    };
    // Only a victory brings something, so a ticket that was spent for nothing tells of a defeat.
    onReply.describeLoss = [ticket = ticket, before = Player().GetPropsCount(ticket)] {
      bool isSpent = Player().GetPropsCount(ticket) < before;
      return Localize(isSpent ? "Common/duel_lost" : "Common/answer_lost");
    };
    command(arguments..., onReply, reply.OnError(LeadToMissing(ticket, 1)));
    wait = screen->Start(AwaitReply());
  }

 private:
  Routine AwaitReply() {
    co_await reply.Ended();
    if (!reply.Value() && onNoFight) onNoFight();
  }

  UIView* screen;
  int32_t ticket;
  std::function<void()> onNoFight;
  AwaitedReply<Fight> reply;
  RoutineHandle wait;
};
