/*
 * Replays a recorded fight on a stage, from loading the fighters to reporting the result.
 * BattleInit or BattleEntityInit has to finish first, because BattleStart refuses a stage whose
 * fighters have no bodies. BattleStart then runs Fight, which opens the scene, plays round after
 * round through RoundPlayback and leaves by End or, when the rounds run out, straight through
 * ReportResult. A skip stops that routine and starts End in its place. `fight` holds whichever of
 * the two is running, and `isFighting` keeps a late skip from ending the fight a second time.
 */
#include "battle/stage/BattleUI.h"

#include <algorithm>
#include <utility>

#include "battle/stage/BattleHostView.h"
#include "battle/stage/RoundPlayback.h"
#include "data/DataManager.h"
#include "data/EventManager.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/base/Texts.h"
#include "engine/scene/Scene.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "progress/UnlockManager.h"
#include "records/Battle.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/AudioManager.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(BattleUI)
COMPONENT_SOURCE(AttackScript)

namespace {

constexpr int64_t kFullEnergy = 10000;
constexpr float kEntrySeconds = 0.3f, kEndSeconds = 0.1f;

// The role's id leads the key, so that roles sharing a device keep their own settings. Without
// player data the key is the suffix alone.
std::string PreferenceOfRole(const char* suffix) {
  auto& player = DataManager::Instance().ServerData;
  return (player ? player->RoleId : "") + suffix;
}

void ResetEnergyBar(const Ref<HealthBarUI>& bar, bool runesActive) {
  if (!bar) return;
  bar->node->SetActive(runesActive);
  bar->setMaxHealth(kFullEnergy, 0);
}

bool HasRunes(const Ptr<BattleEntity>& entity) { return entity && entity->symbolActive; }

// A record that a host hands over without its looks gets plain ones.
void CompleteLooks(BattleData& record) {
  // The record itself is changed. Doing it again changes nothing more, which matters because
  // BattleInit and BattleStart both do it.
  if (!record.left) record.left = New<BattleEntity>();
  if (!record.right) record.right = New<BattleEntity>();
  record.left->symbolActive |= record.LeftSymbolActive;
  record.right->symbolActive |= record.RightSymbolActive;
}

void LogRoundAnalytics(const std::string& event, size_t round) {
  EventManager::PushEventWithCommon(event, {{"round", int64_t(round)}});
}

// An id that is longer than a side's is a role's: the server has named the winner itself.
bool NamesWinner(const BattleData& record) {
  // A `winId` of five characters still counts as a side's; one of six names a role.
  constexpr size_t kLongestSideId = 5;
  return record.winId.size() > kLongestSideId;
}

}  // namespace

void BattleUI::OnCreate() { ShowSavedSpeed(); }

void BattleUI::OnStart() {
  BattleSpeedBtn->OnClick([this] { SpeedBtnClick(); });
  skipBtn->Get<Button>()->OnClick([this] { SkipBtnClick(); });
}

void BattleUI::OnDestroy() {
  // The logo lies outside the stage, and would go on over the screen below.
  if (Node* logo = Scene::Find("StartFightingLogoAnimUIView")) logo->Destroy();
}

// Speed

void BattleUI::ShowSavedSpeed() {
  // The base speed is the floor: with a base of 1.5, a saved 1.0 is raised to 1.5.
  _speed =
      std::max(_baseSpeed, Preferences::GetFloat(PreferenceOfRole("_BattleSpeed"), _baseSpeed));
  ShowSpeedStep(SpeedStep() > _maxSpeed ? 1 : SpeedStep());
}

int32_t BattleUI::SpeedStep() const {
  // With a base of 1.5, a speed of 3.0 is step 2. The cap lies one above the top step, so that a
  // speed that is too high can still be told from the highest allowed one.
  return int32_t(std::min(_speed / _baseSpeed, float(_maxSpeed + 1)));
}

Feature BattleUI::FeatureOfStep(int32_t step) const {
  // The step is the index, so entry 0 goes unused. With the default list, step 2 needs DoubleSpeed
  // and step 3 TripleSpeed. Steps beyond the list yield None, which SpeedBtnClick takes as not
  // locked.
  return size_t(step) < _speedUnlockIds.size() ? _speedUnlockIds[size_t(step)] : Feature::None;
}

void BattleUI::ShowSpeedStep(int32_t step) {
  speedText->SetText(Format("×{0}", step));
  // The badge points to a faster step that is already unlocked. A step without a lock of its own
  // gets none.
  Feature next = FeatureOfStep(step + 1);
  if (speedBadge)
    speedBadge->SetActive(next != Feature::None && UnlockManager::Instance().IsUnlock(next));
}

