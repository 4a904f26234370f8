#pragma once

#include "features/arena/duel/DuelRequest.h"
#include "features/avatars/RoleDetailManager.h"
#include "ui/common/ProgressBars.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/PriceLabel.h"

struct PvPRankLog;

// An attack on the player. A lost defence offers revenge.
class PvPLogListItem : public ElementHost {
  COMPONENT(PvPLogListItem, ElementHost)
 public:
  void Show(const Ptr<PvPRankLog>& attack);

 private:
  Element<Text> NameText{this, "NameText"}, TimeText{this, "TimeText"};
  Element<Text> RankPointChangeText{this, "RankPointChangeText"};
  Element<Node> DefeatView{this, "DefeatView"}, WinView{this, "WinView"};
  Element<Node> ChallengeBtn{this, "ChallengeBtn"};
  Element<PriceLabel> price{this, "price"};
  Element<PowerBar> fightBar{this, "fightBar"};
  Element<RoleDetailManager> AvatarUI{this, "AvatarUI"};
};

// The recent attacks on the player in the ranked arena.
class PvPLogUIView : public UIView {
  COMPONENT(PvPLogUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void Load();
  void updateList(const List<Ptr<PvPRankLog>>& log);
  void Avenge(const Ptr<PvPRankLog>& attack);

  ListOf<PvPLogListItem> attacks{this, "attacks"};
  DuelRequest duel{this, Props::ArenaTicket};
};

SCREEN(PvPLogUI, .Layer = UILayer::Middle)
