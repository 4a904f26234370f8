/*
 * Keeps the red points of the timed activities: the seven-day check-in, the two daily bonuses, the
 * pillars climb and the special boxes. An Init sets points from data at hand or asks the server,
 * whose reply then sets them, and the handlers from InitEvents repeat that when levels, counters,
 * props or activity data change. The handlers share the player and activity records, so a reply
 * may work through an event rather than set a point itself.
 */
#include "progress/redpoints/logics/ActivityLogics.h"

#include <algorithm>

#include "data/ActivityManager.h"
#include "data/PillarsClimbData.h"
#include "engine/base/Log.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Times.h"
#include "net/commands/Activities.h"
#include "records/Activities.h"
#include "records/CheckIn.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Shop.h"

using namespace GameEventDef;

namespace {

bool IsCheckInRunning() {
  return ActivityManager::Instance().PhaseOf(Activity::CheckIn) == ActivityPhase::Running;
}

// Only puts the dot out and leaves it alone while the check-in runs, so it can serve both as the
// early exit of Init and as an event handler.
void ClearEndedCheckIn() {
  if (!IsCheckInRunning())
    RedPointSystem::Instance().SetRedPointNum(RedPointConst::OpenServer_7DayCheckIn, 0);
}

void CountDailyBonus(const Ptr<DailyBenefitdata>& bonus) {
  if (!bonus) return;
  int32_t level = Player().GameData->Level, matches = 0;
  bool isDue = false;
  for (auto& row : ConfigManager::Instance().GetList<GiveBrawnConfig>()) {
    // Levels holds both ends of the range and both count: with 10 and 20, levels 10 and 20 match
    // while 21 does not. Rows with fewer than two numbers are passed over before they are indexed.
    if (row->Levels.size() < 2 || level < row->Levels[0] || level > row->Levels[1]) continue;
    ++matches;
    // The status map is keyed by the activity id written as text, and one matching row with status
    // 1 is enough.
    if (bonus->Status.Get(std::to_string(row->ActivityId)) == 1) isDue = true;
  }
  // The player's level must fall into exactly two rows. With any other number the dot keeps its
  // last state, whatever the loop found.
  if (matches != 2)
    return Log::Debug("GiveBrawnConfig configuration level interval matching result is not 2");
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::DailyBenfit, isDue);
}

// The caller supplies the progress for each row, so one rule serves both the value the server
// reported and the local counters. A row with Value 30 is due from progress 30 on, until its
// reward has been taken.
template <class Progress>
bool HasClimbReward(const CycleActivityForPlayer& climb, Progress progressOf) {
  auto& rows = ConfigManager::Instance().GetList<CycleActivityConfig>();
  return std::ranges::any_of(rows, [&](auto& row) {
    return row->Type == climb.Type && row->Value <= progressOf(*row) &&
           !PillarsClimbData::IsGetReward(row->Id);
  });
}

// Watches a single task row of one day. The key is built once by the same function that names the
// sub logic in SpecialboxLogic, so the two must stay in step.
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
    // Puts the dot out without a recount; the next of the events above works it out afresh.
    AddGlobalEvent(EVENT_SPECIALBOX_TASK_REVICE, [this] { SetRedPointNum(key, 0); });
  }

  bool CanClaim() const {
    auto& boxes = DataManager::Instance().specialboxData;
    auto& row = Lookup<ActivityTaskConfig>(configId);
    auto& counters = Player().Counter;
    // The record and the row are tested first because the later terms read through them. The
    // counter is compared last, once the task is known to be unclaimed and its day to have come.
    return boxes && row && std::ranges::count(boxes->TaskedList, configId) == 0 &&
           !counters.IsNone() && Utils::IsNextDay(boxes->StartTime, day) &&
           counters.Get(row->TaskType) >= row->TaskRequestValue;
  }

  const int32_t day, configId;
  const std::string key;
};

}  // namespace

bool IsCheckInDue(const List<std::string>& status) {
  return CheckInStatus(status).CountClaimable() > 0;
}

