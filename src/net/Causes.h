#pragma once

#include <functional>

#include "engine/base/Acting.h"

namespace TcpNetworkClient {

// Passes what has led to each request under way, so that its reply can be told to come too late.
void EachCause(const std::function<void(Cause&)>& use);

}  // namespace TcpNetworkClient
