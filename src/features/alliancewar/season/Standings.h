#pragma once

#include <algorithm>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "records/guild/AllianceWar.h"

class ElementHost;

// What the rankings of the alliance war make of the server's lists.
namespace WarStandings {

template <class Entry>
List<Ptr<Entry>> WithoutNulls(const List<Ptr<Entry>>& entries) {
  List<Ptr<Entry>> kept = kEmpty;
  for (auto& entry : entries)
    if (entry) kept.push_back(entry);
  return kept;
}

// The highest first. Entries with equal points keep their order.
template <class Entry>
List<Ptr<Entry>> ByPoints(const List<Ptr<Entry>>& entries) {
  auto sorted = WithoutNulls(entries);
  std::stable_sort(sorted.begin(), sorted.end(),
                   [](auto& one, auto& other) { return one->Point > other->Point; });
  return sorted;
}

// The position in a list, from 1, or 0 when the own guild or the player isn't in it.
int32_t OwnPlace(const List<Ptr<UnionAWInforData>>& guilds);
int32_t OwnPlace(const List<Ptr<UnionAWPlayerRankingData>>& players);

// The own guild's, which decides what its places earn. It is 1 when the guild isn't in the list.
int32_t OwnMedal(const List<Ptr<UnionAWInforData>>& guilds);

List<Ptr<UnionAWRewardData>> TiersOfMedal(const List<Ptr<UnionAWRewardData>>& tiers, int32_t rank);

}  // namespace WarStandings

// The week's rankings, narrowed to the own group and ordered by points. It is a member of a screen.
class GroupStandings {
 public:
  // Each is absent until its ranking and the group have both come.
  Ptr<UnionAWAllianceRankingData> allianceRankingData;
  Ptr<UnionAWAllPlayerRankingData> playerRankingData;

  // Each callback runs once for a request, when its record is there. Until then the last one stays.
  void Request(ElementHost& screen, std::function<void()> onGuilds,
               std::function<void()> onPlayers);

 private:
  void NarrowWhatHasCome();

  std::optional<std::vector<std::string>> pairGroupUnionIds;
  std::optional<UnionAWAllianceRankingData> allGuilds;
  std::optional<UnionAWAllPlayerRankingData> allPlayers;
  std::function<void()> guildsReady, playersReady;
};
