#pragma once

#include "engine/ui/ScrollView.h"
#include "features/arena/duel/DuelRequest.h"
#include "features/rankings/Leaderboard.h"
#include "ui/widgets/PriceLabel.h"

struct TopBattlePeakData;

// A place of the ladder near the player's own.
struct PeakOffer {
  RankEntry entry;
  int32_t rank = 0, robotId = 0;
  bool isOwn = false;
  bool isBelow = false;  // the player's rank, and so beaten without a fight
  const std::string& RowId() const { return entry.roleId; }
};

class TopBattleListItem : public PvPMainListItem {
  COMPONENT(TopBattleListItem, PvPMainListItem)
 public:
  void Show(const PeakOffer& offer);

 private:
  Element<Text> RankText{this, "RankText"};
  Element<Node> ChallengeBtn{this, "ChallengeBtn"}, quickWins{this, "quickWins"};
  Element<Node> ownMark{this, "ownMark"};
  Element<PriceLabel> ticketForOne{this, "ticketForOne"}, ticketsForTen{this, "ticketsForTen"};
};

// The ladder of the peak arena: the best three, and the places that the player can fight for.
class TopBattleMainUIView : public UIView {
  COMPONENT(TopBattleMainUIView, UIView)
 public:
  void DoUpdate() override { CountDownAction(); }

 protected:
  void OnStart() override;

 private:
  void GetData();
  void UpdateUI(const Ptr<TopBattlePeakData>& ladder);
  void ShowPodium(const TopBattlePeakData& ladder);
  void ShowOffers(const TopBattlePeakData& ladder);
  void ScrollToMe();
  void CountDownAction();
  void BattleBtnClick(const PeakOffer& offer);
  void WinQuickly(int64_t mostWins);
  // Returns whether the player has a ticket. Without one, the dialog that sells them opens.
  bool RequireTicket();
  void RefreshBtnClick();

  Element<PvPMainListItem> top1{this, "Top1"}, top2{this, "Top2"}, top3{this, "Top3"};
  ListOf<TopBattleListItem> offers{this, "ScrollView"};
  Element<ScrollView> scrollView{this, "ScrollView"};
  Element<Button> CloseBtn{this, "CloseBtn"}, RefreshBtn{this, "RefreshBtn"};
  Element<Button> TicketBar{this, "TicketBar"};
  Element<Button> StoreBtn{this, "StoreBtn"}, RewardBtn{this, "RewardBtn"};
  Element<Button> LogBtn{this, "LogBtn"}, RankBtn{this, "RankBtn"};
  Element<Button> AchievementRewardBtn{this, "AchievementRewardBtn"};
  Element<Text> AchievementText{this, "AchievementText"};
  Element<Text> RefreshCountText{this, "RefreshCountText"};
  Element<PriceLabel> RefreshCostText{this, "RefreshCostText"};
  Element<Node> TopBattleTicketTime{this, "TopBattleTicketTime"};
  Element<Text> TopBattleTicketAddText{this, "TopBattleTicketAddText"};
  DuelRequest duel{this, Props::PeakTicket, [this] { GetData(); }};
};

SCREEN(TopBattleMainUI, .ScreenFillRate = 100)
