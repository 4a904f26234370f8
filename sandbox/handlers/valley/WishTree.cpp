#include "foundation/config/Activities.h"
#include "records/Lookup.h"
#include "sandbox/Handler.h"

namespace Sandbox {
namespace {

constexpr int32_t kWishTreeLottery = 1;

// The table's row has the same columns as the record that the client reads.
Command getTreeItems("GetTreeItems", [](Player&) { return Lookup<LuckyConfig>(kWishTreeLottery); });

}  // namespace
}  // namespace Sandbox
