/*
 * Declares the screen that leads from one rank to the next, with a pill tab and a promotion tab
 * over shared reward and text elements. IsJinsheng selects the tab, the row names and the claim
 * routine, so it has to match the record before rows are looked up. shownRank remembers for which
 * rank the rows were built.
 */
#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "field/ranks/JinshengTitleView.h"
#include "field/ranks/TaskTimeTupo.h"
#include "foundation/config/Enums.h"
#include "ui/UIContext.h"

struct GameTask;
struct UpgradeTask;

// The way to the next rank. Claimed tasks fly into a pot that brews the pill; before a promotion
// they clear the stage for the hero instead. The main screen plays the rise itself.
class BreakthroughDialogUIView : public UIView {
  COMPONENT(BreakthroughDialogUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void updateUi();
  void ShowHeader(const UpgradeTask& rank);
  void initTasks(const UpgradeTask& rank);
  // Used for the first build as well as for a refresh, so it has to leave a row that is already
  // claimable undisturbed.
  void FillRow(TaskTimeTupo* row, const GameTask& task);
  TaskTimeTupo* RowAt(size_t index) const;
  void LayOutRows();

  void GoToTask(TaskTypeEnum type);
  void ClaimTask(TaskTimeTupo* row, const GameTask& task);
  // Both routines get allDone as it was when the claim was answered and do not ask the record
  // again during their waits.
  Routine DropIntoPot(Node* row, bool allDone);
  Routine ClearFromStage(Node* row, bool allDone);
  // With zero seconds the pill is in place at once, without growing.
  void ShowPill(float seconds);
  void ShowPromotionReady(bool ready);

  void ProcessCifu();
  void CloseBtnClick();

  bool IsJinsheng = false;  // the rank ends with a promotion
  // Starts at -1 so that the first record leads to a full build of the rows.
  int32_t shownRank = -1;

  Element<Node> ZhiyaoTab{this, "ZhiyaoTab"}, JinshengTab{this, "JinshengTab"},
      RewardContainer{this, "RewardContainer"}, SwitchScreen{this, "SwitchScreen"},
      roleTarget{this, "roleTarget"}, promotionArrow{this, "promotionArrow"};
  Element<Text> titleText{this, "titleText"}, hintText{this, "hintText"},
      CurrentNameTitle{this, "CurrentNameTitle"}, NextNameTitle{this, "NextNameTitle"},
      CurrentLevelText{this, "CurrentLevelText"}, NextLevelText{this, "NextLevelText"},
      pillText{this, "pillText"}, expNeeded{this, "expNeeded"};
  Element<Image> currentIcon{this, "currentIcon"}, nextIcon{this, "nextIcon"},
      prizeIcon{this, "prizeIcon"}, JinshengBg{this, "JinshengBg"};
  Element<JinshengTitleView> currentCard{this, "JinshengTitleView1"},
      nextCard{this, "JinshengTitleView2"};
  Element<SkeletonGraphic> GuoSkel{this, "GuoSkel"}, QiSkel{this, "QiSkel"},
      YaoSkel{this, "YaoSkel"}, promotionAnim{this, "promotionAnim"};
  Element<Button> closeBtn{this, "CloseBtn"}, pillBtn{this, "UseMedicineBtn"},
      jinshengBtn{this, "ConfirmBtn"};
};

SCREEN(BreakthroughDialogUI, .Layer = UILayer::Middle, .AssetKey = "BreakthroughUIView",
       .ScreenFillRate = 100)
