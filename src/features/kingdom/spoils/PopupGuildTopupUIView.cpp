#include "features/kingdom/spoils/PopupGuildTopupUIView.h"

#include <algorithm>

#include "data/TileUtil.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/hub/WarDots.h"
#include "features/kingdom/spoils/DezariDozerorPakageUIView.h"
#include "features/kingdom/spoils/MemberNames.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "net/commands/GuildWar.h"
#include "records/guild/GuildWarEvent.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(DKGuildTopupItem)
COMPONENT_SOURCE(MemberNameLine)
SCREEN_SOURCE(PopupGuildTopupUI)
SCREEN_SOURCE(PopupGuildTopupClaimUI)

using namespace GameEventDef;

void DKGuildTopupItem::OnBind() {
  ElementHost::OnBind();
  claimBtn->OnClick([this] { ClaimReward(); });
}

void DKGuildTopupItem::Show(const TopupTier& tier) {
  const GuildTopupData& data = *tier.data;
  TaskRow row{.state = tier.guildPoints < data.RequirePoint ? TaskRow::State::Unfinished
                                                            : StateOfClaim(data.CanReceive),
              .title = Localize("DezariDozeror/dk_guildtopup_task", data.RequirePoint),
              .done = tier.guildPoints,
              .target = data.RequirePoint};
  if (!data.Props.empty())
    row.rewards.Add(data.Props[0], data.PropsCount.empty() ? 0 : data.PropsCount[0]);
  node->Get<BusinessRechargeItem>()->Show(row);
  if (data.RequirePoint < 1) fillImage->SetValue(0);
  shown = tier;
}

// The row may show another tier by the time of the reply.
void DKGuildTopupItem::ClaimReward() {
  auto markClaimed = [this, tier = shown] {
    constexpr int32_t kClaimed = 2;
    tier.data->CanReceive = kClaimed;
    claimedIndex = tier.index;
    Events.Raise(EVENT_DRAGON_KINGDOM_GUILDTOPUP_ON_CLAIM);
    Events.Raise(EVENT_DRAGON_KINGDOM_GUILDTOPUP_ON_CLAIM2, this);
  };
  Commands::DKGetAchievementChargedReward(
      shown.data->Id,
      GuildWar::RecountingDot(RedPointConst::DragonKingdom_TopUp, WhileOpen(markClaimed)));
}

void MemberNameLine::Show(const std::string& roleId) {
  line->SetText("");
  MemberNames::Request(this, roleId, [this](const std::string& name) {
    line->SetText(pattern.empty() ? name
                                  : Localize(pattern, "<color=#B4EC7C>" + name + "</color>"));
  });
}

void PopupGuildTopupUIView::OnStart() {
  goTopup->OnClick([this] { GoTopupOnClick(); });
  topupItemHolder.OnTap("infoBtn", [this](const TopupTier& tier) { InfoBtnOnClick(tier); });
  timeRemain->format = TileUtil::ConvertSecondsToDaysRemaining;
  Asks([this] { RequestTiers(); });
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_GUILDTOPUP_ON_CLAIM, [this] { UpdateUI(); });
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_GUILDTOPUP_ON_CLAIM2,
                 [this](DKGuildTopupItem* row) { UpdateListUserClaim(row->claimedIndex); });
}

void PopupGuildTopupUIView::RequestTiers() {
  auto& schedule = TileUtil::scheduleDetails();
  bool isPlanned = schedule && schedule->DistributeTime;
  timeRemain->node->SetActive(isPlanned);
  if (isPlanned) timeRemain->RunUntil(schedule->DistributeTime->StartTimestamp);
  auto show = [this](const Ptr<GuildTopupDataCollection>& reply) { SpawnTopupItem(reply); };
  auto onError = [this](int32_t, const std::string& message) {
    Toast::ShowToast(message);
    if (listTopupItem.empty()) SpawnTopupItem(nullptr);
  };
  Commands::DKGetAchievementCharged(WhileOpen(show), WhileOpen(onError));
}

void PopupGuildTopupUIView::SpawnTopupItem(const Ptr<GuildTopupDataCollection>& reply) {
  auto data = reply ? *reply : GuildTopupDataCollection();
  totalUser = data.PlayerCount;
  userTopups.assign(data.ListClaimedPlayerIds.begin(), data.ListClaimedPlayerIds.end());
  userTopups.resize(data.Achievement.size());
  listTopupItem.clear();
  for (auto& tier : data.Achievement)
    listTopupItem.push_back({tier, data.CurrentNum, listTopupItem.size()});
  UpdateUI();
  purchaseHistory.Show(data.ListPlayerIds);
}

void PopupGuildTopupUIView::UpdateUI() {
  std::vector<TopupTier> rows = listTopupItem;
  std::ranges::stable_sort(rows, {}, [](auto& row) { return StateOfClaim(row.data->CanReceive); });
  topupItemHolder.Show(rows);
}

void PopupGuildTopupUIView::UpdateListUserClaim(size_t index) {
  auto store = [this, index](const Ptr<GuildTopupDataCollection>& reply) {
    if (reply && index < reply->ListClaimedPlayerIds.size())
      userTopups[index] = reply->ListClaimedPlayerIds[index];
  };
  Commands::DKGetAchievementCharged(WhileOpen(store));
}

void PopupGuildTopupUIView::InfoBtnOnClick(const TopupTier& tier) {
  UIManager::Instance().Open<PopupGuildTopupClaimUIContext>(userTopups[tier.index], totalUser);
}

void PopupGuildTopupUIView::GoTopupOnClick() {
  Close();
  UIManager::Instance().Open<DezariDozerorPakageUIContext>();
}

void PopupGuildTopupClaimUIView::OnShow(List<std::string> claimers, int32_t memberCount) {
  userTopups = std::move(claimers);
  totalUser = memberCount;
}

void PopupGuildTopupClaimUIView::OnStart() {
  claimDetail->SetText(
      Localize("DezariDozeror/dk_guildtopup_claimdetails_content", userTopups.size(), totalUser));
  Asks([this] { textItemHolder.Show(userTopups); });
}
