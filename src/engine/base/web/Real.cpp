/*
 * Reads float and double through ReadDecimal's double and narrows the result; after an error the
 * caller's value is left as it was.
 */
#include "engine/base/Real.h"

#include "engine/base/web/Decimal.h"

template <class Real>
std::from_chars_result ReadReal(const char* first, const char* last, Real& value) {
  double read;
  auto result = ReadDecimal(first, last, read);
  if (result.ec == std::errc()) value = Real(read);
  return result;
}
template std::from_chars_result ReadReal(const char*, const char*, float&);
template std::from_chars_result ReadReal(const char*, const char*, double&);
