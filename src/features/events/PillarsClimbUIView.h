#pragma once

#include "engine/ui/ScrollView.h"
#include "features/backpack/GoodsCells.h"
#include "features/events/PillarsClimbGiftTab.h"
#include "foundation/config/Enums.h"
#include "ui/widgets/Countdown.h"

struct CycleActivityConfig;

// One stage of the pillar, with its rewards at the left or at the right.
class PillarsClimbListItem : public ElementHost {
  COMPONENT(PillarsClimbListItem, ElementHost)
 public:
  Ptr<CycleActivityConfig> config;

  void Init(const Ptr<CycleActivityConfig>& stage, bool isOnLeft, std::function<void()> onClaim);
  void ShowProgress(int32_t progress);

 private:
  Element<Image> BG{this, "BG"}, Fill{this, "Fill"}, Light{this, "Light"}, DotIcon{this, "DotIcon"};
  Element<Text> ValueText{this, "ValueText"};
  Element<Node> Left{this, "Left"}, Right{this, "Right"};
  Element<GoodsCells> LeftProps{this, "LeftProps"}, RightProps{this, "RightProps"};
  Ref<GoodsCells> rewards;  // of the side that shows
};

// A pillar of stages, which the player climbs by doing one kind of task.
class PillarsClimbUIView : public UIView {
  COMPONENT(PillarsClimbUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void InitUI();
  void AddPillarEnd(const char* view, const std::string& sprite);
  void RefreshUI();
  void Claim(int32_t stageId);
  void SlideToPosition(int32_t targetIndex, int32_t allCount);
  void SlideToBottom();  // shows the top, in spite of its name
  void StartCountDown();
  Routine FollowCounter();
  void GoBtnClick();
  void ShowGifts(bool areShown);

  Element<::ScrollView> ScrollView{this, "ScrollView"};
  Element<Node> ListContent{this, "ListContent"}, MainTab{this, "MainTab"}, Time{this, "Time"};
  Element<PillarsClimbGiftTab> GiftTab{this, "GiftTab"};
  Element<Image> TitleIcon{this, "TitleIcon"}, BgIcon{this, "BgIcon"};
  Element<Image> DecoLightIcon{this, "DecoLightIcon"}, FontDecoIcon{this, "FontDecoIcon"};
  Element<Text> TitleText{this, "TitleText"}, CallCountText{this, "CallCountText"};
  Element<Text> RoundsCountText{this, "RoundsCountText"};
  Element<Countdown> TimeText{this, "TimeText"};
  Element<Button> GoBtn{this, "GoBtn"}, GiftBtn{this, "GiftBtn"};

  static constexpr int32_t kNeverOpen = 1000, kNowhere = -1;
  std::vector<Ref<PillarsClimbListItem>> ListItems;  // from the top down
  int32_t CurCompleteCount = 0, CurLevelLimit = kNeverOpen, scrolledTo = kNowhere;
  TaskTypeEnum CurTaskType = {};
};

SCREEN(PillarsClimbUI)
