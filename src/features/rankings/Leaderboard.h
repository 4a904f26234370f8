#pragma once

#include <vector>

#include "engine/anim/Figures.h"
#include "features/avatars/RoleDetailManager.h"
#include "features/rankings/RankEntry.h"
#include "ui/lists/ListOf.h"

// One player of a ranking: a figure on the podium, or a row with a card. A tap opens the profile.
// View files write <PodiumPlace/> or <RankRow/>.
class PvPMainListItem : public ElementHost {
  COMPONENT(PvPMainListItem, ElementHost)
 public:
  void Show(const RankEntry& entry);

 protected:
  void OnBind() override;

 private:
  void ShowPlace(const RankEntry& entry);
  void ShowFigures(const RankEntry& entry);

  Element<Text> name{this, "name"}, score{this, "score"};
  Element<Text> level{this, "level"}, serverId{this, "serverId"};
  Element<Text> rankIndex{this, "rankIndex", true}, noRankIndex{this, "noRankIndex", true};
  Element<SkeletonGraphic> skeletonGraphic{this, "skeletonGraphic", true};
  Element<SkeletonGraphic> skeletonGraphicDragon{this, "skeletonGraphicDragon", true};
  Element<RoleDetailManager> AvatarUI{this, "AvatarUI", true};
  Element<LevelTitleBar> levelTitleBar{this, "levelTitleBar", true};
  RankEntry shown;
};

// A ranking: the best three on a podium, the others in a list, and the player's own row.
class Leaderboard : public ElementHost {
  COMPONENT(Leaderboard, ElementHost)
 public:
  // Best first. The own row then shows the player as unranked, unless ShowOwn says otherwise.
  void Show(const std::vector<RankEntry>& entries);
  // The same for the rows of a reply. `scoreOf` gives the text of a row's score.
  template <class Row, class ScoreOf>
  void Show(const List<Ptr<Row>>& rows, ScoreOf scoreOf) {
    std::vector<RankEntry> entries;
    for (auto& row : rows)
      if (row) entries.push_back(RankEntry::Of(*row, int32_t(entries.size()), scoreOf(*row)));
    Show(entries);
  }
  void ShowOwn(const RankEntry& entry);
  bool HasRows() const { return top1->node->ActiveSelf(); }

 protected:
  void OnStart() override;

 private:
  Element<PvPMainListItem> top1{this, "Top1"}, top2{this, "Top2"}, top3{this, "Top3"};
  ListOf<PvPMainListItem> others{this, "loopScroll"};
  Element<PvPMainListItem> selfRankItem{this, "SelfRankItem"};
  bool hasOwnEntry = false;
};
