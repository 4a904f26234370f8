/*
 * Instantiates ReadReal for float and double here, as the header only declares the template.
 */
#include "engine/base/Real.h"

template <class Real>
std::from_chars_result ReadReal(const char* first, const char* last, Real& value) {
  return std::from_chars(first, last, value);
}
template std::from_chars_result ReadReal(const char*, const char*, float&);
template std::from_chars_result ReadReal(const char*, const char*, double&);
