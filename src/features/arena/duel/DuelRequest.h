#pragma once

#include "net/Command.h"
#include "records/modes/Arena.h"
#include "ui/UIContext.h"
#include "ui/support/AwaitedReply.h"

// The duel that a list of opponents has asked for. Only one duel can be shown, so while it is on
// its way the other rows must not spend a ticket.
class DuelRequest {
  using Fight = Ptr<PvPBattleData>;

 public:
  explicit DuelRequest(UIView* screen) : screen(screen) {}

  bool IsPending() const { return wait.Running(); }

  // A reply that comes after the wait has timed out is still played.
  template <class Row, class... Values>
  void Send(const Row& command, OnReply<Fight> play, const Values&... arguments) {
    reply = {};
    auto onReply = [play, endWait = reply.OnData()](const Fight& fight) {
      endWait(fight);
      play(fight);
    };
    command(arguments..., onReply, reply.OnError());
    wait = screen->Start(reply.Ended());
  }

 private:
  UIView* screen;
  AwaitedReply<Fight> reply;
  RoutineHandle wait;
};
