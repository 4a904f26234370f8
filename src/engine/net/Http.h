#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Object.h"

struct HttpRequest {
  std::string url;
  std::string body = {};
  std::string contentType = {};  // makes it a POST
  std::string file = {};         // gets the reply instead of `text`, and appears once complete
  std::function<void(int64_t received)> progress = {};
  double timeout = 30;                   // real seconds without a byte
  std::function<bool()> isOverdue = {};  // asked once a frame; true ends the request like a timeout
  uint64_t limit = 64 << 20;             // bytes of the reply
};

struct HttpReply {
  std::string text;
  std::string error;  // empty when all went well; an error status is an error

  explicit operator bool() const { return error.empty(); }
};

namespace Net {

// Calls `done` once, in a later Poll, on success or failure. It is not called if `owner` has been
// destroyed by then. An empty owner sets no such limit.
void Fetch(HttpRequest request, Ref<Object> owner, std::function<void(const HttpReply&)> done);

}  // namespace Net
