#pragma once

#include <string>
#include <vector>

#include "records/guild/GuildWarMap.h"

// What the player is offered at a building. The server decides what really happens.
namespace GuildWar {

namespace DTO = DezariDozeror::DTO;

// The player's part of the last map status.
struct Situation {
  std::string roleId, unionId;
  Cell position, destination;
  bool isMoving = false, isFighting = false, canAccelerate = false;

  static Situation OfPlayer();
};

// In the order of the panel's buttons.
enum class TileButton { Attack, Move, Accelerate, AttackOff, MoveOff, AccelerateOff };
TileButton ButtonFor(const DTO::TileStatus& tile, Cell target, const Situation& player);

// The players who defend a building: those who wait, then those who fight.
std::vector<Ptr<DTO::TilePlayerStatus>> DefendingPlayers(const DTO::TileStatus& tile);

struct TileRow {
  Ptr<DTO::TilePlayerStatus> player;  // none in the row between the players and the guards
  Ptr<DTO::TilePlayerStatus> rival;   // in that row: another attacker, who must be beaten first
  Cell position;
  bool showsAttack = false, enablesAttack = false;
  std::string RowId() const { return player ? player->RoleId : ""; }
};
std::vector<TileRow> AttackRows(const DTO::TileStatus& tile, Cell target, const Situation& player,
                                bool isOnTile);
std::vector<TileRow> DefenseRows(const DTO::TileStatus& tile, Cell target, const Situation& player,
                                 bool isOnTile);

struct FightRow {
  Ptr<DTO::TileFighting> fight;
  Cell position;
};
// The fights that began less than five seconds ago.
std::vector<FightRow> FightRows(const DTO::TileStatus& tile, Cell target, int64_t now);
// Returns whether the same players fight each other in both lists.
bool CompareFightingPlayers(const List<Ptr<DTO::TileFighting>>& a,
                            const List<Ptr<DTO::TileFighting>>& b);

// Allows one action at a time, and the next one two whole seconds after its end. An action that
// gets no answer stops blocking after five seconds.
class ClickGuard {
 public:
  bool CanSendRequest(int64_t now) const;
  // Returns the number with which this action's reply or refusal calls OnReceiveResponse.
  int32_t Begin(int64_t now);
  void OnReceiveResponse(int32_t action, int64_t now);

 private:
  int32_t lastAction = 0;
  bool WaitingForResponse = false;
  int64_t sendTimestamp = 0, ButtonClickTimestamp = 0;
};

}  // namespace GuildWar
