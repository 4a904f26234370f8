#pragma once

#include "features/arena/duel/DuelRequest.h"
#include "features/avatars/RoleDetailManager.h"
#include "ui/common/ProgressBars.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/PriceLabel.h"

struct PvPRankData;

// An opponent on offer, with what a victory brings.
class PvPChallengeListItem : public ElementHost {
  COMPONENT(PvPChallengeListItem, ElementHost)
 public:
  void Show(const Ptr<PvPRankData>& opponent);

 private:
  Element<Text> playerName{this, "playerName"}, score{this, "score"};
  Element<Text> circleRewardText{this, "circleRewardText"}, coinRewardText{this, "coinRewardText"};
  Element<PowerBar> powerBar{this, "powerBar"};
  Element<RoleDetailManager> AvatarUI{this, "AvatarUI"};
};

// The opponents that the ranked arena offers, the weakest first.
class PvPChallengeUIView : public UIView {
  COMPONENT(PvPChallengeUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void updateList();
  void RefreshBtnClick();
  void Challenge(const Ptr<PvPRankData>& opponent);

  ListOf<PvPChallengeListItem> opponents{this, "opponents"};
  Element<Button> RefreshBtn{this, "RefreshBtn"};
  Element<PriceLabel> RefreshGoldCount{this, "RefreshGoldCount"};
  DuelRequest duel{this, Props::ArenaTicket, [this] { updateList(); }};
};

SCREEN(PvPChallengeUI, .Layer = UILayer::Middle)
