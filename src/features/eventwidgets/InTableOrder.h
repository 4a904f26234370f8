#pragma once

#include <vector>

#include "records/Lookup.h"

// Returns an event's records in the order of their rows in a table. A record is left out unless
// its row exists and passes `belongs`.
template <class Row, class Record, class Belongs>
std::vector<Ptr<Record>> InTableOrder(const List<Ptr<Record>>& records, int32_t Record::* rowId,
                                      Belongs belongs) {
  std::vector<Ptr<Record>> ordered;
  for (auto& row : ConfigManager::Instance().GetList<Row>()) {
    if (!belongs(*row)) continue;
    if (auto record = FirstWith(rowId, row->Id, records)) ordered.push_back(record);
  }
  return ordered;
}
