#pragma once

#include "records/fights/Blows.h"

inline BattleEntity EntityWith(int32_t id, BattleAttributeData attributes) {
  BattleEntity entity;
  entity.id = id;
  entity.attributeData = New<BattleAttributeData>(attributes);
  entity.Init();
  return entity;
}

// One word an action: the side, then c for a combo, r for a counter, m for a miss, d for a death.
inline std::string Summary(const BattleActions& actions) {
  std::string text;
  for (auto& each : actions) {
    text += (text.empty() ? "" : " ") + std::to_string(each->SelfId);
    text += std::string(each->IsCombo, 'c') + std::string(each->IsCounter, 'r') +
            std::string(each->IsMiss, 'm') + std::string(each->IsDeath, 'd');
  }
  return text;
}
