/*
 * Runs a handler and turns its result, or the exception it threw, into one JSON reply.
 */
#include "sandbox/Reply.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "net/Packets.h"
#include "sandbox/Sentence.h"

namespace Sandbox {

std::string Reply(const BasePacket& request, const std::string& name,
                  const std::function<std::string()>& run) {
  Response reply;
  reply.Event = request.Event;
  reply.UniqueRandomId = request.UniqueRandomId;
  reply.Timestamp = Time::UnixMilliseconds();
  std::string data = "null";
  try {
    data = run();
    reply.ResultCode = 200;
  } catch (const Refusal& refusal) {
    reply.ResultCode = refusal.code;
    reply.Message = Localized(refusal.what());
    Log::Info("sandbox: {} refused: {}", name, reply.Message);
  } catch (const std::exception& error) {
    reply.ResultCode = 500;
    reply.Message = error.what();
    Log::Error("sandbox: {}: {}", name, reply.Message);
  }
  std::string text = Json::Write(reply);
  // The data is JSON already and would be escaped if written as a text field. So the closing brace
  // is taken off, and {"ResultCode":200} becomes {"ResultCode":200,"Data":null}.
  text.pop_back();
  return text + ",\"Data\":" + data + "}";
}

}  // namespace Sandbox
