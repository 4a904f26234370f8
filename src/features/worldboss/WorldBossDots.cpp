/*
 * Lights the red dots of the world boss: reward boxes to claim, wheel tickets, and fights or
 * sweeps to make. Each counting method works out its dots afresh from the shared boss data, so the
 * events can call them in any order. A locked feature or missing data gives 0 and puts the dots
 * out.
 */
#include "features/worldboss/WorldBossDots.h"

#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Arenas.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/Arena.h"
#include "records/Player.h"
#include "records/modes/WorldBoss.h"

using namespace GameEventDef;

RED_POINTS(WorldBossLogic)

WorldBossLogic::WorldBossLogic() {
  // Each box needs a node of its own, named by its row's position. CountBoxes numbers the same
  // table in the same way, so the keys match.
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
  if (IsUnlock(Feature::WorldBoss)) Commands::GetWorldBoss();  // a new day has new fights
}

void WorldBossLogic::InitEvents() {
  AddGlobalEvent(EVENT_WORLD_BOSS_DATA_UPDATE, CountBoxes);
  AddPropsEvent(Props::WheelTicket, CountTickets);
  AddGlobalEvent(EVENT_WORLD_BOSS_ACTIVE_UPDATE, CountFights);
  AddGlobalEvent(EVENT_WORLD_BOSS_CHALLENGETIMES_UPDATE, CountFights);
  // Unlocking changes the result of all three counts, so everything is counted again.
  AddUnlockEvent(Feature::WorldBoss, Recount());
}

void WorldBossLogic::CountBoxes() {
  auto& boss = DataManager::Instance().worldBossData;
  int32_t index = 0;
  // A box lights up once the boss's total damage reaches its target and until its reward is taken.
  // The index moves on for unlit boxes too.
  for (auto& box : ConfigManager::Instance().GetList<WorldBossTargetConfig>())
    SetRedPointNum(GetRewardBoxKey(index++), IsUnlock(Feature::WorldBoss) && boss &&
                                                 !boss->DamageReward.Get(box->Id) &&
                                                 boss->WorldBossDamage >= box->RequestDamage);
}

void WorldBossLogic::CountTickets() {
  int64_t tickets = IsUnlock(Feature::WorldBoss) ? GetPropsCount(Props::WheelTicket) : 0;
  // With 10 tickets both dots light up, with 3 just the first.
  SetRedPointNum(RedPointConst::Fuben_WorldBoss_Turntable_One, tickets >= 1);
  SetRedPointNum(RedPointConst::Fuben_WorldBoss_Turntable_Ten, tickets >= 10);
}

void WorldBossLogic::CountFights() {
  auto& boss = DataManager::Instance().worldBossData;
  auto& activity = DataManager::Instance().worldBossActivety;
  bool canFight = IsUnlock(Feature::WorldBoss) && activity && activity->Status && boss &&
                  boss->ChallengeTimes >= 1;
  // A sweep also needs damage the player has already done, the same condition that the main
  // screen's sweep button checks.
  SetRedPointNum(RedPointConst::Fuben_WorldBoss_Sweep, canFight && boss->Damage != 0);
  SetRedPointNum(RedPointConst::Fuben_WorldBoss_Battle, canFight);
}
