#pragma once

#include "features/avatars/RoleDetailManager.h"
#include "ui/lists/ListOf.h"

struct TopBattlePeakLogData;

// One of the two players of a fight in the log.
class PeakLogSide : public ElementHost {
  COMPONENT(PeakLogSide, ElementHost)
 public:
  void ShowPlayer(const std::string& name, int32_t level);
  void ShowResult(int32_t rank, bool attacked, bool won);

  Element<RoleDetailManager> AvatarUI{this, "AvatarUI"};

 private:
  Element<Text> NameText{this, "NameText"}, LevelText{this, "LevelText"};
  Element<Text> RankText{this, "RankText"};
  Element<Node> Challenger{this, "Challenger"};
  Element<Image> ResultIcon{this, "ResultIcon"};
};

class TopBattleLogListItem : public ElementHost {
  COMPONENT(TopBattleLogListItem, ElementHost)
 public:
  void Show(const Ptr<TopBattlePeakLogData>& fight);

 private:
  void ShowOpponent(const TopBattlePeakLogData& fight);

  Element<PeakLogSide> left{this, "Left"}, right{this, "Right"};
};

// The player's recent fights at the peak, as the last ladder told them.
class TopBattleLogUIView : public UIView {
  COMPONENT(TopBattleLogUIView, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<TopBattleLogListItem> fights{this, "fights"};
};

SCREEN(TopBattleLogUI)
