#pragma once

#include <string>

#include "engine/base/Texts.h"

// Tables name their monsters in English. One without a translation keeps that name.
inline std::string TranslateMonsterName(const std::string& name) {
  return Texts::Find("MonsterNames", name).value_or(name);
}
