#pragma once

#include "battle/HealthBarUI.h"
#include "battle/bodies/HeroSwings.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// The fight of the opening cinematic. The hero strikes at each tap, the monster every few seconds,
// and only the monster can be hurt.
class OpeningFight : public ElementHost {
  COMPONENT(OpeningFight, ElementHost)
 public:
  static constexpr int64_t MAX_HP_MONSTER = 1999980;

  Element<Button> FightBtn{this, "FightBtn"};

  // Both sides fight until the monster has less health than this.
  Routine FightDownTo(int64_t health);
  void PlayMonsterAttack();
  // The monster grows into its second form and heals.
  Routine Transform();
  void Explode();

 protected:
  void OnStart() override;

 private:
  Routine MonsterAttacks();
  void OnMonsterStrike();
  void OnHeroHit();
  void FloatDamage(Text* pattern, int64_t damage);

  Element<HeroSwings> swings{this, "MainSkel"};
  Element<SkeletonGraphic> MainSkel{this, "MainSkel"}, MonsterSkel{this, "MonsterSkel"},
      MonsterSkelAtk1{this, "MonsterSkelAtk1"}, MonsterSkelAtk2{this, "MonsterSkelAtk2"},
      MonsterSkelAtk22{this, "MonsterSkelAtk22"}, BoomSkel{this, "BoomSkel"};
  Element<HealthBarUI> monsterHpBar{this, "monsterHpBar"};
  Element<Text> monsterDamageText{this, "monsterDamageText"}, manDamageText{this, "manDamageText"};

  Vec2 MonsterSkelOrignalScale;
  Color MonsterColor;
  bool bianshen = false;  // the monster has its second form
  bool stopAttack = true;
};
