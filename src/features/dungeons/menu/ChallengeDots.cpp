/*
 * Sets the red dots of the challenge menu from the tickets, fights and tower steps that are
 * waiting. Init counts once from the data at hand, then asks the server for the tower and, if no
 * ladder is held, for the peak arena. InitEvents ties the same counting functions to events, so
 * that later changes reach the dots. These functions are static and keep no state, so they can run
 * at any time and in any order.
 */
#include "data/DungeonData.h"
#include "data/DungeonTries.h"
#include "data/PeakLadder.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/Arena.h"
#include "net/commands/Campaign.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"
#include "records/modes/PeakRules.h"

using namespace GameEventDef;

namespace {

// The challenge menu: both arenas, the secret realm and the tower.
class FubenLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  static void CountTickets();
  static void CountRealmFights();
  static void CountTowerSteps();
};

void FubenLogic::Init() {
  CountTickets();
  CountRealmFights();
  CountTowerSteps();
  if (IsUnlock(Feature::Tower)) Commands::GetDungeonTowerData();
  // Each question may bring other rivals than those that the player sees.
  if (IsUnlock(Feature::PeakArena) && !PeakLadder::Current())
    Commands::GetPeak(ForThisPlayer<Ptr<TopBattlePeakData>>(PeakLadder::Store));
}

void FubenLogic::InitEvents() {
  // CountTickets skips a locked arena, so an arena that opens later gets its dot through this
  // event.
  for (Feature arena : {Feature::Arena, Feature::PeakArena}) AddUnlockEvent(arena, CountTickets);
  AddPropsEvent(Props::ArenaTicket, CountTickets);
  AddPropsEvent(Props::PeakTicket, CountTickets);
  AddGlobalEvent(EVENT_PEAK_LADDER_UPDATE, [] {
    SetRedPointNum(RedPointConst::Fuben_TopBattle_Reward,
                   Peak::HasClaimableReward(PeakLadder::Current()));
  });
  AddGlobalEvent(EVENT_DUNGEON_TRIES_UPDATE, CountRealmFights);
  AddUnlockEvent(Feature::SecretRealm, CountRealmFights);
  AddGlobalEvent(EVENT_DUNGEON_RUN_UPDATE, CountTowerSteps);
  AddGlobalEvent(EVENT_DUNGEON_PICK_USED, CountTowerSteps);
}

void FubenLogic::CountRealmFights() {
  // While the realm is locked its dot is left untouched. The comparison gives 1 or 0, so the dot
  // marks that a fight is left and not how many.
  if (IsUnlock(Feature::SecretRealm))
    SetRedPointNum(RedPointConst::Fuben_Genie_Btn,
                   DungeonTries::RealmFights() < DungeonTries::kRealmFightsADay);
}

// Checks no unlock, unlike the other counts: both dots follow the run alone.
void FubenLogic::CountTowerSteps() {
  auto& run = DungeonData::Instance();
  SetRedPointNum(RedPointConst::Fuben_Dungeon_Quick, run.IsPassState());
  SetRedPointNum(RedPointConst::Fuben_Dungeon_Pick, run.HasPicksToUse());
}

void FubenLogic::CountTickets() {
  if (IsUnlock(Feature::Arena))
    SetRedPointNum(RedPointConst::Fuben_PVP_Btn, GetPropsCount(Props::ArenaTicket) > 0);
  if (IsUnlock(Feature::PeakArena))
    SetRedPointNum(RedPointConst::Fuben_TopBattle_Ticket, GetPropsCount(Props::PeakTicket) > 0);
}

RED_POINTS(FubenLogic)

}  // namespace
