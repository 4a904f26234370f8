/*
 * Runs the preview and the fights on one stage as a state machine, in which Enter derives from the
 * state what is visible. The routine in `preparation` loads the level, sets up the stage and ends
 * in Preview. The routine in `fight` gets a record from the server and hands it to battleUI, whose
 * callbacks open the result screens; their buttons start another fight or return to the preview.
 * Both routines share `data`, and a record whose level has no row means that nothing is left to
 * fight.
 */
#include "features/campaign/AdventureCurtainUIView.h"

#include "battle/stage/BattleHostView.h"
#include "battle/stage/StageSides.h"
#include "battle/stage/TalentCells.h"
#include "data/EventManager.h"
#include "engine/anim/Animator.h"
#include "features/campaign/AdventureResultViews.h"
#include "features/campaign/ChapterRewardUIView.h"
#include "features/campaign/Levels.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Campaign.h"
#include "records/Battle.h"
#include "records/Common.h"
#include "ui/UIManager.h"
#include "ui/support/AwaitedReply.h"

SCREEN_SOURCE(AdventureCurtainUI)

namespace {

constexpr const char* kCurtainLocation = "adventure_level";
constexpr float kDepartureSeconds = 0.5f, kDepartureWay = 1000;

// Returns whether the monster had at most a fifth of its life left as the last round began.
bool WasClose(const BattleData& lostFight) {
  if (lostFight.BattleRounds.empty()) return false;
  auto& monster = lostFight.BattleRounds.back()->RightStatus;
  // The status may be null, which counts as not close. Of 1000 life, 200 left gives 1000 <= 1000
  // and is close, while 201 gives 1005 and isn't.
  return monster && monster->Hp * 5 <= lostFight.RightMaxHp;
}

}  // namespace

void AdventureCurtainUIView::OnShow(Ptr<AdventureLevelInfo> level) { data = level; }

void AdventureCurtainUIView::OnStart() {
  // This must be read before the first Enter and before any departure, because Enter brings the
  // panel back to this place.
  bottomHome = BottomNode->AnchoredPosition();
  ConnectButtons();
  ConnectStage();
  AddGlobalEvent(GameEventDef::EVENT_MAGIC_CIRCLE_UPDATE, [this] { ShowOwnCircle(*battleUI); });
  if (data) {
    preparation = Start(ShowPreview());
  } else {
    ReturnToPreview();
  }
}

void AdventureCurtainUIView::ConnectButtons() {
  CloseBtn->OnClick([this] {
    Close();
    EventManager::PushEventClickBackHome(kCurtainLocation);
  });
  BtnChallenge->OnClick([this] { OnClickChallengeBtn(); });
  BtnReward->OnClick([this] { UIManager::Instance().Open<ChapterRewardUIContext>(data); });
  BtnDetails->OnClick([this] { Campaign::OpenMonsterDetails(LevelRow()); });
  ReplaceBtn->OnClick([] { UIManager::Instance().OpenScreen("DungeonLineUpUIContext"); });
}

void AdventureCurtainUIView::ConnectStage() {
  battleUI->fightPosition = FightPos->Position();
  // The stage itself reports when a fight starts and ends, so Fighting and ResultShown are entered
  // only from these callbacks.
  battleUI->StartAction = [this] { Enter(State::Fighting); };
  battleUI->WinAction = [this](const Ptr<BattleData>& record) { ShowVictory(*record); };
  battleUI->LoseAction = [this] { ShowDefeat(); };
  battleUI->EndAction = [this] {
    Enter(State::ResultShown);
    battleUI->left->HideTalent();
    battleUI->right->HideTalent();
  };
}

