#pragma once

#include <algorithm>
#include <vector>

#include "records/Lookup.h"

// A pack or an exchange that the player can have only so many times.
template <class Row>
struct LimitedOffer {
  Ptr<Row> row;
  int32_t taken = 0, limit = 0;

  bool IsSoldOut() const { return taken >= limit; }
  int32_t RowId() const { return row->Id; }
};

// `counts` tells how often each row has been taken. The offers are sorted by id, with those that
// are sold out at the end; an id without a row is left out.
template <class Row>
std::vector<LimitedOffer<Row>> SortedOffers(const Map<int32_t, int32_t>& counts,
                                            int32_t Row::* limit) {
  std::vector<LimitedOffer<Row>> offers;
  for (auto& [id, taken] : counts)
    if (auto& row = Lookup<Row>(id)) offers.push_back({row, taken, (*row).*limit});
  std::ranges::sort(offers, {},
                    [](auto& offer) { return std::pair(offer.IsSoldOut(), offer.row->Id); });
  return offers;
}
