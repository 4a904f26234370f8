#include "net/commands/Activities.h"

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "records/Activities.h"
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

const OnSuccess getRankDataList(GetRankDataList,
                                [](const Ptr<GeneralRank::GeneralRankData>& ranking, int32_t type) {
                                  ranking->_type = type;
                                  Events.Raise(EVENT_GENERAL_RANK_DATA, ranking);
                                });

const OnSuccess getCarouselActivityData(GetCarouselActivityData,
                                        [](const Ptr<SpecialboxData>& boxes) {
                                          if (!boxes) return;
                                          DataManager::Instance().specialboxData = boxes;
                                          Events.Raise(EVENT_SPECIALBOX_GET_RESULT);
                                        });
const OnSuccess getCarouselActivityRewards(GetCarouselActivityRewards,
                                           [](const Assets& won, int32_t) {
                                             Events.Raise(EVENT_SPECIALBOX_GET_REWARDS, won);
                                           });
const OnSuccess getCarouselActivityRewardsByAd(GetCarouselActivityRewardsByAd,
                                               [](const Assets& won) {
                                                 Events.Raise(EVENT_SPECIALBOX_GET_REWARDS, won);
                                                 if (auto& boxes =
                                                         DataManager::Instance().specialboxData)
                                                   ++boxes->AdCount;
                                                 Events.Raise(EVENT_SPECIALBOX_GET_RESULT);
                                               });
const OnSuccess getCarouselActivityTaskReward(GetCarouselActivityTaskReward,
                                              [](const Ptr<CarouselUpdateData>& now) {
                                                if (!now) return;
                                                if (auto& boxes =
                                                        DataManager::Instance().specialboxData) {
                                                  boxes->TreasureBowl = now->TreasureBowl;
                                                  boxes->TreasureNum = now->TreasureNum;
                                                  boxes->NewTaskedList = now->NewTaskedList;
                                                }
                                                Events.Raise(EVENT_SPECIALBOX_TASK_REVICE);
                                              });

}  // namespace
}  // namespace Commands
