#pragma once

#include <string>
#include <vector>

namespace Sandbox {

// Makes the server misbehave. An order names a fault, then optionally a request or push, and how
// often it happens:
//   refuse GetMail        until "clear"
//   drop GetMail 2        the next two times
//   lose 10%              one reply in ten, after the request has been carried out
//   delay GetMail 1.5     by 1.5 seconds; "delay GetMail 1.5 2" the next two times
//   disconnect 10%        one request in ten, whichever it is
//   null AssertsUpdate    faults of the payload hit pushes as well as replies
//   extreme               until "reinit" the client may believe absurd numbers
//   ban Login             in place of serving the request
//   ban GameInit          right after the push
//   ban                   "kick", "ban", "duplicate" and "reinit" alone happen at once
//   random 5%             any fault that the session survives, in one of twenty commands and pushes
// A request of the account service or for a file is named by its path, and "connect" is the opening
// of a game connection. Those can be refused, delayed, dropped and disconnected; a fault of the
// payload hits the account service only when the order names the path.
class Faults {
 public:
  // The comments give the word of the order, where it isn't the name in lower case.
  enum class Kind {
    None,
    // Of requests.
    Refuse,
    Delay,
    Drop,
    Lose,  // serves the request, but its reply is lost
    Disconnect,
    CodeZero,  // "zero": a failure with code 0 and no id comes before the reply
    Reorder,   // the reply comes first, and the pushes that the request caused follow
    // Of payloads.
    Null,
    Holes,   // nested records are null, and lists of records begin with a null
    Garble,  // whole numbers get a fraction, so that the payload can't be read
    // Of the session.
    Reinit,  // the player's state is pushed once more
    Kick,
    Ban,
    Duplicate,  // the player has logged in on another device
    Random,
    Extreme,  // of payloads, but never random: each number is the largest or smallest of its type
  };
  // Where in the server a fault is asked for.
  enum class Moment { Visit, Request, Payload, ServicePayload, AfterPush };

  struct Fault {
    Kind kind = Kind::None;
    std::string name = {};  // empty: any
    float seconds = 0;
    float share = 1;
    int left = -1;  // forever
  };

  // Returns the fault that an order of one word asks for at once, or None.
  static Kind FindImmediate(const std::string& order);
  // Returns the JSON of a payload as a fault of that kind leaves it.
  static std::string SpoilPayload(Kind kind, const std::string& json);

  bool AddOrder(const std::string& order);  // false when it makes no sense
  Fault TakeNext(Moment moment, const std::string& name);

 private:
  std::vector<Fault> faults;
};

}  // namespace Sandbox