void BattleUI::SpeedBtnClick() {
  // After the top step comes 1 again. The click is logged before the lock is checked, so refused
  // taps are counted too, and these leave the speed as it was.
  int32_t step = SpeedStep() < _maxSpeed ? SpeedStep() + 1 : 1;
  EventManager::ClickSpeed(float(step), round);
  Feature feature = FeatureOfStep(step);
  if (feature != Feature::None && !UnlockManager::Instance().IsUnlock(feature))
    return Toast::ShowUnlockToast(feature);

  _speed = _baseSpeed * float(step);
  ShowSpeedStep(step);
  left->SetSpeed(_speed);
  right->SetSpeed(_speed);
  // Listeners get a share of the top speed, not the speed itself: step 2 of 3 gives about 0.67.
  float multiple = float(step) / float(_maxSpeed);
  Preferences::SetFloat(PreferenceOfRole("_BattleSpeed"), _speed);
  Preferences::SetFloat(PreferenceOfRole("_Multiple"), multiple);
  Events.Raise(GameEventDef::EVENT_BATTLE_SPEED_CHANGE, multiple);
}

// Preparation

Routine BattleUI::BattleInit(Ptr<BattleData> record, bool multiMonster,
                             List<std::string> monsters) {
  if (!record) co_return;
  // The speed has to be read before the fighters are prepared, since PrepareFighter passes it to
  // bodies and dragons.
  ShowSavedSpeed();
  CompleteLooks(*record);
  battleData = record;
  if (levelName) levelName->SetText(record->levelName);
  List<int32_t> leftDragons = record->Dragons.Get(record->LeftId);
  List<int32_t> rightDragons = record->Dragons.Get(record->RightId);
  co_await BattleEntityInit(record->left, record->LeftMagicCircleIndex, leftDragons, record->right,
                            record->RightMagicCircleIndex, rightDragons, multiMonster, monsters,
                            false);
  // PrepareFighter switches both nodes on, so they have to be hidden again after it. Open shows
  // them when the fight begins.
  left->node->SetActive(false);
  right->node->SetActive(false);
}

Routine BattleUI::BattleEntityInit(Ptr<BattleEntity> leftEntity, int32_t leftCircleIndex,
                                   List<int32_t> leftDragonIds, Ptr<BattleEntity> rightEntity,
                                   int32_t rightCircleIndex, List<int32_t> rightDragonIds,
                                   bool multiMonster, List<std::string> monsters, bool active) {
  // A routine still running from the last fight would go on using bodies that Init is about to
  // replace.
  StopFight();
  OfferSkip(false);
  isMultiMonster = multiMonster;
  monsterPrefabs = monsters;
  // An empty name makes Init fall back to the entity's own body.
  std::string firstMonster = multiMonster && !monsters.empty() ? monsters[0] : "";
  co_await left->Init(leftEntity, false, "", active);
  co_await right->Init(rightEntity, true, firstMonster, active);

  right->isBattleForDamage = rightEntity && rightEntity->isBattleForDamage;
  ResetEnergyBar(leftEnergyBar, HasRunes(leftEntity));
  ResetEnergyBar(rightEnergyBar, HasRunes(rightEntity));
  // Only the player's own hero loses its circle while the feature is locked. The -1 passed below
  // means no circle to PrepareFighter.
  bool hidesCircle = leftEntity && BattleLooks::IsOwnHero(*leftEntity) &&
                     !UnlockManager::Instance().IsUnlock(Feature::Circles);
  PrepareFighter(*left, leftDragonIds, hidesCircle ? -1 : leftCircleIndex);
  PrepareFighter(*right, rightDragonIds, rightCircleIndex);
}

// Places a freshly loaded fighter and brings it up to the current speed; it needs the body, so it
// runs after Init. Both fighters take their height from the left one and thus stand level. The bar
// over the body stays hidden until AttachBars decides which bar is used.
void BattleUI::PrepareFighter(BattleTarget& fighter, const List<int32_t>& dragonIds,
                              int32_t circleIndex) {
  fighter.isDeath = false;
  fighter.node->SetActive(true);
  fighter.node->SetLocalPosition({fighter.StartPosX(), left->node->LocalPosition().y, 0});
  fighter.SetSpeed(_speed);
  fighter.InitDragonGenie(dragonIds, _speed);
  if (circleIndex >= 0) fighter.binder->PlayCircleIdle(circleIndex, true, false);
  fighter.binder->healthBar->node->SetActive(false);
}

