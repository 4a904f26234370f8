#pragma once

#include <functional>
#include <string>

namespace Net {

// Advances all requests and sockets. All their callbacks run in here, once a frame.
void Poll();

// Whether a connection to this address is worth trying. A platform that knows its network state can
// replace it.
extern std::function<bool(const std::string& url)> Reachable;

}  // namespace Net
