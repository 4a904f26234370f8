#pragma once

#include <functional>

#include "data/DataManager.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "net/Command.h"
#include "records/modes/Arena.h"
#include "ui/UIContext.h"
#include "ui/support/AwaitedReply.h"

// The duel that a list of opponents has asked for. Only one duel can be shown, so while it is on
// its way the other rows must not spend a ticket.
class DuelRequest {
  using Fight = Ptr<PvPBattleData>;

 public:
  // `onNoFight` runs when a request has brought no fight. The screen then asks for its opponents
  // again, since the server may offer others by now and would go on refusing the old ones.
  explicit DuelRequest(UIView* screen, std::function<void()> onNoFight = {})
      : screen(screen), onNoFight(std::move(onNoFight)) {}

  bool IsPending() const { return wait.Running(); }
  // For `onNoFight`. After a lost answer the duel may have been fought all the same.
  bool WasRefused() const { return reply.WasRefused(); }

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
    onReply.describeLoss = [before = CountTickets()] {
      return Localize(CountTickets() < before ? "Common/duel_lost" : "Common/answer_lost");
    };
    command(arguments..., onReply, reply.OnError());
    wait = screen->Start(AwaitReply());
  }

 private:
  static int64_t CountTickets() {
    auto& game = DataManager::Instance();
    return game.GetPropsCount(Props::ArenaTicket) + game.GetPropsCount(Props::PeakTicket);
  }
  Routine AwaitReply() {
    co_await reply.Ended();
    if (!reply.Value() && onNoFight) onNoFight();
  }

  UIView* screen;
  std::function<void()> onNoFight;
  AwaitedReply<Fight> reply;
  RoutineHandle wait;
};
