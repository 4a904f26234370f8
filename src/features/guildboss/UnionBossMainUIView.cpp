#include "features/guildboss/UnionBossMainUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/OwnGuild.h"
#include "features/guildboss/BossLists.h"
#include "features/guildboss/BossRules.h"
#include "features/guildboss/UnionBossGiftUIView.h"
#include "features/guildboss/UnionBossRankUIView.h"
#include "features/guildboss/UnionBossRewardUIView.h"
#include "features/guildboss/UnionBossUsePropDialogUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Guild.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/Asker.h"
#include "net/commands/Guild.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/GuildBoss.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(UnionBossMainUI)

namespace {

constexpr float kSlideSeconds = 0.3f, kSlideDistance = 1000;

UIContext* OpenResult(const UnionBossBattleData& fight) {
  return UIManager::Instance().Open<UnionBossRewardUIContext>(RewardList(fight.Rewards),
                                                              fight.CurTotalDamage);
}

// A panel is hidden while it is away from its place.
void SlidePanel(Node* panel, float y) {
  Tweens::StopAll(panel);
  panel->SetActive(true);
  Tween::LocalY(panel, y, kSlideSeconds).OnComplete([panel, y] { panel->SetActive(y == 0); });
}

}  // namespace

void UnionBossMainUIView::OnStart() {
  data = DataManager::Instance().unionBossData;
  if (!data || data->RemainTime < 1) return CloseAsGone("Common/event_end_des");
  BindButtons();
  updateUI();
  arena->LoadHero();
  TimeText->RunUntil(data->BossEndTime);
  Asks(AsPoll([] { Commands::GetUnionBossData(); }));
  AddGlobalEvent(GameEventDef::EVENT_UNION_BOSS_DATA_REFRESH,
                 [this](const Ptr<UnionBossData>& boss) { TakeNewRecord(boss); });
}

void UnionBossMainUIView::BindButtons() {
  StartBtn->OnClick([this] { Challenge(); });
  SkipBtn->OnClick([this] { battleEnd(); });
  AddTimesBtn->OnClick([this] { onAddBtnClick(); });
  RankBtn->OnClick(OpenScreen<UnionBossRankUIContext>);
  RecordBtn->OnClick(OpenScreen<UnionBossBattleRecordUIContext>);
  RewardBtn->OnClick(OpenScreen<UnionBossRewardPreviewUIContext>);
  PackBtn->OnClick(OpenScreen<UnionBossGiftUIContext>);
}

void UnionBossMainUIView::updateUI() {
  ShowTries();
  TotalDamageText->SetText(Utils::NumberToString(data->TotalDamage));
  arena->ShowBoss(Lookup<UnionBossConfig>(data->BossId), data->CurHp);
}

void UnionBossMainUIView::TakeNewRecord(const Ptr<UnionBossData>& boss) {
  if (!fights.empty()) return;  // it may count the fight that is being shown
  if (!boss || boss->RemainTime < 1) return CloseAsGone("Common/event_end_des");
  if (boss == data) return;
  data = boss;
  TimeText->RunUntil(data->BossEndTime);
  updateUI();
}

void UnionBossMainUIView::ShowTries() {
  ChallengeTimesText->SetText(
      Localize("Common/remain_challenge", Utils::NumberToString(data->ChallengeTimes)));
}

void UnionBossMainUIView::onAddBtnClick() {
  if (!GetPropsCountIsMeet(Props::WarHorn, 1, true)) return;
  auto addTries = [this](int32_t, int64_t count) {
    if (count > 0) AddTries(int32_t(count));
  };
  auto* dialog = UIManager::Instance().Open<UnionBossUsePropDialogUIContext>(Props::WarHorn);
  BuyConfirmView::WhenChosen(dialog, this, addTries);
}

void UnionBossMainUIView::AddTries(int32_t count) {
  Commands::AddUnionBossChallengeTimes(count, WhileOpen([this] { ShowTries(); }));
}

// Without a try left, the player is offered more, or led to the horns that bring them.
void UnionBossMainUIView::Challenge() {
  if (data->ChallengeTimes < 1) return onAddBtnClick();
  auto play = [this,
               screen = Ref<UnionBossMainUIView>(this)](const Ptr<UnionBossBattleData>& fight) {
    if (!fight) return;
    if (!screen) return void(OpenResult(*fight));
    fights.push_back(fight);
    if (fights.size() == 1) replay = Start(Replay());
  };
  Commands::UnionBossChallenge(play);
}

Routine UnionBossMainUIView::Replay() {
  SlidePanels(true);
  co_await Seconds(kSlideSeconds);
  std::function<void()> offerSkip = [this] { SkipBtn->node->SetActive(true); };
  co_await arena->battleStart(fights.front(), offerSkip);
  battleEnd();
}

void UnionBossMainUIView::battleEnd() {
  replay.Stop();
  SkipBtn->node->SetActive(false);
  const UnionBossBattleData& fight = *fights.front();
  data = New<UnionBossData>(GuildBoss::AfterFight(*data, fight));
  StoreGuildBoss(data);
  updateUI();
  OpenResult(fight)->CloseAction.Set(this, [this] { Restore(); });
}

void UnionBossMainUIView::Restore() {
  fights.pop_front();
  arena->LoadHero();
  if (fights.empty())
    SlidePanels(false);
  else
    replay = Start(Replay());
}

void UnionBossMainUIView::SlidePanels(bool away) {
  TouchShield->SetActive(away);
  SlidePanel(TopRoot, away ? kSlideDistance : 0);
  SlidePanel(BottomRoot, away ? -kSlideDistance : 0);
  arena->MoveHealthBar(away, kSlideSeconds);
}
