#include "features/arena/peak/TopBattleMainUIView.h"

#include <algorithm>

#include "battle/stage/Duel.h"
#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/PeakLadder.h"
#include "features/arena/peak/PeakEntries.h"
#include "features/arena/peak/TopBattleLogUIView.h"
#include "features/arena/peak/TopBattleRankUIView.h"
#include "features/arena/peak/TopBattleRewardUIView.h"
#include "features/arena/peak/TopBattleStoreUIView.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Times.h"
#include "net/commands/Arena.h"
#include "records/Player.h"
#include "records/modes/PeakRules.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"

COMPONENT_SOURCE(TopBattleListItem)
SCREEN_SOURCE(TopBattleMainUI)

namespace {

// The scroll position for each row that the player may stand in; the ladder shows no more rows.
constexpr float kPositionOfOwnRow[] = {1, 1, 0.5f, 0.5f, 0, 0};

constexpr int64_t kMostQuickWins = 10;  // by one tap

int64_t PeakTickets() { return Player().GetPropsCount(Props::PeakTicket); }

PvPPlayer OpponentOf(const RankEntry& entry) {
  PvPPlayer opponent;
  opponent.name = entry.name;
  opponent.RoleType = entry.roleType;
  opponent.Stage = entry.stage;
  opponent.Avatar = entry.avatar;
  opponent.AvatarFrame = entry.avatarFrame;
  opponent.Outward = entry.outward;
  opponent.Arms = entry.arms;
  opponent.Title = entry.title;
  return opponent;
}

}  // namespace

void TopBattleListItem::Show(const PeakOffer& offer) {
  PvPMainListItem::Show(offer.entry);
  RankText->SetText(Peak::RankText(offer.rank));
  ownMark->SetActive(offer.isOwn);
  ChallengeBtn->SetActive(!offer.isOwn && !offer.isBelow);
  quickWins->SetActive(!offer.isOwn && offer.isBelow);
  ticketForOne->ShowCost(Props::PeakTicket, 1);
  ticketsForTen->ShowCostUpTo(Props::PeakTicket, kMostQuickWins);
}

void TopBattleMainUIView::OnStart() {
  CloseBtn->OnClick([] { EventManager::PushEventClickBackHome("peak_showdown"); });
  StoreBtn->OnClick(OpenScreen<TopBattleStoreUIContext>);
  RewardBtn->OnClick(OpenScreen<TopBattleRewardUIContext>);
  AchievementRewardBtn->OnClick(
      [] { UIManager::Instance().Open<TopBattleRewardUIContext>("Achievement"); });
  LogBtn->OnClick(OpenScreen<TopBattleLogUIContext>);
  RankBtn->OnClick(OpenScreen<TopBattleRankUIContext>);
  RefreshBtn->OnClick([this] { RefreshBtnClick(); });
  offers.OnTap("ChallengeBtn", [this](const PeakOffer& offer) { BattleBtnClick(offer); });
  offers.OnTap("FastChallengeBtn", [this](const PeakOffer&) { WinQuickly(1); });
  offers.OnTap("TenTimeFastChallengeBtn", [this](const PeakOffer&) { WinQuickly(kMostQuickWins); });

  RefreshCostText->ShowCost(Props::Gems, Peak::RefreshGems());
  AsksForOffer([this] { GetData(); });
}

void TopBattleMainUIView::GetData() {
  Commands::GetPeak(WhileOpen([this](const Ptr<TopBattlePeakData>& ladder) {
    if (ladder) UpdateUI(ladder);
  }));
}

void TopBattleMainUIView::UpdateUI(const Ptr<TopBattlePeakData>& ladder) {
  ShowPodium(*ladder);
  ShowOffers(*ladder);
  std::string rank = Peak::RankText(ladder->MyRanking);
  int32_t target = Peak::NextTarget(ladder);
  AchievementText->SetText(target != 0 ? Localize("Common/rank_reward_des", target, rank)
                                       : Localize("Common/current_rank", rank));
  int32_t refreshesLeft = Peak::RefreshesADay() - ladder->RefreshNum;
  RefreshCountText->SetText(Localize("Common/left_today", refreshesLeft));
  RefreshBtn->node->Get<ButtonLook>()->Show(refreshesLeft > 0 ? ButtonPaint::Own
                                                              : ButtonPaint::Grey);
  ScrollToMe();
}

