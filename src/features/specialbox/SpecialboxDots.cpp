/*
 * Counts the red dots of the special box: free video opens, enough keys, a bowl to buy and one dot
 * for each task. The constructor makes a sub-logic for each task row, and Init and InitEvents pass
 * on to these before they deal with the three other dots. The counts rest on the shared
 * specialboxData, the key props and the player's choice of one or ten boxes.
 */
#include "features/specialbox/SpecialboxDots.h"

#include <algorithm>

#include "data/ActivityManager.h"
#include "features/specialbox/SpecialBoxRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Props.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Times.h"
#include "net/commands/Activities.h"
#include "records/Activities.h"
#include "records/EventTasks.h"
#include "records/Player.h"

using namespace GameEventDef;

namespace {

// The dot of a single task. Its key is built once from the day and the row's id, and must be the
// one under which SpecialboxLogic adds this sub-logic.
class SpecialboxTaskLogic : public RedPointLogicBase {
 public:
  SpecialboxTaskLogic(int32_t day, int32_t configId)
      : day(day), configId(configId), key(SpecialboxLogic::GetSpecialboxTaskById(day, configId)) {}

 private:
  void Init() override { SetRedPointNum(key, CanClaim()); }
  void InitEvents() override {
    for (auto event :
         {EVENT_SPECIALBOX_BOWL_BUY, EVENT_SPECIALBOX_GET_RESULT, EVENT_COUNTER_UPDATE})
      AddGlobalEvent(event, Recount());
    AddGlobalEvent(EVENT_SPECIALBOX_TASK_REVICE, [this] { SetRedPointNum(key, 0); });
  }

  bool CanClaim() const {
    // The checks stop at the first that fails, so the state is tested for null before its lists
    // are read.
    auto& boxes = DataManager::Instance().specialboxData;
    return boxes && std::ranges::count(boxes->TaskedList, configId) == 0 &&
           Utils::IsNextDay(boxes->StartTime, day) && IsBoxTaskFinished(configId, *boxes, Player());
  }

  const int32_t day, configId;
  const std::string key;
};

}  // namespace

RED_POINTS(SpecialboxLogic)

SpecialboxLogic::SpecialboxLogic() {
  constexpr int32_t kTypeOfFirstDay = 100, kDays = 7;
  for (auto& row : ConfigManager::Instance().GetList<ActivityTaskConfig>()) {
    // Types 100 to 106 become days 0 to 6, and rows of other activities are skipped.
    int32_t day = row->ActivityType - kTypeOfFirstDay;
    if (day < 0 || day >= kDays) continue;
    // The day's node goes in ahead of its tasks, whose names extend its own: task 42 of day 3 ends
    // in "_D3_42".
    RedPointSystem::Instance().AddRedPointNode(GetSpecialboxTaskByDay(day));
    AddSubLogic(GetSpecialboxTaskById(day, row->Id),
                std::make_unique<SpecialboxTaskLogic>(day, row->Id));
  }
}

std::string SpecialboxLogic::GetSpecialboxTaskByDay(int32_t day) {
  // SpecialBoxDayTab finds its dot by this same text, so the format has to stay in this one place.
  return RedPointSystem::NameOf(RedPointConst::SpecialboxTask) + "_D" + std::to_string(day);
}

std::string SpecialboxLogic::GetSpecialboxTaskById(int32_t day, int32_t id) {
  return GetSpecialboxTaskByDay(day) + "_" + std::to_string(id);
}

void SpecialboxLogic::Init() {
  InitSubLogic();
  CountVideos();
  CountKeys();
  CountBowl();
  // The state is asked for at login, but each day renews the free boxes and may begin the event.
  if (DataManager::Instance().specialboxData) Commands::GetCarouselActivityData();
}

void SpecialboxLogic::InitEvents() {
  IntSubLogicEvents();
  AddGlobalEvent(EVENT_ACTIVITY_DATA_REFRESH, Recount());
  // The counting methods are static and can be passed as handlers without an object. Each event
  // then recounts only the dots listed for it.
  for (auto event : {EVENT_SPECIALBOX_GET_RESULT, EVENT_AD_TIMES_FRESH})
    AddGlobalEvent(event, CountVideos);
  AddPropsEvent(Props::SpecialKey, CountKeys);
  for (auto event : {EVENT_SPECIALBOX_BOWL_BUY, EVENT_SPECIALBOX_GET_RESULT})
    AddGlobalEvent(event, CountBowl);
}

void SpecialboxLogic::CountVideos() {
  auto& boxes = DataManager::Instance().specialboxData;
  // A closed event shows 0 even if free opens are left. The null test here also guards the
  // dereference in the next statement.
  bool isOpen = boxes && ActivityManager::Instance().CanEnter(Activity::SpecialBox);
  SetRedPointNum(RedPointConst::Specialbox_Free, isOpen ? SpecialBox::FreeOpensLeft(*boxes) : 0);
}

void SpecialboxLogic::CountKeys() {
  // Four keys light the dot while the player opens one box at a time, but not with the tick for
  // ten.
  SetRedPointNum(RedPointConst::SpecialBox_Open,
                 GetPropsCount(Props::SpecialKey) >= SpecialBox::OpensAtOnce());
}

// Until the event's last day, waiting brings more gems for the same price.
void SpecialboxLogic::CountBowl() {
  auto& boxes = DataManager::Instance().specialboxData;
  int32_t needed = GlobalNumber(GlobalSetting::LeastBowlSavings);
  // Exactly one day before the end already counts. The null test is part of isLastDay, so the
  // condition below may read boxes once it is true.
  bool isLastDay = boxes && boxes->Overtime - Time::UnixSeconds() <= kSecondsOfDay;
  SetRedPointNum(RedPointConst::SpecialboxTask_Buy,
                 isLastDay && !boxes->TreasureBowl && needed > 0 && boxes->TreasureNum >= needed);
}
