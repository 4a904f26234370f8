#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "battle/HealthBarUI.h"
#include "battle/bodies/BattleTexts.h"
#include "battle/bodies/HealthBar.h"
#include "engine/anim/Figures.h"
#include "ui/common/Sounds.h"

// The parts of a fighter's body in the world, as the view BattleBody lays them out.
class BattleEntityBinder : public Component {
  COMPONENT(BattleEntityBinder, Component, critDemage, normalDemage, restoreHpNumber, Miss, Combo,
            Stun, Poison, StunStatus, healStatus, poisonStatus, Counter, TalentText, battleBody,
            skeletonBody, healthBar, isRemoteAttack, missile, missilePrefab, explosionPrefab,
            hitHolder, genieBody, genieSkeletons, EffectRoot, hitPrefab, critPrefab, symbolText,
            symbolEffectSkeleton, symbolAttackSkeleton, burnSkeleton, frozenSkeleton, keepsFacing,
            entrySound)
 public:
  // In seconds at time scale 1; 0 for an animation that the figure lacks.
  float GetAnimationDuration(std::string_view name) const;
  // Shows a magic circle's shield. One that is shown stays, unless `instantiate` is set.
  void PlayCircleIdle(int32_t index, bool instantiate, bool autoDestroy);

  // Turns the body and all that belongs to it to the left, for the right side.
  void Mirror();
  // Scales the body's width, starting from the one that its view gave it.
  void SetWidthFactor(float factor);
  void SetSpeed(float speed);

  bool isRight = false;
  Ref<Node> battleBody;  // moves when the fighter lunges
  Ref<SkeletonAnimation> skeletonBody;
  Ref<Node> hitHolder, EffectRoot;

  // Hidden templates of what pops over the fighter.
  Ref<Text> critDemage, normalDemage, restoreHpNumber, symbolText;
  Ref<Node> Miss, Combo, Stun, Poison, Counter;
  Ref<TalentBattleText> TalentText;

  // Each lies on the node of its figure.
  Ref<SoundParticle> StunStatus, healStatus, poisonStatus;
  Ref<SkeletonAnimation> burnSkeleton, frozenSkeleton;
  Ref<SkeletonAnimation> symbolEffectSkeleton, symbolAttackSkeleton;

  Ref<HealthBar> healthBar;
  Ref<HealthBarUI> healthBarUI, energyBarUI;  // the stage's, once a fight has begun

  bool isRemoteAttack = false;
  Ref<Node> missile;  // where missiles start
  std::string missilePrefab, explosionPrefab, hitPrefab, critPrefab;
  Sound entrySound{};

  Ref<Node> genieBody;
  std::vector<Ref<SkeletonAnimation>> genieSkeletons;  // the own dragon, then the co-op one

  Ref<Node> shieldParticle;

 protected:
  void OnBind() override;

 private:
  void RemoveShield();

  bool keepsFacing = false;  // a negative width factor doesn't turn this body round
  float bodyWidth = 1;
};
