#include "features/guildboss/BossLists.h"

#include "engine/base/Texts.h"
#include "foundation/config/Guild.h"
#include "foundation/utils/Numbers.h"
#include "records/guild/GuildBoss.h"

COMPONENT_SOURCE(UnionBossBattleRecordItemView)
SCREEN_SOURCE(UnionBossBattleRecordUI)
SCREEN_SOURCE(UnionBossRewardPreviewUI)

void UnionBossBattleRecordItemView::Show(const Ptr<UnionBossLogData>& log) {
  NameText->SetText(Texts::Literal(log->Name));
  CountText->SetText(log->ChallengeTimes);
  DamageAmountText->SetText(Utils::NumberToString(log->TotalDamage));
}

void UnionBossBattleRecordUIView::OnShow(List<Ptr<UnionBossLogData>> logs) { records.Show(logs); }

void UnionBossRewardPreviewUIView::OnShow(int64_t endTime) {
  guildPrizes.Show(RankPrizesOf(UnionBossConfig::kGuildRankType));
  personalPrizes.Show(RankPrizesOf(UnionBossConfig::kPersonalRankType));
  TipText->RunUntil(endTime);
}
