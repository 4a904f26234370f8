#include "driver/guided/DailyPlay.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "data/DataManager.h"
#include "data/replies/DragonValley.h"
#include "driver/Application.h"
#include "driver/Autopilot.h"
#include "driver/Differences.h"
#include "driver/guided/GuidedPlayer.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include "features/valley/ValleyRules.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "net/Command.h"
#include "net/commands/Activities.h"
#include "net/commands/Campaign.h"
#include "net/commands/DragonValley.h"
#include "net/commands/Goddesses.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rivals.h"

namespace {

// Who plays an hour a day finds something new in each of the first sittings.
constexpr double kHour = 3600;
constexpr int32_t kDaysWithNews = 14, kMostSittingsWithoutNews = 6;
constexpr int kLowestPlace = Sandbox::kRivalCount * 2 / 3;
// Long enough for the client to repeat or undo the requests that were lost last.
constexpr double kSecondsToAgree = 30;
constexpr int kTriesToAgree = 4;

// In turn at noon and in the evening, for two sittings each at a time when the daily look into the
// guild meets the choice of lanes in its war, then the treasure hunt.
void SleepUntilSitting(Autopilot& pilot, int32_t sitting, int32_t nights) {
  int64_t start = Sandbox::TimeOnDay(Sandbox::Today().number + nights, sitting % 2 == 0 ? 12 : 19,
                                     sitting / 2 % 2 == 0 ? 20 : 25);
  pilot.application.SkipTime(start - Time::UnixSeconds());
}

// A rank is news twice: when the hero may rise to it, and when he has it.
struct Rank {
  int32_t id = 0;
  bool isNextDue = false;
  bool operator==(const Rank&) const = default;
};

Rank RankOfHero() {
  int32_t id = Player().UpgradeTask->LevelTaskId;
  return {id, Player().GameData->Level >= Lookup<LevelTaskConfig>(id)->MaxLevel};
}

// What has opened so far, the hero's rank, and what the main screen announces.
struct News {
  std::set<int32_t> features;
  Rank rank;
  std::string announcement;
  int32_t sittingsWithout = 0;

  // Returns the features that have opened since the last call.
  std::vector<int32_t> Read();
};

std::vector<int32_t> News::Read() {
  std::vector<int32_t> opened;
  for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>())
    if (DataManager::Instance().IsUnlock(Feature(row->Id)) && features.insert(row->Id).second)
      opened.push_back(row->Id);
  std::string before = std::exchange(announcement, Scene::Find("ComingUp")->Get<Text>()->GetText());
  Rank rankBefore = std::exchange(rank, RankOfHero());
  bool isNew = !opened.empty() || rank != rankBefore || announcement != before;
  sittingsWithout = isNew ? 0 : sittingsWithout + 1;
  return opened;
}

int PlaceAmongRivals(Autopilot& pilot) {
  auto own = Sandbox::PowerOf(pilot.PlayerOnServer());
  auto isStronger = [own](Sandbox::Player* rival) { return Sandbox::PowerOf(*rival) > own; };
  return 1 + int(std::ranges::count_if(Sandbox::Rivals(pilot.Server()), isStronger));
}

// Some records change on the client only by the query that their screen sends. After a lost reply
// they stay behind until the player's next look, which is made up for here.
void RepeatQueries() {
  Valley::EnterRunningVersion();
  Commands::GetDragonExploring();
  Commands::GetFairyData();
  Commands::GetDungeonTowerData();
  Commands::GetGenieTheaterData();
}

void RequireAgreement(Autopilot& pilot, GuidedPlayer& player) {
  for (int tries = 0; tries < kTriesToAgree; ++tries) {
    auto differences = FindDifferences(Player(), pilot.PlayerOnServer().data);
    if (differences.empty()) return;
    Log::Info("client and server still differ: {}", fmt::join(differences, "; "));
    if (tries > 0) {
      RepeatQueries();
      player.Play(kSecondsToAgree);
      player.PutAway();
      // The client forgets a piece whose sale is refused, until the server lists it again.
      auto& onServer = pilot.PlayerOnServer();
      onServer.Push("TempEquipmentsUpdate", onServer.data.GameData->TempEquipments);
    }
    pilot.Wait(kSecondsToAgree);
  }
  AwaitAgreement(pilot, 0);
}

// Returns what is wrong with the pace of the game.
std::vector<std::string> CheckEvening(Autopilot& pilot, GuidedPlayer& player, const Habit& habit,
                                      News& news) {
  int32_t day = Sandbox::ServerOpenDay(pilot.Server());
  auto opened = news.Read();
  int place = PlaceAmongRivals(pilot);
  auto& game = *Player().GameData;
  if (pilot.writesFiles) {
    fmt::print(
        "Day {}: level {}, forge {}, campaign {}, tower {}, power {}, place {}; opened [{}]. {}\n",
        day, game.Level, game.BuildingDeviceLevel, game.AdventureLevelId,
        Player().DungeonTowerMaxId, Sandbox::PowerOf(pilot.PlayerOnServer()), place,
        fmt::join(opened, " "), news.announcement);
    std::fflush(stdout);
  }
  RequireAgreement(pilot, player);
  std::vector<std::string> flaws;
  bool isNewsDue = day <= kDaysWithNews && habit.seconds >= kHour && habit.nightsBetween == 1;
  if (news.sittingsWithout > (isNewsDue ? 0 : kMostSittingsWithoutNews))
    flaws.push_back(fmt::format("day {}: nothing new has opened or is announced", day));
  // The rivals learn of the player's pace only overnight.
  if (day > 1 && place > kLowestPlace)
    flaws.push_back(fmt::format("day {}: the rivals are out of reach", day));
  if (day > 1 && place == 1)
    flaws.push_back(fmt::format("day {}: the rivals are left behind", day));
  return flaws;
}

// What the player has had no use for may lack a quest, a red point or an offer.
void PrintUnusedCommands(Autopilot& pilot) {
  std::vector<std::string_view> unused;
  for (auto* row : CommandRow::All()) {
    std::string_view name = row->options.cmd ? row->options.cmd : row->method;
    if (pilot.Sent(std::string(name)).empty()) unused.push_back(name);
  }
  fmt::print("Never sent: {}\n", fmt::join(unused, " "));
  std::fflush(stdout);
}

}  // namespace

void PlayDaily(Autopilot& pilot, const Habit& habit) {
  GuidedPlayer player(pilot);
  player.insistsOnTutorials = false;
  player.itemToDoWithout = habit.itemToDoWithout;
  News news;
  std::vector<std::string> flaws;
  for (int32_t day = 1; day <= habit.days; day += habit.nightsBetween) {
    try {
      if (day > 1) SleepUntilSitting(pilot, day / habit.nightsBetween, habit.nightsBetween);
      player.Play(habit.seconds);
      player.PutAway();
      std::ranges::copy(CheckEvening(pilot, player, habit, news), std::back_inserter(flaws));
    } catch (const std::exception& failure) {
      throw std::runtime_error(fmt::format("day {}: {}", day, failure.what()));
    }
  }
  if (pilot.writesFiles) PrintUnusedCommands(pilot);
  if (!flaws.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(flaws, "\n")));
}

void RequireAllUnlocked() {
  for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>())
    if (!DataManager::Instance().IsUnlock(Feature(row->Id)))
      throw std::runtime_error(fmt::format("feature {} is locked", row->Id));
}
