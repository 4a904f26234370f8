/*
 * Throws for an empty pointer, naming the type it points to.
 */
#include "engine/base/Shared.h"

void AbsentRecord::Throw(const std::type_info& type) {
  throw AbsentRecord(std::string("no record behind a pointer to ") + type.name());
}