void BattleUI::OfferSkip(bool offered) {
  skipBtn->SetActive(offered);
  if (SkipRound) SkipRound->SetActive(!offered);
}

// The fight

void BattleUI::BattleStart(bool anim, Ptr<BattleData> record) {
  if (record) battleData = std::move(record);
  if (!battleData || !left->binder || !right->binder)
    return Log::Error("A fight can't start on a stage that hasn't been prepared");
  StopFight();
  OfferSkip(false);
  // The record may be a new one that BattleInit never saw, so its looks are completed here as
  // well.
  CompleteLooks(*battleData);
  ResetEnergyBar(leftEnergyBar, HasRunes(battleData->left));
  ResetEnergyBar(rightEnergyBar, HasRunes(battleData->right));
  // ShowTalents looks up a fighter's talents by this id, so it has to be set before Open runs.
  left->id = battleData->LeftId;
  right->id = battleData->RightId;
  left->binder->SetWidthFactor(battleData->leftScale);
  right->binder->SetWidthFactor(battleData->rightScale);
  left->Refresh();
  right->Refresh();
  round = 0;
  isFighting = true;
  fight = Start(Fight(anim));
}

Routine BattleUI::Fight(bool anim) {
  co_await Open(anim);
  RoundPlayback playback(*this);
  for (; size_t(round) < battleData->BattleRounds.size(); ++round) {
    co_await playback.roundStart();
    // Deaths are checked only once a whole round has played. If both have fallen, the left one
    // counts as the loser.
    if (!left->isDeath && !right->isDeath) continue;
    co_await Seconds(0.4f / _speed);
    co_await End(left->isDeath);
    co_return;
  }
  // Whoever attacks loses when the rounds run out, but a replay may show the defender on the left.
  isFighting = false;
  // Without a named winner, running out of rounds is reported as a loss, whatever `IsWin` says.
  ReportResult(NamesWinner(*battleData) && battleData->IsWin);
}

Routine BattleUI::Open(bool anim) {
  if (StartAction) StartAction();
  roundText->SetText(Format("0/{0}", battleData->MaxRound));
  left->Show();
  if (anim) {
    // The slide isn't awaited, so both fighters enter together and MonsterEnter alone sets the
    // length of the wait.
    left->SlideIn(kEntrySeconds);
    co_await MonsterEnter();
  }
  // After an animated entry this repeats what MonsterEnter did, without effect; without one it is
  // what shows the right fighter.
  right->Show();

  AnnounceCircle(*left, battleData->LeftMagicCircleIndex);
  AnnounceCircle(*right, battleData->RightMagicCircleIndex);
  for (BattleTarget* fighter : {left.Get(), right.Get()}) {
    AttachBars(*fighter);
    ShowTalents(*fighter);
  }
  if (levelPlate && levelName) levelPlate->SetActive(!levelName->GetText().empty());
  if (battleTopUI) battleTopUI->SetActive(true);
  Toast::ShowStartFightLogo(fightPosition);
  co_await Seconds(1);
}

Routine BattleUI::MonsterEnter() {
  right->Show();
  AudioManager::Instance().PlaySound(right->binder->entrySound);
  // A body with a "Debut" of its own plays it, shortened by the speed. Others slide in, in a fixed
  // time.
  float debut = right->binder->GetAnimationDuration("Debut");
  if (debut > 0) {
    right->Act("Debut");
    co_await Seconds(debut / _speed);
  } else {
    right->SlideIn(kEntrySeconds);
    co_await Seconds(kEntrySeconds);
  }
}

Routine BattleUI::ReplaceMonster(int32_t fallenIndex) {
  co_await Seconds(right->binder->GetAnimationDuration("death") / _speed);
  // The sum is made in 64 bits so that a large index can't overflow. After monster 0 comes entry
  // 1; past the end the name stays empty, and Init uses the entity's own body.
  size_t next = size_t(int64_t(fallenIndex) + 1);
  std::string body = next < monsterPrefabs.size() ? monsterPrefabs[next] : "";
  // Init lets a frame pass before it destroys the old body, which would stay in view for that
  // long. The new one is made hidden, and MonsterEnter shows it.
  right->binder->node->SetActive(false);
  co_await right->Init(battleData->right, true, body, false);
  if (rightNameText && next < monsterNames.size())
    rightNameText->SetText(Texts::Literal(monsterNames[next]));
  // The new body knows neither the speed, the bars nor the talents, so all three are set again
  // before it enters.
  right->SetSpeed(_speed);
  AttachBars(*right);
  ShowTalents(*right);
  co_await MonsterEnter();
}

