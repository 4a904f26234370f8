#pragma once

#include <utility>

// While one exists, requests are sent that the player didn't ask for: neither the wait overlay nor
// a refusal is shown, and a query that gets no answer is repeated less and less often.
class InBackground {
 public:
  explicit InBackground(bool isSo = true) : outer(std::exchange(active, isSo || active)) {}
  ~InBackground() { active = outer; }
  static bool Active() { return active; }

 private:
  static inline bool active = false;
  const bool outer;
};

// Call this for a new connection, on which no query waits for its answer.
void ForgetOpenQueries();
