/*
 * Fills the summary of the event: the first three guilds, the place of the player's own, the
 * leader of the winning guild, and a reward for the first hail of a day. The ranking's answer
 * starts a chain, since the leader is asked for by the first guild's id, and the profile by the
 * leader's id and server. The hail runs apart from this: one button starts the animation, the
 * other ends it and claims. The claim date in the settings decides whether a reward is shown and
 * asked for.
 */
#include "features/kingdom/hub/DKEventSummaryUIView.h"

#include "data/SettingDataManager.h"
#include "data/TileUtil.h"
#include "engine/anim/Animator.h"
#include "engine/base/Calendar.h"
#include "engine/ui/StateSwitcher.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "foundation/utils/Localize.h"
#include "net/Asker.h"
#include "net/TcpNetworkClient.h"
#include "net/commands/GuildWar.h"
#include "net/commands/Profile.h"
#include "records/Profile.h"
#include "records/Settings.h"
#include "ui/UIManager.h"
#include "ui/common/ProgressBars.h"
#include "ui/common/Toast.h"
#include "ui/widgets/Countdown.h"

SCREEN_SOURCE(DKEventSummaryUI)

namespace {

std::string Today() { return Calendar::Print(Calendar::Now(), "yyyy-MM-dd"); }

// The first hail of a day is rewarded.
bool IsHonourRewarded() { return Settings().HonourClaimDate != Today(); }

}  // namespace

void DKEventSummaryUIView::OnStart() {
  DKLobbyView::OnStart();
  closeBtn->OnClick([this] { OnCloseBtnClick(); });
  honorBtn->OnClick([this] { HonorBtnOnClick(); });
  collectBtn->OnClick([this] { GetHonorReward(); });
  Asks(Commands::GetAllDKUnionRank, [this](const Ptr<DKGuildRankData>& data) { UpdateUI(data); });
  // After a lost reply only the server knows whether today's reward has been given.
  Asks([this] {
    // hailedOn is set by a hail in this view, so opening the summary claims nothing by itself. A
    // hail of the day before no longer counts.
    if (hailedOn == Today()) ClaimHonour();
  });

  auto& schedule = TileUtil::scheduleDetails();
  timeTxt->format = TileUtil::ConvertSecondsToDaysRemaining;
  int64_t end = schedule && schedule->DistributeTime ? schedule->DistributeTime->EndTimestamp : 0;
  timeTxt->RunUntil(end, [this] { Close(); });
}

void DKEventSummaryUIView::UpdateUI(const Ptr<DKGuildRankData>& data) {
  if (!data || data->UnionRank.empty()) return;
  int32_t ownPlace = data->YourRank ? data->YourRank->RankIndex : 0;
  if (ownPlace > 0) ownPlaceText->SetText(Localize("DezariDozeror/dk_summary_own", ownPlace));
  auto& guilds = data->UnionRank;
  DkGuildRankItem* places[] = {top1, top2, top3};
  for (size_t index = 0; index < std::size(places) && index < guilds.size(); ++index)
    places[index]->Show({guilds[index], int32_t(index) + 1});
  serverId->SetText(Texts::Literal(guilds[0]->ServerName));

  auto onProfile = WhileOpen([this](const Ptr<RoleDetailInfoData>& profile) {
    if (profile) ShowLeader(*profile);
  });
  auto onLeader = [onProfile](const Ptr<DKPlayerRankInfo>& leader) {
    if (!leader) return;
    AskedBy poll(Asker::Poll);
    Commands::GetCrossPlayerInFo(leader->RoleId, leader->ServerId, onProfile);
  };
  Commands::DKGetLeader(guilds[0]->UnionId, WhileOpen(onLeader));
}

void DKEventSummaryUIView::ShowLeader(const RoleDetailInfoData& leader) {
  character->node->SetActive(true);
  character->ShowHero(leader);
  levelTitleBar->node->SetActive(true);
  levelTitleBar->SetTitleData(leader.Title, leader.Stage);
  leaderName->SetText(Texts::Literal(leader.Name));
}

void DKEventSummaryUIView::HonorBtnOnClick() {
  // A hail can be repeated on the same day, but then it plays without coins, prize and collect
  // text.
  bool isRewarded = IsHonourRewarded();
  honorAnim->node->SetActive(true);
  honorAnim->Play("HonorStart");
  lightAnim->SetActive(true);
  coinAnim->SetActive(isRewarded);
  prize->SetActive(isRewarded);
  collectText->SetActive(isRewarded);
}

void DKEventSummaryUIView::GetHonorReward() {
  honorAnim->Play("HonorEnd");
  lightAnim->SetActive(false);
  coinAnim->SetActive(false);
  // Noted before the claim is sent, so that the check in OnStart can repeat the claim if no reply
  // comes.
  hailedOn = Today();
  ClaimHonour();
}

void DKEventSummaryUIView::ClaimHonour() {
  if (!IsHonourRewarded()) return;
  // It touches nothing of the view, so storing the date doesn't depend on the summary still being
  // open.
  auto markClaimed = [] {
    SettingDataManager::Change(
        [](GameSettingData& settings) { settings.HonourClaimDate = Today(); });
  };
  // It is also refused when it has been claimed already and the reply was lost.
  Commands::DKGetHonorReward(markClaimed, [=](int32_t code, const std::string& message) {
    // Other failures leave the date as it was, and the reward stays on offer.
    if (TcpNetworkClient::IsRefusal(code)) markClaimed();
    Toast::ShowToast(message);
  });
}

void DKEventSummaryUIView::OnCloseBtnClick() {
  Close();
  // The player leaves the hub as well, whereas the end of the countdown closes the summary alone.
  UIManager::Instance().Close<DezariDozerorMainUIContext>();
}
