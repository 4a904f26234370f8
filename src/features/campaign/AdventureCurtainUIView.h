#pragma once

#include "battle/stage/BattleUI.h"
#include "battle/stage/GroundLayers.h"
#include "features/backpack/GoodsCells.h"
#include "ui/common/ProgressBars.h"

struct AdventureLevelConfig;
struct AdventureLevelInfo;

// Previews the current level of the campaign, and plays its fights on the same stage.
class AdventureCurtainUIView : public UIView {
  COMPONENT(AdventureCurtainUIView, UIView)
 public:
  // Without a level the curtain asks the server for it.
  void OnShow(Ptr<AdventureLevelInfo> level = {});

 protected:
  void OnStart() override;

 private:
  enum class State {
    Preparing,  // looks like the preview, but the level or its fighters aren't there yet
    Preview,
    Departing,   // the lower panel slides away
    Continuing,  // between a result and the fight that follows it at once
    Fighting,
    ResultShown,
  };
  enum class Beginning { Challenge, NextLevel, Retry };

  void ConnectButtons();
  void ConnectStage();
  void Enter(State next);
  bool LooksLikePreview() const { return state == State::Preparing || state == State::Preview; }
  Ptr<AdventureLevelConfig> LevelRow() const;

  void ReturnToPreview();
  Routine ReloadPreview();
  Routine ShowPreview();
  void updateView();
  void ShowLevelLabel();
  void updateRewards();
  Routine updateBattleUI();

  void OnClickChallengeBtn();
  void StartFight(Beginning beginning);
  Routine Fight(Beginning beginning);
  void ShowVictory(const BattleData& record);
  void ShowDefeat();

  Element<Text> LevelText{this, "LevelText"}, MonsterName{this, "MonsterName"},
      MonsterSkill{this, "MonsterSkill"};
  Element<Node> TopNode{this, "TopNode"}, MonsterNode{this, "MonsterNode"},
      MonsterSkillNode{this, "MonsterSkillNode"}, SelfPowerBar{this, "SelfPowerBar"},
      BottomNode{this, "BottomNode"}, RewardsNode{this, "RewardsNode"},
      AllCleared{this, "AllCleared"}, FightPos{this, "FightPos"};
  Element<Node> BattleTopBar{this, "BattleTopBar"}, speedBtn{this, "BattleSpeedBtn"},
      log{this, "AdventureLog"};
  Element<Button> CloseBtn{this, "CloseBtn"}, BtnChallenge{this, "BtnChallenge"},
      BtnReward{this, "BtnReward"}, BtnDetails{this, "BtnDetails"}, ReplaceBtn{this, "ReplaceBtn"};
  Element<CanvasGroup> _bottomGroup{this, "BottomNode"};
  Element<Image> monsterPortrait{this, "RightAvatar"};
  Element<GoodsCells> RewardContent{this, "RewardContent"};
  Element<::PowerBar> PowerBar{this, "PowerBar"};
  Element<BattleUI> battleUI{this, "BattleUI"};
  Element<GroundLayers> ground{this, "Ground"};

  Ptr<AdventureLevelInfo> data;
  State state = State::Preparing;
  Vec2 bottomHome;
  RoutineHandle preparation, fight;
};

SCREEN(AdventureCurtainUI, .Layer = UILayer::Middle, .ScreenFillRate = 100)
