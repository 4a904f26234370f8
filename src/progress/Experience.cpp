#include "progress/Experience.h"

#include "foundation/config/Hero.h"
#include "records/Lookup.h"
#include "records/Player.h"

bool IsExpBarFull(const GameData& game) {
  auto& row = Lookup<GameLevelConfig>(10000 + game.Level);
  return row && game.TotalExp >= row->TotalExp;
}
