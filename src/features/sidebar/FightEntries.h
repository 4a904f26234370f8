#pragma once

#include "features/sidebar/DoingItemBase.h"

struct SpecialBossData;

// The kinds of entry that lead to fights with hours of their own.

// Shows while the special boss is there or will come, and counts down to its departure.
class DoingSpecialBossItem : public DoingItemBase {
  COMPONENT(DoingSpecialBossItem, DoingItemBase)
 public:
  void UpdateView(const Ptr<DoingListConfig>& data) override;
  void Refresh() override;
  static bool IsShow();  // the server is young enough

 protected:
  void OnCreate() override;
  bool OnTimeUp() override;
  void FunctionBtnClick() override;

 private:
  void updateData();
  Routine FollowVisit(Ptr<SpecialBossData> boss);
};

class DoingUnionBossItem : public DoingItemBase {
  COMPONENT(DoingUnionBossItem, DoingItemBase)
 public:
  void UpdateView(const Ptr<DoingListConfig>& data) override;

 protected:
  void OnCreate() override;
  bool OnTimeUp() override;
  void FunctionBtnClick() override;

 private:
  static int64_t SecondsLeft();  // 0 without a guild or its boss
};

// Shows while the guild war on the map is held.
class DoingDezariDozerorItem : public DoingItemBase {
  COMPONENT(DoingDezariDozerorItem, DoingItemBase)
 public:
  void UpdateView(const Ptr<DoingListConfig>& data) override;
  void Refresh() override;

 protected:
  void FunctionBtnClick() override;
};
