#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "battle/bodies/BattleEntityBinder.h"
#include "battle/bodies/BattleTalent.h"

struct BattleEntity;
struct BattleTalentData;
struct DragonGenieConfig;

// One of the two fighters of a stage: its body, its dragons, its talent cells and its health. The
// body lives under the scene object "BattleEffect", and moves and fades with the stage.
class BattleTarget : public Component {
  COMPONENT(BattleTarget, Component, entityRoot, OtherPos, swimStatusObj, poisonStatusObj,
            talentShowSkeleton, talentItems, isRight)
 public:
  // Replaces the body with `prefabName`, or with the entity's own when that is empty.
  Routine Init(Ptr<BattleEntity> entity, bool onRight, std::string prefabName, bool active);
  void SetSpeed(float value);
  void Show();
  float StartPosX() const { return startPosX; }
  // Where an attacker stands to hit this fighter, in the world.
  float GetAttackPosX() const;

  // Plays an animation of the body once, then "idle". A fighter that is down stays down.
  void Act(std::string_view animation);
  void SlideIn(float seconds);
  void Approach(const BattleTarget& other, float seconds);
  void Retreat(float seconds);
  void Dodge();
  void Fall();
  void StandUp();
  // Lets the next animation replace the death pose.
  void ReleasePose() { holdsPose = false; }
  // Calls the dragons back, and brings a living fighter to its place, idling.
  void Rest(float seconds);
  // Forgets the last fight: death, pose, place and statuses.
  void Refresh();
  void SetInFront(bool front);

  // These use the screen's health bar if the binder has one, otherwise the one over the body.
  int64_t Health() const;
  void SetHealth(int64_t hp);
  void ChangeHealth(int64_t change);

  void setStunStatus(bool on);
  void setPoisonStatus(bool on);
  void setBurnStatus(bool on);
  void setFrozenStatus(bool on);
  void ClearStatuses();
  void playHit(bool critical);
  void playHeal();

  void InitDragonGenie(const List<int32_t>& ids, float timeScale);
  // Returns nullptr when the slot shows no dragon.
  SkeletonAnimation* GetDragonGenieSkeleton(int32_t dragonId, bool IsCoopDragon) const;
  // The next "attack" event of a dragon fires its missile at the target; without one it fires none.
  void SetGenieAttackTarget(Ref<Node> target, std::function<void()> hitCallback = {});
  void RecallDragons(float seconds);

  // Without levels, only talents that the player owns are shown, at the player's own levels.
  void InitTalent(const List<int32_t>& ids, float timeScale);
  void InitTalent(const List<int32_t>& ids, const List<int32_t>& levels, float timeScale);
  void HideTalent();
  void PlayTalent(const BattleTalentData& talent, float timeScale, Node* effectRoot);

  int32_t id = 0;  // the side id of the record
  Ref<BattleEntityBinder> binder;
  std::vector<Ref<BattleTalent>> talentItems;
  std::vector<int32_t> talentIds;
  List<int32_t> dragonGenieIds;
  bool isRight = false;
  bool isBattleForDamage = false;  // hits go to the host, not to a health bar
  bool isMove = false;             // stands at the opponent
  bool isDeath = false, isDeathAnimation = false, isStun = false;

 protected:
  void OnCreate() override;
  void OnLateFrame() override;
  void OnDeactivate() override;
  void OnDestroy() override;

 private:
  void FollowStage();
  void OpenIceForAttack();
  void SetUpDragon(SkeletonAnimation& slot, const Ptr<DragonGenieConfig>& row, float timeScale);
  void FireDragonMissile(SkeletonAnimation& slot, const DragonGenieConfig& row);
  void FillTalentCells(const List<int32_t>& ids,
                       const std::function<void(BattleTalent&, size_t)>& fill);
  float Backwards() const { return isRight ? 1 : -1; }

  Ref<Node> entityRoot;
  // Settings for hosts; the playback doesn't read them.
  Vec3 OtherPos;
  Ref<Node> swimStatusObj, poisonStatusObj;
  Ref<Figure> talentShowSkeleton;

  float startPosX = 0, speed = 1;
  bool holdsPose = false;
  float slide = 0;  // how far the body still is from its place while it enters
  Vec2 followed;    // the place in the world where the body was last put
  std::vector<Vec3> dragonHomes;
  Ref<Node> genieAttackTarget;
  std::function<void()> hitAction;
};
