#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/Lossless.h"
#include "engine/base/Object.h"

// The key of an event, with the types of the values that it carries.
template <class... Payload>
struct Event {
  const char* name = nullptr;
  std::optional<int32_t> id = {};  // set by EventOf
};

// Declares a key: EVENT(EVENT_GAME_LEVEL), or with a payload EVENT(EVENT_TALENT_GET, int32_t).
#define EVENT(name, ...) inline constexpr Event<__VA_ARGS__> name{#name};

// The key of an event about one item or feature. It is independent of the key without an id.
template <class... Payload>
constexpr Event<Payload...> EventOf(Event<Payload...> event, int32_t id) {
  return {event.name, id};
}
template <class... Payload, class Id>
  requires std::is_enum_v<Id>
constexpr Event<Payload...> EventOf(Event<Payload...> event, Id id) {
  return {event.name, int32_t(id)};
}

template <class Result, class... Parameters>
Event<std::decay_t<Parameters>...> EventTakenBy(const std::function<Result(Parameters...)>&);

// A handler takes nothing, or exactly the event's payload.
template <class Handler, class... Payload>
concept HandlerOf = std::is_invocable_v<Handler&> || requires(Handler handler) {
  { EventTakenBy(std::function(handler)) } -> std::same_as<Event<Payload...>>;
};

// Raising an event calls its handlers at once, in the order of their registration.
//
//   auto handle = Events.Register(EVENT_TALENT_GET, [](int32_t count) { ... });
//   Events.Raise(EVENT_TALENT_GET, 10);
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

  template <class... Payload, HandlerOf<Payload...> Handler>
  Handle Register(Event<Payload...> event, Handler handler) {
    return Register(event, nullptr, std::move(handler));
  }
  // The registration ends with its owner.
  template <class... Payload, HandlerOf<Payload...> Handler>
  Handle Register(Event<Payload...> event, Object* owner, Handler handler) {
    return Add(KeyOf(event), owner,
               Wrap<Payload...>(std::move(handler), std::index_sequence_for<Payload...>()));
  }
  void RemoveAll();
  size_t Count() const;  // of registrations that have not ended

  template <class... Payload, class... Values>
    requires(sizeof...(Payload) == sizeof...(Values) && (Lossless<const Values&, Payload> && ...))
  void Raise(Event<Payload...> event, const Values&... values) {
    CallWith<Payload...>(KeyOf(event), values...);
  }

 private:
  using Invoke = std::function<void(const void* const* values)>;
  using Listeners = std::vector<std::shared_ptr<Listener>>;
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };

  struct Key {
    const char* name;
    std::optional<int32_t> id;
    std::type_index payload;
  };

  template <class... Payload>
  static Key KeyOf(Event<Payload...> event) {
    return {event.name, event.id, typeid(void(Payload...))};
  }
  template <class... Payload, class Handler, size_t... N>
  static Invoke Wrap(Handler handler, std::index_sequence<N...>) {
    return [handler = std::move(handler)]([[maybe_unused]] const void* const* values) mutable {
      if constexpr (std::is_invocable_v<Handler&>) {
        handler();
      } else {
        handler(*static_cast<const Payload*>(values[N])...);
      }
    };
  }
  template <class... Payload>
  void CallWith(const Key& key, const Payload&... values) {
    const void* addresses[] = {&values..., nullptr};
    Call(key, addresses);
  }
  Handle Add(const Key& key, Object* owner, Invoke invoke);
  void Call(const Key& key, const void* const* values);
  static void Renew(std::shared_ptr<const Listeners>& channel,
                    std::shared_ptr<Listener> added = {});

  std::unordered_map<std::string, std::shared_ptr<const Listeners>, Hash, std::equal_to<>> channels;
};

// The bus that connects the parts of the game.
extern EventBus Events;
