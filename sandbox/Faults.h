#pragma once

#include <string>
#include <vector>

namespace Sandbox {

// What is to go wrong. An order says how, with which requests, and how often:
//   refuse GetMail        until "clear"
//   drop GetMail 2        the next two times: no answer comes
//   delay GetMail 1.5     by 1.5 seconds; "delay GetMail 1.5 2" the next two times
//   disconnect 10%        one request in ten, whichever it is
// A request of the account service or for a file goes by its path; "connect" is the opening of a
// game connection.
class Faults {
 public:
  enum class Kind { None, Refuse, Delay, Drop, Disconnect };
  struct Fault {
    Kind kind = Kind::None;
    std::string name = {};  // empty: any
    float seconds = 0;
    float share = 1;
    int left = -1;  // forever
  };

  bool Order(const std::string& text);  // false when it makes no sense
  Fault Next(const std::string& name);

 private:
  std::vector<Fault> faults;
};

}  // namespace Sandbox
