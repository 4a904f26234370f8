/*
 * Delivers raised events to the handlers registered for them, through one channel per combination
 * of name and id. Changes to a channel go through `Renew`, which swaps in a new list, while `Call`
 * walks the list that it took at the start. `Gone` is asked again before each handler runs, so a
 * removal also counts for a raise that is under way.
 */
#include "engine/base/EventBus.h"

#include <algorithm>

#include "engine/base/Acting.h"
#include "engine/base/Guard.h"

EventBus Events;

namespace {

std::string ChannelName(const char* name, std::optional<int32_t> id) {
  return id ? name + ("_" + std::to_string(*id)) : name;
}

}  // namespace

struct EventBus::Listener {
  EventBus& bus;
  std::string key;
  std::type_index payload;
  Invoke invoke;
  // Tells a listener that never had an owner, and stays, from one whose owner has ended: `owner`
  // is empty in both.
  bool owned;
  Ref<Object> owner;
  bool removed = false;

  bool Gone() const { return removed || (owned && !owner); }
};

// Lists are replaced and never changed, so a raise goes on with the one it found.
void EventBus::Renew(std::shared_ptr<const Listeners>& channel, std::shared_ptr<Listener> added) {
  auto renewed = std::make_shared<Listeners>();
  if (channel) {
    std::copy_if(channel->begin(), channel->end(), std::back_inserter(*renewed),
                 [](auto& listener) { return !listener->Gone(); });
  }
  if (added) renewed->push_back(std::move(added));
  channel = std::move(renewed);
}

EventBus::Handle EventBus::Add(const Key& key, Object* owner, Invoke invoke) {
  std::shared_ptr<Listener> listener(new Listener{*this, ChannelName(key.name, key.id), key.payload,
                                                  std::move(invoke), owner != nullptr, owner});
  // For a new channel `operator[]` makes a null list, which `Renew` replaces at once.
  Renew(channels[listener->key], listener);
  Handle handle;
  handle.listener = listener;
  return handle;
}

void EventBus::Handle::Unregister() {
  auto leaving = listener.lock();
  if (!leaving || leaving->removed) return;
  // Must come before `Renew`, which leaves out just the listeners that are `Gone`.
  leaving->removed = true;
  Renew(leaving->bus.channels[leaving->key]);
}

void EventBus::RemoveAll() {
  // The map is emptied first; a raise under way still holds its list and skips these listeners by
  // their flag.
  auto removed = std::exchange(channels, {});
  for (auto& [key, listeners] : removed) {
    for (auto& listener : *listeners) listener->removed = true;
  }
}

size_t EventBus::Count() const {
  size_t count = 0;
  for (auto& [key, listeners] : channels)
    for (auto& listener : *listeners) count += !listener->Gone();
  return count;
}

void EventBus::Call(const Key& key, const void* const* values) {
  auto channel = key.id ? channels.find(ChannelName(key.name, key.id))
                        : channels.find(std::string_view(key.name));
  if (channel == channels.end()) return;
  // Keeps the list alive. A handler may register and so rehash `channels`, which invalidates the
  // iterator `channel`; nothing uses it once handlers run.
  auto heard = channel->second;
  if (std::any_of(heard->begin(), heard->end(), [](auto& each) { return each->Gone(); })) {
    Renew(channel->second);
  }
  for (auto& listener : *heard) {
    // Keys of one name with different payloads are different events.
    if (listener->payload != key.payload || listener->Gone()) continue;
    Cause cause = Acting::Now();
    // The owner fills in only where no one was set. A `who` that has expired is left as it is.
    if (!cause.who && !cause.who.Expired()) cause.who = listener->owner;
    Acting acting(cause);
    Guarded(listener->key.c_str(), [&] { listener->invoke(values); });
  }
}
