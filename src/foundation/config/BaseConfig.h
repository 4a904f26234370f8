#pragma once

#include "engine/base/Reflect.h"

// A row of a configuration table. Each class that derives from it is one table.
struct BaseConfig {
  using Root = BaseConfig;  // so that row.As<PropsConfig>() finds the way back

  int32_t Id = 0;
  FIELDS(Id)
  int32_t RowId() const { return Id; }
};
