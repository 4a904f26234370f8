#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "sandbox/world/AllianceWar.h"

namespace Sandbox {

// The treasure hunt of two matched guilds, played second by second. Side 0 has its camp in the
// south; side 1 is told every place turned round, so that its camp is in the south too.
struct TreasureMap {
  static constexpr int32_t kUndecided = -1;

  struct Walker {
    TreasureCollectPlayerInfor Face;  // its position is where the walk began
    int32_t Side = 0;
    float GoalX = 0, GoalY = 0;
    int64_t SetOut = 0;  // Unix milliseconds
    FIELDS(Face, Side, GoalX, GoalY, SetOut)

    Vec2 PlaceAt(int64_t milliseconds) const;
    void WalkTo(Vec2 goal, int64_t milliseconds);
  };

  struct Treasure {
    std::string Id;
    int32_t BuffType = 0;  // 0 is a chest
    float X = 0, Y = 0;
    int64_t Start = 0, End = 0;
    std::vector<int32_t> Points = {0, 0};  // by side
    int32_t Winner = kUndecided;
    std::vector<std::string> Present;  // who stands there, or stood there when it was decided
    std::vector<std::string> ClaimedBy;
    FIELDS(Id, BuffType, X, Y, Start, End, Points, Winner, Present, ClaimedBy)
  };

  std::string Id;
  int64_t Match = 0, PlayedUntil = 0;
  std::vector<std::string> GuildIds;  // by side
  std::vector<Walker> Walkers;
  std::vector<Treasure> Treasures;  // the decided ones too
  FIELDS(Id, Match, PlayedUntil, GuildIds, Walkers, Treasures)

  static TreasureMap Make(Server& server, int64_t match, const WarGuild& one,
                          const WarGuild& other);
  // Turns a place of the map into what that side is told, and back.
  static Vec2 SeenBy(int32_t side, Vec2 place) { return side == 0 ? place : -place; }

  int32_t SideOf(const std::string& guildId) const { return guildId == GuildIds[0] ? 0 : 1; }
  Walker* FindWalker(const std::string& roleId);
  Walker& AddWalker(Player& member, int32_t side, Vec2 place);
  void PlayUntilNow();
  WarBuffs BuffsOf(int32_t side) const;

 private:
  void PlaceWave(int32_t wave);
  void SendRivals(int32_t side, size_t firstTreasure, const std::vector<int32_t>& counts);
  void Collect(Treasure& treasure);
  void SendHome(const Treasure& treasure, int32_t side);
};

}  // namespace Sandbox
