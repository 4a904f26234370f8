#pragma once

#include "engine/anim/Animator.h"
#include "engine/anim/Figures.h"
#include "engine/base/EventBus.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "features/avatars/RoleDetailManager.h"
#include "ui/UIContext.h"

class BuildEquipment;

namespace GameEventDef {

EVENT(EVENT_AUTO_FIGHT_CHANGE, bool)

}  // namespace GameEventDef

// The head-up display around the battlefield. It shows who plays and how far they are, and leads to
// every feature. Its pop-ups, effects and counters are components of their own on the same node.
class MainUI2 : public UIView {
  COMPONENT(MainUI2, UIView)
 public:
  // Set by an animation that shows the change of power itself.
  bool IsPowerToastSilent = false;
  bool IsRankRising = false;      // the hero's rise in rank is being shown
  int64_t LocalBattleValue = -1;  // the power that was last shown

  void UpdateAppearence();

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  void SubscribeToEvents();
  void updateGameLevelUI();
  void updateGameTitle();
  void updateAttr();
  void updateAdventureLevel();
  Routine OnLoopAdventureEffect();
  Routine CelebrateLevel();
  void ShowBackgroundFigures(const List<std::string>& background);
  void initSkillDialog();
  void ShowUnionAssitIcon();
  void OnOpenUnionAssitanceDialog();
  enum class AutoState { Off, AtWork, Resting };
  void ShowAutoState(AutoState state);

  Element<Text> AutoText{this, "AutoText"};
  Element<Text> NameText{this, "playerName"}, gameStage{this, "gameStage"},
      ChiyaoTitle{this, "ChiyaoTitle"}, AdventureLevel{this, "AdventureLevel"};
  Element<Image> TupoBtnIcon{this, "TupoBtnIcon"}, skillImage{this, "skillImage"};
  Element<RoleDetailManager> AvatorUI{this, "AvatorUI"};
  Element<WornTitle> wornTitle{this, "wornTitle"};
  Element<Animator> AdventureEffect{this, "AdventureEffect"},
      UnionAssitanceIcon{this, "UnionAssitanceIcon"};
  Element<Node> AutoOn{this, "AutoOn"}, AutoOFF{this, "AutoOFF"}, AutoEffect{this, "AutoEffect"};
  Element<SkeletonGraphic> levelUpFigure{this, "UpgradeAnimation"},
      farFigure{this, "farBackgroundFigure"}, nearFigure{this, "nearBackgroundFigure"};
  Element<Button> skillBtn{this, "TraitBtn"};
  Element<Node> skillBtnInDialog{this, "skillBtnInDialog"};
  Element<Text> skillTextInDialog{this, "skillTextInDialog"},
      skillDescTextInDialog{this, "skillDescTextInDialog"};
  Element<CanvasGroup> dragonGridGroup{this, "Drops"};

  Ref<BuildEquipment> field;
  AutoState autoState = AutoState::Off;
  int32_t celebratedLevel = 0;
  RoutineHandle adventureEffectLoop;
  std::string CurrentBackground;
};
