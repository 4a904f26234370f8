/*
 * Keeps the red points of the challenge modes: the bay, the union boss, the monster king's lair,
 * the world boss and the arena, realm and tower menu. Each Init counts what is already loaded and
 * requests the rest, and the handlers from InitEvents count again as props, tries or unlocks
 * change. The bay and the union boss go round in a loop, where a reply or a finished wait leads
 * back to Init. Some counts leave a dot alone when the feature is locked or data is absent, others
 * clear it, so check which applies before moving a test.
 */
#include "progress/redpoints/logics/ChallengeLogics.h"

#include <algorithm>

#include "data/DungeonData.h"
#include "data/DungeonTries.h"
#include "data/PeakLadder.h"
#include "data/ResCollectionManager.h"
#include "engine/base/Time.h"
#include "engine/scene/Routine.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Arenas.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Times.h"
#include "net/commands/Arena.h"
#include "net/commands/Bay.h"
#include "net/commands/Campaign.h"
#include "net/commands/Guild.h"
#include "net/commands/Shop.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/guild/GuildBoss.h"
#include "records/modes/BayRules.h"
#include "records/modes/PeakRules.h"
#include "records/modes/WorldBoss.h"

using namespace GameEventDef;

// Without a bay record this hands over to LoadBay, whose reply calls Init again. By then the
// record must be where GetSelfResCollectionData finds it, or each reply would set off another
// request.
void TerritoryBayLogic::Init() {
  auto bay = ResCollectionManager::GetSelfResCollectionData();
  if (!bay) return LoadBay();
  if (!IsUnlock(Feature::Bay)) return;
  CountHire();
  SetRedPointNum(RedPointConst::Fuben_Bay_Free, BayRules::IdleSailors(*bay));
}

void TerritoryBayLogic::LoadBay() {
  if (!IsUnlock(Feature::Bay)) return;
  auto onBay = ForThisPlayer<Ptr<ResCollectionData>>([this](auto& bay) {
    if (bay) Init();
  });
  Commands::GetPlayerResCollection(Player().RoleId, onBay);
}

void TerritoryBayLogic::InitEvents() {
  AddPropsEvent(Props::SeaFrog, CountHire);
  AddGlobalEvent(EVENT_COLLECTION_FINISH, [this] { Init(); });
  // Without a connection the push that raises the other event is lost.
  AddGlobalEvent(EVENT_NET_RECONNECT, [this] { LoadBay(); });
  // The event carries the idle count itself, so the bay record is not read here.
  AddGlobalEvent(Territory_Bay_Free_Event, [](int32_t idle) {
    if (IsUnlock(Feature::Bay)) SetRedPointNum(RedPointConst::Fuben_Bay_Free, idle);
  });
}

// Repeats the unlock and record tests of Init because the props event calls it directly. If one
// fails, or no hiring cost is known, the dot keeps its state.
void TerritoryBayLogic::CountHire() {
  auto bay = ResCollectionManager::GetSelfResCollectionData();
  if (!IsUnlock(Feature::Bay) || !bay || !bay->StaffBuyCost) return;
  SetRedPointNum(RedPointConst::Fuben_Bay_Hire_Btn,
                 BayRules::CanAffordSailor(*bay, GetPropsCount(Props::SeaFrog)));
}

// The reply only decides whether to ask for the gift. The challenge dot is set by the handler of
// EVENT_UNION_BOSS_DATA_REFRESH.
void UnionBossLogic::Init() {
  if (Player().UnionId.empty()) return ClearCounts();
  Commands::GetUnionBossData(ForThisPlayer<Ptr<UnionBossData>>([this](auto& boss) {
    if (boss && boss->RemainTime > 0) AskForGift();
  }));
}

void UnionBossLogic::AskForGift() {
  constexpr int32_t kGuildBossPacks = 26, kFreeGift = 1201;
  auto onPacks = ForThisPlayer<Ptr<DailyRechargeData>>([](auto& packs) {
    auto isFree = [](auto& pack) { return pack->Id == kFreeGift && pack->Num == 0; };
    // The gift counts as free while its Num is 0. A null reply or a list without such a pack puts
    // the dot out.
    SetRedPointNum(RedPointConst::Union_Boss_Gift,
                   packs && std::ranges::any_of(packs->List, isFree));
  });
  Commands::GetDailyPurchase(kGuildBossPacks, onPacks);
}

