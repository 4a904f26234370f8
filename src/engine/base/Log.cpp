/*
 * Passes each line that the level allows to stderr, if `Printed`, and then to the listeners in the
 * order of their subscription.
 */
#include "engine/base/Log.h"

#include <cstdio>
#include <vector>

namespace Log {
namespace {

struct Subscription {
  int id;
  Listener listener;
};
std::vector<Subscription> subscriptions;
int lastId = 0;

}  // namespace

void Write(LogLevel level, const std::string& line) {
  // With `Lowest` at Error, a warning still passes but an info doesn't.
  if (level < Lowest && level < LogLevel::Warning) return;
  static const char* const names[] = {"debug", "info", "warning", "error"};
  if (Printed) std::fprintf(stderr, "%s: %s\n", names[int(level)], line.c_str());
  // One that leaves meanwhile still gets this line; a new one starts with the next.
  auto heard = subscriptions;  // a listener may subscribe or leave
  for (auto& each : heard) each.listener(level, line);
}

int Subscribe(Listener listener) {
  // Ids count up from 1 and aren't reused after a listener leaves.
  subscriptions.push_back({++lastId, std::move(listener)});
  return lastId;
}

void Unsubscribe(int subscription) {
  std::erase_if(subscriptions, [&](auto& each) { return each.id == subscription; });
}

}  // namespace Log
