/*
 * Runs the world boss's main screen: it shows the boss, his opening times, the top places, the
 * reward boxes and the tries left, and starts fights, sweeps and purchases. The screen asks the
 * server for the boss's state and redraws when the data event arrives. Actions that use up
 * something go through Spend, which holds the buttons during the request. A fight's record reaches
 * ShowFight, which lends this screen's boss to the battle screen; NotifyVisible puts him back
 * afterwards.
 */
#include "features/worldboss/WorldBossMainUIView.h"

#include <fmt/format.h>

#include <ranges>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "features/rankings/GeneralRankPopUIView.h"
#include "features/worldboss/RankRewardDayUIView.h"
#include "features/worldboss/WorldBossBattleUIView.h"
#include "features/worldboss/WorldBossResults.h"
#include "features/worldboss/WorldBossTurntableUIView.h"
#include "features/worldboss/WorldBossWidgets.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Arenas.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "net/Asker.h"
#include "net/commands/Arena.h"
#include "records/CountLeft.h"
#include "records/Lookup.h"
#include "records/modes/WorldBoss.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/support/AwaitedReply.h"
#include "ui/support/ButtonsOnHold.h"
#include "ui/widgets/MarkedBar.h"

SCREEN_SOURCE(WorldBossMainUI)

namespace {

constexpr int32_t kTargetCount = 4, kTopPlaces = 3;
constexpr int kBossOrder = 3;
constexpr const char* kSweepReminder = "worldBossSweep";

const Ptr<WorldBoss::WorldBossData>& BossState() { return DataManager::Instance().worldBossData; }

// A server may tell of him only when he comes or goes.
bool IsKnownToBeAway() {
  // Without a record nothing is known yet, so the answer is no and the server gets to decide.
  auto& activity = DataManager::Instance().worldBossActivety;
  return activity && !activity->Status;
}

}  // namespace

void WorldBossMainUIView::OnStart() {
  backgroundNear->SetSorting(true, SortingOrder() - 2);
  BindButtons();
  bossSkeleton = WorldBoss::SpawnFigure(bossTemplate, bossTarget)->Get<GeneralSkeleton>();
  bossSkeleton->SetOrderInLayer(kBossOrder);
  bossSkeleton->PlayAnimation(0, "idle", true);
  Subscribe();
  // The line with the opening times is refreshed each second, as the activity may arrive
  // separately from the boss data.
  Utils::RepeatInvoke(this, [this] { UpdateBossState(); }, 1);
  Asks(AsPoll([] { Commands::GetWorldBoss(); }));
}

void WorldBossMainUIView::Dispose() {
  // The figure belongs to this screen, even while a battle screen borrows it.
  if (bossSkeleton) bossSkeleton->node->DisposeAndDestroy();
}

void WorldBossMainUIView::NotifyVisible(bool visible) {
  // Also called when the screen is hidden, and perhaps before OnStart has spawned the boss;
  // neither case has anything to restore.
  if (!visible || !bossSkeleton) return;
  bossSkeleton->EndHitEffect();
  WorldBoss::MoveTo(bossSkeleton->node, bossTarget);
  bossSkeleton->PlayAnimation(0, "idle", true);
  // The battle screen moves the boss to its own target and enlarges him to 1.2, so both position
  // and scale are set back here.
  bossSkeleton->node->SetLocalScale(1);
}

// Holds back other purchases and fights until the request has ended.
template <class Reply, class... Parameters>
Routine WorldBossMainUIView::Spend(const Command<Reply(Parameters...)>& command,
                                   Parameters... arguments) {
  // The hold is a local of the routine, so it lasts across the wait below and ends when the
  // routine does, whether the request succeeded or failed.
  ButtonsOnHold hold{btnAddFightCount.Get(), btnSweep.Get(), btnChallenge.Get()};
  using Data = std::conditional_t<std::is_void_v<Reply>, NoReplyData, Reply>;
  AwaitedReply<Data> reply;
  // Completes the awaited reply first, then shows a fight whose screen has been closed in the
  // meantime. Replies of other types skip the second part at compile time.
  auto onReply = [onData = reply.OnData()](const Data& data) {
    onData(data);
    // An open screen has heard of the fight by its event.
    if constexpr (std::is_same_v<Data, Ptr<BattleData>>)
      if (!UIManager::Instance().Has<WorldBossMainUIContext>()) ShowFight(data);
  };
  command(arguments..., onReply, reply.OnError());
  co_await reply.Ended();
  // The server may have counted the try although its reply was lost.
  if (!reply.Succeeded()) Commands::GetWorldBoss();
}

