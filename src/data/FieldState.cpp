#include "data/FieldState.h"

#include "data/Editing.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "records/Player.h"

void CountKills(int32_t change) { EditPlayer().CountKills(change); }

bool UseSpecialBuff() { return EditPlayer().UseSpecialBuff(); }

void ReturnSpecialBuff(int32_t type) {
  auto& player = EditPlayer();
  bool hasNewBuff = player.SpecialBuffTimes > 0 && player.SpecialBuffType != type;
  if (type == 0 || hasNewBuff) return;
  player.SpecialBuffType = type;
  ++player.SpecialBuffTimes;
  Events.Raise(GameEventDef::EVENT_SPECIAL_BUFF_UPDATE);
}

void StoreBossProgress() { EditPlayer().StoreBossProgress(); }
