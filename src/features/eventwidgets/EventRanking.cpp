#include "features/eventwidgets/EventRanking.h"

#include <algorithm>

#include "data/DataManager.h"
#include "features/rankings/Leaderboard.h"
#include "records/Player.h"
#include "records/growth/DragonValley.h"

void ShowEventRanking(Leaderboard& board, const DragonExploringRankData& ranking) {
  // The server drops the ranking when the event ends, but the player still reads how it ended.
  if (ranking.List.empty() && board.HasRows()) return;
  board.Show(ranking.List, [](auto& row) { return row.Value; });
  bool isListed = std::ranges::any_of(
      ranking.List, [](auto& row) { return row && row->RoleId == Player().RoleId; });
  board.ShowOwn(isListed ? RankEntry::Own(ranking.MyRank - 1, ranking.MyValue) : RankEntry::Own());
}
