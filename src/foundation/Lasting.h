#pragma once

#include <functional>
#include <vector>

// Names statics that last as long as the program, such as a ticked "don't ask again", so that a
// game which is started anew in the same process finds their first values:
//
//   static inline bool isConfirmed = false;
//   static inline const Lasting lasting{isConfirmed};
class Lasting {
 public:
  template <class... Values>
  explicit Lasting(Values&... values) {
    Resets().push_back([&values..., ... first = values] { ((values = first), ...); });
  }

  static void ResetAll() {
    for (auto& reset : Resets()) reset();
  }

 private:
  static std::vector<std::function<void()>>& Resets() {
    static std::vector<std::function<void()>> resets;
    return resets;
  }
};
