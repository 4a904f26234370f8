#pragma once

#include "features/sidebar/DoingItemBase.h"

// The kinds of entry that lead to events and rewards.

class DoingDailyShareItem : public DoingItemBase {
  COMPONENT(DoingDailyShareItem, DoingItemBase)
};

class DoingSpecialBoxItem : public DoingItemBase {
  COMPONENT(DoingSpecialBoxItem, DoingItemBase)
};

// The trial, which hides at the end of its row's activity.
class DoingOpenServerItem : public DoingItemBase {
  COMPONENT(DoingOpenServerItem, DoingItemBase)
 protected:
  bool OnTimeUp() override;
};

// The supply track behaves like the trial.
class DoingSupplyItem : public DoingOpenServerItem {
  COMPONENT(DoingSupplyItem, DoingOpenServerItem)
};

// Shows while the server reports a check-in.
class Doing7CheckinItem : public DoingItemBase {
  COMPONENT(Doing7CheckinItem, DoingItemBase)
 public:
  void UpdateView(const Ptr<DoingListConfig>& data) override;

 protected:
  void OnActivate() override { init(); }

 private:
  void init();
};

// Shows until the reward of every feature has been taken.
class DoingFunctionPreItem : public DoingItemBase {
  COMPONENT(DoingFunctionPreItem, DoingItemBase)
 public:
  void UpdateView(const Ptr<DoingListConfig>& data) override;
  void Refresh() override;

 protected:
  void OnCreate() override;

 private:
  bool isAsked = false;  // whether its rewards are all taken
};

class DoingPillarsClimbItem : public DoingItemBase {
  COMPONENT(DoingPillarsClimbItem, DoingItemBase)
 public:
  void UpdateView(const Ptr<DoingListConfig>& data) override;

 protected:
  void OnCreate() override;
  bool OnTimeUp() override;

 private:
  void updatedata();
};

// The dragon valley. Each of its two versions has a row of its own.
class DoingValleyItem : public DoingItemBase {
  COMPONENT(DoingValleyItem, DoingItemBase)
 protected:
  void FunctionBtnClick() override;
};

// Shows until the special box's event has ended.
class DoingSpecialBoxTaskItem : public DoingItemBase {
  COMPONENT(DoingSpecialBoxTaskItem, DoingItemBase)
 public:
  static bool IsShow();

 protected:
  void OnCreate() override;

 private:
  void OnGetResult();
  void ShowAction();
  static bool CheckIsFine();
};
