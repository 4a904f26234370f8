/*
 * Drives the tower's main screen as one loop. Climb asks NextStep what to do, carries that step
 * out to its end and asks again, so two steps never overlap. The main buttons and the events don't
 * act themselves: they set an asked step or flags such as isOutdated, needsRebuild and isPickDue,
 * which NextStep reads. A usual round fetches the run, rebuilds the scene, spends the picks and
 * fights. Only the confirmation of a victory runs beside the loop, and Fight waits for it before
 * it ends.
 */
#include "features/tower/DungeonMainUIView.h"

#include <limits>
#include <utility>

#include "battle/stage/StageSides.h"
#include "data/DataManager.h"
#include "data/EventManager.h"
#include "engine/base/Preferences.h"
#include "engine/base/Time.h"
#include "features/tower/DungeonBuffPickUIView.h"
#include "features/tower/DungeonDetailUIView.h"
#include "features/tower/TowerEvents.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Loading.h"
#include "net/Asker.h"
#include "net/commands/Campaign.h"
#include "records/Battle.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "ui/Turns.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/support/AwaitedReply.h"

SCREEN_SOURCE(DungeonMainUI)

namespace {

constexpr float kPickDelaySeconds = 0.5f;

// The role's id is part of the key, so several roles on one device keep separate levels.
std::string LastShownLevelKey() { return Player().RoleId + "_DungeonTowerLevel"; }

bool IsReadyToFight() {
  auto& run = DungeonData::Instance();
  return run.CurrConfig && !run.IsPassState() && !run.HasPicksToUse();
}

bool IsPickScreenOpen() { return UIManager::Instance().Has<DungeonBuffPickUIContext>(); }

// Runs beside the victory's scene, and goes on if the player leaves the tower. The record is asked
// for only after the confirmation's reply, because a slow server might otherwise answer with the
// level that has just been won. If the record still stands there although nothing was refused, the
// confirmation was lost and is sent again.
Routine ConfirmVictory(int32_t levelId) {
  for (int attempt = 0; attempt < 2; ++attempt) {
    AwaitedReply<NoReplyData> reply;
    Commands::ChallengeDungeonTowerBattleWin(reply.OnData(), reply.OnError());
    co_await reply.Ended();
    co_await AskUntilAnswered(Commands::GetDungeonTowerData);
    // Neither success nor refusal means that no answer came. After a win on level 12, a record
    // that still says 12 then leads to the second and last attempt, while 13 shows that the
    // victory was counted.
    bool wasLost = !reply.Succeeded() && !reply.WasRefused();
    auto& run = DungeonData::Instance().InfoData;
    if (!wasLost || !run || run->CurrentLevelId != levelId) co_return;
  }
}

}  // namespace

void DungeonMainUIView::OnStart() {
  scenery = node->Get<TowerScenery>();
  ConnectButtons();
  ConnectEvents();
  // The hall appears at once with the remembered level, before the run is known; Rebuild corrects
  // it later.
  scenery->ShowHall(int32_t(Preferences::GetInt(LastShownLevelKey(), DungeonData::kFirstLevel)));
  scenery->Reset();
  Utils::RepeatInvoke(this, [this] { TickCountdown(); }, 1);
  Start(Climb());
  Asks(AsPoll([this] {
    panel->RefreshTopThree();
    panel->ShowAutoMode();
  }));
}

void DungeonMainUIView::ConnectButtons() {
  CloseBtn->OnClick([this] {
    if (battleUI->IsFighting()) return AskToLeave();
    Leave();
  });
  panel->btnPass->OnClick([this] { Ask(Step::Pass); });
  panel->btnBuff->OnClick([this] { Ask(Step::Pick); });
  panel->btnNext->OnClick([this] { Ask(Step::Fight); });
}

// The server counts a victory only when the fight has been played to its end.
void DungeonMainUIView::AskToLeave() {
  // Kept so that Fight can close the question if the fight ends before the player answers.
  leaveQuestion = UIManager::Instance().Open<CommonAlertUIContext>(AlertArguments{
      .content = Localize("Tower/leave_fight"), .onConfirm = WhileOpen([this] { Leave(); })});
}

