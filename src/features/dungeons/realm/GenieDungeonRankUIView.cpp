/*
 * Asks for the realm's ranking, turns its rows into entries for the leaderboard and then adds the
 * player's own row.
 */
#include "features/dungeons/realm/GenieDungeonRankUIView.h"

#include "net/commands/Campaign.h"
#include "records/Ranking.h"

SCREEN_SOURCE(GenieDungeonRankUI)

void GenieDungeonRankUIView::OnStart() {
  Asks(Commands::GetDamageDungeonRandDataList, [this](const Ptr<GenieDungeonRankData>& ranking) {
    if (ranking) ShowRanking(*ranking);
  });
}

void GenieDungeonRankUIView::ShowRanking(const GenieDungeonRankData& ranking) {
  constexpr int32_t kNumberedPlaces = 200;
  std::vector<RankEntry> entries;
  for (auto& row : ranking.List) {
    auto index = int32_t(entries.size());
    // The first 200 rows have the indexes 0 to 199 and keep them; later rows are listed as
    // unranked.
    entries.push_back(
        RankEntry::Of(*row, index < kNumberedPlaces ? index : RankEntry::kUnranked, row->Value));
  }
  board->Show(entries);
  if (entries.empty()) return;
  // MyRank counts from 1, so 5 becomes 4, while 0 or less becomes -1.
  board->ShowOwn(RankEntry::Own(std::max(ranking.MyRank, 0) - 1, ranking.MyValue));
}
