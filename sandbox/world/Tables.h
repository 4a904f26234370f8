#pragma once

#include <type_traits>
#include <vector>

#include "foundation/ConfigManager.h"

namespace Sandbox {

// The rows of a table that have this value in a column, in the table's order.
template <class Row, class Value>
std::vector<Ptr<Row>> RowsWith(Value Row::* column, const std::type_identity_t<Value>& value) {
  std::vector<Ptr<Row>> rows;
  for (auto& row : ConfigManager::Instance().GetList<Row>())
    if ((*row).*column == value) rows.push_back(row);
  return rows;
}

}  // namespace Sandbox
