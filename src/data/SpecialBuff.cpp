/*
 * Puts a special blow back on the player and tells the screens.
 */
#include "data/SpecialBuff.h"

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "records/Player.h"

void ReturnSpecialBuff(int32_t type) {
  auto& player = Player();
  // One type covers the whole count, so blows of another type must not be relabelled.
  bool hasNewBuff = player.SpecialBuffTimes > 0 && player.SpecialBuffType != type;
  if (type == 0 || hasNewBuff) return;
  player.SpecialBuffType = type;
  ++player.SpecialBuffTimes;
  Events.Raise(GameEventDef::EVENT_SPECIAL_BUFF_UPDATE);
}
