/*
 * Asks the server for one ranking when the pop-up opens, and fills the leaderboard once the reply
 * arrives as a global event.
 */
#include "features/rankings/GeneralRankPopUIView.h"

#include <algorithm>

#include "foundation/GameEventDef.h"
#include "net/commands/Activities.h"
#include "records/Ranking.h"

SCREEN_SOURCE(GeneralRankPopUI)

void GeneralRankPopUIView::OnShow(int32_t rankType) {
  AddGlobalEvent(
      GameEventDef::EVENT_GENERAL_RANK_DATA,
      [this](const Ptr<GeneralRank::GeneralRankData>& ranking) { ShowRanking(*ranking); });
  Asks([rankType] { Commands::GetRankDataList(rankType); });
}

void GeneralRankPopUIView::ShowRanking(const GeneralRank::GeneralRankData& ranking) {
  board->Show(ranking.List, [](auto& row) { return row.Value; });
  // MyRank counts from 1 and an entry's index from 0, so 5 becomes 4, while 0 or less becomes -1,
  // which is unranked.
  board->ShowOwn(RankEntry::Own(std::max(ranking.MyRank, 0) - 1, ranking.MyValue));
}
