#pragma once

#include <utility>

#include "foundation/Analytics.h"

// While it exists, analytics events go to its function in place of the publisher.
class AnalyticsWatch {
 public:
  explicit AnalyticsWatch(decltype(EventManager::LogEvent) onEvent) {
    EventManager::LogEvent = std::move(onEvent);
  }
  AnalyticsWatch(const AnalyticsWatch&) = delete;
  ~AnalyticsWatch() { EventManager::LogEvent = nullptr; }
};