void DungeonMainUIView::Leave() {
  Close();
  EventManager::PushEventClickBackHome("lava_abyss");
}

void DungeonMainUIView::ConnectEvents() {
  using namespace GameEventDef;
  AddGlobalEvent(EVENT_DUNGEON_RUN_UPDATE, [this] {
    // Nothing else in this view clears isOutdated, so the loop goes on fetching until an update
    // arrives.
    isOutdated = false;
    needsRebuild = true;
    _Countdown = DungeonData::Instance().InfoData->Countdown;
  });
  // Each day begins a new run. The record isn't fetched more often, because a new one begins the
  // automatic steps anew.
  for (auto event : {EVENT_NET_RECONNECT, EVENT_NEW_DAY})
    AddGlobalEvent(event, [this] { isOutdated = true; });
  AddGlobalEvent(EVENT_DUNGEON_BUFF_SUB, [this] {
    // An open pick screen brings its next offers itself, so no further pick is due then.
    isPickDue = !IsPickScreenOpen();
    UpdateButtons();
  });
  AddGlobalEvent(EVENT_DUNGEON_SET_AUTO_IN_BUFF_PICK, [this] { Ask(Step::Pick); });
  AddGlobalEvent(EVENT_MAGIC_CIRCLE_UPDATE, [this] {
    if (panel->node->ActiveSelf()) ShowOwnCircle(*battleUI);
  });
}

// The bodies would be drawn over the other screen, so a replay can't go on beneath it.
void DungeonMainUIView::SetCovered(bool value) {
  isCovered = value;
  // Otherwise the automatic climb would go on by itself as soon as the screen is uncovered.
  isFightDue = false;
  updateAnimation();
  if (!isCovered) return;
  battleUI->SkipBtnClick();
  battleUI->left->node->SetActive(false);
  battleUI->right->node->SetActive(false);
}

void DungeonMainUIView::TickCountdown() {
  // A countdown of 1 drops to 0 and marks the run as outdated once; at 0 or below, later ticks do
  // nothing.
  if (_Countdown > 0 && --_Countdown <= 0) isOutdated = true;
}

void DungeonMainUIView::updateAnimation() {
  // With 0, Rebuild finds no match for the current level and stands the fighters again. A fight
  // whose reply is still awaited is dropped for the same reason.
  standingLevelId = 0;
  needsRebuild = true;
}

void DungeonMainUIView::updatePlayerAnimation() {
  auto dragon = Player().DragonData ? Player().DragonData->Deployed() : nullptr;
  auto row = dragon ? Lookup<DragonGenieConfig>(dragon->ConfigId) : nullptr;
  if (!row) return;
  updateAnimation();
  Utils::LoadSkeleton(ani_play_pet.Get(), row->SkeletonName, "idle");
}

void DungeonMainUIView::onClickBtnItem(const DungeonData::Buff& buff, Ref<Node> cell) {
  if (!buff) return;
  UIManager::Instance().Open<DungeonSkillDetailPopupUIContext>(
      cell, BuffNameOf(buff->ConfigId), DescribeHeldBuff(*buff), std::to_string(buff->Level));
}

// The loop

Routine DungeonMainUIView::Climb() {
  while (true) {
    step = NextStep();
    // Cleared as soon as a step is chosen, so a tap counts once. An Ask made during the step
    // survives until the next choice, which is how DelayPick and CountDown pass on to their
    // successors.
    asked = Step::Wait;
    UpdateButtons();
    co_await TakeStep();
  }
}

void DungeonMainUIView::Ask(Step next) {
  asked = next;
  // The request goes out later from the loop, so the cause is kept here and put in force again
  // around it.
  cause = Acting::Now();
}

// The order is the priority: a stale run or scene comes before whatever depends on it, and an
// asked step before one that comes by itself. An asked step is ignored while the run doesn't allow
// it. The method changes nothing, so Pause can call it in each frame to see whether its step still
// holds.
DungeonMainUIView::Step DungeonMainUIView::NextStep() const {
  if (isCovered) return Step::Wait;
  if (isOutdated) return Step::Refresh;
  if (needsRebuild || !battleUI->left->binder) return Step::Rebuild;
  if (DungeonData::Instance().IsPassState() && asked == Step::Pass) return Step::Pass;
  if (DungeonData::Instance().HasPicksToUse() && asked == Step::Pick) return Step::Pick;
  if (IsReadyToFight() && asked == Step::Fight) return Step::Fight;
  // What comes by itself waits until every dialog has been closed.
  if (UIManager::Instance().TopScreen() != Context.Get()) return Step::Wait;
  if (DungeonData::Instance().HasPicksToUse() && isPickDue) return Step::DelayPick;
  if (IsReadyToFight() && isFightDue) return Step::CountDown;
  return Step::Wait;
}

