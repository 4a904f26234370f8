// Takes an event from its sign-up through its rounds to its end.
#include <algorithm>
#include <tuple>

#include "engine/base/Time.h"
#include "records/Player.h"
#include "sandbox/Handler.h"
#include "sandbox/world/AllianceWar.h"
#include "sandbox/world/GuildWar.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/kingdom/Battle.h"

namespace Sandbox::GuildWar {
namespace {

// Battles and Current.Groups run in parallel: a group's battle has the group's index. The flag for
// the timers isn't among the saved fields, so they can be set again when the state is loaded anew.
struct War {
  Event Current;
  std::vector<BattleState> Battles;  // of the groups
  bool IsOver = false;
  FIELDS(Current, Battles, IsOver)

  bool isEndAwaited = false;
};

War& TheWar(Server& server) { return server.Shared<War>("GuildWar"); }

// The id must belong to a guild of the event, because the result of the search is used unchecked.
Guild& EditGuild(Event& event, const std::string& id) {
  return *std::ranges::find(event.Guilds, id, &Guild::Id);
}

// A new member goes to the end, which keeps the indices held by soldiers valid. The reference
// lasts only until the next enrolment, which may move the vector.
Member& EnrolMember(Event& event, const std::string& roleId) {
  auto member = std::ranges::find(event.Members, roleId, &Member::RoleId);
  if (member != event.Members.end()) return *member;
  event.Members.emplace_back().RoleId = roleId;
  return event.Members.back();
}

// The guilds are settled with the first grouping; their members may change until the last one.
void EnrolGuilds(Server& server, Event& event) {
  std::vector<WarGuild> all = WarGuilds(server);
  if (event.Round == 0) {
    event.Guilds.resize(all.size());
    for (size_t i = 0; i < all.size(); ++i) event.Guilds[i].Id = all[i].id;
  }
  for (const WarGuild& each : all) {
    // A guild that appears after the first grouping has no entry in the event and is passed over.
    if (!event.FindGuild(each.id)) continue;
    Guild& guild = EditGuild(event, each.id);
    guild.Name = each.name;
    guild.ServerId = each.serverId;
    guild.ServerName = each.serverName;
    guild.Logo = each.logo;
    guild.Power = each.power;
    // Everyone is taken out first and the present members are put back below, so whoever has left
    // remains in the event without a guild.
    for (Member& member : event.Members)
      if (member.GuildId == each.id) member.GuildId.clear();
    for (size_t i = 0; i < each.members.size(); ++i) {
      Member& member = EnrolMember(event, each.members[i]);
      member.ServerId = each.serverId;
      member.GuildId = each.id;
      member.Power = each.memberPowers[i];
    }
  }
  // Members are erased only before the first round. Later, soldiers refer to them by index.
  if (event.Round == 0)
    std::erase_if(event.Members, [&](auto& member) { return !event.FindGuild(member.GuildId); });
}

// In the first round the guilds keep the order of the alliance war, which puts equals together.
void GroupNextRound(Server& server, Event& event) {
  // Must come before the round is raised, because enrolment settles the guilds only while the
  // round is 0.
  EnrolGuilds(server, event);
  std::vector<std::string> ids;
  if (++event.Round == 1)
    for (const Guild& guild : event.Guilds) ids.push_back(guild.Id);
  else
    for (const Guild* guild : event.GuildStandings()) ids.push_back(guild->Id);

  // Rounds up, so the last group may be smaller than the others.
  size_t count = (ids.size() + kGuildsOfGroup - 1) / kGuildsOfGroup;
  event.Groups.assign(count, {});
  for (size_t i = 0; i < ids.size(); ++i) {
    size_t index = i / kGuildsOfGroup;
    Group& group = event.Groups[index];
    // Numbers run backwards: in round 2 with three groups, the best group is "203" and the last
    // "201".
    group.Id = fmt::format("{}{:02}", event.Round, count - index);
    group.Area = kEdge;
    if (event.Round > 1 && index + 1 == count) group.Area = kOutside;
    // Checked last, so a lone group after the first round gets the centre although it is also the
    // last one.
    if (event.Round > 1 && index == 0) group.Area = kCenter;
    group.GuildIds.push_back(ids[i]);
    EditGuild(event, ids[i]).Rounds.push_back({group.Id, group.Area});
  }
}

void PlaceGuilds(Event& event) {
  for (const Group& group : event.Groups) {
    std::vector<Guild*> guilds;
    for (auto& id : group.GuildIds) guilds.push_back(&EditGuild(event, id));
    // Sorts from best to worst: survivors first, then those eliminated later, then by points and
    // power. A guild that fell at second 900 is placed above one that fell at 600, whatever their
    // points. Full ties keep the group's order.
    std::ranges::stable_sort(guilds, std::greater(), [](const Guild* guild) {
      const RoundResult& result = guild->Rounds.back();
      return std::tuple(!result.EliminatedAt, result.EliminatedAt, result.DragonPoint,
                        guild->Power);
    });
    for (size_t i = 0; i < guilds.size(); ++i) guilds[i]->Rounds.back().Place = int32_t(i) + 1;
  }
}

// Relies on the places set by PlaceGuilds. Raising CountedRounds at the end is what lets PlayUntil
// go on to the next round.
void CountRound(Event& event) {
  for (Guild& guild : event.Guilds) {
    RoundResult& result = guild.Rounds.back();
    result.RankPoint = RankPointsFor(result.Area, result.Place);
    for (Mine& mine : guild.Mines) mine.IsHeld = false;
  }
  ++event.CountedRounds;
}

// Catches up with the given time, one round per pass: group, play, place, count. It returns at the
// first stage that hasn't come yet and resumes there at the next call, so a first visit after two
// finished battles plays both at once.
void PlayUntil(Server& server, War& war, int64_t time) {
  Event& event = war.Current;
  while (event.CountedRounds < kRounds) {
    int32_t round = event.CountedRounds + 1;
    if (time < StageTimes(event.Number, Stage::Grouping, round).start) return;
    // Round runs ahead of CountedRounds while a round is under way, so later calls skip the
    // grouping and keep the battles.
    if (event.Round < round) {
      GroupNextRound(server, event);
      war.Battles.assign(event.Groups.size(), {});
      for (size_t i = 0; i < event.Groups.size(); ++i)
        Battle{server, event, war.Battles[i]}.Prepare(event.Groups[i]);
    }
    for (BattleState& state : war.Battles) Battle{server, event, state}.PlayUntil(time);
    // Done at each call, so the places are also current during a battle.
    PlaceGuilds(event);
    if (time < StageTimes(event.Number, Stage::Battle, round).end) return;
    CountRound(event);
  }
  // IsOver is set before the listeners run, so a nested call can't tell them again.
  if (time < StageTimes(event.Number, Stage::Distribute).start || event.Visitors.empty()) return;
  // A copy, because a listener may ask for the current event, which replaces an old one.
  if (!std::exchange(war.IsOver, true)) EndListener::TellAll(server, Event(event));
}

// An event that nobody has visited is never finished.
void FinishVisitedEvent(Server& server) {
  War& war = TheWar(server);
  if (!war.Current.Visitors.empty()) PlayUntil(server, war, Time::UnixSeconds());
}

// Once the next event has begun, nothing can be claimed any more in the one that was visited.
void CloseVisitedEvent(Server& server) {
  War& war = TheWar(server);
  if (war.Current.Visitors.empty() || war.Current.Number == Now().event) return;
  // The rest of the event is played first, so that listeners hear of its end before its closing.
  FinishVisitedEvent(server);
  // The shared state is emptied before the listeners run. If one asks for the current event, it
  // gets the new one and the closing isn't repeated.
  Event closed = std::exchange(war, {}).Current;
  CloseListener::TellAll(server, closed);
}

void AwaitEnd(Server& server) {
  War& war = TheWar(server);
  // One pair of timers per event is enough. The flag is cleared when the war is replaced, so the
  // next event gets its own.
  if (war.Current.Visitors.empty() || std::exchange(war.isEndAwaited, true)) return;
  Period end = StageTimes(war.Current.Number, Stage::Distribute);
  auto runAt = [&](int64_t time, void (*action)(Server&)) {
    // A time that has already passed gives 0 and the action is due at once.
    int64_t left = std::max<int64_t>(time - Time::UnixSeconds(), 0);
    server.After(double(left), [&server, action] { action(server); });
  };
  if (!war.IsOver) runAt(end.start, FinishVisitedEvent);
  runAt(end.end, CloseVisitedEvent);
}

Arrival resumeGuildWar([](Player& player) { AwaitEnd(player.server); });

}  // namespace

const Event& CurrentEvent(Server& server) {
  War& war = TheWar(server);
  Moment now = Now();
  CloseVisitedEvent(server);
  // Also true right after a closing, which leaves an empty war. An old event without visitors is
  // simply dropped here.
  if (war.Current.Number != now.event) {
    war = {};
    war.Current.Number = now.event;
  }
  // During the sign-up the guilds and members are refreshed at each request.
  if (war.Current.Round == 0) EnrolGuilds(server, war.Current);
  PlayUntil(server, war, Time::UnixSeconds());
  return war.Current;
}

const Event& VisitEvent(Player& player) {
  CurrentEvent(player.server);
  Event& event = TheWar(player.server).Current;
  if (!std::ranges::count(event.Visitors, player.id)) event.Visitors.push_back(player.id);
  bool takesPart = event.FindGuild(GuildIdOf(player));
  // A member who has left the guild keeps the entry and its score, but with an empty guild id.
  if (takesPart || event.FindMember(player.id)) {
    Member& member = EnrolMember(event, player.id);
    member.ServerId = Server::kId;
    member.GuildId = takesPart ? GuildIdOf(player) : "";
    member.Power = PowerOf(player);
  }
  // Has to follow the entry in Visitors, since without visitors no timers are set.
  AwaitEnd(player.server);
  return event;
}

// The battle refers to the shared war, so it must not be kept beyond the request: the next
// grouping replaces the states.
Battle BattleOfGroup(Player& asking, const std::string& groupId) {
  VisitEvent(asking);
  War& war = TheWar(asking.server);
  for (size_t i = 0; i < war.Battles.size(); ++i)
    if (war.Current.Groups[i].Id == groupId) return {asking.server, war.Current, war.Battles[i]};
  throw Refusal("No such group");
}

// The first soldier found decides, as FindSeat gives a player no second one in a round. A player
// who now has no guild counts as having fought for another.
bool HasFoughtForOtherGuild(Player& player) {
  War& war = TheWar(player.server);
  const Event& event = war.Current;
  for (const BattleState& state : war.Battles)
    for (const Soldier& soldier : state.Soldiers)
      if (event.Members[soldier.Member].RoleId == player.id)
        return event.Guilds[state.Guilds[soldier.Side]].Id != GuildIdOf(player);
  return false;
}

std::optional<Seat> FindSeat(Player& player) {
  const Group* group = VisitEvent(player).GroupOf(GuildIdOf(player));
  if (!group || HasFoughtForOtherGuild(player)) return {};
  War& war = TheWar(player.server);
  Event& event = war.Current;
  Battle battle{player.server, event, war.Battles[group - event.Groups.data()]};
  // VisitEvent has just enrolled the player, so the member exists.
  auto member = int32_t(event.FindMember(player.id) - event.Members.data());
  auto soldier = std::ranges::find(battle.state.Soldiers, member, &Soldier::Member);
  if (soldier != battle.state.Soldiers.end()) return Seat{battle, *soldier};
  auto side =
      int32_t(std::ranges::find(group->GuildIds, GuildIdOf(player)) - group->GuildIds.begin());
  // The seat refers to an element of the soldiers' vector, and adding another soldier may leave
  // that reference dangling.
  return Seat{battle, battle.AddSoldier(member, side)};
}

Seat RequireSeat(Player& player) {
  auto seat = FindSeat(player);
  if (!seat) throw Refusal("You have no place in this round");
  return *seat;
}

Seat RequireActiveSeat(Player& player) {
  // Checked before a seat is sought, because seeking one puts the player on the map.
  if (Now().stage != Stage::Battle) throw Refusal("No battle is running");
  Seat seat = RequireSeat(player);
  if (seat.battle.IsOut(seat.soldier.Side)) throw Refusal("Your Alliance is out of this round");
  return seat;
}

// Only looks, without playing the event on or counting as a visit. The number is compared because
// the stored event may be an earlier one.
bool HasVisited(Player& player) {
  const Event& event = TheWar(player.server).Current;
  return event.Number == Now().event && std::ranges::count(event.Visitors, player.id);
}

}  // namespace Sandbox::GuildWar
