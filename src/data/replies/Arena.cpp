#include "net/commands/Arena.h"

#include "data/Editing.h"
#include "data/Hooks.h"
#include "engine/base/EventBus.h"
#include "engine/base/Time.h"
#include "foundation/GameEventDef.h"
#include "records/Battle.h"
#include "records/Common.h"
#include "records/Ranking.h"
#include "records/growth/DragonValley.h"
#include "records/guild/Guild.h"
#include "records/modes/Arena.h"
#include "records/modes/PeakArena.h"
#include "records/modes/WorldBoss.h"

namespace Commands {
namespace {

using namespace GameEventDef;

using Assets = List<Ptr<AssertUpdate>>;

Ptr<WorldBoss::WorldBossData>& Boss() { return EditState().worldBossData; }

const OnSuccess getWorldBoss(GetWorldBoss, [](const Ptr<WorldBoss::WorldBossData>& boss) {
  boss->_timeStamp = float(Time::Game());
  Boss() = boss;
  Events.Raise(EVENT_WORLD_BOSS_TURNTABLE_UPDATE);
  Events.Raise(EVENT_WORLD_BOSS_DATA_UPDATE);
  Events.Raise(EVENT_WORLD_BOSS_CHALLENGETIMES_UPDATE);
});
const OnSuccess startWorldBoss(StartWorldBoss, [](const Ptr<BattleData>& battle) {
  if (Boss()) --Boss()->ChallengeTimes;
  Events.Raise(EVENT_WORLD_BOSS_CHALLENGETIMES_UPDATE);
  Events.Raise(EVENT_WORLD_BOSS_BATTLE_DATA, battle);
});

void ApplyWorldBossSweep(const Ptr<WorldBoss::WorldBossSweepData>& sweep) {
  DataHooks::ShowWorldBossRewards(sweep->Assets);
  if (Boss()) {
    --Boss()->ChallengeTimes;
    Boss()->WorldBossDamage = sweep->WorldBossDamage;
  }
  Events.Raise(EVENT_WORLD_BOSS_CHALLENGETIMES_UPDATE);
  Events.Raise(EVENT_WORLD_BOSS_DATA_UPDATE);
}
const OnSuccess quickStartWorldBoss(QuickStartWorldBoss, ApplyWorldBossSweep);

const OnSuccess getWorldBossDamageRewards(GetWorldBossDamageRewards, [](const Assets& rewards,
                                                                        int32_t id) {
  DataHooks::ShowWorldBossRewards(rewards);
  if (Boss()) Boss()->DamageReward[id] = true;
  Events.Raise(EVENT_WORLD_BOSS_OPEN_REWARDBOX_UPDATE, id);
  Events.Raise(EVENT_WORLD_BOSS_DATA_UPDATE);
});
const OnSuccess buyWorldBossTimes(BuyWorldBossTimes, [](int32_t count) {
  if (Boss()) {
    Boss()->ChallengeTimes += count;
    Boss()->BuyTimes -= count;
  }
  Events.Raise(EVENT_WORLD_BOSS_CHALLENGETIMES_UPDATE);
});
const OnSuccess getCarouselRewards(GetCarouselRewards, [](const Assets& won, int32_t) {
  Events.Raise(EVENT_WORLD_BOSS_TURNTABLE_TURN_RESULT, won);
  Events.Raise(EVENT_WORLD_BOSS_TURNTABLE_UPDATE);
});

}  // namespace
}  // namespace Commands
