#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/Object.h"

// Carries notices by key. A raise calls the handlers in the order of their registration before it
// returns, and only those whose parameters have exactly the types of the values raised.
//
//   auto handle = Events.Register("EVENT_GAME_LEVEL", [](int32_t level) { ... });
//   Events.Raise("EVENT_GAME_LEVEL", level);
class EventBus {
  struct Listener;

 public:
  // Undoes one registration, at any time and as often as one likes. Dropping it changes nothing.
  class Handle {
   public:
    void Unregister();

   private:
    friend class EventBus;
    std::weak_ptr<Listener> listener;
  };

  template <class Handler>
  Handle Register(std::string key, Handler handler) {
    return Wrap(std::move(key), nullptr, std::function(std::move(handler)));
  }
  // Ends with its owner.
  template <class Handler>
  Handle Register(std::string key, Object* owner, Handler handler) {
    return Wrap(std::move(key), owner, std::function(std::move(handler)));
  }
  void RemoveAll();
  size_t Count() const;  // of registrations that have not ended

  template <class... Values>
  void Raise(std::string_view key, const Values&... values) {
    static_assert((!std::is_array_v<Values> && ...), "texts are raised as std::string");
    const void* addresses[] = {&values..., nullptr};
    Call(key, typeid(void(Values...)), addresses);
  }

 private:
  using Invoke = std::function<void(const void* const* values)>;
  using Listeners = std::vector<std::shared_ptr<Listener>>;
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };

  template <class Result, class... Values>
  Handle Wrap(std::string key, Object* owner, std::function<Result(Values...)> handler) {
    return Add(std::move(key), owner, typeid(void(std::decay_t<Values>...)),
               [handler = std::move(handler)](const void* const* values) {
                 [&]<size_t... N>(std::index_sequence<N...>) {
                   handler(*static_cast<const std::decay_t<Values>*>(values[N])...);
                 }
                 (std::index_sequence_for<Values...>());
               });
  }
  Handle Add(std::string key, Object* owner, std::type_index types, Invoke invoke);
  void Call(std::string_view key, std::type_index types, const void* const* values);
  static void Renew(std::shared_ptr<const Listeners>& channel,
                    std::shared_ptr<Listener> added = {});

  std::unordered_map<std::string, std::shared_ptr<const Listeners>, Hash, std::equal_to<>> channels;
};

// The one that connects the parts of the game.
extern EventBus Events;
