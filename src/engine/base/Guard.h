#pragma once

#include <exception>
#include <stdexcept>
#include <utility>

#include "engine/base/Log.h"

// Thrown by what can't go on after a fault that has been logged, so that it isn't logged again.
struct LoggedFault : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Runs a hook, handler or callback. What it throws is logged, and the game goes on without it.
template <class Call>
bool Guarded(const char* what, Call&& call) {
  try {
    std::forward<Call>(call)();
    return true;
  } catch (const LoggedFault&) {
    return false;
  } catch (const std::exception& error) {
    Log::Error("{}: {}", what, error.what());
    return false;
  }
}