void AdventureCurtainUIView::Enter(State next) {
  // The state is set first, since LooksLikePreview reads the member and not the argument.
  state = next;
  bool isPreview = LooksLikePreview(), hasLevel = bool(LevelRow());
  // After a fight the last monster still lies there until the next one is known.
  bool hasMonster = hasLevel && state != State::Preparing;
  // While departing, the panel must stay visible for its slide to be seen, though it takes no more
  // touches.
  bool hasPanel = isPreview || state == State::Departing;
  bool isFighting = state == State::Fighting;

  TopNode->SetActive(isPreview);
  CloseBtn->node->SetActive(isPreview);
  MonsterNode->SetActive(isPreview && hasMonster);
  ReplaceBtn->node->SetActive(isPreview && Campaign::HasMagicCircle());
  BtnChallenge->node->SetActive(hasPanel && hasMonster);
  RewardsNode->SetActive(hasMonster);
  // Without `data` the level is merely unknown, so the check keeps the message away while the
  // first reply is awaited.
  AllCleared->SetActive(data && !hasLevel);
  SelfPowerBar->SetActive(!isFighting);
  speedBtn->SetActive(!hasPanel);
  BattleTopBar->SetActive(isFighting);
  log->SetActive(isFighting);

  if (isPreview) BottomNode->SetAnchoredPosition(bottomHome);
  _bottomGroup->SetAlpha(hasPanel ? 1 : 0);
  _bottomGroup->SetBlocksTouches(isPreview);
  auto* scenery = node->Get<Animator>();
  std::string_view arrangement = isPreview ? "preview" : "fight";
  // Preparing and Preview share one arrangement, as do the fighting states. The check keeps a
  // change between them from starting the animation over.
  if (scenery->Playing() != arrangement) scenery->Play(arrangement);
}

Ptr<AdventureLevelConfig> AdventureCurtainUIView::LevelRow() const { return Campaign::RowOf(data); }

// The preview

void AdventureCurtainUIView::ReturnToPreview() {
  // An earlier preparation is stopped first, so that two of them can't set up the stage and change
  // the state in turns.
  preparation.Stop();
  Enter(State::Preparing);
  preparation = Start(ReloadPreview());
}

Routine AdventureCurtainUIView::ReloadPreview() {
  // Without a level nothing can be fought.
  co_await AskUntilAnswered(Commands::GetAdventureLevelInfo, [this](auto& level) { data = level; });
  co_await ShowPreview();
}

// The texts are filled at once, but Preview is entered only after the fighters stand on the stage.
// OnClickChallengeBtn insists on that state, so no fight can begin on a stage that is half set up.
Routine AdventureCurtainUIView::ShowPreview() {
  Enter(State::Preparing);
  updateView();
  co_await updateBattleUI();
  Enter(State::Preview);
}

void AdventureCurtainUIView::updateView() {
  ShowLevelLabel();
  TalentCells::ShowOfPlayer(battleUI->left->talentItems);
  auto row = LevelRow();
  // Past the last level the monster's texts and the rewards keep their old content; Enter hides
  // MonsterNode and RewardsNode in that case.
  if (!row) return battleUI->right->HideTalent();
  TalentCells::ShowOfMonster(battleUI->right->talentItems, row->BattleTalents, row->TalentLevels);
  MonsterName->SetText(TranslateCell(row->MonsterName));
  MonsterSkill->SetText(TranslateCell(row->AttributeType));
  MonsterSkillNode->SetActive(!row->AttributeType.empty());
  PowerBar->SetPowerCount(Campaign::MonsterPowerOf(*data));
  updateRewards();
}

void AdventureCurtainUIView::ShowLevelLabel() { LevelText->SetText(Campaign::LabelOf(LevelRow())); }

void AdventureCurtainUIView::updateRewards() {
  RewardContent->Show(data->Rewards, {}, data->Rewards.size());
}

Routine AdventureCurtainUIView::updateBattleUI() {
  auto row = LevelRow();
  std::optional<StageSide> monster;
  if (row) {
    monster = StageSide::OfMonster(*row);
    monsterPortrait->SetSprite("card_" + row->MonsterSkeleton);
  }
  // When all levels are passed, the ground of the last one is shown, and `monster` stays empty.
  if (auto place = row ? row : Campaign::LastLevel()) ground->Show(place->Background);
  co_await StandOnStage(*battleUI, monster);
}

// The fights

