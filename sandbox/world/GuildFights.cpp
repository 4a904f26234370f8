#include "sandbox/world/GuildFights.h"

#include <algorithm>

#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

constexpr int64_t kFirstTurnHour = 6, kTurnSpanSeconds = 15 * 3600;
constexpr double kSecondsBetweenWatches = 60;

// A number from 0 up to 1 that belongs to the key. It draws none of the game's random numbers.
double FractionOf(const std::string& key) {
  uint64_t hash = 0xCBF29CE484222325;
  for (unsigned char letter : key) hash = (hash ^ letter) * 0x100000001B3;
  hash = (hash ^ hash >> 32) * 0x9E3779B97F4A7C15;
  return double(hash >> 40) / double(1 << 24);
}

// An estimate, since resolving the fights of all rivals would hold up a login. With rising levels
// skills and companions add ever more to the plain blows.
double UsualDamageOf(const Player& rival) {
  double blows = std::max(15.0, rival.data.GameData->Level / 2.0);
  return blows * double(rival.data.AttributeInfo->Attack);
}

struct LoginCount {
  int32_t Logins = 0;
  FIELDS(Logins)
};

std::vector<std::function<void(Player&)>>& Watchers() {
  static std::vector<std::function<void(Player&)>> watchers;
  return watchers;
}

int32_t& LoginsOf(Player& player) {
  return player.server.Unsaved<LoginCount>("Logins " + player.id).Logins;
}

// The timers of an earlier login end, so that only one chain of them runs.
void WatchAfter(Player& player, double seconds, int32_t login) {
  player.server.After(seconds, [&player, login] {
    if (!player.line || login != LoginsOf(player)) return;
    WatchAfter(player, kSecondsBetweenWatches, login);
    for (auto& run : Watchers()) run(player);
  });
}

Arrival startWatching([](Player& player) { WatchAfter(player, 1, ++LoginsOf(player)); });

}  // namespace

WhileOnline::WhileOnline(std::function<void(Player&)> run) { Watchers().push_back(std::move(run)); }

List<Ptr<UnionRewards>> AsGuildRewards(const Items& items) {
  List<Ptr<UnionRewards>> rewards = kEmpty;
  for (auto& item : items) rewards.push_back(New<UnionRewards>(item.Id, int32_t(item.Count)));
  return rewards;
}

std::vector<RivalTurn> RivalTurns(Server& server, const UnionData& guild, const std::string& deed,
                                  int32_t turnsADay, int64_t from, int64_t until) {
  std::vector<RivalTurn> turns;
  for (int64_t day = Today().number; TimeOnDay(day + 1, 0, 0) > from; --day) {
    int64_t morning = TimeOnDay(day, kFirstTurnHour, 0);
    for (auto& member : guild.Members) {
      if (!IsRivalId(member->RoleId)) continue;
      for (int32_t turn = 0; turn < turnsADay; ++turn) {
        std::string key = fmt::format("{} {} {} {}", deed, member->RoleId, day, turn);
        int64_t time = morning + int64_t(FractionOf(key) * kTurnSpanSeconds);
        if (time <= std::max(from, member->JoinTime) || time > until) continue;
        double usual = UsualDamageOf(server.FindPlayer(member->RoleId));
        double luck = 0.75 + FractionOf("luck " + key) / 2;
        turns.push_back({time, member, int64_t(usual * luck)});
      }
    }
  }
  std::ranges::stable_sort(turns, {}, &RivalTurn::time);
  return turns;
}

}  // namespace Sandbox
