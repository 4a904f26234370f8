/*
 * Plays the flight as a chain of routines over the main scene, whose parts are made transparent
 * and shown again later. Copies of the hero and the monsters live in the battle container and are
 * listed in `figures` for removal. In space two loops keep each other company: each struck monster
 * launches another until the count runs out, and each finished swing starts the next. Dispose
 * tidies up after a full flight as well as an early close, and raises the event that the flight is
 * over.
 */
#include "field/flight/FlyIntoSpaceBattleUIView.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "data/DataManager.h"
#include "data/Hooks.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/ui/Camera.h"
#include "field/FieldEvents.h"
#include "field/battlefield/BuildEquipment.h"
#include "field/forge/ChestOpenUIView.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(FlyIntoSpaceBattleUI)

namespace {

constexpr int32_t kMonsterKinds = 5, kMonstersInFlight = 10, kHeroSpeed = 2;
constexpr float kMonsterSeconds = 1, kMonsterSpacing = 0.25f;
constexpr float kSwingSeconds = 0.115f;  // from the start of a swing to its hit
constexpr float kSpawnStep = 50, kTilt = -20;
constexpr float kCoverSeconds = 0.7f, kClearSeconds = 1;  // of the wipe's animations

const OnHook showOneStrikeBattle(DataHooks::ShowOneStrikeBattle,
                                 FlyIntoSpaceBattleUIView::FlyIntoSpace);

}  // namespace

void FlyIntoSpaceBattleUIView::FlyIntoSpace() {
  auto& screens = UIManager::Instance();
  if (screens.Has<FlyIntoSpaceBattleUIContext>()) return;
  // It doesn't open once the player has turned to another screen, but its spoils are won.
  Ref<UIContext> flight = screens.Open<FlyIntoSpaceBattleUIContext>();
  // A flight that closes without a view has no view to dispose of, so the event is raised here.
  // With a view, Dispose raises it.
  flight->CloseAction.Set(nullptr, [flight] {
    if (!flight->GetView()) Events.Raise(GameEventDef::EVNET_USE_STRIKE_FLY);
  });
}

void FlyIntoSpaceBattleUIView::LeaveSpace() {
  UIManager::Instance().Close<FlyIntoSpaceBattleUIContext>();
}

void FlyIntoSpaceBattleUIView::OnStart() {
  auto& ui = UIManager::Instance();
  // The server's answer may have come after the player left the main scene.
  if (!ui.MainUI) return Close();
  // A count of zero or less leaves the default of 50 in place.
  if (int32_t count = DataManager::Instance().flyMonsterCount; count > 0) _totalMonster = count;
  ui.MainUI->Get<BuildEquipment>()->RestDuringFlight();
  ui.Close<ChestOpenUIContext>();

  fieldHero = ui.MainUI->Find("Fighters")->Find("hero");
  Node* hero = AddFigure(heroTemplate, "mainRole", fieldHero->Position());
  // The copy has to follow the hero of the field until TakeOff, so the routine's handle is kept
  // for stopping it.
  standing = Start(StandInField(hero));
  hero->SetLocalScale(fieldHero->LocalScale());
  _mainRoleSkeleton = hero->Get<MainRoleSkeleton>();
  _mainRoleSkeleton->SetTimeScale(kHeroSpeed);
  for (auto path :
       {"ScenePos", "TopHideGroup", "BottomHideGroup", "Bg2Canvas", "Fighters", "Drops"})
    HideMainUIPart(path);

  auto& monsters = ConfigManager::Instance().GetList<MainMonsterConfig>();
  // Kinds are drawn independently, so the same figure can be in the list twice. Both entries then
  // share one pool, because pools go by figure name.
  for (int32_t i = 0; i < kMonsterKinds && !monsters.empty(); ++i) {
    auto& row = monsters[Random::Range(0, int32_t(monsters.size()))];
    _monsterSkeletonList.push_back(row->MonsterSkeleton);
  }
  Start(Fly());
}

void FlyIntoSpaceBattleUIView::Dispose() {
  // After a full flight most of this has been done already. Each helper empties what it works on,
  // so a second call finds nothing left to do.
  StopShake();
  DestroyFigures();
  ShowMainUIParts();
  Events.Raise(GameEventDef::EVNET_USE_STRIKE_FLY);
}

// The sequence

Routine FlyIntoSpaceBattleUIView::Fly() {
  // Each step ends before the next begins, and later steps rely on that: LeaveTheGround destroys
  // the foot effect that GatherPower made.
  co_await Seconds(0.5);
  co_await GatherPower();
  co_await TakeOff();
  co_await LeaveTheGround();
  co_await FightInSpace();
  co_await ReturnHome();
  LeaveSpace();
}

// The field moves when the window changes.
Routine FlyIntoSpaceBattleUIView::StandInField(Ref<Node> figure) {
  // The loop ends by itself when either node is gone, so the foot effect's routine needs no
  // handle.
  for (; figure && fieldHero; co_await NextFrame()) figure->SetPosition(fieldHero->Position());
}

