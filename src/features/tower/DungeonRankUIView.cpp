/*
 * Asks for the tower's ranking and turns the reply into board entries: those on the podium first,
 * then the rest of the list without repeating them. The player's own entry is built apart from
 * these, from the place in the reply and the best level in DungeonData. A missing reply is shown
 * as an empty ranking.
 */
#include "features/tower/DungeonRankUIView.h"

#include <algorithm>

#include "data/DungeonData.h"
#include "foundation/config/Campaign.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Campaign.h"
#include "records/Lookup.h"

SCREEN_SOURCE(DungeonRankUI)

namespace {

constexpr int32_t kLastNumberedPlace = 9999;

std::string TextOfLevel(const Ptr<DungeonTowerConfig>& level) {
  return level ? Localize("Tower/layer", level->Chapter, level->LevelNum) : "";
}

RankEntry EntryOfClimber(const DungeonRankingUser& row) {
  // Rankings count from 1 and entries from 0: 1 becomes 0, while 0 and negative values all become
  // -1.
  return RankEntry::Of(row, std::max(row.Ranking, 0) - 1,
                       TextOfLevel(Lookup<DungeonTowerConfig>(row.MaxLevelId)));
}

// The list may begin with those who stand on the podium, or after them.
std::vector<RankEntry> EntriesOfClimbers(const DungeonRankingData& ranking) {
  std::vector<RankEntry> entries;
  for (auto& row : ranking.Top3) entries.push_back(EntryOfClimber(*row));
  for (auto& row : ranking.List) {
    auto isSame = [&](auto& top) { return top->RoleId == row->RoleId && top->Name == row->Name; };
    if (std::ranges::none_of(ranking.Top3, isSame)) entries.push_back(EntryOfClimber(*row));
  }
  return entries;
}

RankEntry OwnClimberEntry(int32_t place) {
  if (place < 1) return RankEntry::Own();
  RankEntry entry = RankEntry::Own(place - 1, TextOfLevel(DungeonData::Instance().MaxConfig));
  // Place 9999 still keeps its number; 10000 is the first to be cut short.
  if (place > kLastNumberedPlace) entry.place = "9999+";
  return entry;
}

}  // namespace

void DungeonRankUIView::OnStart() {
  Asks(Commands::DungeonTowerRanking, [this](const Ptr<DungeonRankingData>& reply) {
    Show(reply ? *reply : DungeonRankingData());
  });
}

void DungeonRankUIView::Show(const DungeonRankingData& ranking) {
  board->Show(EntriesOfClimbers(ranking));
  board->ShowOwn(OwnClimberEntry(ranking.MyRanking));
}
