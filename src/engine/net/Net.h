#pragma once

#include <functional>
#include <string>

namespace Net {

// Moves every request and socket on. All their callbacks run in here, once a frame.
void Poll();

// Whether a connection to this address is worth trying. Replaced where the system knows better.
extern std::function<bool(const std::string& url)> Reachable;

}  // namespace Net