void SevenDayCheckInLogic::Init() {
  if (!IsCheckInRunning()) return ClearEndedCheckIn();
  auto count = ForThisPlayer<List<std::string>>([](auto& status) {
    SetRedPointNum(RedPointConst::OpenServer_7DayCheckIn, IsCheckInDue(status));
  });
  // The second callback sends an empty list through the same count, so the dot is still decided by
  // IsCheckInDue.
  Commands::Get7thStatus(count, [count](int32_t, const std::string&) {
    count({});
    Log::Info("Close the entrance");
  });
}

void SevenDayCheckInLogic::InitEvents() {
  AddGlobalEvent(EVENT_ACTIVITY_DATA_REFRESH, Recount());
  AddGlobalEvent(EVENT_ACTIVITY_ENTRANCE_UPDATE, ClearEndedCheckIn);
  AddGlobalEvent(EVENT_GAME_LEVEL, [] {
    auto& schedule = ActivityManager::Instance();
    // The running test comes first, so the entry is looked up only during the activity. On
    // reaching the limit level the dot is lit without asking the server.
    if (IsCheckInRunning() &&
        Player().GameData->Level == schedule.ActivityList().Get(Activity::CheckIn)->LimitLevel)
      SetRedPointNum(RedPointConst::OpenServer_7DayCheckIn, 1);
  });
}

void LimitedBonusLogic::Init() {
  // A game may run without this activity, so its row is searched for without a warning.
  auto& rows = ConfigManager::Instance().GetList<ActivityConfig>();
  auto row = std::ranges::find_if(rows, [](auto& each) { return each->Id == Activity::NoonBonus; });
  // Below the opening level nothing is requested; the level event brings another try.
  if (row != rows.end() && Player().GameData->Level >= (*row)->OpenLv)
    Commands::GetDailyBenefitStatus(ForThisPlayer<Ptr<DailyBenefitdata>>(CountDailyBonus));
}

void LimitedBonusLogic::InitEvents() {
  AddGlobalEvent(EVENT_GAME_LEVEL, Recount());
  for (auto event : {DAILY_REWARD_BONUS_ACTIVITY_START, DAILY_REWARD_BONUS_ACTIVITY_END}) {
    AddGlobalEvent(event, [this](int32_t activityId) {
      // Either bonus leads to the same request, as CountDailyBonus weighs both rows together. The
      // level test in Init reads the noon row in both cases.
      if (activityId == Activity::NoonBonus || activityId == Activity::NightBonus) Init();
    });
  }
}

// Both dots go out first, since AskForGift can only light its dot. The reward dot is not set from
// the reply here: the raised event makes the handler in InitEvents read the player's climb record.
// The event is raised even when the reply is null.
void PollarisClimbLogic::Init() {
  SetRedPointNum(RedPointConst::PillarsClimb_Reward, 0);
  SetRedPointNum(RedPointConst::PillarsClimb_Gift_Free, 0);
  Commands::GetCycleActivityData(ForThisPlayer<Ptr<CycleActivityForPlayer>>([this](auto& climb) {
    Events.Raise(EVENT_POLLARS_CLIMB_DATA_REFRESH);
    if (climb && climb->RemainTime > 0) AskForGift();
  }));
}

void PollarisClimbLogic::AskForGift() {
  constexpr int32_t kFreeGift = 1301;
  Commands::GetCycleActivityPack(ForThisPlayer<List<Ptr<DailyRechargeItemData>>>([](auto& packs) {
    for (auto& pack : packs)
      if (pack->Id == kFreeGift && pack->Num == 0)
        SetRedPointNum(RedPointConst::PillarsClimb_Gift_Free, 1);
  }));
}

