#pragma once

#include <vector>

#include "engine/base/EventBus.h"
#include "engine/base/Shared.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

struct BattleDetail;

ENUM(AdventureLogTypeEnum, Default, Extend)

// Writes a line for each action that a stage replays, in a compact or an extended panel. It is
// empty whenever it becomes active. View files write <AdventureLog/> beside the stage.
class AdventureLogView : public Component {
  COMPONENT(AdventureLogView, Component, AdventureLogItem, DefaultNode, ExtendNode,
            DefaultTitleText, ExtendTitleText, DefaultScrollView, ExtendScrollView, TargetName,
            TypeEnum, LogExtendBtn, LogShrinkBtn)
 public:
  void OnClickTypeBtn();

 protected:
  void OnStart() override;
  void OnActivate() override;
  void OnDeactivate() override;

 private:
  void ClearView();
  void updateLog(const BattleDetail& action);
  void ShowRound(int32_t round);
  void ShowMode();
  ScrollView& CurrentScrollView() const;
  void FitExtendedPanel(float linesHeight);
  void KeepCompactEntriesWhole();
  Routine ScrollToNewest();

  Ref<Node> AdventureLogItem, DefaultNode, ExtendNode;
  Ref<Text> DefaultTitleText, ExtendTitleText;
  Ref<ScrollView> DefaultScrollView, ExtendScrollView;
  Ref<Button> LogExtendBtn, LogShrinkBtn;
  Ref<Text> TargetName;  // the stage's label of the opponent
  AdventureLogTypeEnum TypeEnum = AdventureLogTypeEnum::Default;

  int32_t currRound = 0;
  EventBus::Handle subscription;
};
