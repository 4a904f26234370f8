#include "data/DungeonData.h"
#include "data/DungeonTries.h"
#include "data/Editing.h"
#include "data/StateChanges.h"
#include "data/replies/Counts.h"
#include "engine/base/EventBus.h"
#include "net/commands/Campaign.h"
#include "records/Battle.h"
#include "records/Common.h"
#include "records/Player.h"

namespace Commands {
namespace {

using Tries = Ptr<DungeonDailyData>;

// Returns null before the player's state has arrived.
Tries TriesOfToday() {
  auto& player = EditState().ServerData;
  if (!player) return nullptr;
  auto& today = player->DailyData;
  if (!today) today = New<DailyData>();
  if (!today->DungeonDailyData) today->DungeonDailyData = New<DungeonDailyData>();
  return today->DungeonDailyData;
}

// The server need not push these counts after a try, so the client keeps them itself.
void CountTry(const Tries& sent, int32_t DungeonDailyData::* count) {
  CountOnce(sent, TriesOfToday(), count, 1);
  AnnounceChange(&GamePlayerData::DailyData);
}

const OnSuccess countSweep(SweepResDungeon, TriesOfToday, [](const Tries& sent, auto&&...) {
  CountTry(sent, &DungeonDailyData::ResDungeonSweepTimes);
});

const OnSuccess countRealmFight(StartDamageDungeon, TriesOfToday, [](const Tries& sent, auto&&...) {
  CountTry(sent, &DungeonDailyData::DamageDungeonTimes);
  Events.Raise(GameEventDef::EVENT_GENIE_DUNGEON_BATTLE);
});

using RunBuff = Ptr<DungeonBonusAttributeData>;

const OnSuccess storeRun(GetDungeonTowerData, [](const Ptr<DungeonInfoData>& run) {
  DungeonData::Instance().SetConfig(run);
});

const OnSuccess storePassedRun(QuickChallengeDungeonTower, [](const Ptr<DungeonInfoData>& run) {
  DungeonData::Instance().SetConfig(run);
});

const OnSuccess storeOffers(BuildAdditions, [](const List<RunBuff>& offers) {
  if (auto& run = DungeonData::Instance().InfoData) run->Temp = offers;
});

// How many picks this has used is only known from the next record.
const OnSuccess addAutomaticBuffs(AutoSelectAddition,
                                  [](const List<RunBuff>& gained, const List<std::string>&) {
                                    DungeonData::Instance().MergeAdditions(gained);
                                  });

const OnSuccess addBuff(SaveAddition, [](const RunBuff& buff, int32_t) {
  DungeonData::Instance().CheckAdditions(buff);
  DungeonData::Instance().UsePick();
});

const OnSuccess replaceBuff(ReplaceAddition, [](const RunBuff& buff, int32_t, int32_t heldId) {
  DungeonData::Instance().ReplaceAdditions(heldId, buff);
  DungeonData::Instance().UsePick();
});

const OnSuccess giveUpPick(GiveUpAddition, [](int32_t) { DungeonData::Instance().UsePick(); });

}  // namespace
}  // namespace Commands
