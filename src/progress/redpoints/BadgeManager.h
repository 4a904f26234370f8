#pragma once

#include <map>
#include <set>

#include "engine/base/EventBus.h"
#include "engine/base/Shared.h"
#include "foundation/Singleton.h"
#include "foundation/config/Enums.h"

namespace GameEventDef {

EVENT(EVENT_BADGE_CHANGE, Map<int32_t, int32_t>)  // the new numbers by badge id

}  // namespace GameEventDef

// Numbers by badge id, beside the red points. A parent carries the sum of its children. Each
// operation announces the numbers that it changed with EVENT_BADGE_CHANGE.
class BadgeManager : public Singleton<BadgeManager> {
 public:
  static int32_t GetNumber(EBadgeIDEnum id);
  static EBadgeIDEnum GetParent(EBadgeIDEnum id);
  // Links a badge to its parent. Call it before either has a number.
  static void SetConfig(EBadgeIDEnum id, EBadgeIDEnum parentID);
  // A badge with children refuses a number, unless `force` is set, which removes the children.
  static bool SetBadgeData(EBadgeIDEnum id, int32_t number, bool force = false);
  // Returns whether there was such a badge.
  static bool RemoveBadgeData(EBadgeIDEnum id);
  static void Clear();

 private:
  friend class Singleton<BadgeManager>;
  BadgeManager() = default;

  struct BadgeData {
    int32_t number = 0;
    std::set<EBadgeIDEnum> Child;
  };
  using Changes = Map<int32_t, int32_t>;

  void AddBadgeData(EBadgeIDEnum id, int32_t number, Changes& changes);
  void UpdateNumber(EBadgeIDEnum id, int32_t number, Changes& changes);
  void RemoveChildren(EBadgeIDEnum id, Changes& changes);

  std::map<EBadgeIDEnum, EBadgeIDEnum> parents;
  std::map<EBadgeIDEnum, BadgeData> badges;
};
