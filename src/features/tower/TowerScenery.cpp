/*
 * Plays what surrounds a tower fight, mostly as routines to be awaited one after another.
 * PlayFight clears the level's view, starts the battle and waits for its outcome. PlayDefeat then
 * shows its banner, while PlayVictory goes on through the chest, the loot and the walk to the next
 * hall. Most of these times are multiples of `speed`, which follows the battle speed. Reset brings
 * the level's view back, using the title's place that OnBind has kept.
 */
#include "features/tower/TowerScenery.h"

#include "battle/stage/StageSides.h"
#include "data/DataManager.h"
#include "engine/base/Preferences.h"
#include "engine/ui/Views.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Ids.h"
#include "foundation/utils/Localize.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/AudioManager.h"
#include "ui/common/PropsCells.h"

COMPONENT_SOURCE(DungeonRewardPanel)
COMPONENT_SOURCE(TowerScenery)

namespace {

constexpr float kSpeedBase = 0.3f, kDefaultMultiple = 0.9f;
constexpr float kRestingChestScale = 0.3f, kTitleAwayY = 800, kLootStep = 240;
constexpr float kGuardEntrySeconds = 0.3f, kDragonScale = 0.78f;

// A higher multiple gives a shorter unit: 0.9 gives about 0.33 seconds, 3 gives 0.1. Zero or less
// can't be used as a divisor for a duration, so the default takes its place.
float TimeUnitFor(float multiple) {
  return kSpeedBase / (multiple > 0 ? multiple : kDefaultMultiple);
}

// Stops whatever still scales the node.
void ScaleAnew(Node* target, float end, float seconds) {
  Tweens::StopAll(target);
  Tween::Scale(target, end, seconds);
}

void PopBanner(Node* banner, float seconds, Sound sound) {
  banner->SetActive(true);
  banner->SetLocalScale(0);
  // The banner overshoots to 4 and settles at 3, so it takes twice the given time. PlayVictory
  // passes 0.3 units and waits 0.6, which lets it come to rest.
  Tween::Sequence(banner)
      .Then(Tween::Scale(banner, 4, seconds))
      .Then(Tween::Scale(banner, 3, seconds));
  AudioManager::Instance().PlaySound(sound);
}

}  // namespace

void DungeonRewardPanel::OnBind() {
  ElementHost::OnBind();
  // The panel's own node takes the tap, so it is given a button if it has none.
  node->GetOrAdd<Button>()->OnClick([this] { HideReward(); });
}

void DungeonRewardPanel::ShowReward(const DungeonTowerConfig& level) {
  node->SetActive(true);
  RewardGroup->Show({level.RewardItem, level.ItemCount});
}

void TowerScenery::OnBind() {
  ElementHost::OnBind();
  // Both places must be read before anything moves: PlayFight lifts the title and HandOverLoot
  // puts the loot at the chest, and each has to find its way back.
  titleHome = UITitleBar->AnchoredPosition();
  lootHome = BoxiangRewardGroup->AnchoredPosition();
}

void TowerScenery::OnStart() {
  // The unit is 0 until this line, and PlayChest divides by it.
  speed = TimeUnitFor(Preferences::GetFloat(Player().RoleId + "_Multiple", kDefaultMultiple));
  Events.Register(GameEventDef::EVENT_BATTLE_SPEED_CHANGE, this,
                  [this](float multiple) { speed = TimeUnitFor(multiple); });
  chestBtn->OnClick([this] {
    // The level is looked up at the tap, so this one handler serves whichever level ShowChest has
    // set last.
    if (chestLevel) rewardPanel->ShowReward(*chestLevel);
  });
}

