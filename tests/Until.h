#pragma once

#include <chrono>
#include <functional>
#include <thread>

#include "engine/net/Net.h"

// Runs the client's network and `server` until the condition holds; false if it never does.
inline bool Until(const std::function<bool()>& condition, const std::function<void()>& server) {
  auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(20);
  while (!condition()) {
    if (std::chrono::steady_clock::now() > limit) return false;
    server();
    Net::Poll();
    std::this_thread::yield();
  }
  return true;
}
