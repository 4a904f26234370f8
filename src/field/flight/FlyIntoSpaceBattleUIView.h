#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/anim/Tween.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "ui/UIContext.h"
#include "ui/widgets/GeneralSkeleton.h"

// The hero's charged attack: a take-off, a stream of monsters in space, and the return. It is only
// a show. When it closes, the battlefield draws the pieces that it has won.
class FlyIntoSpaceBattleUIView : public UIView {
  COMPONENT(FlyIntoSpaceBattleUIView, UIView, flyCureData)
 public:
  // Opens the screen, unless it is open.
  static void FlyIntoSpace();
  static void LeaveSpace();

 protected:
  void OnStart() override;
  void Dispose() override;

 private:
  Routine Fly();
  Routine StandInField(Ref<Node> figure);
  Routine GatherPower();
  Routine TakeOff();
  Routine LeaveTheGround();
  Routine FightInSpace();
  Routine ReturnHome();
  void PlayWipe(std::string_view animation, float speed = 1);
  void StopShake();

  void LaunchMonster();
  GeneralSkeleton* TakeMonster(size_t kind);
  void StrikeMonster(GeneralSkeleton* monster);
  void Swing(bool first);
  void OnSwingComplete(const SkeletonEvent& event);

  Node* AddFigure(const Node* original, std::string name, Vec3 position);
  void DestroyFigures();
  void HideMainUIPart(std::string_view path);
  void ShowMainUIParts();

  Curve flyCureData;
  Element<Image> imgMask{this, "imgMask"};
  Element<Node> groundShade{this, "groundShade"};
  Element<Node> imgScene_1{this, "imgScene_1"}, imgScene_2{this, "imgScene_2"};
  Element<SkeletonAnimation> flyfx{this, "flyfx"}, imgScreen{this, "imgScreen"};
  Element<Node> takeoffPos{this, "takeoffPos"}, battlePos{this, "battlePos"},
      monsterPos{this, "monsterPos"}, monsterAtkPos{this, "monsterAtkPos"};
  Element<Node> heroTemplate{this, "heroTemplate"}, skeletonTemplate{this, "skeletonTemplate"};

  Ref<MainRoleSkeleton> _mainRoleSkeleton;
  Ref<Node> fieldHero, _footEffect;
  RoutineHandle standing;          // of the hero, until he takes off
  std::vector<Ref<Node>> figures;  // all that stand in the battle container
  std::vector<Ref<CanvasGroup>> hiddenParts;
  Tween _cameraShake;
  std::optional<Vec3> _cameraPos;  // from before the shake

  std::vector<std::string> _monsterSkeletonList;
  std::map<std::string, std::vector<Ref<GeneralSkeleton>>> _monsterPool;  // resting, by figure
  double _monsterNextTime = 0;
  int32_t _totalMonster = 50;  // still to strike
  int32_t _monsterCount = 0;   // figures made
  bool _isStart = false;       // the hero has begun to strike
};

SCREEN(FlyIntoSpaceBattleUI, .Layer = UILayer::Bottom, .HideDragonGrid = false)
