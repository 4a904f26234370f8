#pragma once

#include "foundation/config/Ids.h"
#include "progress/redpoints/RedPointLogicBase.h"

struct ActivityTaskConfig;
struct AdventureLevelActivityRankData;
struct DragonExploringData;
struct SevenDayActivityData;
struct SevenDayActivityTaskItemData;
struct TalentTheaterData;

namespace ActivityTasks {

// Returns whether the player's counter has grown by what the task asks since the task began.
bool GetIsComplete(const Ptr<ActivityTaskConfig>& row, int32_t startCounter);
// Returns whether the reward of a task of the trial or of the adventure ranking can be claimed.
bool checkTask(const Ptr<SevenDayActivityTaskItemData>& task);

}  // namespace ActivityTasks

// The dots of an event in the schedule. They go out when it ends.
class EventDotsLogic : public RedPointLogicBase {
 public:
  EventDotsLogic(Activity activity, std::vector<RedPointConst> points)
      : activity(activity), points(std::move(points)) {}

 protected:
  void Init() override {}
  void InitEvents() override;
  // Returns whether the event runs and the player's level admits them.
  bool IsOpen() const;
  // Asks for the event's record, unless the event is closed.
  void Refresh();
  virtual void Ask() = 0;

 private:
  void ClearIfClosed();

  const Activity activity;
  const std::vector<RedPointConst> points;
};

// The trial of a new server's first days.
class OpenServerHolidayLogic : public EventDotsLogic {
 public:
  OpenServerHolidayLogic();

 private:
  void InitEvents() override;
  void Reset() override;
  void Ask() override;
  void Count();

  Ptr<SevenDayActivityData> data;
};

// The tasks of a new server's adventure ranking.
class OpenServerRankLogic : public EventDotsLogic {
 public:
  OpenServerRankLogic();

 private:
  void InitEvents() override;
  void Reset() override;
  void Ask() override;
  void Count();

  Ptr<AdventureLevelActivityRankData> data;
};

class GenieTheaterLogic : public EventDotsLogic {
 public:
  GenieTheaterLogic();

 private:
  void InitEvents() override;
  void Reset() override;
  void Ask() override;
  void Count();
  void CountTickets();

  Ptr<TalentTheaterData> data;
};

// The valley's wish tree, the places for dragons, its pack and its tasks.
class DragonExploringLogic : public RedPointLogicBase {
  void Init() override {}
  void InitEvents() override;
  void Reset() override;
  void Count();
  void CountPackAndTasks();
  static void CountWishes();
  static void ClearIfClosed();

  Ptr<DragonExploringData> data;
};
