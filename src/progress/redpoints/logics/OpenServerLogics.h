#pragma once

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

// The trial of a new server's first days.
class OpenServerHolidayLogic : public RedPointLogicBase {
  void Init() override {}
  void InitEvents() override;
  void Reset() override;
  void Ask();
  void Count();

  Ptr<SevenDayActivityData> data;
};

// The tasks of a new server's adventure ranking.
class OpenServerRankLogic : public RedPointLogicBase {
  void Init() override {}
  void InitEvents() override;
  void Reset() override;
  void Ask();
  void Count();

  Ptr<AdventureLevelActivityRankData> data;
};

class GenieTheaterLogic : public RedPointLogicBase {
  void Init() override {}
  void InitEvents() override;
  void Reset() override;
  void Ask();
  void Count();
  static void CountTickets();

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

  Ptr<DragonExploringData> data;
};
