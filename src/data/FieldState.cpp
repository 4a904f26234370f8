/*
 * Changes the fight's state on the client at once; the buff and the boss progress are also
 * announced here, the counted kills are not.
 */
#include "data/FieldState.h"

#include "data/Editing.h"
#include "data/StateChanges.h"
#include "records/Player.h"

void CountKills(int32_t change) { EditPlayer().CountKills(change); }

bool UseSpecialBuff() {
  bool isUsed = EditPlayer().UseSpecialBuff();
  if (isUsed) AnnounceChange(&GamePlayerData::SpecialBuffTimes);
  return isUsed;
}

void ReturnSpecialBuff(int32_t type) {
  auto& player = EditPlayer();
  // With a charge of type 2 held, a returned type 1 is dropped, since the player holds one type at
  // a time.
  bool hasNewBuff = player.SpecialBuffTimes > 0 && player.SpecialBuffType != type;
  if (type == 0 || hasNewBuff) return;
  player.SpecialBuffType = type;
  ++player.SpecialBuffTimes;
  AnnounceChange(&GamePlayerData::SpecialBuffTimes);
}

void StoreBossProgress() {
  EditPlayer().StoreBossProgress();
  AnnounceChange(&GamePlayerData::BossCurProgress);
}
