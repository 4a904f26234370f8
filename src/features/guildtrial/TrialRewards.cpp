/*
 * Runs the trial's reward screens: the guild's rewards with a log of fights, the player's damage
 * targets, and a preview of what the bosses give. The first two load a list, show it and pass it
 * on to GuildTrial, which updates the red dots. After a claim they change what is shown at once
 * and then load again. The targets open over the guild's rewards, so the two screens also work on
 * each other when tabs change or close.
 */
#include "features/guildtrial/TrialRewards.h"

#include <algorithm>
#include <cmath>

#include "features/guildtrial/TrialDots.h"
#include "features/guildtrial/TrialRules.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Guild.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Guild.h"
#include "progress/redpoints/ClaimDots.h"
#include "records/Common.h"
#include "records/guild/Guild.h"
#include "records/guild/GuildTrial.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/common/ShowRewardsThen.h"

COMPONENT_SOURCE(UnionChallengeLogItem)
SCREEN_SOURCE(UnionChallengeRewordUI)
COMPONENT_SOURCE(UnionChallengePersonalRewordItem)
SCREEN_SOURCE(UnionChallengePersonalRewordUI)
COMPONENT_SOURCE(UnionRewordPreviewItem)
SCREEN_SOURCE(UnionRewordPreviewUI)

namespace {

using DamageTarget = Ptr<UnionChallengePersonlRewordData>;
using GuildTrial::IsClaimable;

}  // namespace

void UnionChallengeLogItem::Show(const Ptr<UnionLogs>& entry) {
  constexpr int32_t kGap = 12;
  NameText->SetText(Texts::Literal(entry->Name));
  // The width can be measured only after the name is set. A name 80.3 wide gives 81 + 12 = 93,
  // where the sentence starts.
  int32_t indent = int32_t(std::ceil(NameText->PreferredSize().x)) + kGap;
  std::string boss = GuildTrial::BossName(entry->ConfigId);
  std::string damage = Utils::NumberToString(entry->Damage);
  DeedText->SetText(entry->IsKill ? Localize("GuildTrial/killed", indent, boss)
                                  : Localize("GuildTrial/dealt", indent, damage, boss));
}

void UnionChallengeRewordUIView::OnStart() {
  GetAllBtn->OnClick([this] { ClaimAll(); });
  RewordPreviewBtn->OnClick(OpenScreen<UnionRewordPreviewUIContext>);
  PersonalBtn->OnClick([this] {
    UIManager::Instance().Open<UnionChallengePersonalRewordUIContext>();
    // The button stays hidden while the targets lie on top; ReturnToGuildTab shows it again.
    UnionRewordBtn->SetActive(false);
  });
  Asks([this] { Load(); });
}

void UnionChallengeRewordUIView::Load() {
  Commands::GetUnionChallengeRewardData(
      WhileOpen([this](const Ptr<UnionChallengeRewordData>& data) {
        if (data) Fill(*data);
      }));
}

void UnionChallengeRewordUIView::Fill(const UnionChallengeRewordData& data) {
  // The entries are filtered in a copy, because the reply is const.
  std::vector<Ptr<UnionLogs>> told(data.Log.begin(), data.Log.end());
  // Hits that earned no box are left out, while kills stay whatever their box count.
  std::erase_if(told, [](auto& entry) { return !entry->IsKill && entry->BoxCount < 1; });
  log.ShowInOrder(told);
  ShowRewardsLeft(data.Rewards);
}

void UnionChallengeRewordUIView::ShowRewardsLeft(const List<Ptr<UnionRewards>>& left) {
  rewards->Show(left);
  noRewards->SetActive(left.empty());
  // An empty list puts the dot out; one with rewards leaves the dot as it is.
  GuildTrial::CountGuildRewards(left);
}

void UnionChallengeRewordUIView::ClaimAll() {
  auto onClaimed = [this] {
    // Empties the list right away, so that claimed rewards don't stay visible until the reply to
    // Load.
    ShowRewardsLeft(kEmpty);
    Load();
  };
  Commands::GetUnionChallengeReward(ShowRewardsThen(
      ClearingDot(RedPointConst::Union_Challenge_Reward_Union, WhileOpen(onClaimed))));
}

