#include "features/guildboss/BossRules.h"

#include <algorithm>

#include "foundation/config/Guild.h"
#include "records/Lookup.h"
#include "records/guild/GuildBoss.h"

UnionBossData GuildBoss::AfterFight(UnionBossData boss, const UnionBossBattleData& fight) {
  boss.ChallengeTimes = std::max(boss.ChallengeTimes - 1, 0);
  boss.TotalDamage = fight.UnionTotalDamage;

  auto& rounds = fight.RoundDamages;
  auto level = LevelOfRound(fight, rounds.empty() ? 0 : rounds.size() - 1);
  if (!level) return boss;
  int64_t hp = rounds.size() <= 1 && fight.StartHp > 0 ? fight.StartHp : level->Hp;
  if (!rounds.empty()) hp -= std::max<int64_t>(rounds.back()->LeftDamage, 0);
  if (hp < 1) {
    if (auto next = Lookup<UnionBossConfig>(level->Id + 1)) level = next;
    hp = level->Hp;
  }
  boss.BossId = level->Id;
  boss.CurHp = hp;
  boss.MaxHp = level->Hp;
  return boss;
}

Ptr<UnionBossConfig> GuildBoss::LevelOfRound(const UnionBossBattleData& fight, size_t round) {
  return Lookup<UnionBossConfig>(int32_t(fight.StartBossId + int64_t(round)));
}
