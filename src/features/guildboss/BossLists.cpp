#include "features/guildboss/BossLists.h"

#include "engine/base/Texts.h"
#include "foundation/config/Guild.h"
#include "foundation/utils/Numbers.h"
#include "records/guild/GuildBoss.h"

void UnionBossBattleRecordItemView::Show(const Ptr<UnionBossLogData>& log) {
  NameText->SetText(Texts::Literal(log->Name));
  CountText->SetText(log->ChallengeTimes);
  DamageAmountText->SetText(Utils::NumberToString(log->TotalDamage));
}

SCREEN_ARGUMENTS(UnionBossBattleRecordUI)

void UnionBossBattleRecordUIView::OnShow(List<Ptr<UnionBossLogData>> logs) { records.Show(logs); }

SCREEN_ARGUMENTS(UnionBossRewardPreviewUI)

void UnionBossRewardPreviewUIView::OnShow(int64_t endTime) {
  guildPrizes.Show(RankPrizesOf(UnionBossConfig::kGuildRankType));
  personalPrizes.Show(RankPrizesOf(UnionBossConfig::kPersonalRankType));
  TipText->RunUntil(endTime);
}