void TopBattleMainUIView::ShowPodium(const TopBattlePeakData& ladder) {
  size_t place = 0;
  for (PvPMainListItem* top : {top1.Get(), top2.Get(), top3.Get()}) {
    if (place == ladder.Top3.size()) return;
    if (auto entry = Peak::EntryOf(*ladder.Top3[place++])) top->Show(*entry);
  }
}

void TopBattleMainUIView::ShowOffers(const TopBattlePeakData& ladder) {
  std::vector<PeakOffer> shown;
  for (auto& place : ladder.List) {
    auto entry = Peak::EntryOf(*place);
    if (!entry || shown.size() == std::size(kPositionOfOwnRow)) continue;
    shown.push_back({.entry = *entry,
                     .rank = place->Index,
                     .robotId = std::max(place->RobotId, 0),
                     .isOwn = entry->roleId == Player().RoleId,
                     .isBelow = ladder.MyRanking != 0 && ladder.MyRanking < place->Index});
  }
  offers.ShowInOrder(shown);
}

void TopBattleMainUIView::ScrollToMe() {
  auto& rows = offers.Records();
  auto own = std::ranges::find_if(rows, &PeakOffer::isOwn);
  scrollView->Stop();
  scrollView->SetPosition(1, own == rows.end() ? 1 : kPositionOfOwnRow[own - rows.begin()]);
}

void TopBattleMainUIView::CountDownAction() {
  auto ladder = PeakLadder::Current();
  if (!ladder) return;
  PeakLadder::CountTickets();
  bool isCounting = PeakTickets() < Peak::TicketCap() && ladder->RefreshTime > 0;
  TopBattleTicketTime->SetActive(isCounting);
  if (!isCounting) return;
  TopBattleTicketAddText->SetText(
      Localize("Common/plus_one_des", Utils::GetTimeFormat(ladder->RefreshTime)));
}

void TopBattleMainUIView::BattleBtnClick(const PeakOffer& offer) {
  if (duel.IsPending() || !RequireTicket()) return;
  auto play = [opponent = OpponentOf(offer.entry),
               reload = WhileOpen([this] { GetData(); })](const Ptr<PvPBattleData>& reply) {
    if (!PeakLadder::Current()) return;
    OpenDuel({.reply = reply, .opponent = opponent, .type = DuelType::Peak, .onClosed = reload});
  };
  duel.Send(Commands::PeakChallenge, play, offer.rank, offer.entry.roleId,
            std::to_string(offer.robotId));
}

void TopBattleMainUIView::WinQuickly(int64_t mostWins) {
  if (RequireTicket()) Commands::QuickWin(int32_t(std::min(PeakTickets(), mostWins)));
}

bool TopBattleMainUIView::RequireTicket() {
  if (PeakTickets() > 0) return true;
  TicketBar->Click();
  return false;
}

void TopBattleMainUIView::RefreshBtnClick() {
  auto& ladder = PeakLadder::Current();
  if (ladder && ladder->RefreshNum >= Peak::RefreshesADay())
    return Toast::Show("Arena/no_refreshes");
  if (!RefreshCostText->RequireCost()) return;
  auto onReply = WhileOpen([this](const List<Ptr<TopBattlePeakListData>>& offer) {
    if (offer.IsNone() || !PeakLadder::Current()) return;
    Toast::Show("Common/refresh_success");
    UpdateUI(PeakLadder::Current());
  });
  AskUnlessSilenced({.saveKey = "PeakRefresh",
                     .content = Localize("Arena/refresh_question"),
                     .confirm = Localize("Arena/refresh"),
                     .costId = Props::Gems,
                     .cost = Peak::RefreshGems(),
                     .onConfirm = [onReply] { Commands::RefreshPeakList(onReply); }});
}
