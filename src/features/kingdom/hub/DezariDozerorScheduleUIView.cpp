/*
 * Shows the rounds with the points of each place, and two kinds of guild ranking, one of the day
 * and one within a group. BoardScheduleDetails draws the stored schedule at once and again when
 * the server has answered. In the screen's view the groups pass through SpawnTeamBattleItem, which
 * sorts them, finds the wanted one and hands its index to SortClanItemByGroup, where a choice in
 * the dropdown leads too. The index counts in teamBattleData, so the dropdown's options have to
 * follow the same order.
 */
#include "features/kingdom/hub/DezariDozerorScheduleUIView.h"

#include <algorithm>

#include "data/TileUtil.h"
#include "engine/ui/Dropdown.h"
#include "features/guild/GuildWidgets.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/hub/GroupTexts.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Times.h"
#include "net/commands/GuildWar.h"
#include "records/guild/Guild.h"

COMPONENT_SOURCE(DKClanItem)
COMPONENT_SOURCE(ScheduleItem)
COMPONENT_SOURCE(DKClanItemSchedule)
COMPONENT_SOURCE(BoardScheduleDetails)
SCREEN_SOURCE(DezariDozerorScheduleUI)

namespace {

constexpr size_t kMostGroups = 4;     // that have names
constexpr int32_t kMostPlaces = 100;  // a band that is open at its end must not fill the memory

List<Ptr<UnionAWInforData>> ByRankIndex(List<Ptr<UnionAWInforData>> guilds) {
  // Guilds with the same rank keep the order in which they came.
  std::ranges::stable_sort(guilds.Edit(), {}, [](auto& guild) { return guild->RankIndex; });
  return guilds;
}

}  // namespace

// An area gives its points to a band of places, and its type picks the column. Type 2 with places
// 3 to 5 and 40 points puts 40 into the second column of rows 2, 3 and 4, counted from 0. Rows 0
// and 1 are made as well and hold zeros until another area fills them.
std::vector<GuildWar::PointsOfPlace> GuildWar::PointsByPlace(
    const List<Ptr<DezariDozeror::DTO::DezariDozerorArea>>& areas) {
  std::vector<PointsOfPlace> rows;
  for (auto& area : areas) {
    int32_t last = std::min(area->MaxRank, kMostPlaces);
    // A band that starts at 0 is taken from place 1, and one whose end lies before its start adds
    // nothing.
    for (int32_t place = std::max(area->MinRank, 1); place <= last; ++place) {
      // The larger size is kept, or a short band after a long one would cut rows off.
      rows.resize(std::max(rows.size(), size_t(place)));
      auto& row = rows[size_t(place - 1)];
      // A type outside 1 to 3 has no column and would write beyond the row.
      if (area->Type >= 1 && size_t(area->Type) <= row.size())
        row[size_t(area->Type - 1)] = area->Point;
    }
  }
  return rows;
}

void DKClanItem::Show(const Ptr<UnionAWInforData>& guild, int32_t index) {
  rank->Show(index + 1);
  Guild::ShowFlag(clanImage, guild->Logo);
  clanNameTxt->SetText(Texts::Literal(guild->UnionName));
  serverNameTxt->SetText(Texts::Literal(guild->ServerName));
  scoreTxt->SetText(guild->Point);
}

void ScheduleItem::Show(const Ptr<DezariDozeror::DTO::RoundInfo>& round) {
  auto battle = round->RoundTimeInfo ? round->RoundTimeInfo->StageBattle : nullptr;
  roundText->SetText(round->Round);
  stageText->SetText(round->Area.empty() ? "" : GuildWar::AreaName(round->Area));
  iconBattle->SetActive(battle && battle->IsInRange(TileUtil::GetUnixSecond()));
  // Without battle times the round and its area are still shown.
  if (!battle) return activeTimeText->SetText("");
  activeTimeText->SetText(Utils::DayAndClockText(TileUtil::UnixToLocal(battle->StartTimestamp),
                                                 TileUtil::UnixToLocal(battle->EndTimestamp)));
}

