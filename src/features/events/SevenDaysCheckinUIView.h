#pragma once

#include <vector>

#include "features/backpack/GoodsCells.h"
#include "records/CheckIn.h"

struct SevenLogConfig;

// One day of the check-in.
class CheckInDayView : public ElementHost {
  COMPONENT(CheckInDayView, ElementHost, rewardCount)
 public:
  std::function<void()> OnClaim;

  void Show(const SevenLogConfig& row, bool isClaimable, bool isClaimed);

 protected:
  void OnBind() override;

 private:
  int32_t rewardCount = 2;
  Element<Node> Complete{this, "Complete"};
  Element<Button> ClaimBtn{this, "ClaimBtn"};
  Element<Text> DayText{this, "DayText"}, ClaimText{this, "ClaimText"};
  Element<GoodsCells> rewards{this, "rewards"};
};

// Seven days of gifts. A day that was missed can still be claimed.
class SevenDaysCheckinUIView : public UIView {
  COMPONENT(SevenDaysCheckinUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowStatus();
  void BuildDays();
  void Claim(int32_t day);

  std::vector<Ref<CheckInDayView>> checkInDayViews;
  CheckInStatus status;
  int32_t AvailableDays = 0;  // that can be claimed
};

SCREEN(SevenDaysCheckinUI, .Layer = UILayer::Top, .ScreenFillRate = 0)