// No push tells that the boss has come or left, or that a new day has brought new tries.
Routine UnionBossLogic::AskAtNextChange(int64_t seconds) {
  // The wait ends at the change or at the next day, whichever is first. With 3600 seconds to go
  // and a new day in 1800, it ends after 1800.
  int64_t start = Time::UnixSeconds(), change = start + seconds;
  while (Time::UnixSeconds() < change && !Utils::IsNextDay(start, 1)) co_await NextFrame();
  // Once the boss's state has changed, the old dots are wrong and go out before the new request.
  // If only the day has changed, they stay until fresh data arrives.
  if (Time::UnixSeconds() >= change) ClearCounts();
  Init();
}

void UnionBossLogic::InitEvents() {
  AddGlobalEvent(EVENT_UNION_JOIN_SUCCESS, Recount());
  AddGlobalEvent(EVENT_UNION_BOSS_DATA_REFRESH, [this](const Ptr<UnionBossData>& boss) {
    // The previous wait is stopped first, so that two countdowns do not run side by side.
    waiting.Stop();
    if (!boss) return ClearCounts();
    bool isUp = boss->RemainTime > 0;
    // While the boss is up the wait lasts until it leaves, otherwise until it comes. Both values
    // are seconds from now, and zero or less starts no wait.
    int64_t seconds = isUp ? boss->RemainTime : boss->NextOpenTime;
    if (seconds > 0) waiting = Routines::Start(nullptr, AskAtNextChange(seconds));
    // This return has to follow the start of the wait, or an absent boss would leave nothing to
    // notice its arrival.
    if (!isUp) return ClearCounts();
    SetRedPointNum(RedPointConst::Union_Boss_Challenge, boss->ChallengeTimes > 0);
  });
  AddGlobalEvent(EVENT_UNION_EXIST, [this] {
    // Ends the wait before the dots go out, since its end would call Init. The list below also
    // clears union dots that this class does not set elsewhere.
    Reset();
    ClearCounts();
    using enum RedPointConst;
    for (auto point :
         {Union_Applies, Union_Assistance, Union_Store, Union_Shop_Auction, Union_Shop_Buy,
          Union_Task_Reward, Union_Task_Finished, Union_Challenge_Inspiring,
          Union_Challenge_FightBtn, Union_Challenge_Reward_Personal, Union_Challenge_Reward_Union})
      SetRedPointNum(point, 0);
  });
}

void UnionBossLogic::Reset() {
  RedPointLogicBase::Reset();
  // A wait left running would call Init after the reset.
  waiting.Stop();
}

void UnionBossLogic::ClearCounts() {
  SetRedPointNum(RedPointConst::Union_Boss_Challenge, 0);
  SetRedPointNum(RedPointConst::Union_Boss_Gift, 0);
}

void MonsterKingHomeLogic::Init() {
  if (!IsUnlock(Feature::DevilLair)) return;
  auto& player = Player();
  // Without today's record the free dot is left as it was.
  if (auto& today = player.DailyData; today && today->DungeonDailyData)
    SetRedPointNum(RedPointConst::Fuben_DragonKing_Free,
                   today->DungeonDailyData->ResDungeonSweepTimes == 0);
  // The first row above the player's last stage is the next one, which needs rows in ascending id
  // order. With DungeonChallengeId 5, row 6 decides and the loop ends, even if the level is too
  // low.
  for (auto& stage : ConfigManager::Instance().GetList<EggDungeonConfig>())
    if (stage->Id > player.GameData->DungeonChallengeId)
      return SetRedPointNum(RedPointConst::Fuben_DragonKing_Fight,
                            player.GameData->Level >= stage->UnlockLevel);
  // Reached only when no stage is left.
  SetRedPointNum(RedPointConst::Fuben_DragonKing_Fight, 0);
}

void MonsterKingHomeLogic::InitEvents() {
  AddGlobalEvent(EVENT_GAME_LEVEL, Recount());
  AddGlobalEvent(EVENT_MONSTER_KING_TIME_UPDATE, Recount());
  AddGlobalEvent(EVENT_DUNGEON_TRIES_UPDATE, Recount());
  AddUnlockEvent(Feature::DevilLair, Recount());
}

// Adds one node for each table row, under the same index that CountBoxes later counts up to. Both
// must walk the whole table in the same order.
WorldBossLogic::WorldBossLogic() {
  auto boxes = int32_t(ConfigManager::Instance().GetList<WorldBossTargetConfig>().size());
  for (int32_t index = 0; index < boxes; ++index)
    RedPointSystem::Instance().AddRedPointNode(GetRewardBoxKey(index));
}

std::string WorldBossLogic::GetRewardBoxKey(int32_t index) {
  return RedPointSystem::NameOf(RedPointConst::Fuben_WorldBoss_RewardBox, index);
}

