#include "features/theater/TheaterRules.h"

#include <algorithm>
#include <tuple>

#include "data/DataManager.h"
#include "features/eventwidgets/ActivityCells.h"
#include "features/eventwidgets/InTableOrder.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Talent.h"
#include "records/growth/TalentTheater.h"

namespace Theater {

std::string RangeOfShow(const GenieTheaterConfig& show, const List<int32_t>& cast) {
  auto sum = [&](int32_t bound) {
    int64_t total = Utils::TryGetValue(show.BaseIntegral, bound);
    for (int32_t id : cast)
      if (auto& talent = Lookup<TalentConfig>(id))
        total += Utils::TryGetValue(talent->PopularityValue, bound);
    return total;
  };
  return Format("{0}-{1}", sum(0), sum(1));
}

std::string RangeOfTalent(const TalentConfig& talent) {
  return Format("{0}-{1}", Utils::TryGetValue(talent.PopularityValue, 0),
                Utils::TryGetValue(talent.PopularityValue, 1));
}

std::string NameOfShow(const GenieTheaterConfig& show) {
  return Utils::TextOf("Theater", show.Id, "_show_name");
}

int32_t LevelOfTalent(const GamePlayerData& player, int32_t talentId) {
  return player.Talent ? player.Talent->GetLevel(talentId) : 0;
}

bool HasPerformed(const GamePlayerData& player, int32_t talentId) {
  auto& theater = player.talentTheaterData;
  return theater && std::ranges::count(theater->ShowedList, talentId) > 0;
}

bool HasRestedFairy(const GamePlayerData& player) {
  auto canPerform = [&](auto& entry) {
    return LevelOfTalent(player, entry.first) > 0 && !HasPerformed(player, entry.first);
  };
  return player.Talent && std::ranges::any_of(player.Talent->AllTalents, canPerform);
}

std::vector<Ptr<TalentConfig>> TalentsInPickOrder(const GamePlayerData& player,
                                                  const List<int32_t>& picked) {
  auto& rows = ConfigManager::Instance().GetList<TalentConfig>();
  std::vector<Ptr<TalentConfig>> talents(rows.begin(), rows.end());
  std::ranges::sort(talents, {}, [&](const Ptr<TalentConfig>& row) {
    int32_t level = LevelOfTalent(player, row->Id);
    if (std::ranges::count(picked, row->Id) > 0) return std::tuple(0, -row->Quality, 0, row->Id);
    if (level < 1) return std::tuple(3, 0, 0, row->Id);
    if (HasPerformed(player, row->Id)) return std::tuple(2, 0, 0, row->Id);
    return std::tuple(1, -row->Quality, -level, row->Id);
  });
  return talents;
}

List<int32_t> BestFirst(List<int32_t> talentIds) {
  std::ranges::stable_sort(talentIds.Edit(), std::greater(), [](int32_t id) {
    auto& row = Lookup<TalentConfig>(id);
    return row ? row->Quality : 0;
  });
  return talentIds;
}

std::vector<EventTask> TasksInOrder() {
  std::vector<EventTask> tasks;
  auto& theater = Player().talentTheaterData;
  if (!theater) return tasks;
  auto isOfTheater = [](const ActivityTaskConfig& row) {
    return row.ActivityId == Activity::Theater;
  };
  for (auto& task :
       InTableOrder<ActivityTaskConfig>(theater->Task, &TalentTaskData::Id, isOfTheater))
    tasks.push_back({Lookup<ActivityTaskConfig>(task->Id), task->StartCounter, task->IsGetReward});
  SortTasks(tasks);
  return tasks;
}

}  // namespace Theater
