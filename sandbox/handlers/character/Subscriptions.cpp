#include "sandbox/Handler.h"

namespace Sandbox {
namespace {

// The kinds of messages that the player has allowed the web platform to send.
struct Subscriptions {
  List<int32_t> Ids;
  FIELDS(Ids)
};

Command saveSubscribe("SaveSubscribe", [](Player& player, List<int32_t> ids) {
  player.Own<Subscriptions>("Subscriptions").Ids = ids;
});

}  // namespace
}  // namespace Sandbox
