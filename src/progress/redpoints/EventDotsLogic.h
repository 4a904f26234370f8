#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

// The dots of an event in the schedule. They go out when it ends.
class EventDotsLogic : public RedPointLogicBase {
 public:
  EventDotsLogic(Activity activity, std::vector<RedPointConst> points)
      : activity(activity), points(std::move(points)) {}

 protected:
  void Init() override { Refresh(); }
  void InitEvents() override;
  // Returns whether the event runs and the player's level admits them.
  bool IsOpen() const;
  // Without the purchase entrance the page with an event's packs is hidden.
  static bool CanTakeFreePack(int32_t timesTaken) {
    return timesTaken == 0 && DataManager::Instance().ShowPurchaseEntrance;
  }
  // Asks for the event's record, unless the event is closed.
  void Refresh();
  virtual void Ask() = 0;

 private:
  void ClearIfClosed();

  const Activity activity;
  const std::vector<RedPointConst> points;
};
