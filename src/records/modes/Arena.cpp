#include "records/modes/Arena.h"

#include <utility>

#include "records/Battle.h"

void PvPBattleData::Invert() {
  if (BattleData) BattleData->Invert();
  std::swap(SelfRankInit, TargetRankInit);
  std::swap(SelfRankAdd, TargetRankAdd);
}
