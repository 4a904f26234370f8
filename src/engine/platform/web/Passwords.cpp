#include "engine/platform/Platform.h"
#include "engine/scene/Routine.h"

namespace Platform {
namespace {

Routine ReportNone(std::function<void(const std::string&)> onFound) {
  co_await ::NextFrame();
  onFound("");
}

}  // namespace

// A page has no protected store, so the player types the password each time.
std::function<void(const std::string&, const std::string&, const std::string&)> KeepPassword =
    [](const std::string&, const std::string&, const std::string&) {};
std::function<void(const std::string&, const std::string&, std::function<void(const std::string&)>)>
    FindPassword = [](const std::string&, const std::string&,
                      const std::function<void(const std::string&)>& onFound) {
      Routines::Start(nullptr, ReportNone(onFound));
    };

}  // namespace Platform
