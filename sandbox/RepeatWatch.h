#pragma once

#include <deque>
#include <map>
#include <string>

namespace Sandbox {

// Notices a client that sends the same request without end, which a player would feel only as a
// warm phone.
class RepeatWatch {
 public:
  // Returns true when the request has come more than five times a second for three seconds.
  bool IsExcessive(const std::string& request);

 private:
  struct Arrival {
    double time;
    std::string request;
  };
  std::deque<Arrival> lastSecond;
  std::map<std::string, double> frequentSince;
};

}  // namespace Sandbox
