#include "features/kingdom/rankings/DezariDozerorRankingUIView.h"

#include <algorithm>
#include <array>
#include <utility>

#include "data/EventManager.h"
#include "data/TileUtil.h"
#include "features/guild/GuildWidgets.h"
#include "features/guild/joining/UnionDetailListUIView.h"
#include "features/kingdom/rankings/RankingPopups.h"
#include "net/commands/GuildWar.h"
#include "records/Profile.h"
#include "records/growth/Dragon.h"
#include "records/guild/Guild.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(DKPlayerRankItem)
COMPONENT_SOURCE(DkGuildRankItem)
SCREEN_SOURCE(DezariDozerorRankingUI)

namespace {

constexpr int32_t kLastRankedPlace = 200;

// Fills a podium, its list and the own row. Returns whether anybody is ranked.
template <class Item, class Entry>
bool ShowBoard(List<Ptr<Entry>> entries, const Ptr<Entry>& own, std::array<Item*, 3> podium,
               ListOf<Item>& list, Item* ownRow) {
  std::erase_if(entries.Edit(), [](auto& entry) { return entry->RankIndex == 0; });
  std::ranges::stable_sort(entries.Edit(), {}, [](auto& entry) { return entry->RankIndex; });
  for (size_t index = 0; index < podium.size() && index < entries.size(); ++index)
    podium[index]->Show({entries[index], int32_t(index) + 1});
  list.ShowInOrder(PlacedInOrder(entries, podium.size()));
  if (own && !entries.empty()) ownRow->Show({own, own->RankIndex});
  return !entries.empty();
}

}  // namespace

void DKPlayerRankItem::Show(const Placed<DKPlayerRankInfo>& row) {
  shown = row.entry;
  int32_t index = row.place > 0 && row.place <= kLastRankedPlace ? row.place - 1 : -1;
  auto fill = [this, player = row.entry, index](const RoleDetailInfoData& profile) {
    RankEntry entry = RankEntry::Of(profile, index, player->Point);
    entry.roleId = player->RoleId;
    entry.serverId = player->ServerId;
    entry.server = player->ServerName;
    entry.dragonId = profile.MainDragon ? profile.MainDragon->ConfigId : 0;
    node->Get<PvPMainListItem>()->Show(entry);
  };
  // Rows are reused, so they can't keep what they show until the profile is there.
  if (card) {
    RoleDetailInfoData unknown;
    unknown.Name = shown->RoleName;
    fill(unknown);
    card->SetActive(false);
  }

  auto onProfile = [this, fill, player = row.entry](const Ptr<RoleDetailInfoData>& profile) {
    if (shown != player) return;
    if (card) card->SetActive(true);
    fill(*profile);
  };
  TileUtil::UseCrossPlayerInfo(shown->RoleId, shown->ServerId, WhileOpen(onProfile), false);
}

void DkGuildRankItem::OnBind() {
  ElementHost::OnBind();
  node->GetOrAdd<Button>()->OnClick(
      [this] { UIManager::Instance().Open<DKPointDetailsUIContext>(unionId, index); });
  rankIcon->node->GetOrAdd<Button>()->OnClick([this] { OpenGuildCard(); });
}

void DkGuildRankItem::Show(const Placed<DKUnionRankInfo>& row) {
  const DKUnionRankInfo& guild = *row.entry;
  unionId = guild.UnionId;
  index = std::max(row.place, 0) - 1;
  node->SetActive(true);
  Guild::ShowFlag(rankIcon, guild.Logo);
  titleText->SetText(Texts::Literal(guild.UnionName));
  pointText->SetText(guild.Point);
  pointText->node->Parent()->SetActive(guild.Point > 0);  // with its icon
  if (serverId) serverId->SetText(Texts::Literal(guild.ServerName));
  if (rank) rank->Show(row.place);
  if (noRank) noRank->SetActive(index < 0);
  if (fightBar) fightBar->SetPowerCount(guild.BattleValue);
}

void DkGuildRankItem::OpenGuildCard() {
  auto open = [](const Ptr<DezariDozeror::DTO::DKUnionInfo>& card) {
    UIManager::Instance().Open<UnionDetailListUIContext>(
        card->UnionId, UnionDetailListUIView::kForeign, card->ToUnionData());
  };
  TileUtil::UseUnionInfo(unionId, WhileOpen(open), Asker::Player);
}

void DezariDozerorRankingUIView::OnStart() {
  PlayersTab->OnChange([this](bool isOn) {
    if (isOn) EventManager::PushEventWeeklyRank("personal", playerPlace);
  });
  GuildsTab->OnChange([this](bool isOn) {
    if (isOn) EventManager::PushEventWeeklyRank("alliance", guildPlace);
  });
  Asks(Commands::GetDKPlayerRank, [this](const Ptr<DezariDozerorRankData>& data) {
    if (!data) return;
    noPlayers->SetActive(!ShowBoard(data->PlayerRank, data->YourRank, {top1, top2, top3},
                                    scrollView, selfRankItem.Get()));
    playerPlace = data->YourRank ? data->YourRank->RankIndex : 0;
    if (!std::exchange(isVisitLogged, true))
      EventManager::PushEventWeeklyRank("personal", playerPlace);
  });
  Asks(Commands::GetAllDKUnionRank, [this](const Ptr<DKGuildRankData>& data) {
    if (!data) return;
    noGuilds->SetActive(!ShowBoard(data->UnionRank, data->YourRank, {top1Clan, top2Clan, top3Clan},
                                   scrollView2, selfCLanRank.Get()));
    guildPlace = data->YourRank ? data->YourRank->RankIndex : 0;
  });
}
