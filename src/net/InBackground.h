#pragma once

#include <functional>
#include <utility>

// While one exists, requests are sent that the player didn't ask for: neither the wait overlay nor
// a refusal is shown, and a query that gets no answer is repeated less and less often. What a reply
// to such a request sends is in the background, too.
class InBackground {
 public:
  // `onFailure` hears of each query of that time that fails.
  explicit InBackground(bool isSo = true, std::function<void()> onFailure = {})
      : outer(std::exchange(active, isSo || active)),
        outerOnFailure(std::exchange(failureHandler, std::move(onFailure))) {}
  ~InBackground() {
    active = outer;
    failureHandler = std::move(outerOnFailure);
  }
  InBackground(const InBackground&) = delete;
  static bool Active() { return active; }
  static const std::function<void()>& OnFailure() { return failureHandler; }

 private:
  static inline bool active = false;
  static inline std::function<void()> failureHandler;
  const bool outer;
  std::function<void()> outerOnFailure;
};

// Call this for a new connection, on which no query waits for its answer.
void ForgetOpenQueries();
