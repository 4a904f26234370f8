#include "records/Player.h"
#include "sandbox/Handler.h"

// What the main screen asks before it opens a feature.
namespace Sandbox {
namespace {

// The claimed days and today's index. This server holds no check-in, so none is due.
Command get7thStatus("Get7thStatus", [](Player&) { return List<std::string>{"0", "0"}; });

}  // namespace
}  // namespace Sandbox
