/*
 * Plays a staged fight in which the hero's blows lower the monster's health bar and the monster's
 * blows only show numbers. The script outside calls FightDownTo for each stage and Transform
 * between them. Damage is dealt from callbacks, onHit for the hero and the "atk" event for the
 * monster, so that it falls in with the animations. Two flags are shared: stopAttack holds back
 * the monster's own attacks between stages, and bianshen picks animations, effects and damage for
 * its second form.
 */
#include "features/opening/OpeningFight.h"

#include "battle/bodies/BattleEffects.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "ui/AudioManager.h"

COMPONENT_SOURCE(OpeningFight)

namespace {

constexpr int64_t MONSTER_ATTACK_VALUE = 11111, MAN_ATTACK_VALUE_MAX = 99999;
constexpr int64_t kSecondFormAttack = 9;  // times that of the first
constexpr float defaultFightSpeed = 1, kRecovery = 0.5f, kNumberRise = 0.6f;

void PlayEffect(SkeletonGraphic* effect, const char* animation) {
  effect->node->SetActive(true);
  effect->State().Play(0, animation, false);
}

}  // namespace

void OpeningFight::OnStart() {
  MonsterSkelOrignalScale = MonsterSkel->node->LocalScale();
  MonsterColor = MonsterSkel->GetColor();
  MonsterSkel->State().Play(0, "idle1", true);
  // MainRoleSkeleton can't dress the hero here, because it needs a character.
  auto topRank = ConfigManager::Instance().GetLastConfig<LevelTaskConfig>();
  if (topRank && !topRank->SkinName.empty()) MainSkel->State().SetSkin(topRank->SkinName[0]);
  MainSkel->State().Play(0, "idle", true);
  swings->SetSpeed(defaultFightSpeed);

  // The blow lands at the "atk" event inside the animation, not when PlayMonsterAttack starts it.
  MonsterSkel->State().onEvent.Add([this](const SkeletonEvent& event) {
    if (event.name == "atk") OnMonsterStrike();
  });
  swings->onHit.Add([this] { OnHeroHit(); });
  // PlayEffect switches these effects on, and each hides itself when its animation is over.
  for (auto* effect : {MonsterSkelAtk1.Get(), MonsterSkelAtk2.Get(), MonsterSkelAtk22.Get()})
    effect->State().onComplete.Add([effect](auto&) { effect->node->SetActive(false); });
  FightBtn->OnClick([this] { swings->Strike(defaultFightSpeed); });

  monsterHpBar->setMaxHealth(MAX_HP_MONSTER);
  // The hero can't strike until FightDownTo opens the first stage.
  FightBtn->SetInteractable(false);
  Start(MonsterAttacks());
}

Routine OpeningFight::FightDownTo(int64_t health) {
  FightBtn->SetInteractable(true);
  stopAttack = false;
  while (monsterHpBar->getCurrentHp() >= health) co_await NextFrame();
  FightBtn->SetInteractable(false);
  stopAttack = true;
  // Swings still queued from earlier taps would otherwise strike after the stage has ended.
  swings->DropQueuedSwings();
}

Routine OpeningFight::MonsterAttacks() {
  while (true) {
    if (!stopAttack) {
      co_await Seconds(2);
      // The stage may have ended during the two seconds of waiting, so the flag is tested again.
      // While fighting goes on, attacks come about three seconds apart.
      if (!stopAttack) PlayMonsterAttack();
    }
    co_await Seconds(1);
  }
}

void OpeningFight::PlayMonsterAttack() {
  MonsterSkel->State().Play(0, bianshen ? "atk2" : "atk1", false);
  // The first form's effect starts with the animation; those of the second form wait for the
  // strike in OnMonsterStrike.
  if (!bianshen) PlayEffect(MonsterSkelAtk1, "atk1");
}

void OpeningFight::OnMonsterStrike() {
  if (bianshen) {
    PlayEffect(MonsterSkelAtk2, "skill_bianshen");
    PlayEffect(MonsterSkelAtk22, "skill_bianshen");
  }
  // A swing that broke off would leave the player's tap without its blow.
  if (swings->Resting()) {
    MainSkel->State().Play(0, "Hit", false);
    MainSkel->State().Queue(0, "idle", true, kRecovery);
  }
  MonsterSkel->State().Queue(0, bianshen ? "idle2" : "idle1", true, kRecovery);
  AudioManager::Instance().PlaySound(Sound::HeavyHit);
  // The second form shows 11111 * 9 = 99999.
  FloatDamage(manDamageText, MONSTER_ATTACK_VALUE * (bianshen ? kSecondFormAttack : 1));
}

void OpeningFight::OnHeroHit() {
  // Each blow starts from the monster's own look, however quickly it follows the last one.
  Node* body = MonsterSkel->node;
  body->SetLocalScale(MonsterSkelOrignalScale * 0.95f);
  Tween::Scale(body, MonsterSkelOrignalScale, 0.3f).Ease(Ease::OutBack);
  BattleEffects::Flush(MonsterSkel, MonsterColor);
  // The second form takes half, and integer division makes that 49999.
  int64_t damage = MAN_ATTACK_VALUE_MAX / (bianshen ? 2 : 1);
  monsterHpBar->damage(damage);
  FloatDamage(monsterDamageText, damage);
}

void OpeningFight::FloatDamage(Text* pattern, int64_t damage) {
  // The pattern itself never moves. Each number is a clone that destroys itself after rising, so
  // several can be in the air at once.
  Node* number = pattern->node->Clone(monsterDamageText->node->Parent());
  number->SetActive(true);
  number->Get<Text>()->SetText(-damage);
  number->SetLocalScale(0.5f);
  Tween::Scale(number, 1, 0.1f);
  Tween::Position(number, number->Position() + Vec3(0, kNumberRise), 0.3f)
      .Delay(0.1f)
      .OnComplete([number] { number->Destroy(); });
}

Routine OpeningFight::Transform() {
  MonsterSkel->State().Play(0, "bianshen", false);
  // Set before the waits, so that an attack started from here on is already one of the second
  // form.
  bianshen = true;
  AudioManager::Instance().PlaySound(Sound::Boss);
  co_await Seconds(2);
  MonsterSkel->State().Play(0, "idle2", true);
  monsterHpBar->recovery(MAX_HP_MONSTER);
  co_await Seconds(1);
}

void OpeningFight::Explode() {
  PlayEffect(BoomSkel, "boom");
  Tween::Scale(BoomSkel->node, BoomSkel->node->LocalScale() * 1.5f, 2);
  AudioManager::Instance().PlaySound(Sound::Blast);
}
