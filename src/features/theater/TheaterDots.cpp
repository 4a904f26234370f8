#include <algorithm>

#include "features/theater/TheaterRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/Activities.h"
#include "progress/redpoints/ActivityTasks.h"
#include "progress/redpoints/EventDotsLogic.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/TalentTheater.h"

using namespace GameEventDef;

namespace {

class GenieTheaterLogic : public EventDotsLogic {
 public:
  GenieTheaterLogic();

 private:
  void InitEvents() override;
  void Reset() override;
  void Ask() override;
  void Count();

  Ptr<TalentTheaterData> data;
};

GenieTheaterLogic::GenieTheaterLogic()
    : EventDotsLogic(
          Activity::Theater,
          {RedPointConst::OpenServer_Genie_Task, RedPointConst::OpenServer_Genie_Threater,
           RedPointConst::OpenServer_Genie_Recharge, RedPointConst::OpenServer_Genie_Pack}) {}

void GenieTheaterLogic::InitEvents() {
  EventDotsLogic::InitEvents();
  AddPropsEvent(Props::TheatreTicket, [this] { Count(); });
  for (auto event : {EVENT_COUNTER_UPDATE, EVENT_TALENT_UPGRADE})
    AddGlobalEvent(event, [this] { Count(); });
  AddGlobalEvent(EVENT_GENIE_THREATER_DATA_REFRESH, [this] {
    data = Player().talentTheaterData;
    Count();
  });
}

void GenieTheaterLogic::Reset() {
  RedPointLogicBase::Reset();
  data = nullptr;
}

void GenieTheaterLogic::Ask() {
  Count();
  Commands::GetGenieTheaterData();
}

void GenieTheaterLogic::Count() {
  constexpr int32_t kFreePack = 1101;
  if (!IsOpen() || !data) return;
  SetRedPointNum(RedPointConst::OpenServer_Genie_Threater,
                 GetPropsCount(Props::TheatreTicket) > 0 && Theater::HasRestedFairy(Player()));
  if (auto pack = FirstWith(&TalentPickData::Id, kFreePack, data->PackList))
    SetRedPointNum(RedPointConst::OpenServer_Genie_Pack, CanTakeFreePack(pack->Num));
  auto canClaim = [](auto& task) {
    return !task->IsGetReward &&
           ActivityTasks::GetIsComplete(Lookup<ActivityTaskConfig>(task->Id), task->StartCounter);
  };
  SetRedPointNum(RedPointConst::OpenServer_Genie_Task, std::ranges::any_of(data->Task, canClaim));
}

RED_POINTS(GenieTheaterLogic)

}  // namespace
