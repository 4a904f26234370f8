/*
 * Puts the replies to activity commands into the client's state and tells the listeners. Each
 * static OnSuccess ties a command to its handler, which writes the stored record, announces a
 * changed member or raises an event with the result. The commands that open boxes also name
 * SpecialBoxes, and their handlers pass both the record called sent and the present one to
 * CountOnce.
 */
#include "net/commands/Activities.h"

#include <algorithm>

#include "data/ActivityManager.h"
#include "data/Editing.h"
#include "data/StateChanges.h"
#include "data/replies/Counts.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "records/Activities.h"
#include "records/CheckIn.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/Ranking.h"
#include "records/Shop.h"
#include "records/growth/DragonValley.h"
#include "records/growth/TalentTheater.h"

namespace Commands {
namespace {

using namespace GameEventDef;

using Assets = List<Ptr<AssertUpdate>>;

const OnSuccess get7thStatus(Get7thStatus, [](const List<std::string>& status) {
  auto& schedule = ActivityManager::Instance();
  // The reply decides in both directions, so ReopenCheckIn is called whenever the status hasn't
  // ended, not just after a finish.
  CheckInStatus(status).HasEnded() ? schedule.FinishCheckIn() : schedule.ReopenCheckIn();
});

void StoreClimb(const Ptr<CycleActivityForPlayer>& climb) {
  // A null climb is a valid reply here: it skips this copy and is stored as null, which removes
  // the earlier activity.
  if (climb) climb->endTime = climb->RemainTime;
  if (auto& player = EditState().ServerData) player->CycleActivityData = climb;
  AnnounceChange(&GamePlayerData::CycleActivityData);
}
const OnSuccess getCycleActivityData(GetCycleActivityData, StoreClimb, OnSuccess::Stored);
// The reward's reply brings the whole record again, so it is stored in the same way as a fresh
// one.
const OnSuccess getCycleActivityReward(GetCycleActivityReward,
                                       [](const Ptr<CycleActivityForPlayer>& climb, int32_t) {
                                         StoreClimb(climb);
                                       });

void StoreSpecialBoss(const Ptr<SpecialBossData>& boss) {
  EditState().specialBossData = boss;
  AnnounceChange(&RoleState::specialBossData);
}
const OnSuccess getSpecialBossData(GetSpecialBossData, StoreSpecialBoss, OnSuccess::Stored);

void AnnounceRanking(const Ptr<GeneralRank::GeneralRankData>& ranking, int32_t type) {
  // The type arrives beside the ranking, so it has to be written into the record before the event,
  // which passes on the record alone.
  ranking->_type = type;
  Events.Raise(EVENT_GENERAL_RANK_DATA, ranking);
}
const OnSuccess getRankDataList(GetRankDataList, AnnounceRanking);

void StoreSpecialBoxes(const Ptr<SpecialboxData>& boxes) {
  EditState().specialboxData = boxes;
  AnnounceChange(&RoleState::specialboxData);
}
const OnSuccess getCarouselActivityData(GetCarouselActivityData, StoreSpecialBoxes);

using Boxes = Ptr<SpecialboxData>;

// Returns the stored pointer by reference, so a later call sees the record that StoreSpecialBoxes
// has put there meanwhile.
Boxes& SpecialBoxes() { return EditState().specialboxData; }

const OnSuccess openBoxes(GetCarouselActivityRewards, SpecialBoxes,
                          [](const Boxes& sent, const Assets& won, int32_t count) {
                            // Counted before the event, so listeners that read Num while showing
                            // the rewards come after the count.
                            CountOnce(sent, SpecialBoxes(), &SpecialboxData::Num, count);
                            Events.Raise(EVENT_SPECIALBOX_GET_REWARDS, won);
                          });
const OnSuccess openBoxByVideo(GetCarouselActivityRewardsByAd, SpecialBoxes,
                               [](const Boxes& sent, const Assets& won) {
                                 Events.Raise(EVENT_SPECIALBOX_GET_REWARDS, won);
                                 CountOnce(sent, SpecialBoxes(), &SpecialboxData::AdCount, 1);
                                 AnnounceChange(&SpecialboxData::AdCount);
                               });

void StoreBoxTasks(const Ptr<CarouselUpdateData>& update) {
  // Without stored boxes there is nothing to merge into, and only the announcement follows.
  if (auto& boxes = EditState().specialboxData) {
    boxes->TreasureBowl = update->TreasureBowl;
    boxes->TreasureNum = update->TreasureNum;
    boxes->NewTaskedList = update->NewTaskedList;
    // NewTaskedList was replaced, but TaskedList only grows: 3 and 5 with the new ids 5 and 8
    // become 3, 5 and 8. Applying the same update twice adds nothing.
    for (int32_t id : update->NewTaskedList)
      if (std::ranges::count(boxes->TaskedList, id) == 0) boxes->TaskedList.push_back(id);
  }
  AnnounceChange(&SpecialboxData::TaskedList);
}
const OnSuccess getCarouselActivityTaskReward(GetCarouselActivityTaskReward, StoreBoxTasks);

}  // namespace
}  // namespace Commands
