/*
 * Changes the guild's part of the state first and raises the event after it, so that listeners
 * read the new values.
 */
#include "data/OwnGuild.h"

#include <algorithm>

#include "data/Editing.h"
#include "engine/base/EventBus.h"
#include "engine/base/Time.h"
#include "foundation/GameEventDef.h"
#include "records/Player.h"
#include "records/guild/GuildBoss.h"

void StoreGuildBoss(const Ptr<UnionBossData>& boss) {
  // A boss that ends at 1000 has 40 seconds left at 960, and 0 from 1000 on. Without an end time,
  // RemainTime stays as it came.
  if (boss && boss->BossEndTime > 0)
    boss->RemainTime = std::max<int64_t>(boss->BossEndTime - Time::UnixSeconds(), 0);
  EditState().unionBossData = boss;
  Events.Raise(GameEventDef::EVENT_UNION_BOSS_DATA_REFRESH, boss);
}

void ForgetGuild() {
  EditPlayer().UnionId.clear();
  EditState().unionBossData = nullptr;
  Events.Raise(GameEventDef::EVENT_UNION_EXIST);
}
