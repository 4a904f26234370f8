#pragma once

#include "engine/base/Reflect.h"

struct NameConfig {
  List<std::string> Suffixs, Prefixs;                 // the halves of Chinese names
  List<std::string> Symbols, MaleNames, FemaleNames;  // not in use
  List<std::string> EnglishNames;
  FIELDS(Suffixs, Prefixs, Symbols, MaleNames, FemaleNames, EnglishNames)
};
