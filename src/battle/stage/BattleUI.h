#pragma once

#include <functional>
#include <string>
#include <vector>

#include "battle/stage/BattleTarget.h"
#include "foundation/config/Ids.h"

struct BattleData;

// The stage on which every mode replays its fights. It never talks to the server, and reports only
// through its callbacks. docs/battle.md says how a screen hosts it.
class BattleUI : public Component {
  COMPONENT(BattleUI, Component, levelName, levelPlate, roundText, speedText, speedBadge,
            battleTopUI, leftHealthBar, rightHealthBar, leftEnergyBar, rightEnergyBar, leftNameText,
            rightNameText, left, right, skipBtn, SkipRound, arena, fightPosition, _speed,
            _baseSpeed, _speedUnlockIds, _maxSpeed, BattleSpeedBtn)
 public:
  // Prepares the stage for the record, with both fighters hidden.
  Routine BattleInit(Ptr<BattleData> record, bool multiMonster = false,
                     List<std::string> monsters = {});
  // Loads and places both fighters. With `active` they stand there until a fight starts.
  Routine BattleEntityInit(Ptr<BattleEntity> leftEntity, int32_t leftCircleIndex,
                           List<int32_t> leftDragonIds, Ptr<BattleEntity> rightEntity,
                           int32_t rightCircleIndex, List<int32_t> rightDragonIds,
                           bool multiMonster, List<std::string> monsters, bool active);
  // Plays the record, or the one of BattleInit. With `anim` the fighters make their entry.
  void BattleStart(bool anim, Ptr<BattleData> record = {});
  void SpeedBtnClick();
  void SkipBtnClick();

  float Speed() const { return _speed; }
  // From BattleStart until the end begins.
  bool IsFighting() const { return isFighting; }

  // They are called in this order; of WinAction and LoseAction exactly one, once for each fight.
  std::function<void()> StartAction;
  std::function<void(int64_t damage)> BattleCallback;  // each hit on a damage-only opponent
  std::function<void(const Ptr<BattleData>&)> WinAction;
  std::function<void()> LoseAction, EndAction;

  Ptr<BattleData> battleData;
  List<std::string> monsterNames;  // of a chain; none if they share one
  int32_t round = 0;               // an index into the record's rounds
  Ref<BattleTarget> left, right;
  Ref<Text> levelName, roundText, speedText, leftNameText, rightNameText;
  Ref<Button> BattleSpeedBtn;
  Ref<Node> speedBadge, battleTopUI, skipBtn, SkipRound;
  Ref<HealthBarUI> leftHealthBar, rightHealthBar, leftEnergyBar, rightEnergyBar;
  Vec3 fightPosition;  // of the logo that opens a fight, in the world

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override;

 private:
  friend class RoundPlayback;

  void ShowSavedSpeed();
  void ShowSpeedStep(int32_t step);
  int32_t SpeedStep() const;
  Feature FeatureOfStep(int32_t step) const;
  void OfferSkip(bool offered);

  void PrepareFighter(BattleTarget& fighter, const List<int32_t>& dragonIds, int32_t circleIndex);
  Routine Fight(bool anim);
  Routine Open(bool anim);
  Routine MonsterEnter();
  Routine ReplaceMonster(int32_t fallenIndex);
  void AnnounceCircle(BattleTarget& fighter, int32_t index);
  void AttachBars(BattleTarget& fighter);
  void ShowTalents(BattleTarget& fighter);
  void Shake(float strength);

  void StopFight();
  Routine End(bool leftFell);
  void ReportResult(bool won);

  bool isMultiMonster = false;
  List<std::string> monsterPrefabs;
  Ref<Node> levelPlate;  // behind the title
  Ref<Node> arena;       // the ground and the fighters' places, which heavy blows shake

  float _speed = 1.5f, _baseSpeed = 1.5f;
  // By step.
  std::vector<Feature> _speedUnlockIds = {Feature::None, Feature::None, Feature::DoubleSpeed,
                                          Feature::TripleSpeed, Feature::None};
  int32_t _maxSpeed = 3;

  bool isFighting = false;
  RoutineHandle fight;
  Tween shake;
};

// Marks the attacks in a stage's view. It has no behaviour.
class AttackScript : public Component {
  COMPONENT(AttackScript, Component)
};