void TowerScenery::ShowHall(int32_t levelId) {
  auto level = Lookup<DungeonTowerConfig>(levelId);
  if (!level) level = ConfigManager::Instance().GetLastConfig<DungeonTowerConfig>();
  if (!level) return;
  // Levels are taken to follow each other by id. After the last one the next hall repeats the
  // present image, so the walk leads into the same hall.
  auto& next = Lookup<DungeonTowerConfig>(level->Id + 1);
  levelBgImage->SetSprite(level->BgImage);
  nextLevelBgImage->SetSprite(next ? next->BgImage : level->BgImage);
  std::string caption = Localize("Tower/level", level->Chapter, level->LevelNum);
  UITitleBar->Find("levelText")->Get<Text>()->SetText(caption);
  battleUI->levelName->SetText(caption);
}

void TowerScenery::ShowChest(const Ptr<DungeonTowerConfig>& level) {
  chestLevel = level;
  rewardPanel->HideReward();
  rewardHint->SetActive(bool(level));
  ScaleAnew(uiBoxiangSkeleton, level ? kRestingChestScale : 0, 0.3f);
}

Routine TowerScenery::StandFighters(Ptr<DungeonTowerConfig> level) {
  std::optional<StageSide> guard;
  if (level) guard = StageSide::OfMonster(*level);
  // This must finish first, since the slide and the scaling below work on the fighters it has
  // placed.
  co_await StandOnStage(*battleUI, guard);
  if (guard) battleUI->right->SlideIn(kGuardEntrySeconds);
  // The floor lies higher than on other stages, so dragons would cover the buttons and the bars.
  for (BattleTarget* fighter : {battleUI->left.Get(), battleUI->right.Get()}) {
    Node* dragons = fighter->binder->genieBody.Get();
    // This multiplies the scale the node already has. Applied twice to the same node it would give
    // about 0.61 instead of 0.78.
    dragons->SetLocalScale(dragons->LocalScale() * kDragonScale);
  }
}

void TowerScenery::Reset() {
  UIContent->SetActive(true);
  for (Node* part : {BattleContent.Get(), Win.Get(), Lose.Get()}) part->SetActive(false);
  battleUI->left->HideTalent();
  battleUI->right->HideTalent();
  // The lift begun by PlayFight may still be running. Left alone, it would carry the title off
  // again and hide it at its end.
  Tweens::StopAll(UITitleBar);
  UITitleBar->SetAnchoredPosition(titleHome);
  UITitleBar->SetActive(true);
}

RoutineOf<bool> TowerScenery::PlayFight(Ptr<BattleData> record) {
  UIContent->SetActive(false);
  BattleContent->SetActive(true);
  rewardHint->SetActive(false);
  rewardPanel->HideReward();
  Tween::LocalY(UITitleBar.Get(), kTitleAwayY, speed * 0.5f).OnComplete([this] {
    UITitleBar->SetActive(false);
  });
  ScaleAnew(uiBoxiangSkeleton, 0, speed * 0.3f);

  // Shared with the stage's callbacks, which remain set after this routine has ended. While it is
  // empty, the fight is undecided.
  auto result = std::make_shared<std::optional<bool>>();
  // Both outcomes are wired before BattleStart, so that none can be missed, however early it
  // comes.
  battleUI->WinAction = [result](const Ptr<BattleData>&) { *result = true; };
  battleUI->LoseAction = [result] { *result = false; };
  battleUI->fightPosition = FightPos->Position();
  battleUI->BattleStart(false, record);
  while (!result->has_value()) co_await NextFrame();
  co_return **result;
}

Routine TowerScenery::PlayDefeat() {
  // A defeat keeps fixed times whatever the battle speed: the banner needs 0.6 seconds of the one
  // second waited.
  PopBanner(Lose, 0.3f, Sound::Defeat);
  co_await Seconds(1);
}

// The bodies may vanish at any moment of the scene, when a friendly fight above the tower ends.
Routine TowerScenery::PlayVictory(Ptr<BattleData> record) {
  PopBanner(Win, speed * 0.3f, Sound::Victory);
  co_await Seconds(speed * 0.6f);
  co_await OpenChest();
  co_await HandOverLoot(record);
  PlayChest("exit");
  co_await Seconds(speed * 0.5f);
  co_await WalkToNextHall();
  // The last loot cell is still flying when the walk begins, with about 0.6 of its 0.8 units to
  // go. The walk lasts 1.5, so the cells can be destroyed after it.
  BoxiangRewardGroup->DestroyChildren();
  BoxiangSkeleton->node->SetActive(false);
}

