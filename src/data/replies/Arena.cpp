/*
 * Puts the replies to the world boss commands into the stored boss record and tells the listeners.
 * The reply to GetWorldBoss replaces the whole record, while fights, sweeps, rewards and purchases
 * change single members of it. Changes to the number of challenges go through CountChallenges,
 * which gives CountOnce the record called sent and the present one. The record can be absent, so
 * handlers test Boss() before they write to it directly.
 */
#include "net/commands/Arena.h"

#include "data/Editing.h"
#include "data/Hooks.h"
#include "data/StateChanges.h"
#include "data/replies/Counts.h"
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

using BossRecord = Ptr<WorldBoss::WorldBossData>;

BossRecord& Boss() { return EditState().worldBossData; }

// The change is -1 for a fight or a sweep and the bought number for a purchase.
void CountChallenges(const BossRecord& sent, int32_t change) {
  CountOnce(sent, Boss(), &WorldBoss::WorldBossData::ChallengeTimes, change);
}

const OnSuccess getWorldBoss(GetWorldBoss, [](const BossRecord& boss) {
  // Stamped before it is stored, so the record is never seen in the state without the game time of
  // its reply.
  boss->_timeStamp = float(Time::Game());
  Boss() = boss;
  AnnounceChange(&RoleState::worldBossData);
});
const OnSuccess startWorldBoss(StartWorldBoss, Boss,
                               [](const BossRecord& sent, const Ptr<BattleData>& battle) {
                                 // The count precedes both notices, so the listeners of the battle
                                 // event come after it.
                                 CountChallenges(sent, -1);
                                 AnnounceChange(&WorldBoss::WorldBossData::ChallengeTimes);
                                 Events.Raise(EVENT_WORLD_BOSS_BATTLE_DATA, battle);
                               });

void ApplyWorldBossSweep(const BossRecord& sent, const Ptr<WorldBoss::WorldBossSweepData>& sweep) {
  // The rewards come from the reply itself, so they are shown even if no boss record is stored.
  DataHooks::ShowWorldBossRewards(sweep->Assets);
  CountChallenges(sent, -1);
  // Takes over the reply's figure as it is; it isn't added to the old one.
  if (Boss()) Boss()->WorldBossDamage = sweep->WorldBossDamage;
  AnnounceChange(&WorldBoss::WorldBossData::ChallengeTimes);
  AnnounceChange(&WorldBoss::WorldBossData::WorldBossDamage);
}
const OnSuccess quickStartWorldBoss(QuickStartWorldBoss, Boss, ApplyWorldBossSweep);

const OnSuccess getWorldBossDamageRewards(GetWorldBossDamageRewards, [](const Assets& rewards,
                                                                        int32_t id) {
  DataHooks::ShowWorldBossRewards(rewards);
  // Marked before the two notices, so listeners that look up this id in DamageReward find it set.
  if (Boss()) Boss()->DamageReward[id] = true;
  Events.Raise(EVENT_WORLD_BOSS_OPEN_REWARDBOX_UPDATE, id);
  AnnounceChange(&WorldBoss::WorldBossData::DamageReward);
});
const OnSuccess buyWorldBossTimes(BuyWorldBossTimes, Boss,
                                  [](const BossRecord& sent, int32_t count) {
                                    // The two counts move in opposite directions: buying 3 passes
                                    // +3 for ChallengeTimes and -3 for BuyTimes.
                                    CountChallenges(sent, count);
                                    CountOnce(sent, Boss(), &WorldBoss::WorldBossData::BuyTimes,
                                              -count);
                                    AnnounceChange(&WorldBoss::WorldBossData::ChallengeTimes);
                                  });
const OnSuccess getCarouselRewards(GetCarouselRewards, [](const Assets& won, int32_t) {
  Events.Raise(EVENT_WORLD_BOSS_TURNTABLE_TURN_RESULT, won);
  AnnounceChange(&WorldBoss::WorldBossData::CarouselNum);
});

}  // namespace
}  // namespace Commands
