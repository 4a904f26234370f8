/*
 * Tells a player the current phase of the alliance war and the guild met in it. The opponent is
 * read from the open match, which asking for it may create.
 */
#include "sandbox/Handler.h"
#include "sandbox/handlers/alliancewar/Match.h"
#include "sandbox/world/Guilds.h"

namespace Sandbox {
namespace {

Command getWarPhase("ServerWarGetCurrentPhase", [](Player& player) {
  UnionAWPhaseData state;
  state.currentPhase = CurrentWarPhase();
  Period times = WarPhaseTimes(CurrentWarMatch(), state.currentPhase);
  state.totalTime = times.end - times.start;
  state.timeRemain = times.SecondsLeft();
  // The guild is tested first, as a player may have none. During registration, membership alone
  // counts as registered.
  state.isRegistered = GuildOf(player) && (state.currentPhase == WarPhase::Register ||
                                           WarGuildOf(player).IsRegistered());
  // Today is the last day of a week when both end at the same moment.
  state.isEndWeek = Today().end == ThisWeek().end;
  state.isEndSeason = Today().end == ThisSeason().end;
  return state;
});

Command getWarOpponent("ServerWarGetOpponentId", [](Player& player) {
  std::string guildId = RequireGuild(player)->Id;
  auto match = WarMatchOf(player.server, guildId);
  if (!match) return UnionAWOpponentInfor();
  WarGuild opponent = OpponentInMatch(player.server, guildId, match->Number);
  return UnionAWOpponentInfor{opponent.id, opponent.name, opponent.serverId, opponent.serverName};
});

}  // namespace
}  // namespace Sandbox
