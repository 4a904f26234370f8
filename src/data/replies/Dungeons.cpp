#include "data/DungeonData.h"
#include "data/DungeonTries.h"
#include "data/Editing.h"
#include "engine/base/EventBus.h"
#include "net/commands/Campaign.h"
#include "records/Battle.h"
#include "records/Common.h"
#include "records/Player.h"

namespace Commands {
namespace {

// The server doesn't push these counts after a try, so the client keeps them itself.
void CountTry(int32_t DungeonDailyData::* count) {
  auto& today = EditPlayer().DailyData;
  if (!today) today = New<DailyData>();
  if (!today->DungeonDailyData) today->DungeonDailyData = New<DungeonDailyData>();
  ++(*today->DungeonDailyData.*count);
  Events.Raise(GameEventDef::EVENT_DUNGEON_TRIES_UPDATE);
}

const OnSuccess countSweep(SweepResDungeon, [](const List<Ptr<AssertUpdate>>&, int32_t) {
  CountTry(&DungeonDailyData::ResDungeonSweepTimes);
});

const OnSuccess countRealmFight(StartDamageDungeon, [](const Ptr<BattleData>&) {
  CountTry(&DungeonDailyData::DamageDungeonTimes);
  Events.Raise(GameEventDef::EVENT_GENIE_DUNGEON_BATTLE);
});

using RunBuff = Ptr<DungeonBonusAttributeData>;

const OnSuccess storeRun(GetDungeonTowerData, [](const Ptr<DungeonInfoData>& run) {
  DungeonData::Instance().SetConfig(run);
});

const OnSuccess storePassedRun(QuickChallengeDungeonTower, [](const Ptr<DungeonInfoData>& run) {
  DungeonData::Instance().SetConfig(run);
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
