#pragma once

#include <map>

#include "ui/UIContext.h"
#include "ui/widgets/Countdown.h"

// A page whose content comes from the server, with the time for which it holds.
class TimedPage : public UIView {
  COMPONENT_BASE(TimedPage, UIView)
 public:
  virtual void Request() = 0;
  // Returns true once, when the time has run out. The window asks, because the time also passes
  // for a page that is hidden.
  bool TakeTimeUp();

 protected:
  // Without any seconds no time is shown, and none runs out.
  void CountDown(int64_t seconds);

  // A callback for a reply that ends with the page. It drops a reply that has been overtaken by
  // that of a later request about the same subject.
  template <class Data, class Call>
  auto UnlessOutdated(Call call, int32_t subject = 0) {
    return WhileOpen([this, call, subject, request = ++requests](Data data) {
      if (request < answered[subject]) return;
      answered[subject] = request;
      call(std::move(data));
    });
  }

  Element<Countdown> TimeText{this, "TimeText", true};

 private:
  Element<Node> clock{this, "clock", true};
  int64_t deadline = 0, requests = 0;
  std::map<int32_t, int64_t> answered;
};