Routine TowerScenery::OpenChest() {
  // Kept as a Ref and tested again after the wait, because the body may be gone by then.
  Ref<BattleEntityBinder> guard = battleUI->right->binder;
  if (guard) Tween::Scale(guard->skeletonBody->node, 0, speed * 0.2f);
  co_await Seconds(speed * 0.2f);
  if (guard) guard->node->SetActive(false);
  PlayChest("show");
  co_await Seconds(speed * 0.3f);
  PlayChest("open");
  AudioManager::Instance().PlaySound(Sound::Open);
  co_await Seconds(speed * 0.2f);
}

Routine TowerScenery::HandOverLoot(Ptr<BattleData> record) {
  Node* loot = BoxiangRewardGroup;
  loot->SetActive(false);
  // Centres the row on the group: three rewards stand at -240, 0 and 240, a single one at 0. The
  // size becomes a float before 1 is taken off, so an empty list can't wrap around.
  float x = -kLootStep * (float(record->Rewards.size()) - 1) / 2;
  for (auto& [itemId, count] : record->Rewards) {
    Node* cell = Views::Make("PropsWithAnim", loot);
    cell->Get<PropsWithAnim>()->SetData(itemId, count);
    cell->SetAnchoredPosition({x, 0});
    x += kLootStep;
  }
  co_await Seconds(speed * 0.3f);

  Win->SetActive(false);
  loot->SetLocalScale(0);
  // The group starts at the chest's world position and then moves in anchored coordinates to its
  // home while it grows, so the loot seems to rise from the chest.
  loot->SetPosition(BoxiangSkeleton->node->Position());
  loot->SetActive(true);
  Tween::Scale(loot, 1, speed * 0.3f);
  Tween::AnchoredPosition(loot, lootHome, speed * 0.3f);
  co_await Seconds(speed);

  Vec3 hero = battleUI->left->node->Position();
  // A cell sets off every 0.2 units and flies for 0.8, so about four are under way at once. Each
  // shrinks away within 0.5, before its flight is over.
  for (int index = 0; index < loot->ChildCount(); ++index) {
    Tween::Scale(loot->Child(index), 0, speed * 0.5f).Ease(Ease::InQuad);
    Tween::Position(loot->Child(index), {hero.x, hero.y + 0.5f, 0}, speed * 0.8f);
    AudioManager::Instance().PlaySound(Sound::Coins);
    co_await Seconds(speed * 0.2f);
  }
}

Routine TowerScenery::WalkToNextHall() {
  BattleContent->SetActive(false);
  PlayHero("move");
  Tween walk = Tween::LocalPosition(Map.Get(), MapToLeftPlacehold->LocalPosition(), speed * 1.5f);
  walk.Ease(Ease::InOutQuad);
  while (walk.Running()) co_await NextFrame();
  PlayHero("idle");
  // The map jumps back so that the next walk can start from the same place. The images of the
  // halls are not changed here; that is left to ShowHall.
  Map->SetLocalPosition(MapOriginalPlacehold->LocalPosition());
}

// The chest's animations are drawn for a unit of one second.
void TowerScenery::PlayChest(std::string_view animation) {
  BoxiangSkeleton->node->SetActive(true);
  // With a unit of 0.25 seconds the time scale is 4, and an animation of one second ends just
  // within the unit.
  BoxiangSkeleton->State().SetTimeScale(1 / speed);
  BoxiangSkeleton->State().Play(0, animation, false);
}

void TowerScenery::PlayHero(std::string_view animation) {
  if (auto& hero = battleUI->left->binder) hero->skeletonBody->State().Play(0, animation, true);
}
