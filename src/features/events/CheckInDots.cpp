/*
 * Keeps the red point of the seven-day check-in in step with the server's status, the schedule and
 * the player's level. The server is asked only while the schedule has the check-in; without it,
 * the point is cleared.
 */
#include "features/events/CheckInDots.h"

#include "data/ActivityManager.h"
#include "engine/base/Log.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "net/commands/Activities.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Activities.h"
#include "records/CheckIn.h"
#include "records/Player.h"

using namespace GameEventDef;

bool IsCheckInDue(const List<std::string>& status) {
  return CheckInStatus(status).CountClaimable() > 0;
}

namespace {

bool HasCheckIn() { return ActivityManager::Instance().HasCheckIn(); }

void ClearEndedCheckIn() {
  if (!HasCheckIn())
    RedPointSystem::Instance().SetRedPointNum(RedPointConst::OpenServer_7DayCheckIn, 0);
}

class SevenDayCheckInLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
};

void SevenDayCheckInLogic::Init() {
  if (!HasCheckIn()) return ClearEndedCheckIn();
  auto count = ForThisPlayer<List<std::string>>([](auto& status) {
    SetRedPointNum(RedPointConst::OpenServer_7DayCheckIn, IsCheckInDue(status));
  });
  // Only a refusal is treated as an empty status and ends the check-in; other codes leave this
  // callback without a change.
  Commands::Get7thStatus(count, [count](int32_t code, const std::string&) {
    if (!TcpNetworkClient::IsRefusal(code)) return;
    count({});
    Log::Info("Close the entrance");
    ActivityManager::Instance().FinishCheckIn();
  });
}

void SevenDayCheckInLogic::InitEvents() {
  AddGlobalEvent(EVENT_ACTIVITY_DATA_REFRESH, Recount());
  AddGlobalEvent(EVENT_ACTIVITY_ENTRANCE_UPDATE, ClearEndedCheckIn);
  // Lights the point without asking the server when the level equals LimitLevel. HasCheckIn is
  // tested first, because the activity's row is dereferenced after it.
  AddGlobalEvent(EVENT_GAME_LEVEL, [] {
    auto& schedule = ActivityManager::Instance();
    if (HasCheckIn() &&
        Player().GameData->Level == schedule.ActivityList().Get(Activity::CheckIn)->LimitLevel)
      SetRedPointNum(RedPointConst::OpenServer_7DayCheckIn, 1);
  });
}

RED_POINTS(SevenDayCheckInLogic)

}  // namespace
