#pragma once

#include "records/growth/DragonValley.h"
#include "sandbox/Handler.h"

// The dragon valley's two versions take turns, a week each. Every run begins with an empty valley.
namespace Sandbox {

// A player's part in one run.
struct ValleyRun {
  int64_t Week = 0;
  int64_t Gathered = 0;  // crystals, by which the players are ranked
  Ptr<DragonExploringData> Record;
  FIELDS(Week, Gathered, Record)

  const ValleyVersion& Version() const;
};

// Refuses unless this version is open to the player.
ValleyRun& RequireValley(Player& player, const ValleyVersion& version);
// Adds what the dragons have dug since the last time. It must run before a slot changes.
void AccrueIncome(ValleyRun& run);
// Empties the slot in which the dragon digs, if there is one.
void RecallFromValley(Player& player, int64_t dragonId);
// Moves a dragon of the player into a slot, in place of the one that is there.
void PlaceInValley(Player& player, ValleyRun& run, int32_t areaRowId, int32_t pos,
                   int64_t dragonId);

// Serves a command of both versions; the second has "V2" after its name.
template <class... Parameters>
struct ValleyCommand {
  template <class Handler>
  ValleyCommand(const std::string& name, Handler handler)
      : first(name, In(kFirstValley, handler)), second(name + "V2", In(kSecondValley, handler)) {}

 private:
  template <class Handler>
  static auto In(ValleyVersion version, Handler handler) {
    return [version, handler](Player& player, Parameters... arguments) {
      return handler(player, RequireValley(player, version), arguments...);
    };
  }

  Command first, second;
};

}  // namespace Sandbox