Routine FlyIntoSpaceBattleUIView::GatherPower() {
  // A tween runs on its own while the routine continues, so each is followed by a wait for its
  // length.
  Tween::Alpha(imgMask.Get(), 1, 1);
  co_await Seconds(1);
  _footEffect = AddFigure(skeletonTemplate, "footEffect", fieldHero->Position());
  Start(StandInField(_footEffect));
  auto* circle = _footEffect->Get<GeneralSkeleton>();
  circle->SetFigure("prop_takeoff");
  circle->PlayAnimation(0, "mc_00", false);
  co_await Seconds(1);
  Tween::Alpha(imgMask.Get(), 0, 0.5f);
  co_await Seconds(0.5);
}

Routine FlyIntoSpaceBattleUIView::TakeOff() {
  imgMask->node->SetActive(false);
  Node* hero = _mainRoleSkeleton->node;
  // As a child of the hero the effect flies along with him, growing from nothing.
  flyfx->node->SetParent(hero);
  flyfx->node->SetLocalScale(0);
  flyfx->node->SetActive(true);
  Tween::Scale(flyfx->node, 1, 1);
  // Without this, StandInField would put the hero back on the ground in every frame and work
  // against the tween.
  standing.Stop();
  Tween::Position(hero, takeoffPos->Position(), 1);
  co_await Seconds(1);
}

Routine FlyIntoSpaceBattleUIView::LeaveTheGround() {
  _footEffect->Destroy();
  imgScene_1->SetActive(true);
  Tween::LocalY(imgScene_1.Get(), 0, 2);
  if (Camera* camera = Camera::Main()) {
    // The shake repeats without end, so StopShake needs this position to bring the camera back to
    // where it was.
    _cameraPos = camera->node->Position();
    _cameraShake = Tween::Shake(camera->node, 0.5f, Vec2{0.6f, -0.6f}).Loops(-1);
  }
  // Together with the cover this makes 1.5 + 0.7 = 2.2 seconds, enough for the two-second slide of
  // the scene to finish out of sight.
  co_await Seconds(1.5);
  PlayWipe("cover");
  co_await Seconds(kCoverSeconds);
  StopShake();
}

Routine FlyIntoSpaceBattleUIView::FightInSpace() {
  flyfx->node->Destroy();
  // This background had to stay visible during the take-off. It goes now, with the wipe covering
  // the change of scene.
  HideMainUIPart("BgCanvas");
  groundShade->SetActive(false);
  imgScene_1->SetActive(false);
  imgScene_2->SetActive(true);

  Node* hero = _mainRoleSkeleton->node;
  hero->SetPosition(battlePos->Position());
  hero->SetLocalRotation(kTilt);
  hero->SetLocalScale(1.5f);
  _mainRoleSkeleton->AddCompleteCallBack(
      [this](const SkeletonEvent& event) { OnSwingComplete(event); });

  // The first monster starts after 0.8 seconds and arrives at 1.8. The first ten take the starts
  // from 0.8 to 3.05, so the one launched by the first hit waits until 3.3.
  _monsterNextTime = Time::Game() + 0.8;
  // With no figures nothing could be launched and the count would never fall, so the flight goes
  // straight home.
  if (_monsterSkeletonList.empty()) co_return;
  for (int32_t i = 0; i < kMonstersInFlight; ++i) LaunchMonster();
  PlayWipe("clear");
  co_await Seconds(kClearSeconds);
  imgScreen->node->SetActive(false);
  while (_totalMonster > 0) co_await NextFrame();
}

Routine FlyIntoSpaceBattleUIView::ReturnHome() {
  PlayWipe("cover", kCoverSeconds);  // slowed down to one second
  co_await Seconds(1);
  // The main scene returns and the figures go while the wipe still covers them.
  ShowMainUIParts();
  DestroyFigures();
  imgScene_2->SetActive(false);
  PlayWipe("clear");
  co_await Seconds(kClearSeconds);
}

void FlyIntoSpaceBattleUIView::PlayWipe(std::string_view animation, float speed) {
  imgScreen->node->SetActive(true);
  // The speed is set on each call, or the slow cover of the return would also slow the clearing
  // after it.
  imgScreen->State().SetTimeScale(speed);
  imgScreen->State().Play(0, animation, false);
}

void FlyIntoSpaceBattleUIView::StopShake() {
  _cameraShake.Stop();
  if (_cameraPos && Camera::Main()) Camera::Main()->node->SetPosition(*_cameraPos);
  _cameraPos.reset();
}

// The monsters

