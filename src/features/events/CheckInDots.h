#pragma once

#include <string>

#include "engine/base/Shared.h"

// `status` is the server's reply to "Get7thStatus".
bool IsCheckInDue(const List<std::string>& status);
