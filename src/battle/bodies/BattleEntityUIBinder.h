#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "battle/HealthBarUI.h"
#include "battle/bodies/BattleTalent.h"
#include "battle/bodies/BattleTexts.h"
#include "battle/bodies/SpriteNumbers.h"
#include "engine/anim/Figures.h"

struct BattleTalentData;

// The parts of a fighter that stands on a screen, such as the hero of "BattleEntityUI_Man".
class BattleEntityUIBinder : public Component {
  COMPONENT(BattleEntityUIBinder, Component, isRight, critDemage, normalDemage, restoreHpNumber,
            Miss, Combo, Swim, Counter, TalentText, battleBody, skeletonBody, healthBar,
            dizzStatusHolder, isRemoteAttack, missilePrefab, explosionPrefab, startPointHolder,
            circleUpSkeleton, circleUpStarSkeleton, talentShowSkeleton, talentItems, EffectRoot,
            genieSkeleton, swimPrefab, hitPrefab, healPrefab, poisonPrefab)
 public:
  // In seconds at time scale 1; 0 for an animation that the figure lacks.
  float GetAnimationDuration(std::string_view name) const;
  // Replaces the shield with that of another magic circle.
  void PlayCircleIdle(int32_t index);
  void PlayCircleUpgrade(int32_t /*index*/) {}

  // Fills the cells, and announces the talents that weren't shown before.
  Routine InitTalent(List<Ptr<BattleTalentData>> ids, float speed);
  // A talent keeps its cell until it is dismissed. One that finds no free cell isn't shown.
  Routine PlayTalent(Ptr<BattleTalentData> talent, float speed, bool autoDismiss,
                     Ref<Node> effectRoot);
  Routine DismissTalent(Ref<BattleTalent> item, int32_t id);

  bool isRight = false;
  Ref<Node> battleBody, dizzStatusHolder, startPointHolder, EffectRoot;
  Ref<SkeletonGraphic> skeletonBody, genieSkeleton;
  Ref<SkeletonGraphic> circleUpSkeleton, circleUpStarSkeleton, talentShowSkeleton;
  Ref<HealthBarUI> healthBar;

  Ref<CritDemageUI> critDemage;
  Ref<CritNumber> normalDemage, restoreHpNumber;
  Ref<Graphic> Miss, Combo, Swim, Counter;
  Ref<TalentBattleUI> TalentText;

  bool isRemoteAttack = false;
  std::string missilePrefab, explosionPrefab, swimPrefab, hitPrefab, healPrefab, poisonPrefab;

  std::vector<Ref<BattleTalent>> talentItems;
  std::vector<int32_t> talentIds;  // by cell; 0 where a talent has been dismissed

 private:
  size_t FindCell(int32_t id) const;
  // Returns whether the player owns the talent. If not, the cell is hidden.
  bool FillCell(BattleTalent& cell, const BattleTalentData& talent);
  void AnnounceTalent(const BattleTalent& cell, float speed);
};
