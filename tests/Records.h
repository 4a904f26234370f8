/*
 * Builds records and fills config tables from JSON for tests; a table is emptied first so that old
 * rows don't mix in.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/json/Json.h"
#include "foundation/ConfigDataList.h"

template <class T>
Ptr<T> Record(const char* json) {
  auto record = New<T>();
  EXPECT_TRUE(Json::Read(json, *record));
  return record;
}

template <class Row>
void ReplaceTable(const char* json) {
  ConfigDataList<Row>::Instance().Clear();
  ConfigDataList<Row>::Instance().ParseJsonConfigData(json);
}