void WorldBossMainUIView::BindButtons() {
  btnClose->OnClick([this] {
    Close();
    EventManager::PushEventClickBackHome("world_demon");
  });
  for (Button* button : {btnRankDetail.Get(), btnRank.Get()})
    button->OnClick(
        [] { UIManager::Instance().Open<GeneralRankPopUIContext>(WorldBoss::kRankType); });
  btnReward->OnClick(
      [] { UIManager::Instance().Open<RankRewardDayUIContext>(WorldBoss::kRankType, ""); });
  btnTurntable->OnClick(OpenScreen<WorldBossTurntableUIContext>);
  btnAddFightCount->OnClick([this] { OnBtnAddFightCountHandler(); });
  btnSweep->OnClick([this] { OnBtnSweepHandler(); });
  // The server decides whether the boss is there and a try is left.
  btnChallenge->OnClick([this] { Start(Spend(Commands::StartWorldBoss)); });
}

void WorldBossMainUIView::Subscribe() {
  using namespace GameEventDef;
  // The boss coming or going changes more than this event tells, so the full state is requested.
  // Its reply raises the data event that redraws the screen.
  AddGlobalEvent(EVENT_WORLD_BOSS_ACTIVE_UPDATE, [] { Commands::GetWorldBoss(); });
  Shows(EVENT_WORLD_BOSS_DATA_UPDATE, [this] {
    // One reply carries all of these parts, so they are redrawn together.
    UpdateBossInfo();
    UpdateBossState();
    UpdateSimpleRank();
    UpdateRewardBox();
    UpdateChallengeTimes();
  });
  // A change in the number of tries leaves the boss, the ranking and the boxes alone, so just the
  // two counts are redrawn.
  AddGlobalEvent(EVENT_WORLD_BOSS_CHALLENGETIMES_UPDATE, [this] { UpdateChallengeTimes(); });
  AddGlobalEvent(EVENT_WORLD_BOSS_BATTLE_DATA, ShowFight);
  AddGlobalEvent(EVENT_WORLD_BOSS_SHOW_REWARD_TIPS,
                 [this](WorldBossRewardBox* box) { worldBossRewardPopPanel->SetData(*box); });
}

// Without this screen there is no boss to fight, but still the fight's result.
void WorldBossMainUIView::ShowFight(const Ptr<BattleData>& record) {
  if (!record) return;
  // The record is captured by value because the fight may have to wait. For the same reason the
  // screen is looked up inside the callback: it may have been closed by then.
  AfterOtherFights([record] {
    auto* lair = UIManager::Instance().Get<WorldBossMainUIContext>();
    if (!lair || !lair->View()) {
      ShowWorldBossResult(*record);
      return;
    }
    // The hero's reference is left empty, since the battle screen spawns its own. The boss is lent
    // and stays the property of this screen.
    UIManager::Instance().Open<WorldBossBattleUIContext>(Ref<MainRoleSkeleton>(),
                                                         lair->View()->bossSkeleton, record);
  });
}

float WorldBossMainUIView::ProgressOf(int64_t damage,
                                      const List<Ptr<WorldBossTargetConfig>>& targets) {
  // Must come first, because targets[0] is read below.
  if (targets.empty()) return 0;
  // The first target is handed over separately and the rows after it serve as marks, which is why
  // the number of marks is kTargetCount - 1 = 3.
  return FillBetweenMarks(damage, targets | std::views::drop(1),
                          &WorldBossTargetConfig::RequestDamage, kTargetCount - 1,
                          targets[0]->RequestDamage);
}

void WorldBossMainUIView::UpdateBossInfo() {
  if (!BossState()) return;
  auto& boss = Lookup<WorldBossConfig>(BossState()->BossId);
  // A boss id without a row in the table leaves the texts and the figure as they were.
  if (!boss) return;
  txtBossName->SetText(TranslateCell(boss->MonsterName));
  if (bossSkeleton) bossSkeleton->SetSkeletonName(boss->MonsterSkeleton);
  int64_t damage = BossState()->WorldBossDamage;
  txtTotalDamage->SetText(Utils::NumberToString(damage));
  imgProgressBar->SetFillAmount(
      ProgressOf(damage, ConfigManager::Instance().GetList<WorldBossTargetConfig>()));
}

