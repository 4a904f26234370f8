#pragma once

#include <functional>

#include "engine/ui/Text.h"
#include "foundation/utils/Times.h"

// A text that shows the time left until a deadline and stops at zero. `pattern` is the key of a
// sentence around it, and `over` that of another text once no time is left:
// <Countdown pattern="Common/time_remain" over="Common/event_end_des" style="note"/>.
class Countdown : public Text {
  COMPONENT(Countdown, Text, pattern, over)
 public:
  // Turns the seconds that are left into a text.
  std::function<std::string(int64_t)> format = Utils::GetTimeFormat;

  // The deadline is in Unix seconds, and replaces an earlier one. `onEnd` runs once when it is
  // reached; not if it has passed already, so that asking the server for the next one can't loop.
  void RunUntil(int64_t deadline, std::function<void()> onEnd = {});
  void RunFor(int64_t seconds, std::function<void()> onEnd = {});

 protected:
  void OnFrame() override;

 private:
  void ShowSeconds(int64_t seconds);

  std::string pattern, over;
  int64_t end = 0, shown = 0;  // it runs while `shown` is above zero
  std::function<void()> ended;
};
