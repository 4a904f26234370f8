#include "features/dungeons/menu/FuBenMenuUIView.h"

#include "data/DataManager.h"
#include "data/DungeonData.h"
#include "data/DungeonTries.h"
#include "data/EventManager.h"
#include "engine/ui/Button.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Arenas.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "records/CountLeft.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/modes/Bay.h"
#include "records/modes/WorldBoss.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(FuBenMenuItem)
SCREEN_SOURCE(FuBenMenuUI)

namespace {

std::string DescribeTickets(int32_t itemId) {
  return Localize("InstanceMenu/challenge_tickets", DataManager::Instance().GetPropsCount(itemId));
}

std::string DescribeSweeps() {
  return Localize("InstanceMenu/challenge_times", DungeonTries::SweepsLeft());
}

std::string DescribeRealmFights() {
  return Localize("InstanceMenu/challenge_times",
                  DungeonTries::kRealmFightsADay - DungeonTries::RealmFights());
}

std::string DescribeTowerLevel() {
  int32_t id = Player().DungeonTowerLevelId;
  auto& level = Lookup<DungeonTowerConfig>(id == 0 ? DungeonData::kFirstLevel : id);
  return level ? Localize("InstanceMenu/challenge_stage", level->Chapter, level->LevelNum) : "";
}

std::string DescribeWorldBoss() {
  auto& activity = DataManager::Instance().worldBossActivety;
  if (!activity) return "";
  if (activity->Status) return Localize("InstanceMenu/boss_des");
  auto& times = Lookup<WorldBossTimeConfig>(activity->ConfigId);
  if (!times) return "";
  auto opening = [&](int32_t index) { return Utils::TryGetValue(times->OpenTime, index); };
  return Localize("InstanceMenu/boss_appear_des", opening(0), opening(1), opening(2));
}

std::string DescribeSailors() {
  auto bay = DataManager::Instance().ResCollectionDatas.Get(Player().RoleId);
  if (!bay) return "";
  return Localize("Common/idle_count", CountLeft(bay->TotalStaffCount, bay->WorkingStaffCount),
                  bay->TotalStaffCount);
}

struct StatusLine {
  int32_t entryId;
  Feature feature;
  std::string (*describe)();
};

constexpr StatusLine kStatusLines[] = {
    {10001, Feature::Arena, [] { return DescribeTickets(Props::ArenaTicket); }},
    {10002, Feature::DevilLair, DescribeSweeps},
    {10003, Feature::SecretRealm, DescribeRealmFights},
    {10004, Feature::Tower, DescribeTowerLevel},
    {10005, Feature::PeakArena, [] { return DescribeTickets(Props::PeakTicket); }},
    {10006, Feature::WorldBoss, DescribeWorldBoss},
    {10007, Feature::TreasureHunt, DescribeSailors}};

}  // namespace

std::string ChallengeStatusOf(int32_t entryId) {
  for (const StatusLine& line : kStatusLines)
    if (line.entryId == entryId && DataManager::Instance().IsUnlock(line.feature))
      return line.describe();
  return "";
}

void FuBenMenuItem::OnStart() {
  Shows(GameEventDef::EVENT_WORLD_BOSS_ACTIVE_UPDATE, [this] { ShowStatus(); });
  auto entry = Lookup<InstanceDungeonConfig>(configId);
  if (!entry) return;
  node->Get<Button>()->OnClick([entry, name = mode] {
    UIManager::Instance().Open(entry->ViewName);
    UIManager::Instance().Close<FuBenMenuUIContext>();
    EventManager::PushEventChallengeMode(name);
  });
}

void FuBenMenuItem::ShowStatus() {
  std::string status = Lookup<InstanceDungeonConfig>(configId) ? ChallengeStatusOf(configId) : "";
  tipsText->SetText(status);
  tipsText->node->Parent()->SetActive(!status.empty());
}
