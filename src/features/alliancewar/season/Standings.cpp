#include "features/alliancewar/season/Standings.h"

#include "data/DataManager.h"
#include "engine/ui/Element.h"
#include "net/commands/AllianceWar.h"
#include "records/Player.h"

namespace {

template <class Entry>
int32_t PlaceWith(const List<Ptr<Entry>>& entries, std::string Entry::* field,
                  const std::string& id) {
  for (size_t index = 0; index < entries.size(); ++index)
    if (entries[index] && (*entries[index]).*field == id) return int32_t(index) + 1;
  return 0;
}

template <class Entry>
List<Ptr<Entry>> OfGuilds(const List<Ptr<Entry>>& entries, const std::vector<std::string>& ids) {
  List<Ptr<Entry>> kept = kEmpty;
  for (auto& entry : WarStandings::ByPoints(entries))
    if (std::ranges::count(ids, entry->UnionId)) kept.push_back(entry);
  return kept;
}

}  // namespace

int32_t WarStandings::OwnPlace(const List<Ptr<UnionAWInforData>>& guilds) {
  return PlaceWith(guilds, &UnionAWInforData::UnionId, Player().UnionId);
}

int32_t WarStandings::OwnPlace(const List<Ptr<UnionAWPlayerRankingData>>& players) {
  return PlaceWith(players, &UnionAWPlayerRankingData::RoleId, Player().RoleId);
}

int32_t WarStandings::OwnMedal(const List<Ptr<UnionAWInforData>>& guilds) {
  int32_t place = OwnPlace(guilds);
  return place ? std::max(guilds[size_t(place - 1)]->Rank, 1) : 1;
}

List<Ptr<UnionAWRewardData>> WarStandings::TiersOfMedal(const List<Ptr<UnionAWRewardData>>& tiers,
                                                        int32_t rank) {
  List<Ptr<UnionAWRewardData>> kept = kEmpty;
  for (auto& tier : tiers)
    if (tier && tier->RankId == std::max(rank, 1)) kept.push_back(tier);
  return kept;
}

void GroupStandings::Request(ElementHost& screen, std::function<void()> onGuilds,
                             std::function<void()> onPlayers) {
  guildsReady = std::move(onGuilds);
  playersReady = std::move(onPlayers);
  pairGroupUnionIds.reset();
  allGuilds.reset();
  allPlayers.reset();
  Commands::ServerWarGetPairedGroup(
      screen.WhileOpen([this](const List<Ptr<UnionAWInforData>>& group) {
        pairGroupUnionIds.emplace();
        for (auto& guild : group)
          if (guild) pairGroupUnionIds->push_back(guild->UnionId);
        NarrowWhatHasCome();
      }));
  Commands::ServerWarGetUnionRanking(
      "week", screen.WhileOpen([this](const Ptr<UnionAWAllianceRankingData>& reply) {
        allGuilds = reply ? *reply : UnionAWAllianceRankingData();
        NarrowWhatHasCome();
      }));
  Commands::ServerWarGetPlayerRankingOfWeek(
      screen.WhileOpen([this](const Ptr<UnionAWAllPlayerRankingData>& reply) {
        allPlayers = reply ? *reply : UnionAWAllPlayerRankingData();
        NarrowWhatHasCome();
      }));
}

void GroupStandings::NarrowWhatHasCome() {
  if (!pairGroupUnionIds) return;
  if (allGuilds) {
    allianceRankingData = New<UnionAWAllianceRankingData>(*allGuilds);
    allianceRankingData->UnionRank = OfGuilds(allGuilds->UnionRank, *pairGroupUnionIds);
    allGuilds.reset();
    guildsReady();
  }
  if (allPlayers) {
    playerRankingData = New<UnionAWAllPlayerRankingData>(*allPlayers);
    playerRankingData->PlayerRank = OfGuilds(allPlayers->PlayerRank, *pairGroupUnionIds);
    allPlayers.reset();
    playersReady();
  }
}
