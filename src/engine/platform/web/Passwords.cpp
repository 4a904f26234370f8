#include "engine/platform/Platform.h"

// The page keeps no passwords: its local server asks for none.
std::function<void(const std::string&, const std::string&, const std::string&)>
    Platform::KeepPassword = [](const std::string&, const std::string&, const std::string&) {};
std::function<void(const std::string&, const std::string&, std::function<void(const std::string&)>)>
    Platform::FindPassword =
        [](const std::string&, const std::string&,
           const std::function<void(const std::string&)>& onFound) { onFound(""); };
