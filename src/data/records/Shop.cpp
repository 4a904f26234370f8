/*
 * Makes gift packs from an id, tells their remaining time and finds payment rows.
 */
#include "data/records/Shop.h"

#include "data/records/Lookup.h"
#include "foundation/config/Shop.h"

Ptr<LimitGiftPack> LimitGiftPack::GetLimitGiftPack(int32_t id) {
  auto pack = New<LimitGiftPack>();
  pack->Id = id;
  return pack;
}
// EndTime is a span from receipt: received at 1000 with 600, a pack has 100 seconds left at 1500.
int64_t LimitGiftPack::GetNewTime() const { return ReceivedTime + EndTime - Time::UnixSeconds(); }

const Ptr<AccumulatePayConfig>& PayData::GetConfig() { return Lookup(config, ConfigId); }
