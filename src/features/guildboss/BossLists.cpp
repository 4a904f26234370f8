#include "features/guildboss/BossLists.h"

#include "data/DataManager.h"
#include "engine/base/Texts.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Guild.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Guild.h"
#include "records/guild/GuildBoss.h"

COMPONENT_SOURCE(UnionBossBattleRecordItemView)
SCREEN_SOURCE(UnionBossBattleRecordUI)
SCREEN_SOURCE(UnionBossRewardPreviewUI)

void UnionBossBattleRecordItemView::Show(const Ptr<UnionBossLogData>& log) {
  NameText->SetText(Texts::Literal(log->Name));
  CountText->SetText(log->ChallengeTimes);
  DamageAmountText->SetText(Utils::NumberToString(log->TotalDamage));
}

void UnionBossBattleRecordUIView::OnStart() {
  Asks(Commands::GetUnionBossRankData, [this](const Ptr<UnionBossRankData>& ranking) {
    records.ShowInOrder(ranking ? ranking->Logs : kEmpty);
  });
}

void UnionBossRewardPreviewUIView::OnStart() {
  guildPrizes.Show(RankPrizesOf(UnionBossConfig::kGuildRankType));
  personalPrizes.Show(RankPrizesOf(UnionBossConfig::kPersonalRankType));
  ShowsOne(
      GameEventDef::EVENT_UNION_BOSS_DATA_REFRESH,
      [] { return DataManager::Instance().unionBossData; },
      [this](const Ptr<UnionBossData>& boss) { TipText->RunUntil(boss->BossEndTime); });
}
