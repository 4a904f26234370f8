#pragma once

#include <optional>

#include "records/guild/GuildWarEnergy.h"
#include "sandbox/world/GuildWar.h"
#include "sandbox/world/kingdom/Board.h"

// One group's battle on the map. Guilds are known by their side, the index of their base.
namespace Sandbox::GuildWar {

// The bases and the centre can be attacked only between these seconds of a battle.
constexpr int64_t kProtectionEnds = 8 * 60, kProtectionReturns = 23 * 60;
constexpr int64_t kBuffsBegin = 5 * 60;
constexpr int32_t kFightSeconds = 4, kAccelerationPrice = 20;

// Each keep gives one of these to the guild that holds it.
enum Buff : int32_t { kEnergyBuff, kSoldierBuff, kRecoverBuff, kMoveBuff, kBuffCount };
// In percent: less energy lost in fights, more attack, faster recovery, shorter marches.
constexpr int32_t kBuffPercent[kBuffCount] = {20, 20, 50, 25};

// Energy returns at the base, and the reserve fills everywhere; both by the second.
constexpr int32_t kRecoveryRate = 50, kReserveRate = 5, kReserveCapacity = 5000;
constexpr int32_t kEnergyOfFruit = 1000;

// What a member's score gains. Taking a building adds the building's score.
constexpr int32_t kScoreForGuard = 10, kScoreForSoldier = 30, kScoreForDefeat = 5;

// A player or a rival on the map.
struct Soldier {
  int32_t Member = 0;  // index in the event
  int32_t Side = 0;
  bool IsRival = false;
  int32_t At = 0, To = 0;  // they differ during a march
  int64_t MarchStart = 0, Arrival = 0;
  int32_t MarchSeconds = 0;
  std::vector<int64_t> Accelerations;
  bool IsFighting = false;
  int32_t Energy = 0, MaxEnergy = 0, Reserve = 0;
  int64_t ResetAt = 0;  // of the energy, which is allowed once a battle
  int32_t Weakness = 0;
  int64_t WeakSince = 0;
  int32_t Streak = 0;
  int64_t ActsAt = 0;  // when a rival or the automatic attack decides next
  int32_t AutoTarget = kNone;
  bool OnlyGuards = false;
  // The conquest or defeat of which a player hasn't been told yet, and the one in the last reply.
  int32_t NewsSite = kNone, ToldSite = kNone;
  int64_t AskedAt = 0;  // for the map's status
  Ptr<DezariDozeror::DTO::PlayerInfo> BeatenBy;
  FIELDS(Member, Side, IsRival, At, To, MarchStart, Arrival, MarchSeconds, Accelerations,
         IsFighting, Energy, MaxEnergy, Reserve, ResetAt, Weakness, WeakSince, Streak, ActsAt,
         AutoTarget, OnlyGuards, NewsSite, ToldSite, AskedAt, BeatenBy)

  bool IsMarching() const { return At != To; }
  bool StandsAt(int32_t site) const { return At == site && To == site; }
  int32_t EnergyToLeave(int32_t weakness) const {
    return int32_t(int64_t(MaxEnergy) * WarEnergy::kPercentToLeave[weakness] / 100);
  }
};

// A building has as much energy as its guards together.
struct Holding {
  int32_t Owner = kNone;
  std::vector<int32_t> Guards;  // their energy
  int32_t BuffId = kNone;
  FIELDS(Owner, Guards, BuffId)
};

// Either a soldier or one of a site's guards.
struct Opponent {
  int32_t SoldierIndex = kNone, GuardIndex = kNone;
  FIELDS(SoldierIndex, GuardIndex)
};

// A fight is decided as it begins, and takes effect as it ends. The loser has no energy left.
struct Duel {
  int32_t Site = 0, Attacker = 0;
  Opponent Defender;
  int64_t Start = 0;
  int32_t AttackerLeft = 0, DefenderLeft = 0;
  FIELDS(Site, Attacker, Defender, Start, AttackerLeft, DefenderLeft)
};

struct BattleState {
  std::vector<int32_t> Guilds;  // by side, their indices in the event
  int64_t Start = 0, End = 0;
  int64_t Clock = 0;  // the last second that has been played
  uint32_t Dice = 0;
  int64_t MeanPower = 1;
  std::vector<Holding> Sites;
  std::vector<Soldier> Soldiers;
  std::vector<Duel> Duels;
  int32_t StreakHolder = kNone;
  bool AreRivalsIdle = false;
  FIELDS(Guilds, Start, End, Clock, Dice, MeanPower, Sites, Soldiers, Duels, StreakHolder,
         AreRivalsIdle)
};

// The rules, applied to a saved state. All chance comes from the state's dice, so a battle goes the
// same way whether it is played second by second or at once.
class Battle {
 public:
  Server& server;
  Event& event;
  BattleState& state;
  const Board& board = Board::Get();

