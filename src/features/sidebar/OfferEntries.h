#pragma once

#include "features/sidebar/DoingItemBase.h"

// The kinds of entry that lead to the shop and its packs.

class DoingStoreItem : public DoingItemBase {
  COMPONENT(DoingStoreItem, DoingItemBase)
};

// Shows while a first pack is on offer, or a bought one has a reward left.
class DoingFirstpackItem : public DoingItemBase {
  COMPONENT(DoingFirstpackItem, DoingItemBase)
 public:
  void UpdateView(const Ptr<DoingListConfig>& data) override;
  static bool IsShow();

 protected:
  void OnCreate() override;
};

// Shows once all first packs are bought, while one of the packages after them can be bought.
class DoingFirstRechargePackItem : public DoingItemBase {
  COMPONENT(DoingFirstRechargePackItem, DoingItemBase)
 public:
  void UpdateView(const Ptr<DoingListConfig>& data) override;

 protected:
  void OnCreate() override;

 private:
  void CheckShow();
};

// Counts down to the end of the limited-time pack that ends first.
class DoingLimitpackItem : public DoingItemBase {
  COMPONENT(DoingLimitpackItem, DoingItemBase)
 public:
  void UpdateView(const Ptr<DoingListConfig>& data) override;

 protected:
  void OnCreate() override;
  bool OnTimeUp() override;

 private:
  void CheckGift();
};

// The same for the packs that come with a promotion.
class DoingLimitpackItem2 : public DoingItemBase {
  COMPONENT(DoingLimitpackItem2, DoingItemBase)
 public:
  void UpdateView(const Ptr<DoingListConfig>& data) override;

 protected:
  void OnCreate() override;
  bool OnTimeUp() override;

 private:
  void CheckGift();
};