Routine DungeonMainUIView::TakeStep() {
  switch (step) {
    case Step::Refresh: return FetchRun();
    case Step::Rebuild: return Rebuild();
    case Step::Pass: return PassQuickly();
    case Step::DelayPick: return DelayPick();
    case Step::Pick:
      return DungeonData::IsDungeonAutoEnable() ? PickAutomatically() : AskForOffers();
    case Step::CountDown: return CountDown();
    case Step::Fight: return Fight();
    case Step::Wait: break;
  }
  // Waiting has no end of its own; it stops once NextStep returns something else.
  return Pause(std::numeric_limits<float>::infinity());
}

// Ends early when another step is called for.
Routine DungeonMainUIView::Pause(float seconds) {
  double end = Time::Game() + seconds;
  while (Time::Game() < end && NextStep() == step) co_await NextFrame();
}

void DungeonMainUIView::UpdateButtons() {
  auto& run = DungeonData::Instance();
  // These three steps only let time pass and can give way to a tap. The others are at work, so
  // their buttons are disabled.
  bool takesTaps = step == Step::Wait || step == Step::DelayPick || step == Step::CountDown;
  for (Button* button : panel->MainButtons()) button->SetInteractable(takesTaps);
  // Until the scene has been rebuilt, the buttons keep their former visibility.
  if (isOutdated || needsRebuild) return;

  bool picksByItself = DungeonData::IsDungeonAutoEnable() && (isPickDue || step == Step::Pick);
  panel->btnPass->node->SetActive(run.IsPassState());
  panel->btnBuff->node->SetActive(run.HasPicksToUse() && !picksByItself);
  panel->btnNext->node->SetActive(IsReadyToFight());
}

// The steps

Routine DungeonMainUIView::FetchRun() {
  isOutdated = true;
  co_await AskUntilAnswered(Commands::GetDungeonTowerData);
}

Routine DungeonMainUIView::Rebuild() {
  auto& run = DungeonData::Instance();
  int32_t levelId = run.InfoData->CurrentLevelId;
  // Cleared before the work begins, so an update that arrives while the fighters are being placed
  // brings another rebuild.
  needsRebuild = false;
  // After a failed pick, one rebuild leaves the picks not due. This keeps a failing request from
  // being repeated endlessly; the player can still start it with the button.
  isPickDue = !std::exchange(hasPickFailed, false);
  isFightDue = isFightDue && IsReadyToFight();

  Preferences::SetInt(LastShownLevelKey(), levelId);
  scenery->ShowHall(levelId);
  scenery->ShowChest(run.CurrConfig);
  panel->ShowLevel();
  Level->SetActive(!run.IsPassState());
  // Fighters already standing for this level stay; only the hall, chest and panel are redrawn.
  if (standingLevelId == levelId && battleUI->left->binder) co_return;

  standingLevelId = levelId;
  co_await scenery->StandFighters(run.CurrConfig);
}

Routine DungeonMainUIView::PassQuickly() {
  AwaitedReply<Ptr<DungeonInfoData>> reply;
  {
    Acting acting(cause);
    Commands::QuickChallengeDungeonTower(reply.OnData(), reply.OnError());
  }
  co_await reply.Ended();
  // Set whether or not the request succeeded, so the server's record decides what follows.
  isOutdated = true;
}

Routine DungeonMainUIView::DelayPick() {
  co_await Pause(kPickDelaySeconds);
  // A tap or a change of the run has taken over during the pause, and the loop has to choose
  // again.
  if (NextStep() != step) co_return;
  isPickDue = false;
  if (!IsPickScreenOpen()) Ask(Step::Pick);
}

