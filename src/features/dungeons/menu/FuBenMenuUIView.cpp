/*
 * Writes the status line of a banner in the challenge menu and opens the banner's mode on a tap.
 * kStatusLines links an entry's id to the feature that unlocks it, a function that describes it
 * and, for some entries, a question to the server. FindLine looks an entry up there,
 * ChallengeStatusOf turns it into text, and FuBenMenuItem writes this text again when an event may
 * have changed it. An empty text means that there is nothing to show.
 */
#include "features/dungeons/menu/FuBenMenuUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/DungeonData.h"
#include "data/DungeonTries.h"
#include "data/EventManager.h"
#include "data/PeakLadder.h"
#include "engine/ui/Button.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Arenas.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "net/Asker.h"
#include "net/commands/Arena.h"
#include "net/commands/Campaign.h"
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
  return Localize("Dungeons/sweeps_left", DungeonTries::SweepsLeft());
}

// With 3 fights a day and 1 of them fought, the line gets the number 2.
std::string DescribeRealmFights() {
  return Localize("InstanceMenu/challenge_times",
                  DungeonTries::kRealmFightsADay - DungeonTries::RealmFights());
}

std::string DescribeTowerLevel() {
  // An id of 0 is read as the first level, so a player who has no level yet still gets a line.
  int32_t id = Player().DungeonTowerLevelId;
  auto& level = Lookup<DungeonTowerConfig>(id == 0 ? DungeonData::kFirstLevel : id);
  return level ? Localize("InstanceMenu/challenge_stage", level->Chapter, level->LevelNum) : "";
}

// Without an activity there is no line. A nonzero Status gives a fixed text, and otherwise the
// line is built from the first two values of OpenTime.
std::string DescribeWorldBoss() {
  auto& activity = DataManager::Instance().worldBossActivety;
  if (!activity) return "";
  if (activity->Status) return Localize("InstanceMenu/boss_des");
  auto& times = Lookup<WorldBossTimeConfig>(activity->ConfigId);
  if (!times) return "";
  auto opening = [&](int32_t index) { return Utils::TryGetValue(times->OpenTime, index); };
  return Localize("InstanceMenu/boss_appear_des", opening(0), opening(1));
}

std::string DescribeSailors() {
  auto bay = DataManager::Instance().ResCollectionDatas.Get(Player().RoleId);
  if (!bay) return "";
  return Localize("Common/idle_count", CountLeft(bay->TotalStaffCount, bay->WorkingStaffCount),
                  bay->TotalStaffCount);
}

void AskForTower() { Commands::GetDungeonTowerData(); }
void AskForPeakTickets() { Commands::GetPeak(PeakLadder::Store); }

struct StatusLine {
  int32_t entryId;
  Feature feature;
  std::string (*describe)();
  void (*ask)() = nullptr;  // for what a new day brings only then
};

// The lambdas capture nothing, so they convert to the plain function pointers that describe needs.
// An entry without a row here shows no status.
constexpr StatusLine kStatusLines[] = {
    {10001, Feature::Arena, [] { return DescribeTickets(Props::ArenaTicket); }},
    {10002, Feature::DevilLair, DescribeSweeps},
    {10003, Feature::SecretRealm, DescribeRealmFights},
    {10004, Feature::Tower, DescribeTowerLevel, AskForTower},
    {10005, Feature::PeakArena, [] { return DescribeTickets(Props::PeakTicket); },
     AskForPeakTickets},
    {10006, Feature::WorldBoss, DescribeWorldBoss},
    {10007, Feature::TreasureHunt, DescribeSailors}};

// Gives null for an unknown id and for a locked feature alike, so callers treat both as no status.
// Otherwise the pointer leads into the constant table and stays valid.
const StatusLine* FindLine(int32_t entryId) {
  auto line = std::ranges::find(kStatusLines, entryId, &StatusLine::entryId);
  bool isShown = line != std::end(kStatusLines) && DataManager::Instance().IsUnlock(line->feature);
  return isShown ? &*line : nullptr;
}

}  // namespace

std::string ChallengeStatusOf(int32_t entryId) {
  auto* line = FindLine(entryId);
  return line ? line->describe() : "";
}

void FuBenMenuItem::OnStart() {
  using namespace GameEventDef;
  for (auto event : {EVENT_DUNGEON_TRIES_UPDATE, EVENT_DUNGEON_RUN_UPDATE, EVNET_UPDATE_ASSETS,
                     EVENT_STAFF_COUNT_CHANGE})
    AddGlobalEvent(event, [this] { ShowStatus(); });
  Shows(EVENT_WORLD_BOSS_ACTIVE_UPDATE, [this] { ShowStatus(); });
  // A locked mode has no line here, so nothing is asked for it.
  if (auto* line = FindLine(configId); line && line->ask) Asks(AsPoll(line->ask));
  auto entry = Lookup<InstanceDungeonConfig>(configId);
  if (!entry) return;
  // The click works with copies of the entry and the mode, not with the banner, which belongs to
  // the menu being closed.
  node->Get<Button>()->OnClick([entry, name = mode] {
    UIManager::Instance().OpenUnlessOpen(entry->ViewName);
    UIManager::Instance().Close<FuBenMenuUIContext>();
    EventManager::PushEventChallengeMode(name);
  });
}

void FuBenMenuItem::ShowStatus() {
  // An entry missing from InstanceDungeonConfig shows nothing, even if kStatusLines has a row for
  // it.
  std::string status = Lookup<InstanceDungeonConfig>(configId) ? ChallengeStatusOf(configId) : "";
  tipsText->SetText(status);
  tipsText->node->Parent()->SetActive(!status.empty());
}
