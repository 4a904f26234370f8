/*
 * Makes standalone gift packs, works out how long a pack has left, and connects pay records to
 * their config rows.
 */
#include "records/Shop.h"

#include "foundation/config/Shop.h"
#include "records/Lookup.h"

Ptr<LimitGiftPack> LimitGiftPack::GetLimitGiftPack(int32_t id) {
  auto pack = New<LimitGiftPack>();
  pack->Id = id;
  return pack;
}
// EndTime is a span: received at 1000 with 600 seconds, a pack has 400 left at 1200.
int64_t LimitGiftPack::GetNewTime() const { return ReceivedTime + EndTime - Time::UnixSeconds(); }

const Ptr<AccumulatePayConfig>& PayData::GetConfig() { return Lookup(config, ConfigId); }