  // Sets up the map for a group of the event's latest round, with its rivals at their bases.
  void Prepare(const Group& group);
  Soldier& AddSoldier(int32_t member, int32_t side);
  void PlayUntil(int64_t time);

  Guild& GuildOn(int32_t side) const { return event.Guilds[state.Guilds[side]]; }
  Member& MemberOf(const Soldier& soldier) const { return event.Members[soldier.Member]; }
  int32_t IndexOf(const Soldier& soldier) const {
    return int32_t(&soldier - state.Soldiers.data());
  }
  bool IsOut(int32_t side) const { return GuildOn(side).Rounds.back().EliminatedAt != 0; }
  bool IsHome(const Soldier& soldier) const { return soldier.StandsAt(board.bases[soldier.Side]); }
  bool MustRest(const Soldier& soldier) const;  // at the base, for lack of energy
  // Whether the soldier stands at the site and can be fought. One who must rest can't.
  bool IsPresent(const Soldier& soldier, int32_t site) const;
  bool IsProtectionOn() const;
  bool HasBuff(int32_t side, Buff buff) const;
  int32_t RecoveryRateOf(int32_t side) const;
  // Whether the guild holds the site, or holds one that borders it and may attack it now.
  bool CanReach(int32_t side, int32_t site) const;
  bool CanMarch(const Soldier& soldier, int32_t site) const;
  int32_t MarchSeconds(const Soldier& soldier, int32_t site) const;
  bool CanAccelerate(const Soldier& soldier) const;
  bool IsGuardFighting(int32_t site, int32_t guard) const;
  // As the client knows a soldier or a guard, with the energy of this moment.
  Ptr<DezariDozeror::DTO::TilePlayerStatus> Describe(int32_t site, Opponent who) const;

  // Each order returns whether the rules allow it.
  bool March(Soldier& soldier, int32_t site);
  bool Accelerate(Soldier& soldier);
  // Attackers of other guilds must be beaten first, then the defenders, then the guards. Without a
  // role id the soldier fights the first of them who is free.
  bool Attack(Soldier& soldier, const std::string& roleId = "");
  // Returns the energy that was moved out of the reserve.
  static int32_t DrawOnReserve(Soldier& soldier, int32_t most);

  void Place(Soldier& soldier, int32_t site);
  void ChangeOwner(int32_t site, int32_t side);
  void Eliminate(int32_t side);
  int32_t Roll(int32_t limit);  // from 0, without the limit

 private:
  void PlaySecond();
  void PayHoldings();
  void RestGuards();
  void Rest(Soldier& soldier, int32_t rate);
  bool IsOpen(int32_t site) const;
  std::optional<Opponent> FindOpponent(const Soldier& soldier, const std::string& roleId) const;
  bool TakeIfUndefended(Soldier& soldier);
  void WriteConquest(int32_t side, int32_t status, int32_t otherSide, int32_t site);

  // In Duels.cpp.
  void BeginDuel(Soldier& attacker, Opponent defender);
  void EndDuel(const Duel& duel);
  void RecordFight(Soldier& soldier, const Duel& duel);
  void Win(Soldier& soldier);
  void Lose(Soldier& soldier);

  // In Tactics.cpp.
  void ActAsRival(Soldier& rival);
  void ActAutomatically(Soldier& soldier);
  int32_t ChooseTarget(const Soldier& rival);
};

// The battles of the latest round, played up to this second. This one refuses an unknown group.
Battle BattleOfGroup(Player& asking, const std::string& groupId);

// Returns whether the player has entered the latest round's map as a member of another guild.
bool HasFoughtForOtherGuild(Player& player);

// A player enters the map with the first request about it. One whose guild has no group, or who has
// fought for another guild in this round, has no seat.
struct Seat {
  Battle battle;
  Soldier& soldier;
};
std::optional<Seat> FindSeat(Player& player);
Seat RequireSeat(Player& player);
// Also refuses unless the battle runs and the player's guild is still in it.
Seat RequireActiveSeat(Player& player);

}  // namespace Sandbox::GuildWar
