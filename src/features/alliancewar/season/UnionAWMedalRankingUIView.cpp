#include "features/alliancewar/season/UnionAWMedalRankingUIView.h"

#include <utility>

#include "features/alliancewar/WarFrame.h"
#include "net/commands/AllianceWar.h"

SCREEN_SOURCE(UnionAWMedalRankingUI)

void UnionAWMedalRankingUIView::OnStart() {
  typeBtns->OnChange([this](int32_t tab) { ClickTypeTab(tab); });
  rankBtns->OnChange([this](int32_t tab) { ClickRankTab(tab); });
  auto showPlayers = [this] {
    if (currentTab == PersonalTab) ShowRewards();
  };
  Asks([this, showPlayers] { standings.Request(*this, [this] { OpenOwnMedal(); }, showPlayers); });
  Asks(Commands::ServerWarGetUnionRankingRewards, "week",
       [this](const Ptr<UnionAWRankingRewardData>& reply) {
         if (reply) unionRewards = reply->Rewards;
         OpenOwnMedal();
       });
  Asks(Commands::ServerWarGetPlayerRankingRewards, "week",
       [this, showPlayers](const Ptr<UnionAWPlayerRankingRewardData>& reply) {
         if (reply) playerRewards = reply->Rewards;
         showPlayers();
       });
}

// A player who has chosen another medal stays there.
void UnionAWMedalRankingUIView::OpenOwnMedal() {
  if (!standings.allianceRankingData || !unionRewards) return;
  auto shown = std::exchange(ownRankTab, std::min<int32_t>(OwnMedal() - 1, CHAMPION));
  if (shown && rankBtns->SelectedIndex() != *shown) return ShowRewards();
  currentRankTab = *ownRankTab;
  rankBtns->SetSelectedIndex(currentRankTab);
}

void UnionAWMedalRankingUIView::ClickTypeTab(int32_t typeTab) {
  if (typeTab == currentTab) return;
  currentTab = typeTab;
  rankBtns->SetSelectedIndex(currentRankTab);
}

void UnionAWMedalRankingUIView::ClickRankTab(int32_t rankTab) {
  if (currentTab == AllianceTab) currentRankTab = rankTab;
  titleText->SetText(AllianceWar::MedalName(rankTab + 1));
  ShowRewards();
}

void UnionAWMedalRankingUIView::ShowRewards() {
  int32_t medal = rankBtns->SelectedIndex() + 1;
  bool isOwnMedal = medal == OwnMedal();
  otherMedal->node->SetActive(false);
  if (!isOwnMedal) AllianceWar::ShowLargeMedal(otherMedal, medal);
  bool hasGuilds = currentTab == AllianceTab && standings.allianceRankingData && unionRewards;
  bool hasPlayers = currentTab == PersonalTab && standings.playerRankingData && playerRewards;
  if (!hasGuilds || !isOwnMedal) topClans.Hide();
  if (!hasPlayers || !isOwnMedal) topPlayers.Hide();
  if (hasGuilds) {
    AllianceRankContent.Show(WarStandings::TiersOfMedal(*unionRewards, medal));
    if (isOwnMedal) topClans.Show(standings.allianceRankingData->UnionRank);
  }
  if (hasPlayers) {
    PlayerRankContent.Show(WarStandings::TiersOfMedal(*playerRewards, medal));
    if (isOwnMedal) topPlayers.Show(standings.playerRankingData->PlayerRank);
  }
}

int32_t UnionAWMedalRankingUIView::OwnMedal() const {
  auto& guilds = standings.allianceRankingData;
  return guilds ? WarStandings::OwnMedal(guilds->UnionRank) : 1;
}
