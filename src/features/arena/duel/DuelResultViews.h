#pragma once

#include "battle/results/BattleSuccessUIView.h"
#include "battle/stage/Duel.h"
#include "features/avatars/RoleDetailManager.h"

// Both players of a duel with their points. View files write <Duelists/>.
class DuelistPair : public ElementHost {
  COMPONENT(DuelistPair, ElementHost)
 public:
  void Show(const PvPPlayer& left, const PvPPlayer& right, const std::string& type, bool won);

  Element<Text> LeftScore{this, "LeftScore"}, RightScore{this, "RightScore"};

 private:
  Element<Node> TopBattleRank{this, "TopBattleRank"};
  Element<Text> TopBattleRankText{this, "TopBattleRankText"};
  Element<Text> LeftName{this, "LeftName"}, RightName{this, "RightName"};
  Element<RoleDetailManager> LeftAvatarUI{this, "LeftAvatarUI"},
      RightAvatarUI{this, "RightAvatarUI"};
  Element<Node> VsIcon{this, "VsIcon"}, TopBattleVsIcon{this, "TopBattleVsIcon"};
};

// The victory screen of a duel. The opener closes the duel in the controller's CloseAction.
class PvPSuccessUIView : public BattleSuccessUIView {
  COMPONENT(PvPSuccessUIView, BattleSuccessUIView)
 public:
  void OnShow(Map<int32_t, int32_t> counts, Ptr<PvPPlayer> player, Ptr<PvPPlayer> opponent,
              std::string type = DuelType::Ranked);

 protected:
  void OnStart() override;

 private:
  void AskForRating();

  Element<DuelistPair> duelists{this, "duelists"};
  Element<Node> Rewards{this, "Rewards"};
  Element<Text> ShareName{this, "ShareName"}, ShareScore{this, "ShareScore"};
  Element<RoleDetailManager> ShareAvatar{this, "ShareAvatar"};
  Ptr<PvPPlayer> left, right;
  std::string BattleType;
};

SCREEN(PvPSuccessUI, .Layer = UILayer::Top, .Kind = ScreenKind::Gain)

// The defeat screen of a duel.
class PvPFailuresUIView : public UIView {
  COMPONENT(PvPFailuresUIView, UIView)
 public:
  void OnShow(Ptr<PvPPlayer> player, Ptr<PvPPlayer> opponent, std::string type = DuelType::Ranked);

 protected:
  void OnStart() override;

 private:
  Element<DuelistPair> duelists{this, "duelists"};
  Element<SkeletonGraphic> resultSkeleton{this, "Skeleton"};
};

SCREEN(PvPFailuresUI, .Layer = UILayer::Top, .Kind = ScreenKind::Gain)
