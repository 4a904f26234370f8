/*
 * Fills the guild boss ranking screen from a single reply, asked for when the screen starts. The
 * players go to the shared leaderboard, the first guilds to the podium and the rest to a list, and
 * the player's own guild to a panel of its own. Both kinds of guild row draw rank, flag and names
 * through ShowGuild, then add level and damage in their own format. A null reply is replaced by an
 * empty ranking, so the same steps run without further checks.
 */
#include "features/guildboss/UnionBossRankUIView.h"

#include "data/DataManager.h"
#include "features/guild/GuildWidgets.h"
#include "foundation/config/Guild.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Guild.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/GuildBoss.h"

COMPONENT_SOURCE(UnionBossRankListItem)
COMPONENT_SOURCE(UnionBossRankListItemTop3)
SCREEN_SOURCE(UnionBossRankUI)

namespace {

// An id without a row in UnionBossConfig gives a dash, so callers needn't check it first.
std::string BossLevelOf(int32_t bossId) {
  auto& level = Lookup<UnionBossConfig>(bossId);
  return level ? Utils::LevelText(Localize("Guild/boss"), level->LevelNum) : "-";
}

}  // namespace

void UnionBossRankListItem::ShowGuild(const UnionBossUnionRank& guild) {
  // Ranks count from 0, so 0 is shown as 1. Widening before the addition keeps a 32-bit rank from
  // overflowing.
  if (rankText) rankText->SetText(int64_t(guild.Rank) + 1);
  Guild::ShowFlag(rankIcon, guild.Logo);
  UnionNameText->SetText(Texts::Literal(guild.Name));
  ServerNameText->SetText(Texts::Literal(guild.ServerName));
}

void UnionBossRankListItem::Show(const Ptr<UnionBossUnionRank>& guild) {
  ShowGuild(*guild);
  LevelText->SetText(BossLevelOf(guild->BossId));
  DamageText->SetText(Utils::NumberToString(guild->Damage));
}

void UnionBossRankListItemTop3::updateRankItemTop(const UnionBossUnionRank& guild) {
  node->SetActive(true);
  ShowGuild(guild);
  LevelText->SetText(BossLevelOf(guild.BossId));
  DamageText->SetText(
      Localize("Common/labelled", Localize("Common/damage"), Utils::NumberToString(guild.Damage)));
}

void UnionBossRankUIView::OnStart() {
  Asks(Commands::GetUnionBossRankData, [this](const Ptr<UnionBossRankData>& reply) {
    UnionBossRankData ranking = reply ? *reply : UnionBossRankData();
    ShowPlayers(ranking);
    ShowGuilds(ranking);
    ShowOwnGuild(ranking);
  });
}

void UnionBossRankUIView::ShowPlayers(const UnionBossRankData& ranking) {
  std::vector<RankEntry> entries;
  for (auto& row : ranking.PersonalRank)
    entries.push_back(RankEntry::Of(*row, row->Rank, row->Damage));
  board->Show(entries);

  auto& self = ranking.SelfData;
  board->ShowOwn(self ? RankEntry::Own(self->Rank, self->Damage) : RankEntry::Own());
}

void UnionBossRankUIView::ShowGuilds(const UnionBossRankData& ranking) {
  // One iterator serves both displays, in the order of the reply. Of five guilds, three fill the
  // podium and two go to the list; of two, the third slot isn't touched and the list is empty.
  auto next = ranking.UnionRank.begin(), end = ranking.UnionRank.end();
  for (auto* top : {top21.Get(), top22.Get(), top23.Get()})
    if (next != end) top->updateRankItemTop(**next++);
  guilds.ShowInOrder(std::vector(next, end));
}

void UnionBossRankUIView::ShowOwnGuild(const UnionBossRankData& ranking) {
  if (auto& guild = Player().SelfUnionData) {
    Guild::ShowFlag(selfUnionLogo, guild->Logo);
    selfUnionName->SetText(Texts::Literal(guild->Name));
  }
  auto& self = ranking.SelfUnionData;
  // Without a record the guild is unranked: the notice replaces rank and score, and the return
  // below keeps the null record from being read.
  selfUnranked->SetActive(!self);
  selfRankText->node->SetActive(bool(self));
  selfUnionScore->SetActive(bool(self));
  if (!self) return;
  selfRankText->SetText(int64_t(self->Rank) + 1);
  selfUnionDamage->SetText(Utils::NumberToString(self->Damage));
  selfUnionLevel->SetText(BossLevelOf(self->BossId));
}