void AdventureCurtainUIView::OnClickChallengeBtn() {
  auto row = LevelRow();
  // The state remains Preview while the server is asked for a record, so it is fight.Running()
  // that keeps a second tap from sending another request.
  if (state != State::Preview || !row || fight.Running()) return;
  EventManager::PushEventClickChallenge(kCurtainLocation, row->Id, row->Power, -1, -1, -1);
  StartFight(Beginning::Challenge);
}

void AdventureCurtainUIView::StartFight(Beginning beginning) { fight = Start(Fight(beginning)); }

// A challenge finds its stage ready from the preview. The other beginnings must set it up here,
// and NextLevel first moves the local record on, say from level 5 to 6, without asking the server.
// If that level has no row, the preview reloads the record.
Routine AdventureCurtainUIView::Fight(Beginning beginning) {
  bool isFromPreview = beginning == Beginning::Challenge;
  if (beginning == Beginning::NextLevel) ++data->LevelId;
  auto row = LevelRow();
  if (!row) co_return ReturnToPreview();
  if (!isFromPreview) {
    Enter(State::Continuing);
    ShowLevelLabel();
    co_await updateBattleUI();
  }

  AwaitedReply<Ptr<BattleData>> reply;
  // The reply may arrive after the screen is gone, so the callback holds a Ref and tests it before
  // it touches any member. Without a screen the result is shown alone. With a fight still running,
  // the routine takes the record from `reply`. If the routine has already given up and the preview
  // is back, the level is reloaded and the result shown on top.
  auto onRecord = [this, screen = Ref<AdventureCurtainUIView>(this),
                   keep = reply.OnData()](const Ptr<BattleData>& answer) {
    keep(answer);
    if (!screen && answer) ShowResultAlone(*answer);
    if (!screen) return;
    // A late record may have won the level that the preview shows.
    if (!LooksLikePreview() || fight.Running()) return;
    ReturnToPreview();
    if (answer) ShowResultAlone(*answer);
  };
  Commands::StartAdventureBattle(onRecord, reply.OnError());
  co_await reply.Ended();
  // A refused challenge leaves the state at Preview, so nothing has to be restored. After a result
  // the stage was already changed, and the missing record leads back to the preview below.
  if (isFromPreview && reply.WasRefused()) co_return;
  auto record = reply.Value();
  // A fight without an answer may have been won all the same, so the level is asked for anew.
  if (!record) co_return ReturnToPreview();

  SetLooks(*record, StageSide::OfMonster(*row));
  if (isFromPreview) {
    Enter(State::Departing);
    // The goal is relative to where the panel stands: from y = 200 it moves to -800.
    float away = BottomNode->LocalPosition().y - kDepartureWay;
    Tween departure = Tween::LocalY(BottomNode.Get(), away, kDepartureSeconds).Ease(Ease::InQuad);
    auto hasDeparted = [departure] { return !departure.Running(); };
    co_await Until(hasDeparted);
  }
  battleUI->BattleStart(false, record);
}

void AdventureCurtainUIView::ShowVictory(const BattleData& record) {
  auto* screen = UIManager::Instance().Open<AdventureSuccessUIContext>(record.Rewards);
  // The buttons are connected once the view exists, which need not be the case yet when Open
  // returns.
  screen->OnViewCreated(this, [this](AdventureSuccessUIView* view) {
    view->NextAction.Set(this, [this] { StartFight(Beginning::NextLevel); });
    view->CloseAction2.Set(this, [this] { ReturnToPreview(); });
  });
}

void AdventureCurtainUIView::ShowDefeat() {
  auto* screen = UIManager::Instance().Open<AdventureFailuresUIContext>();
  screen->OnViewCreated(this, [this](AdventureFailuresUIView* view) {
    if (WasClose(*battleUI->battleData)) view->ShowThatItWasClose();
    // A retry leaves data->LevelId as it is, so the same row is fought again.
    view->NextAction.Set(this, [this] { StartFight(Beginning::Retry); });
    view->CloseAction2.Set(this, [this] {
      ReturnToPreview();
      Events.Raise(GameEventDef::EVENT_PVP_END_FAILURE);
    });
  });
}
