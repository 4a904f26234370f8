#pragma once

#include <functional>
#include <optional>

#include "battle/stage/BattleHostView.h"
#include "engine/base/Signal.h"
#include "records/modes/Arena.h"

// The codes of duels, which decide what the result screens show.
namespace DuelType {

constexpr const char* Ranked = "0";    // both players' points
constexpr const char* Friendly = "1";  // neither points nor rewards
constexpr const char* Peak = "2";      // the player's peak rank in place of points

}  // namespace DuelType

// A fight between two players, as the server has decided it.
struct Duel {
  Ptr<PvPBattleData> reply;
  PvPPlayer opponent;  // the name and the looks; the points are taken from the reply
  const char* type = DuelType::Ranked;
  std::optional<PvPPlayer> left = {};  // for a replay in which the own player didn't fight
  // Runs after the duel and its result screen have closed.
  std::function<void()> onClosed = {};
};

// Plays the duel, then shows its result. One that comes during another fight is played after it.
// Returns false for a reply without a fight.
bool OpenDuel(const Duel& duel);

// Takes the name and the looks from any of the server's records that show a player.
template <class Row>
PvPPlayer DuelistOf(const Row& row) {
  PvPPlayer duelist;
  if constexpr (requires { row.PlayerName; }) {
    duelist.name = row.PlayerName;
  } else {
    duelist.name = row.Name;
  }
  duelist.RoleType = row.RoleType;
  duelist.Outward = row.Outward;
  duelist.Arms = row.Arms;
  duelist.Title = row.Title;
  if constexpr (requires { row.Stage; }) duelist.Stage = row.Stage;
  if constexpr (requires { row.Avatar; }) {
    duelist.Avatar = row.Avatar;
    duelist.AvatarFrame = row.AvatarFrame;
  }
  if constexpr (requires { row.BuildingDeviceLevel; })
    duelist.BuildingDeviceLevel = row.BuildingDeviceLevel;
  return duelist;
}

// The base of the duel's screen, which lies in the arena.
class DuelHostView : public BattleHostView {
  COMPONENT_BASE(DuelHostView, BattleHostView)
 public:
  Signal<> CloseAction;  // after the screen has closed
};
