#pragma once

#include <vector>

#include "foundation/ConfigManager.h"

namespace Sandbox {

// The rows of a table that have this value in a column, in the table's order.
template <class Row, class Value>
std::vector<Ptr<Row>> RowsWith(Value Row::* column, const auto& value) {
  std::vector<Ptr<Row>> rows;
  for (auto& row : ConfigManager::Instance().GetList<Row>())
    if ((*row).*column == value) rows.push_back(row);
  return rows;
}

}  // namespace Sandbox
