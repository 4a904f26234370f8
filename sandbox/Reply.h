#pragma once

#include <functional>
#include <stdexcept>
#include <string>

struct BasePacket;

namespace Sandbox {

// Thrown to refuse a request. The client gets the code and the message.
struct Refusal : std::runtime_error {
  int code;
  explicit Refusal(const std::string& message, int code = 500)
      : std::runtime_error(message), code(code) {}
};

// Builds the reply to a request: code 200 with the JSON that `run` returns, or the error it threw.
std::string Reply(const BasePacket& request, const std::string& name,
                  const std::function<std::string()>& run);

}  // namespace Sandbox