void FlyIntoSpaceBattleUIView::LaunchMonster() {
  GeneralSkeleton* monster = TakeMonster(Random::Range(0, int32_t(_monsterSkeletonList.size())));
  // Offsets lie on a grid of 50 around the middle. An extent of 430 gives 430 / 100 = 4 steps, so
  // they begin at -200 and stay within the half extent of 215.
  auto drawOffset = [](float extent) {
    int32_t steps = int32_t(extent / (2 * kSpawnStep));
    return kSpawnStep * float(Random::Range(-steps, steps));
  };
  Vec2 area = monsterPos->Size();
  Vec2 start = monsterPos->ToWorld(Vec2{drawOffset(area.x), drawOffset(area.y)});
  Node* body = monster->node;
  body->SetPosition({start.x, start.y, 0});
  body->SetLocalScale(Random::Range(0.2f, 0.4f));

  // At time 10 with the next start at 10.5, this monster waits 0.5 seconds and the following start
  // becomes 10.75. A start already past gives no delay.
  float delay = float(std::max(0.0, _monsterNextTime - Time::Game()));
  _monsterNextTime += kMonsterSpacing;
  Tween::Position(body, monsterAtkPos->Position(), kMonsterSeconds)
      .Delay(delay)
      .Ease(flyCureData)
      .OnComplete([this, monster] { StrikeMonster(monster); });
  // Growth ends 0.115 seconds before arrival, just when a swing must begin to hit on time. Only
  // the first monster to get here starts the hero, and OnSwingComplete carries on from there.
  Tween::Scale(body, 1, kMonsterSeconds - kSwingSeconds)
      .Delay(delay)
      .Ease(flyCureData)
      .OnComplete([this] {
        if (!std::exchange(_isStart, true)) Swing(true);
      });
}

// Reuses a resting monster of that kind, or makes a new one.
GeneralSkeleton* FlyIntoSpaceBattleUIView::TakeMonster(size_t kind) {
  const std::string& key = _monsterSkeletonList[kind];
  if (auto& resting = _monsterPool[key]; !resting.empty()) {
    GeneralSkeleton* monster = resting.back().Get();
    resting.pop_back();
    monster->node->SetActive(true);
    return monster;
  }
  // The running number keeps the names of figures of one kind apart.
  Node* body = AddFigure(skeletonTemplate, fmt::format("monster_{}_{}", kind, ++_monsterCount), {});
  body->SetLocalRotation(kTilt);
  auto* monster = body->Get<GeneralSkeleton>();
  monster->SetSkeletonName(key);
  return monster;
}

void FlyIntoSpaceBattleUIView::StrikeMonster(GeneralSkeleton* monster) {
  // The monster rests only when its hit effect calls back. Leftover tweens are stopped first so
  // that none moves it on its next launch.
  monster->PlayHitEffect([this, monster] {
    Tweens::StopAll(monster->node);
    monster->node->SetActive(false);
    _monsterPool[monster->SkeletonName()].push_back(monster);
  });
  // Monsters still in flight when the count reaches zero are struck without replacement. With 50
  // to strike, 50 hits launch 50 more after the first ten, 60 in all.
  if (_totalMonster < 1) return;
  LaunchMonster();
  --_totalMonster;
}

void FlyIntoSpaceBattleUIView::Swing(bool first) {
  _mainRoleSkeleton->PlayAnimation(0, first ? "cs_01" : "cs_02", false);
  _mainRoleSkeleton->PlayAnimation(1, first ? "jq_01" : "jq_02", false);
}

void FlyIntoSpaceBattleUIView::OnSwingComplete(const SkeletonEvent& event) {
  // A swing plays on two tracks, and only track 0 may bring the next, or each would be followed by
  // two.
  if (event.track != 0 || !_isStart) return;
  if (_totalMonster < 1) return _mainRoleSkeleton->PlayAnimation(0, "idle", true);
  // After "cs_01" comes the second swing, after anything else the first, so the two alternate.
  Swing(event.animation != "cs_01");
}

// The stage

Node* FlyIntoSpaceBattleUIView::AddFigure(const Node* original, std::string name, Vec3 position) {
  Node* copy = original->Clone(UIManager::Instance().BattleContainer.Get(), std::move(name));
  copy->SetPosition(position);
  copy->SetActive(true);
  // DestroyFigures finds the copies through this list, so figures for the battle container should
  // be made here.
  figures.push_back(copy);
  return copy;
}

void FlyIntoSpaceBattleUIView::DestroyFigures() {
  // Some figures, such as the foot effect, may be gone already and are skipped. The pool is
  // cleared too, since its monsters are among those destroyed.
  for (auto& figure : std::exchange(figures, {}))
    if (figure) figure->DisposeAndDestroy();
  _monsterPool.clear();
}

// The part only becomes transparent, because deactivating it would end the routines inside it.
void FlyIntoSpaceBattleUIView::HideMainUIPart(std::string_view path) {
  auto* group = UIManager::Instance().MainUI->Find(path)->GetOrAdd<CanvasGroup>();
  group->SetAlpha(0);
  hiddenParts.push_back(group);
}

void FlyIntoSpaceBattleUIView::ShowMainUIParts() {
  for (auto& group : std::exchange(hiddenParts, {}))
    if (group) group->SetAlpha(1);
}
