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
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "net/Command.h"
#include "net/commands/Activities.h"
#include "net/commands/Campaign.h"
#include "net/commands/DragonValley.h"
#include "net/commands/Goddesses.h"
#include "records/Equipment.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rivals.h"

namespace {

constexpr int32_t kDaysWithNews = 14, kMostDaysWithoutNews = 6;  // six in the weeks after
constexpr int kLowestPlace = Sandbox::kRivalCount * 2 / 3;
// Long enough for the client to repeat or undo the requests that were lost last.
constexpr double kSecondsToAgree = 30;
constexpr int kTriesToAgree = 4;

// In turn at noon and in the evening, for two days each at a time when the daily look into the
// guild meets the choice of lanes in its war, then the treasure hunt.
void SleepUntilNextSitting(Autopilot& pilot) {
  int64_t tomorrow = Sandbox::Today().number + 1;
  int64_t sitting =
      Sandbox::TimeOnDay(tomorrow, tomorrow % 2 == 0 ? 12 : 19, tomorrow / 2 % 2 == 0 ? 20 : 25);
  pilot.application.SkipTime(sitting - Time::UnixSeconds());
}

// What has opened so far, and what the main screen announces.
struct News {
  std::set<int32_t> features;
  std::string announcement;
  int32_t daysWithout = 0;

  // Returns the features that have opened since the last call.
  std::vector<int32_t> Read();
};

std::vector<int32_t> News::Read() {
  std::vector<int32_t> opened;
  for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>())
    if (DataManager::Instance().IsUnlock(Feature(row->Id)) && features.insert(row->Id).second)
      opened.push_back(row->Id);
  std::string before = std::exchange(announcement, Scene::Find("ComingUp")->Get<Text>()->GetText());
  bool isNew = !opened.empty() || announcement != before;
  daysWithout = isNew ? 0 : daysWithout + 1;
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
      // The client forgets a piece whose sale is refused, until the server lists it again.
      auto& onServer = pilot.PlayerOnServer();
      onServer.Push("TempEquipmentsUpdate", onServer.data.GameData->TempEquipments);
      player.Play(kSecondsToAgree);
      player.PutAway();
    }
    pilot.Wait(kSecondsToAgree);
  }
  AwaitAgreement(pilot, 0);
}

void CheckEvening(Autopilot& pilot, GuidedPlayer& player, News& news) {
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
  if (news.daysWithout > (day <= kDaysWithNews ? 0 : kMostDaysWithoutNews))
    throw std::runtime_error("nothing new has opened or is announced");
  if (place > kLowestPlace) throw std::runtime_error("the rivals are out of reach");
  // The rivals learn of the player's pace only overnight.
  if (place == 1 && day > 1) throw std::runtime_error("the rivals are left behind");
}

// What the player has had no use for may lack a quest, a red point or an offer.
void PrintUnusedCommands(Autopilot& pilot) {
  std::vector<std::string_view> unused;
  for (auto* row : CommandRow::All()) {
    std::string_view name = row->options.cmd ? row->options.cmd : row->method;
    if (pilot.Sent(std::string(name)).empty()) unused.push_back(name);
  }
  fmt::print("Never sent: {}\n", fmt::join(unused, " "));
}

}  // namespace

void PlayDaily(Autopilot& pilot, double seconds, int32_t days) {
  GuidedPlayer player(pilot);
  player.insistsOnTutorials = false;
  News news;
  for (int32_t day = 1; day <= days; ++day) {
    try {
      if (day > 1) SleepUntilNextSitting(pilot);
      player.Play(seconds);
      player.PutAway();
      CheckEvening(pilot, player, news);
    } catch (const std::exception& failure) {
      throw std::runtime_error(fmt::format("day {}: {}", day, failure.what()));
    }
  }
  if (pilot.writesFiles) PrintUnusedCommands(pilot);
}

void RequireAllUnlocked() {
  for (auto& row : ConfigManager::Instance().GetList<UnlockConfig>())
    if (!DataManager::Instance().IsUnlock(Feature(row->Id)))
      throw std::runtime_error(fmt::format("feature {} is locked", row->Id));
}