void PollarisClimbLogic::InitEvents() {
  // No push tells of the next pillar, and without its record the main screen has no entry for it.
  AddGlobalEvent(EVENT_ACTIVITY_DATA_REFRESH, Recount());
  // The reply to Init raises this event, so calling Init from here would send request after
  // request. A missing or finished climb leaves the dot as Init set it, which is out.
  AddGlobalEvent(EVENT_POLLARS_CLIMB_DATA_REFRESH, [] {
    auto& climb = Player().CycleActivityData;
    if (!climb || climb->RemainTime <= 0) return;
    auto reported = [&](const CycleActivityConfig&) { return climb->CurValue; };
    SetRedPointNum(RedPointConst::PillarsClimb_Reward, HasClimbReward(*climb, reported));
  });
  // Counters can run ahead of the reported value, so this handler only lights the dot and leaves
  // putting it out to the other one. Progress is looked up by the task type of each row.
  AddGlobalEvent(EVENT_COUNTER_UPDATE, [] {
    auto& climb = Player().CycleActivityData;
    auto counted = [](const CycleActivityConfig& row) {
      return PillarsClimbData::GetCompleteCount(row.TaskType);
    };
    if (climb && HasClimbReward(*climb, counted))
      SetRedPointNum(RedPointConst::PillarsClimb_Reward, 1);
  });
}

SpecialboxLogic::SpecialboxLogic() {
  constexpr int32_t kTypeOfFirstDay = 100, kDays = 7;
  for (auto& row : ConfigManager::Instance().GetList<ActivityTaskConfig>()) {
    // Activity types 100 to 106 become days 0 to 6. Type 99 gives -1 and type 107 gives 7, and
    // both are skipped as rows of other activities.
    int32_t day = row->ActivityType - kTypeOfFirstDay;
    if (day < 0 || day >= kDays) continue;
    RedPointSystem::Instance().AddRedPointNode(GetSpecialboxTaskByDay(day));
    AddSubLogic(GetSpecialboxTaskById(day, row->Id),
                std::make_unique<SpecialboxTaskLogic>(day, row->Id));
  }
}

std::string SpecialboxLogic::GetSpecialboxTaskByDay(int32_t day) {
  return RedPointSystem::NameOf(RedPointConst::SpecialboxTask) + "_D" + std::to_string(day);
}

// For day 0 and id 7 the key is the name of SpecialboxTask followed by "_D0_7", so it begins with
// the key of its day.
std::string SpecialboxLogic::GetSpecialboxTaskById(int32_t day, int32_t id) {
  return GetSpecialboxTaskByDay(day) + "_" + std::to_string(id);
}

void SpecialboxLogic::Init() {
  InitSubLogic();
  CountVideos();
  CountKeys();
  CountBowl();
}

void SpecialboxLogic::InitEvents() {
  IntSubLogicEvents();
  AddGlobalEvent(EVENT_SPECIALBOX_GET_RESULT, CountVideos);
  AddPropsEvent(Props::SpecialKey, CountKeys);
  for (auto event : {EVENT_SPECIALBOX_BOWL_BUY, EVENT_SPECIALBOX_GET_RESULT})
    AddGlobalEvent(event, CountBowl);
}

void SpecialboxLogic::CountVideos() {
  constexpr int32_t kFreeBoxes = 2;
  auto& boxes = DataManager::Instance().specialboxData;
  // This is a number, not a flag: with one video watched it shows 2 - 1 = 1. Without a record it
  // shows 0.
  SetRedPointNum(RedPointConst::Specialbox_Free, boxes ? kFreeBoxes - boxes->AdCount : 0);
}

void SpecialboxLogic::CountKeys() {
  SetRedPointNum(RedPointConst::SpecialBox_Open, GetPropsCount(Props::SpecialKey) > 0);
}

void SpecialboxLogic::CountBowl() {
  constexpr int32_t kFullBowl = 72;
  auto& boxes = DataManager::Instance().specialboxData;
  int32_t needed = GlobalNumber(kFullBowl);
  // A threshold of zero would be met by an empty bowl, so it has to be positive before the amounts
  // are compared.
  SetRedPointNum(RedPointConst::SpecialboxTask_Buy,
                 boxes && needed > 0 && boxes->TreasureNum >= needed);
}
