#pragma once

#include "engine/base/Shared.h"
#include "records/Battle.h"

// Items with their counts, from any of the forms in which tables and the server list them.
class RewardList : public List<Ptr<BattleReward>> {
 public:
  RewardList() = default;
  RewardList(const List<Ptr<BattleReward>>& rewards);
  // Texts such as "10001:500".
  RewardList(const List<std::string>& texts);
  // Item ids, and their counts in the same order.
  template <class Count>
  RewardList(const List<int32_t>& ids, const List<Count>& counts) {
    for (size_t i = 0; i < ids.size(); ++i) Add(ids[i], i < counts.size() ? counts[i] : 0);
  }
  template <class Count>
  RewardList(const Map<int32_t, Count>& counts) {
    for (auto& [id, count] : counts) Add(id, count);
  }
  // Records with an `Id` and a `Count`, such as AssertUpdate.
  template <class Grant>
  RewardList(const List<Ptr<Grant>>& grants) {
    for (auto& each : grants)
      if (each) Add(each->Id, each->Count);
  }

  // Takes the icon and the frame from the item's row.
  void Add(int32_t itemId, int64_t count);
};
