#pragma once

#include "battle/stage/BattleUI.h"
#include "data/DungeonData.h"
#include "features/tower/TowerLevelPanel.h"
#include "features/tower/TowerScenery.h"

// The tower. One routine drives the run: it looks at the record and at what the player has asked
// for, takes the next step to its end, and looks again. Taps and events only leave notes for it.
class DungeonMainUIView : public UIView {
  COMPONENT(DungeonMainUIView, UIView)
 public:
  // Both let the fighters stand anew; the second also sets the fielded dragon beside the hero.
  void updateAnimation();
  void updatePlayerAnimation();
  // Explains a held buff beside its cell.
  static void onClickBtnItem(const DungeonData::Buff& buff, Ref<Node> cell);

 protected:
  void OnStart() override;
  void NotifyVisible(bool visible) override { SetCovered(!visible); }

 private:
  enum class Step {
    Wait,
    Refresh,
    Rebuild,
    Pass,
    DelayPick,  // before a pick that comes by itself
    Pick,
    CountDown,  // before a fight that comes by itself
    Fight,
  };

  void ConnectButtons();
  void ConnectEvents();
  void AskToLeave();
  void Leave();
  void SetCovered(bool value);
  void TickCountdown();

  Routine Climb();
  void Ask(Step next);
  Step NextStep() const;
  Routine TakeStep();
  Routine Pause(float seconds);
  void UpdateButtons();

  Routine FetchRun();
  Routine Rebuild();
  Routine PassQuickly();
  Routine DelayPick();
  Routine PickAutomatically();
  Routine AskForOffers();
  Routine CountDown();
  Routine Fight();

  Element<BattleUI> battleUI{this, "BattleUI"};
  Ref<TowerScenery> scenery;  // on the same node
  Element<TowerLevelPanel> panel{this, "UIContent"};
  Element<Node> Level{this, "Level"};
  Element<Button> CloseBtn{this, "CloseBtn"};
  Element<Text> autoNextText{this, "autoNextText"};
  Element<SkeletonGraphic> ani_play_pet{this, "ani_play_pet"};

  Ref<UIContext> leaveQuestion;
  Step step = Step::Refresh;  // the one that is being taken
  Step asked = Step::Wait;    // a pass, pick or fight that is to come next
  Cause cause;                // of that: a tap, or nothing
  bool isOutdated = true;     // the record must be fetched anew
  bool needsRebuild = true;
  bool isPickDue = false, isFightDue = false;
  bool hasPickFailed = false;  // so the refresh that follows doesn't start another
  bool isFirstBattleFinish = false;
  bool isCovered = false;  // by a screen that may need the only stage, as a friendly fight does
  int32_t standingLevelId = 0;  // whose fighters stand ready, or 0
  float _Countdown = 0;
};

SCREEN(DungeonMainUI, .Layer = UILayer::Middle, .ScreenFillRate = 100)
