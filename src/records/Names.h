#pragma once

#include "engine/base/Reflect.h"

struct NameConfig {
  List<std::string> Suffixs, Prefixs, Symbols, MaleNames, FemaleNames;
  List<std::string> EnglishNames;  // the only list in use
  FIELDS(Suffixs, Prefixs, Symbols, MaleNames, FemaleNames, EnglishNames)
};
