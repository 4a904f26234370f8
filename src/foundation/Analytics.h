#pragma once

#include <functional>
#include <string>

#include "engine/base/Format.h"
#include "engine/base/Shared.h"

// Sends analytics events. The events that describe the player are in data/EventManager.h.
namespace EventManager {

// Any plain value, as text.
struct Value : std::string {
  Value() = default;
  template <class T>
  Value(const T& value) : std::string(Format("{0}", value)) {}
};
using Parameters = Map<std::string, Value>;

// The bridge to the publisher.
inline std::function<void(const std::string& name, const Parameters& parameters)> LogEvent;

}  // namespace EventManager
