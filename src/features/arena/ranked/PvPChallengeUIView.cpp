#include "features/arena/ranked/PvPChallengeUIView.h"

#include <algorithm>
#include <tuple>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "engine/base/Texts.h"
#include "features/arena/duel/DuelResultViews.h"
#include "foundation/config/Props.h"
#include "net/commands/Arena.h"
#include "records/Player.h"
#include "ui/common/LeadToMissing.h"

COMPONENT_SOURCE(PvPChallengeListItem)
SCREEN_SOURCE(PvPChallengeUI)

namespace {

// These are only labels: the server decides what is paid.
constexpr int32_t refreshGold = 100, circleReward = 2, coinReward = 2000;

void PushEventAreneUseTicket(int64_t enemyPower, int32_t ownPoints) {
  EventManager::PushEventWithCommon("arena_use_ticket",
                                    {{"enemy_power", enemyPower},
                                     {"before_cup", ownPoints},
                                     {"tickets", Player().GetPropsCount(Props::ArenaTicket) - 1}});
}

std::vector<Ptr<PvPRankData>> WeakestFirst(const List<Ptr<PvPRankData>>& offer) {
  std::vector<Ptr<PvPRankData>> sorted(offer.begin(), offer.end());
  std::ranges::sort(sorted, {}, [](auto& row) { return std::tie(row->BattleValue, row->RoleId); });
  return sorted;
}

}  // namespace

void PvPChallengeListItem::Show(const Ptr<PvPRankData>& opponent) {
  playerName->SetText(Texts::Literal(opponent->PlayerName));
  score->SetText(opponent->RankPoint);
  powerBar->SetPowerCount(opponent->BattleValue);
  circleRewardText->SetText(circleReward);
  coinRewardText->SetText(coinReward);
  AvatarUI->SetRoleId(opponent->RoleId);
  AvatarUI->ShowFace(DuelistOf(*opponent));
}

void PvPChallengeUIView::OnStart() {
  RefreshBtn->OnClick([this] { RefreshBtnClick(); });
  opponents.OnTap("challengeBtn", [this](const Ptr<PvPRankData>& row) { Challenge(row); });
  AsksForOffer([this] { updateList(); });
  RefreshGoldCount->ShowCost(Props::Gold, refreshGold);
}

void PvPChallengeUIView::updateList() {
  Commands::GetPvPBattleList(WhileOpen([this](const List<Ptr<PvPRankData>>& offer) {
    if (!offer.IsNone()) opponents.ShowInOrder(WeakestFirst(offer));
  }));
}

void PvPChallengeUIView::RefreshBtnClick() {
  auto onReply = WhileOpen([this](const List<Ptr<PvPRankData>>& offer) {
    if (offer.IsNone()) return;
    opponents.ShowInOrder(WeakestFirst(offer));
    opponents->ScrollToStart();
  });
  Commands::RefreshPvPBattleList(onReply, LeadToMissing(Props::Gold, refreshGold));
}

void PvPChallengeUIView::Challenge(const Ptr<PvPRankData>& opponent) {
  if (duel.IsPending()) return;
  if (!GetPropsCountIsMeet(Props::ArenaTicket, 1, true))
    return EventManager::PushEventWithCommon("popup_more_ticket");
  int32_t ownPoints = Player().PvPRankData ? Player().PvPRankData->RankPoint : 0;
  EventManager::PushEventClickChallenge("arena", 0, opponent->BattleValue, ownPoints, -1, -1);
  PushEventAreneUseTicket(opponent->BattleValue, ownPoints);

  auto play = [opponent, showOthers = WhileOpen([this] { updateList(); })](
                  const Ptr<PvPBattleData>& reply) mutable {
    OpenDuel({.reply = reply, .opponent = DuelistOf(*opponent)});
    if (reply && reply->SelfRankAdd > 0) showOthers();
  };
  duel.Send(Commands::GetPvPBattleData, play, opponent->RoleId);
}