void WorldBossMainUIView::UpdateBossState() {
  auto& activity = DataManager::Instance().worldBossActivety;
  // Boss data and activity arrive by different events. Until both are there the text stays
  // unchanged, and a later call fills it in.
  if (!BossState() || !activity) return;
  auto& hours = Lookup<WorldBossTimeConfig>(activity->ConfigId);
  if (!hours) return;
  using Utils::TryGetValue;
  // Each time is a list of two numbers, passed on one by one: {10, 0} and {22, 30} give the text
  // the values 10, 0, 22, 30.
  txtBossState->SetText(Localize("Common/remain_challenge_des", TryGetValue(hours->OpenTime, 0),
                                 TryGetValue(hours->OpenTime, 1), TryGetValue(hours->OverTime, 0),
                                 TryGetValue(hours->OverTime, 1)));
}

void WorldBossMainUIView::UpdateSimpleRank() {
  // The nodes are numbered from 1 but the list from 0, so worldBossSimpleRankItem_1 shows Top3's
  // first entry. Before the state arrives each item gets null.
  for (int32_t i = 0; i < kTopPlaces; ++i)
    node->Find(fmt::format("worldBossSimpleRankItem_{}", i + 1))
        ->Get<WorldBossSimpleRankItem>()
        ->SetData(i, BossState() ? Utils::TryGetValue(BossState()->Top3, i) : nullptr);
  // Says that nobody is ranked only once the server's list is there and empty, not while it is
  // still awaited.
  noRanks->SetActive(BossState() && BossState()->Top3.empty());
}

void WorldBossMainUIView::UpdateRewardBox() {
  auto& targets = ConfigManager::Instance().GetList<WorldBossTargetConfig>();
  // The screen has a fixed set of four boxes, rewardBox1 to rewardBox4, filled from the first four
  // rows of the table.
  for (int32_t i = 0; i < kTargetCount; ++i)
    node->Find(fmt::format("rewardBox{}", i + 1))
        ->Get<WorldBossRewardBox>()
        ->SetData(i, Utils::TryGetValue(targets, i));
}

void WorldBossMainUIView::UpdateChallengeTimes() {
  if (!BossState()) return;
  txtFightCount->SetText(Localize("Common/remain_challenge", BossState()->ChallengeTimes));
  txtRemainBuyCount->SetText(Localize("WorldBoss/to_buy", BossState()->BuyTimes));
}

void WorldBossMainUIView::OnBtnAddFightCountHandler() {
  if (!BossState()) return;
  int32_t purchasesLeft = BossState()->BuyTimes;
  // Both refusals come before the question, so the player isn't asked to confirm a purchase that
  // can't be made.
  if (purchasesLeft <= 0) return Toast::Show("Common/out_of_purchase");
  if (IsKnownToBeAway()) return Toast::Show("WorldBoss/away");
  auto& boss = Lookup<WorldBossConfig>(BossState()->BossId);
  if (!boss) return;
  // The price is picked from the list by a position worked out from the limit and the purchases
  // left, so it can differ from one purchase to the next.
  int32_t price = Utils::TryGetValue(boss->CostNum, CountLeft(boss->BuyMax, purchasesLeft));
  AskUnlessSilenced(
      {.content = Localize("WorldBoss/buy_try"),
       .costId = boss->BuyCostItem,
       .cost = price,
       .onConfirm = WhileOpen([this] { Start(Spend(Commands::BuyWorldBossTimes, 1)); })});
}

void WorldBossMainUIView::OnBtnSweepHandler() {
  // A sweep needs damage from an earlier fight. Without any, the message depends on whether the
  // boss is known to be away or simply hasn't been fought yet.
  if (!BossState() || BossState()->Damage == 0)
    return Toast::Show(IsKnownToBeAway() ? "WorldBoss/away" : "Common/sweep_des");
  if (BossState()->ChallengeTimes <= 0) return Toast::Show("Common/no_challenge");
  // Confirming may come much later than the click, so the request is bound to the screen still
  // being open, as for a purchase.
  AskUnlessSilenced(
      {.saveKey = kSweepReminder,
       .content = Localize("Common/boss_sweep_des"),
       .onConfirm = WhileOpen([this] { Start(Spend(Commands::QuickStartWorldBoss)); })});
}
