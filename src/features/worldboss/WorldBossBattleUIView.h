#pragma once

#include <vector>

#include "battle/stage/FightTurns.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "ui/widgets/GeneralSkeleton.h"

struct BattleData;

// The damage of one hit, which rises and disappears.
class WorldBossHurtItem : public ElementHost {
  COMPONENT(WorldBossHurtItem, ElementHost)
 public:
  void SetText(const std::string& text);

 private:
  Element<Text> txtHurt{this, "txtHurt"};
};

// Shows a fight against the world boss. It isn't a replay of the record's rounds but a show of
// twelve seconds, in which the hero's hits add up to the record's damage.
class WorldBossBattleUIView : public FightView {
  COMPONENT(WorldBossBattleUIView, FightView)
 public:
  // The boss is borrowed from the screen below, which puts it back. The hero is this screen's own.
  void OnShow(Ref<MainRoleSkeleton> unusedHero, Ref<GeneralSkeleton> borrowedBoss,
              Ptr<BattleData> record);

  // The totals after each hit. They rise in random steps, and the last one is `totalDamage`.
  static std::vector<int64_t> SplitDamage(int64_t totalDamage);

 protected:
  void OnStart() override;
  void Dispose() override;

 private:
  void TakeBoss();
  void InitBattle();
  void InitUI();
  void SpawnSkillEffect();
  void SpawnHero();
  Routine PlayBattle();
  void ShowCountdown(int32_t seconds);
  void ContinueAttack(const SkeletonEvent& finished);
  void ShowHit();
  void ShowHurtText(int64_t damage);
  void OnEndBattle();

  Element<Canvas> backgroundNear{this, "backgroundNear"};
  Element<Button> btnSkip{this, "btnSkip"};
  Element<Node> bossTarget{this, "bossTarget"}, roleTarget{this, "roleTarget"},
      damageTextGroup{this, "damageTextGroup"}, bossTemplate{this, "bossTemplate"},
      mainRoleTemplate{this, "mainRoleTemplate"},
      hurtTextItemTemplate{this, "hurtTextItemTemplate"};
  Element<Text> txtCountDown{this, "txtCountDown"}, txtDamage{this, "txtDamage"};
  Element<Image> imgHpBar{this, "imgHpBar"};

  Ref<GeneralSkeleton> boss, skillEffect;
  Ref<MainRoleSkeleton> hero;
  Ptr<BattleData> _battleData;
  RoutineHandle show;
  std::vector<int64_t> _testDamageList;  // the total after each hit
  size_t _hitIndex = 0;
  int64_t _damage = 0;
  bool isAttacking = false;
};

SCREEN(WorldBossBattleUI, .ScreenFillRate = 100, .Kind = ScreenKind::Fight)