// The pale green of a reached target needs a dark ground, and the brown of the others a light one.
void UnionChallengePersonalRewordItem::Show(const DamageTarget& target) {
  bool isReached = target->Damage >= target->TargetDamage;
  auto progress = Format(isReached ? "<color=#B0F93C>{0}</color>" : "<color=#A95A08>{0}</color>",
                         Utils::ProgressText(target->Damage, target->TargetDamage));
  ContentText->SetText(Localize("Common/accumulated_dmg", progress));
  ContentText->SetColor(isReached ? reachedColor : otherColor);
  reachedPlate->SetActive(isReached);
  // Exactly one of these three is shown. For a target of 500, a damage of 400 shows UndoneBtn and
  // 500 shows GetBtn, which gives way to GotTips once the reward is taken.
  UndoneBtn->SetActive(!isReached);
  GetBtn->SetActive(IsClaimable(target));
  GotTips->SetActive(isReached && target->IsGetReward);
  Content->Show(target->Rewards);
}

void UnionChallengePersonalRewordUIView::OnStart() {
  UnionRewordBtn->OnClick([this] { ReturnToGuildTab(); });
  targets.OnTap("GetBtn", [this](const DamageTarget&) { Claim(); });
  Asks([this] { Load(); });
}

bool UnionChallengePersonalRewordUIView::OnCloseTap() {
  Close();
  // The guild's rewards still lie open below, so closing only this screen would uncover them
  // instead of leaving both tabs.
  UIManager::Instance().Close<UnionChallengeRewordUIContext>();
  return true;
}

void UnionChallengePersonalRewordUIView::ReturnToGuildTab() {
  auto* guildTab = UIManager::Instance().Get<UnionChallengeRewordUIContext>();
  // The other screen or its view may be absent, and then this one simply closes.
  if (guildTab && guildTab->View()) guildTab->View()->UnionRewordBtn->SetActive(true);
  Close();
}

void UnionChallengePersonalRewordUIView::Load() {
  Commands::GetUnionChallengeDamageRewardData(WhileOpen([this](const List<DamageTarget>& reply) {
    targets.Show(reply);
    GuildTrial::CountTargets(reply);
  }));
}

// One claim takes every target that has been reached.
void UnionChallengePersonalRewordUIView::Claim() {
  auto onClaimed = [this] {
    // The marks go into the list's own records, so Refresh can show them as claimed before the
    // server answers. Targets that haven't been reached stay unmarked.
    for (auto& target : targets.Records())
      if (IsClaimable(target)) target->IsGetReward = true;
    targets.Refresh();
    Load();
  };
  Commands::GetUnionChallengeDamageReward(ShowRewardsThen(
      ClearingDot(RedPointConst::Union_Challenge_Reward_Personal, WhileOpen(onClaimed))));
}

void UnionRewordPreviewItem::Show(const Ptr<UnionChallengeLevelConfig>& boss) {
  constexpr float kPortraitScale = 0.34f;
  NameText->SetText(GuildTrial::BossName(boss->Id));
  // The row's own scale evens out figures of different sizes: a UIScale of 2 gives 0.68.
  portrait->node->SetLocalScale(kPortraitScale * boss->UIScale);
  Utils::LoadSkeleton(portrait.Get(), boss->MonsterSkeleton, "idle");
  Content1->Show({boss->KillRewardItem, boss->KillRewardItemCount});
  RewardList boxes;
  boxes.Add(boss->HarmRewardItem, boss->HarmRewardItemCount);
  Content2->Show(boxes);
}

void UnionRewordPreviewUIView::OnStart() {
  // The bosses come from the configuration, so this screen sends no request and has nothing to
  // reload.
  bosses.Show(ConfigManager::Instance().GetList<UnionChallengeLevelConfig>());
}
