#pragma once

#include <algorithm>
#include <functional>
#include <utility>

// Who wants the reply to a request. A lower row disturbs the player less:
//
//            wait overlay  refusal             lost query
//   Player   yes           shown               sent again
//   Page     no            shown               sent again
//   Poll     no            only in the log     asked again less and less often
//   Nobody   nothing is sent, and no callback runs
enum class Asker {
  Player,  // has tapped, or opened a page
  Page,    // sends more because of a reply, such as a reload after a claim
  Poll,    // without a tap: a timer, a push, a red point, a page that loads anew
  Nobody,  // a test runs rules that would ask the server for more
};

// Says who sends the requests of its lifetime. Within it, nobody in a higher row does.
class AskedBy {
 public:
  explicit AskedBy(Asker asker) : AskedBy(asker, askAgain) {}
  // `onFailure` hears of each poll that fails, and may ask again.
  AskedBy(Asker asker, std::function<void()> onFailure)
      : outer(std::exchange(current, std::max(current, asker))),
        outerAskAgain(std::exchange(askAgain, std::move(onFailure))) {}
  ~AskedBy() {
    current = outer;
    askAgain = std::move(outerAskAgain);
  }
  AskedBy(const AskedBy&) = delete;
  static Asker Current() { return current; }
  static const std::function<void()>& AskAgain() { return askAgain; }

 private:
  static inline Asker current = Asker::Player;
  static inline std::function<void()> askAgain;
  const Asker outer;
  std::function<void()> outerAskAgain;
};

// For a page that can be used with what is known already, so that nobody waits for the reply:
//
//   Asks(AsPoll([] { Commands::GetDragonData(); }));
inline std::function<void()> AsPoll(std::function<void()> query) {
  return [query = std::move(query)] {
    AskedBy poll(Asker::Poll);
    query();
  };
}
