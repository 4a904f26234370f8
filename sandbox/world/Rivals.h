#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

// Rivals are made-up players who never log in. Each is a `Player`, so whatever reads a player reads
// a rival too. Their `data` isn't saved but made anew each day, a little stronger; what has to
// last goes into `Own`.
namespace Sandbox {

class Player;
class Server;

constexpr int kRivalCount = 60;

// A feature's share of a rival, whose level, rank and looks are set. `Random::` gives the same
// numbers for that rival each time. Shares run in no particular order.
struct RivalShare {
  explicit RivalShare(std::function<void(Player& rival)> add);
};

// A higher index is a rival of a higher level, except while many have only just joined a guild.
std::string RivalId(int index);
bool IsRivalId(const std::string& id);

// Rivals of other servers come in bands. They are in no list of this server, and are made when
// `FindCharacter` is asked for one.
constexpr int kForeignBands = 10;
std::string ForeignRivalId(int band, int index);
std::string ServerOfForeignBand(int band);
std::string NameOfServer(const std::string& serverId);

std::vector<Player*> Rivals(Server& server);
// The rivals and every player who has a character.
std::vector<Player*> Everybody(Server& server);
// For ids that a client sends: refuses one that is nobody's.
Player& FindCharacter(Server& server, const std::string& id);

// A result for a rival in a mode that rivals don't really play: within a quarter of `typical`, and
// always the same share of it for that rival and mode.
int64_t MadeUpScore(Player& rival, const std::string& mode, double typical);

}  // namespace Sandbox
