#include "features/rankings/GeneralRankPopUIView.h"

#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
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
  board->Show(ranking.List, [](auto& row) { return Utils::NumberToString(row.Value); });
  if (ranking.MyRank < 1) {
    board->ShowOwn(RankEntry::Own(RankEntry::kUnranked, Localize("Rankings/not_challenged")));
  } else {
    board->ShowOwn(RankEntry::Own(ranking.MyRank - 1, Utils::NumberToString(ranking.MyValue)));
  }
}
