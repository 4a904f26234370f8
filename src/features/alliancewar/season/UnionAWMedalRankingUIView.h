#pragma once

#include "features/alliancewar/season/RankingRows.h"
#include "features/alliancewar/season/Standings.h"
#include "ui/UIContext.h"
#include "ui/widgets/Tabs.h"

// The week's rewards of each medal. The own group's best stand on the tab of the own medal.
class UnionAWMedalRankingUIView : public UIView {
  COMPONENT(UnionAWMedalRankingUIView, UIView)
 protected:
  void OnStart() override;

 private:
  enum TypeTab { PersonalTab, AllianceTab };
  enum RankTab { BRONZE, ELITE, MASTER, CHAMPION };

  void ClickTypeTab(int32_t typeTab);
  void ClickRankTab(int32_t rankTab);
  void OpenOwnMedal();
  void ShowRewards();
  int32_t OwnMedal() const;

  int32_t currentTab = AllianceTab;
  int32_t currentRankTab = BRONZE;  // as last chosen on the guilds' tab
  std::optional<int32_t> ownRankTab;
  GroupStandings standings;
  std::optional<List<Ptr<UnionAWRewardData>>> unionRewards, playerRewards;

  Element<Text> titleText{this, "Title"};
  Element<TabBarGroup> rankBtns{this, "rankBtns"}, typeBtns{this, "typeBtns"};
  GuildPodium topClans{this, "Top1Clan", "Top2Clan", "Top3Clan"};
  PlayerPodium topPlayers{this, "Top1Player", "Top2Player", "Top3Player"};
  ListOf<RewardItemRanking> AllianceRankContent{this, "AllianceRankContent"};
  ListOf<RewardItemRanking> PlayerRankContent{this, "PlayerRankContent"};
  Element<Image> otherMedal{this, "otherMedal"};
};
SCREEN(UnionAWMedalRankingUI, .Layer = UILayer::Middle)