Routine DungeonMainUIView::PickAutomatically() {
  isPickDue = false;
  AwaitedReply<List<DungeonData::Buff>> reply;
  Commands::AutoSelectAddition(DungeonData::PreferenceArguments(), reply.OnData(), reply.OnError());
  co_await reply.Ended();
  // A failure fetches the run again without a new automatic try. An empty reply changes nothing,
  // while received buffs call for a fresh record.
  if (!reply.Succeeded()) {
    isOutdated = hasPickFailed = true;
  } else if (!reply.Value().empty()) {
    isOutdated = true;
    // The climb goes on by itself only after a fight has been finished on this screen; the first
    // one needs a tap.
    isFightDue = isFirstBattleFinish;
  }
}

Routine DungeonMainUIView::AskForOffers() {
  isPickDue = false;
  AwaitedReply<List<DungeonData::Buff>> reply;
  {
    Acting acting(cause);
    Commands::BuildAdditions(reply.OnData(), reply.OnError());
  }
  co_await reply.Ended();
  if (!reply.Succeeded()) {
    isOutdated = hasPickFailed = true;
  } else if (!reply.Value().empty()) {
    // The offers open only when this screen's turn comes, which may be some time after the reply.
    co_await AwaitTurn(this, Turn::Piece);
    Acting acting(reply.Why());
    UIManager::Instance().Open<DungeonBuffPickUIContext>();
  }
}

Routine DungeonMainUIView::CountDown() {
  co_await Pause(scenery->Speed() * 0.5f);
  autoNextText->node->SetActive(true);
  // Counts 2, 1, 0; the 1 stays for a full second, whatever the scenery's speed. Once another step
  // is called for, each remaining pause returns at once, so the label disappears quickly and no
  // fight is asked for.
  for (int32_t left = 2; left >= 0; --left) {
    autoNextText->SetText(Localize("InstanceMenu/automatic_continue", left));
    co_await Pause(left == 1 ? 1 : scenery->Speed());
  }
  autoNextText->node->SetActive(false);
  if (NextStep() == step) Ask(Step::Fight);
}

Routine DungeonMainUIView::Fight() {
  // Remembers whether the fight belonged to the automatic climb, and clears the mark so that only
  // a win or a lost request sets it again.
  bool isClimbing = std::exchange(isFightDue, false);
  auto level = DungeonData::Instance().CurrConfig;
  AwaitedReply<Ptr<BattleData>> reply;
  Commands::ChallengeDungeonTower(level->Id, reply.OnData(), reply.OnError());
  co_await reply.Ended();
  Ptr<BattleData> record = reply.Value();
  // While the reply was on its way, the scene may have been covered or the dragon changed. The
  // record then has no fighters to be played with, and the run is fetched anew.
  if (!record || standingLevelId != level->Id) {
    isOutdated = true;
    // A lost request doesn't end the automatic climb.
    isFightDue = isClimbing && !reply.WasRefused() && !isCovered;
    co_return;
  }

  // The fight uses up the standing bodies, so the next Rebuild must place new ones.
  standingLevelId = 0;
  SetLooks(*record, StageSide::OfMonster(*level));
  bool isWon = co_await scenery->PlayFight(record);
  if (leaveQuestion) UIManager::Instance().Close(leaveQuestion.Get());
  RoutineHandle confirmation;
  if (isWon) {
    DataManager::Instance().SetDungeonTowerLevelId(level->Id + 1);
    // Bound to the interface's binder instead of this view, so closing the tower doesn't stop it.
    confirmation = Routines::Start(UIManager::Instance().UIBinder.Get(), ConfirmVictory(level->Id));
    isFightDue = !isCovered;
    co_await scenery->PlayVictory(record);
    scenery->ShowHall(level->Id + 1);
  } else {
    co_await scenery->PlayDefeat();
    // After a win ConfirmVictory fetches the run; a defeat has no confirmation, so the loop must
    // do it.
    isOutdated = true;
  }

  isFirstBattleFinish = true;
  panel->HideLevel();
  // The scene is cleared first, then the step waits for the confirmation. Otherwise the loop could
  // choose its next step from the run as it was before the victory.
  scenery->Reset();
  while (confirmation.Running()) co_await NextFrame();
}
