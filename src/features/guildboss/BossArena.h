#pragma once

#include "battle/stage/BattleTarget.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Element.h"

struct UnionBossBattleData;
struct UnionBossConfig;

// The boss with its health, and the hero who faces it. It acts out a fight from the damages alone.
class UnionBossArena : public ElementHost {
  COMPONENT(UnionBossArena, ElementHost)
 public:
  // Shows the level standing there. A health below 1 is the level's full one.
  void ShowBoss(const Ptr<UnionBossConfig>& level, int64_t hp);
  // Replaces the hero and the effect of the boss's attack.
  void LoadHero();
  // During a fight the health bar stands at the top of the screen.
  void MoveHealthBar(bool toTop, float seconds);
  // `onNextLevel` runs whenever a further level has made its entry.
  Routine battleStart(Ptr<UnionBossBattleData> fight, std::function<void()> onNextLevel);

 protected:
  void OnLateFrame() override;
  void OnDestroy() override;

 private:
  void updateBossInfo(const Ptr<UnionBossConfig>& level, int64_t hp);
  void loadBossSkeleton(const Ptr<UnionBossConfig>& level);
  void ShowHealthText();
  void ShowLevelAsTitle(bool isTitle);  // in place of the badge, during a fight
  void LetBossIdle();
  Routine PlayBossOnce(const char* animation);
  Routine DressHero();
  Routine StrikeTenTimes(int64_t roundDamage);
  Routine bossAttack(int64_t damage);
  void ShowDealt(int64_t damage);
  void bossHpBarUpdate(int64_t damage);
  void manHpUpdate(int64_t damage);

  Element<BattleTarget> hero{this, "ManHolder"};
  Element<SkeletonGraphic> BossSkeleton{this, "BossSkeleton"};
  Element<Node> BossAttackSkeletonHolder{this, "BossAttackSkeletonHolder"};
  Element<Node> BossHitHolder{this, "BossHitHolder"}, p1{this, "p1"}, p2{this, "p2"};
  Element<HealthBarUI> BossHpBar{this, "BossHpBar"};
  Element<Node> levelBadge{this, "levelBadge"};
  Element<Text> BossName{this, "BossName"}, BossLevel{this, "BossLevel"};
  Element<Text> BossHpText{this, "BossHpText"}, BossDamageText{this, "BossDamageText"};
  Element<Text> DamageText{this, "DamageText"};
  Ref<SkeletonAnimation> BossAttackSkeleton;
  Tween healthBarSlide;
  float healthBarRise = 0;  // from p2 to p1
  RoutineHandle heroLoader;
  int64_t dealt = 0;  // by the hero in this fight
};
