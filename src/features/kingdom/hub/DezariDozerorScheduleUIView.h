#pragma once

#include <array>

#include "engine/ui/Dropdown.h"
#include "engine/ui/Text.h"
#include "features/rankings/RankBadge.h"
#include "records/guild/AllianceWar.h"
#include "records/guild/GuildWarEvent.h"
#include "records/guild/GuildWarMap.h"
#include "ui/lists/ListOf.h"

namespace GuildWar {

// What a place earns at the edge, in the centre and outside.
using PointsOfPlace = std::array<int32_t, 3>;
// One row for each place, from the first.
std::vector<PointsOfPlace> PointsByPlace(
    const List<Ptr<DezariDozeror::DTO::DezariDozerorArea>>& areas);

}  // namespace GuildWar

// A guild of the day's ranking, or of a group's.
class DKClanItem : public ElementHost {
  COMPONENT(DKClanItem, ElementHost)
 public:
  void Show(const Ptr<UnionAWInforData>& guild, int32_t index);

 private:
  Element<RankBadgeUI> rank{this, "ranking"};
  Element<Image> clanImage{this, "clanImage"};
  Element<Text> clanNameTxt{this, "clanNameTxt"}, scoreTxt{this, "scoreTxt"};
  Element<Text> serverNameTxt{this, "serverNameTxt"};
};

// When a round is fought, and in which area.
class ScheduleItem : public ElementHost {
  COMPONENT(ScheduleItem, ElementHost)
 public:
  void Show(const Ptr<DezariDozeror::DTO::RoundInfo>& round);

 private:
  Element<Text> roundText{this, "roundText"}, activeTimeText{this, "activeTimeText"};
  Element<Text> stageText{this, "stageText"};
  Element<Node> iconBattle{this, "iconBattle"};
};

class DKClanItemSchedule : public ElementHost {
  COMPONENT(DKClanItemSchedule, ElementHost)
 public:
  void Show(const GuildWar::PointsOfPlace& rankPoint, int32_t index);

 private:
  Element<RankBadgeUI> rank{this, "ranking"};
  Element<Text> edgeScoreTxt{this, "edgeScoreTxt"}, centerScoreTxt{this, "centerScoreTxt"};
  Element<Text> outsideScoreTxt{this, "outsideScoreTxt"};
};

// The rounds and the points of each place.
class BoardScheduleDetails : public UIView {
  COMPONENT(BoardScheduleDetails, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowSchedule();

  ListOf<ScheduleItem> scheduleContent{this, "scheduleContent"};
  ListOf<DKClanItemSchedule> rankingContent{this, "ClanItemScheduleHolder"};
  Element<Node> pointsTable{this, "pointsTable"};
};

// Three boards: the day's ranking, the rounds, and the standing within each group.
class DezariDozerorScheduleUIView : public UIView {
  COMPONENT(DezariDozerorScheduleUIView, UIView)
 protected:
  void OnStart() override;
  void Dispose() override;

 private:
  void OfferGroups(size_t count);
  void SpawnTeamBattleItem(const TeamBattleDataCollection& data);
  void SortClanItemByGroup(int32_t group);
  void UpdateGroupName(const std::string& id);

  // The groups by their ids, descending.
  std::vector<std::pair<std::string, List<Ptr<UnionAWInforData>>>> teamBattleData;
  std::string chosenGroup;  // by its id; empty before the player has chosen one

  ListOf<DKClanItem> meritHolder{this, "MeritItemHolder"};
  ListOf<DKClanItem> teamBattleHolder{this, "TeamBattleItemHolder"};
  Element<Dropdown> groupDropDown{this, "GroupDropDown"};
  Element<Text> groupTxt{this, "GroupTxt"};
};

SCREEN(DezariDozerorScheduleUI, .Layer = UILayer::Top)