void DKClanItemSchedule::Show(const GuildWar::PointsOfPlace& rankPoint, int32_t index) {
  rank->Show(index + 1);
  edgeScoreTxt->SetText(rankPoint[0]);
  centerScoreTxt->SetText(rankPoint[1]);
  outsideScoreTxt->SetText(rankPoint[2]);
}

void BoardScheduleDetails::OnStart() {
  // Drawn from what is stored, so that the board needn't wait for the answer.
  ShowSchedule();
  Asks(Commands::DKGetScheduleDetails, [this] { ShowSchedule(); });
}

void BoardScheduleDetails::ShowSchedule() {
  auto& known = TileUtil::scheduleDetails();
  bool hasRounds = known && !known->Rounds.IsNone();
  pointsTable->SetActive(hasRounds);
  if (!known) return;
  scheduleContent.Show(known->Rounds);
  if (hasRounds) rankingContent.Show(GuildWar::PointsByPlace(known->Areas));
}

void DezariDozerorScheduleUIView::OnStart() {
  groupDropDown->OnChange([this](int32_t group) {
    // The choice is kept by id, because an index may shift with the next answer. If groups b and a
    // become c, b and a, then b moves from 0 to 1. A negative index turns into a huge one here and
    // fails the check.
    if (size_t(group) < teamBattleData.size()) chosenGroup = teamBattleData[size_t(group)].first;
    SortClanItemByGroup(group);
  });

  Asks(Commands::GetMeritDKUnionRank, [this](const Ptr<MeritDataCollection>& data) {
    if (data) meritHolder.ShowInOrder(ByRankIndex(data->UnionRank));
  });
  Asks(Commands::GetTeamDKUnionRank, [this](const Ptr<TeamBattleDataCollection>& data) {
    if (data) SpawnTeamBattleItem(*data);
  });
}

void DezariDozerorScheduleUIView::Dispose() {
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_POP_UP, false);
}

void DezariDozerorScheduleUIView::OfferGroups(size_t count) {
  std::vector<std::string> options;
  for (size_t group = 0; group < std::min(count, kMostGroups); ++group)
    options.push_back(GuildWar::GroupName(group));
  groupDropDown->SetOptions(options);
  groupDropDown->node->SetActive(!options.empty());
}

void DezariDozerorScheduleUIView::SpawnTeamBattleItem(const TeamBattleDataCollection& data) {
  teamBattleData.assign(data.UnionRanking.begin(), data.UnionRanking.end());
  // Also called for an empty answer, which hides the dropdown.
  OfferGroups(teamBattleData.size());
  if (teamBattleData.empty()) return teamBattleHolder.ShowInOrder({});
  auto idOf = [](auto& group) { return group.first; };
  std::ranges::sort(teamBattleData, std::greater(), idOf);
  // Until the player chooses, their own group is wanted. If the wanted one isn't listed, the first
  // is shown.
  auto& wanted = chosenGroup.empty() ? TileUtil::MyGroupId() : chosenGroup;
  auto found = std::ranges::find(teamBattleData, wanted, idOf);
  auto group = found == teamBattleData.end() ? 0 : int32_t(found - teamBattleData.begin());
  // Set silently, or OnChange would store this group as the player's choice.
  groupDropDown->SetIndexSilently(group);
  SortClanItemByGroup(group);
}

void DezariDozerorScheduleUIView::SortClanItemByGroup(int32_t group) {
  if (size_t(group) >= teamBattleData.size()) return;
  auto& [id, guilds] = teamBattleData[size_t(group)];
  teamBattleHolder.ShowInOrder(ByRankIndex(guilds));
  UpdateGroupName(id);
}

void DezariDozerorScheduleUIView::UpdateGroupName(const std::string& id) {
  // teamBattleData pairs an id with guilds, so the area comes from the stored groups.
  for (auto& group : TileUtil::Groups())
    if (group->GroupId == id) return groupTxt->SetText(GuildWar::AreaName(group->Area));
}
