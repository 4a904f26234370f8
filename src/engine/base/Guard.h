#pragma once

#include <exception>
#include <utility>

#include "engine/base/Log.h"

// Runs a hook, handler or callback. What it throws is logged, and the game goes on without it.
template <class Call>
bool Guarded(const char* what, Call&& call) {
  try {
    std::forward<Call>(call)();
    return true;
  } catch (const std::exception& error) {
    Log::Error("{}: {}", what, error.what());
    return false;
  }
}
