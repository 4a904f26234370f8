#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Guard.h"

// The handlers of one event. A call runs the handlers that were registered when it began.
template <class... Args>
class Signal {
 public:
  using Handler = std::function<void(Args...)>;

  int Add(Handler handler) {
    Edit().push_back({++last, std::move(handler)});
    return last;
  }
  void Remove(int id) {
    if (!Empty()) std::erase_if(Edit(), [&](auto& each) { return each.id == id; });
  }
  void Clear() { handlers = nullptr; }
  bool Empty() const { return !handlers; }

  void operator()(Args... args) const {
    auto now = handlers;
    if (!now) return;
    for (auto& each : *now) Guarded("handler", [&] { each.call(args...); });
  }

 private:
  struct Entry {
    int id;
    Handler call;
  };
  // Copies the list before a change if a running call or a copy of the signal shares it.
  std::vector<Entry>& Edit() {
    if (handlers.use_count() != 1)
      handlers = handlers ? std::make_shared<std::vector<Entry>>(*handlers)
                          : std::make_shared<std::vector<Entry>>();
    return *handlers;
  }

  std::shared_ptr<std::vector<Entry>> handlers;
  int last = 0;
};
