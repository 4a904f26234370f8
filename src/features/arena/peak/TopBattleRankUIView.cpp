#include "features/arena/peak/TopBattleRankUIView.h"

#include "data/DataManager.h"
#include "data/PeakLadder.h"
#include "features/arena/peak/PeakEntries.h"
#include "foundation/config/Arenas.h"
#include "net/commands/Arena.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Ranking.h"
#include "records/growth/DragonValley.h"
#include "records/modes/PeakRules.h"

SCREEN_SOURCE(TopBattleRankUI)

namespace {

// A robot that the tables lack keeps its place, without a name.
RankEntry EntryOfRanking(const DragonExploringRankListData& row, int32_t index) {
  if (auto robot = row.RobotId >= 1 ? Lookup<PeakRobotConfig>(row.RobotId) : nullptr)
    return Peak::EntryOf(*robot, index);
  RankEntry entry = RankEntry::Of(row, index, {});
  entry.serverId = row.ServerId;
  return entry;
}

}  // namespace

void TopBattleRankUIView::OnStart() {
  auto& ladder = PeakLadder::Current();
  ShowOwnRank(ladder ? ladder->MyRanking : 0);
  Asks(Commands::GetPeakRank, [this](const List<Ptr<DragonExploringRankListData>>& ranking) {
    if (!ranking.IsNone()) ShowRanking(ranking);
  });
}

void TopBattleRankUIView::ShowRanking(const List<Ptr<DragonExploringRankListData>>& ranking) {
  std::vector<RankEntry> entries;
  for (auto& row : ranking) {
    entries.push_back(EntryOfRanking(*row, int32_t(entries.size())));
    if (row->RoleId == Player().RoleId) ShowOwnRank(std::ssize(entries));
  }
  board->Show(entries);
}

void TopBattleRankUIView::ShowOwnRank(int64_t rank) {
  RankEntry own = RankEntry::Own();
  if (rank > 0) own.place = Peak::RankText(rank);
  board->ShowOwn(own);
}
