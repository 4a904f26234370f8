#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "engine/base/Guard.h"

// The handlers of one event. A call runs those that were there when it began.
template <class... Args>
class Signal {
 public:
  using Handler = std::function<void(Args...)>;

  int Add(Handler handler) {
    handlers.push_back({++last, std::move(handler)});
    return last;
  }
  void Remove(int id) {
    std::erase_if(handlers, [&](auto& each) { return each.id == id; });
  }
  void Clear() { handlers.clear(); }
  bool Empty() const { return handlers.empty(); }

  void operator()(Args... args) const {
    auto now = handlers;
    for (auto& each : now) Guarded("handler", [&] { each.call(args...); });
  }

 private:
  struct Entry {
    int id;
    Handler call;
  };
  std::vector<Entry> handlers;
  int last = 0;
};
