#pragma once

#include <functional>
#include <type_traits>
#include <utility>

#include "engine/base/Acting.h"
#include "engine/base/Object.h"

// A callback that is no longer called once its owner has been destroyed.
//
//   screen->CloseAction.Set(this, [this] { Refresh(); });
//   screen->CloseAction.Set(nullptr, [id] { MarkAsRead(id); });  // uses nothing that can be freed
template <class... Args>
class OwnedCallback {
 public:
  void Set(Ref<Object> newOwner, std::function<void(Args...)> newCall) {
    owner = newOwner;
    call = std::move(newCall);
  }
  // Only nullptr and lambdas without captures need no owner.
  template <class Call>
    requires(!std::is_same_v<Call, OwnedCallback>)
  void operator=(Call newCall) {
    static_assert(std::is_empty_v<Call> || std::is_null_pointer_v<Call>,
                  "a callback with captures is given with Set(owner, callback)");
    Set(nullptr, std::move(newCall));
  }

  explicit operator bool() const { return call && !owner.Expired(); }
  void operator()(Args... args) const {
    if (!*this) return;
    auto running = call;  // the callback may replace itself
    Acting acting(owner ? owner : Acting::Now().who);
    running(args...);
  }

 private:
  Ref<Object> owner;
  std::function<void(Args...)> call;
};