void BattleUI::AnnounceCircle(BattleTarget& fighter, int32_t index) {
  if (index < 0) return;
  fighter.binder->PlayCircleIdle(index, false, true);
  // Index 3 leads to row 10003. The cap at 10000 keeps the sum from overflowing. Index 0 still
  // plays its circle above, but has no name to show.
  int32_t rowId = 10000 + std::min(index, 10000);
  if (index == 0 || !Lookup<MagicCircleConfig>(rowId)) return;
  Text& name = *fighter.binder->symbolText;
  name.SetText(Localize(fmt::format("MagicCircleConfig/{}_magic_circle_name", rowId)));
  TransformExtension::BattleTextShow(name.node, ReadingSpeed(_speed), 0.3f / _speed);
}

// Chooses the health bar for a fighter: the screen's if the stage has one, otherwise the one over
// the body. `healthBarUI` is what Health and SetHealth go by, so it has to be set again for each
// new body. A fighter fought only for damage shows neither bar.
void BattleUI::AttachBars(BattleTarget& fighter) {
  bool isLeft = left == &fighter;
  Ref<HealthBarUI> screenBar = isLeft ? leftHealthBar : rightHealthBar;
  int64_t maxHp = isLeft ? battleData->LeftMaxHp : battleData->RightMaxHp;
  bool hasHealth = !fighter.isBattleForDamage;

  BattleEntityBinder& binder = *fighter.binder;
  binder.energyBarUI = isLeft ? leftEnergyBar : rightEnergyBar;
  binder.healthBarUI = hasHealth ? screenBar : nullptr;
  binder.healthBar->node->SetActive(hasHealth && !screenBar);
  binder.healthBar->setMaxHealth(maxHp);
  if (!screenBar) return;
  screenBar->node->SetActive(hasHealth);
  screenBar->setMaxHealth(maxHp, -1);
}

void BattleUI::ShowTalents(BattleTarget& fighter) {
  if (battleData->ActiveTalents.IsNone()) return;
  bool isLeft = left == &fighter;
  List<int32_t> ids = battleData->ActiveTalents.Get(fighter.id);
  // The player's own hero takes its levels from the player's data; any other fighter takes them
  // from the record.
  if (isLeft && BattleLooks::IsOwnHero(*battleData->left)) {
    fighter.InitTalent(ids, _speed);
  } else {
    fighter.InitTalent(ids, isLeft ? battleData->LeftTalentLevels : battleData->RightTalentLevels,
                       _speed);
  }
}

void BattleUI::Shake(float strength) {
  if (!arena) return;
  // A shake still running is finished first, or the new one would start from a displaced arena and
  // settle there.
  shake.Finish();
  shake = Tween::Shake(arena, 0.25f, {strength, strength}, 28);
}

// The end

void BattleUI::SkipBtnClick() {
  // Ignores taps before a fight, and a second tap while the end is already running.
  if (!isFighting) return;
  LogRoundAnalytics("click_skip", size_t(round));
  // Fight has to stop before End starts, or both could report a result.
  StopFight();
  fight = Start(End(!battleData->IsWin));
}

// `fight` may also hold the End of a skipped fight. Stopping it during its short wait means that
// no result is reported.
void BattleUI::StopFight() {
  isFighting = false;
  fight.Stop();
}

Routine BattleUI::End(bool leftFell) {
  isFighting = false;
  LogRoundAnalytics(leftFell ? "player_fail" : "player_win", battleData->BattleRounds.size());
  left->Rest(kEndSeconds);
  right->Rest(kEndSeconds);
  co_await Seconds(kEndSeconds);
  // A winner named by the record outweighs who fell on the stage: if the left fighter fell but
  // `IsWin` is true, a win is reported. Otherwise the one still standing wins.
  ReportResult(NamesWinner(*battleData) ? battleData->IsWin : !leftFell);
}

void BattleUI::ReportResult(bool won) {
  skipBtn->SetActive(false);
  // The callbacks may start another fight and so replace `battleData`. This copy keeps the record
  // of the finished one for WinAction.
  Ptr<BattleData> record = battleData;
  if (won && WinAction) WinAction(record);
  if (!won && LoseAction) LoseAction();
  if (EndAction) EndAction();
  auto& screens = UIManager::Instance();
  if (UIContext* popup = screens.Find("BackpackGenieItemUIContext")) screens.Close(popup);
}