void WorldBossLogic::Init() {
  CountBoxes();
  CountTickets();
  CountFights();
}

void WorldBossLogic::InitEvents() {
  AddGlobalEvent(EVENT_WORLD_BOSS_DATA_UPDATE, CountBoxes);
  AddPropsEvent(Props::WheelTicket, CountTickets);
  AddGlobalEvent(EVENT_WORLD_BOSS_ACTIVE_UPDATE, CountFights);
  AddGlobalEvent(EVENT_WORLD_BOSS_CHALLENGETIMES_UPDATE, CountFights);
  AddUnlockEvent(Feature::WorldBoss, Recount());
}

void WorldBossLogic::CountBoxes() {
  auto& boss = DataManager::Instance().worldBossData;
  int32_t index = 0;
  // The index advances for each row, due or not, to stay in line with the nodes. A locked feature
  // or a missing record puts all the boxes out rather than leaving them.
  for (auto& box : ConfigManager::Instance().GetList<WorldBossTargetConfig>())
    SetRedPointNum(GetRewardBoxKey(index++), IsUnlock(Feature::WorldBoss) && boss &&
                                                 !boss->DamageReward.contains(box->Id) &&
                                                 boss->WorldBossDamage >= box->RequestDamage);
}

void WorldBossLogic::CountTickets() {
  // A locked feature counts as no tickets, which clears both dots. With 3 tickets only the first
  // is lit, with 12 both are.
  int64_t tickets = IsUnlock(Feature::WorldBoss) ? GetPropsCount(Props::WheelTicket) : 0;
  SetRedPointNum(RedPointConst::Fuben_WorldBoss_Turntable_One, tickets >= 1);
  SetRedPointNum(RedPointConst::Fuben_WorldBoss_Turntable_Ten, tickets >= 10);
}

void WorldBossLogic::CountFights() {
  auto& boss = DataManager::Instance().worldBossData;
  auto& activity = DataManager::Instance().worldBossActivety;
  bool canFight = IsUnlock(Feature::WorldBoss) && activity && activity->Status && boss &&
                  boss->ChallengeTimes >= 1;
  // A sweep needs all that a fight needs and, besides, damage already recorded.
  SetRedPointNum(RedPointConst::Fuben_WorldBoss_Sweep, canFight && boss->Damage != 0);
  SetRedPointNum(RedPointConst::Fuben_WorldBoss_Battle, canFight);
}

void FubenLogic::Init() {
  CountTickets();
  CountRealmFights();
  // Neither request sets a dot from here. The peak reply goes to PeakLadder, and the reward dot is
  // worked out from the stored ladder on EVENT_PEAK_LADDER_UPDATE.
  if (IsUnlock(Feature::Tower)) Commands::GetDungeonTowerData();
  if (IsUnlock(Feature::PeakArena))
    Commands::GetPeak(ForThisPlayer<Ptr<TopBattlePeakData>>(PeakLadder::Store));
}

void FubenLogic::InitEvents() {
  AddPropsEvent(Props::ArenaTicket, CountTickets);
  AddPropsEvent(Props::PeakTicket, CountTickets);
  AddGlobalEvent(EVENT_PEAK_LADDER_UPDATE, [] {
    SetRedPointNum(RedPointConst::Fuben_TopBattle_Reward,
                   Peak::HasClaimableReward(PeakLadder::Current()));
  });
  AddGlobalEvent(EVENT_DUNGEON_TRIES_UPDATE, CountRealmFights);
  AddUnlockEvent(Feature::SecretRealm, CountRealmFights);
  AddGlobalEvent(EVENT_DUNGEON_RUN_UPDATE, [] {
    SetRedPointNum(RedPointConst::Fuben_Dungeon_Quick, DungeonData::Instance().IsPassState());
  });
}

void FubenLogic::CountRealmFights() {
  if (auto& today = Player().DailyData;
      IsUnlock(Feature::SecretRealm) && today && today->DungeonDailyData)
    SetRedPointNum(RedPointConst::Fuben_Genie_Btn,
                   DungeonTries::RealmFights() < DungeonTries::kRealmFightsADay);
}

// Runs for either ticket and counts both, each behind its own unlock. A locked arena leaves its
// dot untouched.
void FubenLogic::CountTickets() {
  if (IsUnlock(Feature::Arena))
    SetRedPointNum(RedPointConst::Fuben_PVP_Btn, GetPropsCount(Props::ArenaTicket) > 0);
  if (IsUnlock(Feature::PeakArena))
    SetRedPointNum(RedPointConst::Fuben_TopBattle_Ticket, GetPropsCount(Props::PeakTicket) > 0);
}
