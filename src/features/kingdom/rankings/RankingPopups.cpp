/*
 * Fills two pop-ups: the rewards for final places, and a guild's points by round. Each view sends
 * one request as it opens, and passes the rows of the reply to lists whose items fill themselves.
 * Guild rewards are first grouped into bands, because one band has several rows. Places count from
 * 1, and anything lower reads as unranked.
 */
#include "features/kingdom/rankings/RankingPopups.h"

#include <algorithm>

#include "foundation/utils/Localize.h"
#include "net/commands/GuildWar.h"

COMPONENT_SOURCE(DkGuildRankingRewardSubItem)
COMPONENT_SOURCE(DKGuildRankingRewardItem)
COMPONENT_SOURCE(DKPersonalRankingRewardItem)
SCREEN_SOURCE(DKPopupRankingRewardUI)
COMPONENT_SOURCE(DKPointDetailsRow)
SCREEN_SOURCE(DKPointDetailsUI)

namespace {

using DezariDozeror::DTO::PointDetail;

constexpr int32_t kOpenEnd = 999;  // stands for all places behind the first

// The lower bound alone decides on a single badge, so a band from 2 to 5 would show just 2. Other
// bands show a range, whose upper end is passed as 0 when it is open: 101 to 999 becomes
// ShowRange(101, 0).
void ShowBand(RankBadgeUI* badge, const DKRankingRewardData& band) {
  if (band.MinRank >= 1 && band.MinRank <= 3) return badge->Show(band.MinRank);
  badge->ShowRange(band.MinRank, band.MaxRank < kOpenEnd ? band.MaxRank : 0);
}

std::string PlaceText(int64_t place) {
  return place > 0 ? std::to_string(place) : Localize("Rankings/unranked");
}

}  // namespace

// The index counts from 0 and the text keys from 1, so the first row reads
// dk_rankingreward_alliance_roles1. A key without a text leaves the label empty.
void DkGuildRankingRewardSubItem::Show(const Ptr<DKRankingRewardData>& reward, int32_t index) {
  auto role = Texts::Find("DezariDozeror", Format("dk_rankingreward_alliance_roles{0}", index + 1));
  roleTxt->SetText(role.value_or(""));
  propsHolder->Show({reward->Props, reward->PropsCount});
}

// The band must not be empty, since its first row supplies the badge for all of them.
void DKGuildRankingRewardItem::Show(const std::vector<Ptr<DKRankingRewardData>>& band) {
  ShowBand(rank, *band.front());
  itemHolder.Show(band);
}

void DKPersonalRankingRewardItem::Show(const Ptr<DKRankingRewardData>& reward) {
  ShowBand(rank, *reward);
  propsHolder->Show({reward->Props, reward->PropsCount});
}

// Each board is filled on its own, so a reply that lacks one still shows the other.
void DKPopupRankingRewardUIView::OnStart() {
  Asks(Commands::GetDezariDozerorRankingRewardData, [this](const Ptr<RankingReward>& reply) {
    if (reply && reply->PlayerRewards) ShowPersonalBoard(*reply->PlayerRewards);
    if (reply && reply->AllianceRewards) ShowGuildBoard(*reply->AllianceRewards);
  });
}

// A player without a standing gets a default record, so that both labels are still set.
void DKPopupRankingRewardUIView::ShowPersonalBoard(const DKPlayerRankingRewards& board) {
  DKPlayerRankInfo own = board.PlayerRanking ? *board.PlayerRanking : DKPlayerRankInfo();
  personalPoints->SetText(Localize("DezariDozeror/dk_rankingreward_personal_user", own.Point));
  personalPlace->SetText(PlaceText(own.RankIndex));
  personalRewards.Show(board.Rewards);
}

void DKPopupRankingRewardUIView::ShowGuildBoard(const DKUnionRankingRewards& board) {
  DKUnionRankInfo own = board.UnionRanking ? *board.UnionRanking : DKUnionRankInfo();
  guildPoints->SetText(Localize("DezariDozeror/dk_rankingreward_alliance_user", own.Point));
  guildPlace->SetText(PlaceText(own.RankIndex));

  // Rows are grouped by MinRank, in the order in which each value first appears, and need not be
  // adjacent: 1, 1, 4, 1 gives a band of three rows and a band of one.
  std::vector<std::vector<Ptr<DKRankingRewardData>>> listRewards;
  for (auto& row : board.Rewards) {
    auto band = std::ranges::find(listRewards, row->MinRank,
                                  [](auto& rows) { return rows.front()->MinRank; });
    // The iterator must be taken from emplace, since growth invalidates the old one. The new band
    // is empty until the next line, and the search above reads front() of every band, so nothing
    // may come between the two.
    if (band == listRewards.end()) band = listRewards.emplace(band);
    band->push_back(row);
  }
  guildRewards.Show(listRewards);
}

void DKPointDetailsRow::Show(const Ptr<PointDetail>& detail) {
  round->SetText(Localize("DezariDozeror/dk_points_round", detail->Round));
  rank->Show(detail->RankIndex);
  dragonPoint->SetText(detail->DragonPoint);
  rankPoint->SetText(detail->RankPoint);
}

// The sum is widened first, so that the largest index can't overflow. Index 0 shows place 1, and
// -1 becomes 0, which reads as unranked.
void DKPointDetailsUIView::OnShow(std::string unionId, int32_t index) {
  finalRank->SetText(PlaceText(int64_t(index) + 1));
  Asks(Commands::DKGetUnionPointDetail, unionId,
       [this](const List<Ptr<PointDetail>>& rounds) { ShowRounds(rounds); });
}

void DKPointDetailsUIView::ShowRounds(const List<Ptr<PointDetail>>& rounds) {
  int64_t dragonPoints = 0, rankPoints = 0;
  for (auto& round : rounds) {
    dragonPoints += round->DragonPoint;
    rankPoints += round->RankPoint;
  }
  content.Show(rounds);
  totalDragonPoint->SetText(dragonPoints);
  totalRankingPoint->SetText(rankPoints);
}
