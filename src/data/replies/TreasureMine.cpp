#include "net/commands/TreasureMine.h"

#include <algorithm>

#include "data/Editing.h"
#include "data/StateChanges.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/DragonSoul.h"
#include "records/modes/TreasureMine.h"

namespace Commands {
namespace {

using namespace GameEventDef;

using Dig = Ptr<TreasureData::TreasureExcavatorResult>;

Ptr<TreasureData::TreasureData>& Mine() { return EditState().treasureData; }

const OnSuccess getTreasure(GetTreasure, [](const Ptr<TreasureData::TreasureData>& mine) {
  Mine() = mine;
  AnnounceChange(&RoleState::treasureData);
  if (mine->HasTemp()) AnnounceChange(&TreasureData::TreasureData::Temp);
});

void ApplyDig(const Dig& dig, int32_t times) {
  auto& mine = Mine();
  if (mine) {
    mine->AddExp(times);
    mine->TreasureMap = std::exchange(dig->MapIncrement, {});
  }
  AnnounceChange(&TreasureData::TreasureData::TotalExp);
  if (mine) mine->Temp = dig->Treasure;
  AnnounceChange(&TreasureData::TreasureData::Temp);
  Events.Raise(EVENT_MINECAVES_GRIDS_STATE, dig->X, dig->Y, dig->Status);
  Events.Raise(EVENT_MINECAVES_GRIDS_ADD, dig->AddLienCount);
  Events.Raise(EVENT_MINECAVES_SHOW_DIG_RESULT, dig);
}
const OnSuccess excavator(Excavator, [](const Dig& dig, int32_t sx, int32_t sy) {
  dig->X = sx;
  dig->Y = sy;
  ApplyDig(dig, 1);
});
const OnSuccess autoExcavator(AutoExcavator, [](const Dig& dig) {
  Events.Raise(EVENT_MINECAVES_MAP_AUTO_RESULT, dig->X, dig->Y);
  auto& player = EditState().ServerData;
  ApplyDig(dig, TreasureData::DigsAtOnce(player ? player->LifelongCardLevel : 0));
});

void StoreShovel(const Ptr<TreasureData::TreasureStrengthResult>& shovel, int32_t) {
  if (auto& mine = Mine()) {
    mine->Arousal = shovel->Arousal;
    mine->QuaLevel = shovel->QuaLevel;
    mine->QuaExp = shovel->QuaExp;
  }
  AnnounceChange(&TreasureData::TreasureData::QuaLevel);
}
const OnSuccess strengthen(Strengthen, StoreShovel);

void RemoveOldestPendingPart() {
  if (auto& mine = Mine(); mine && mine->HasTemp()) mine->Temp.Edit().erase(mine->Temp.begin());
}
// The totals hold what the worn parts give. Rounding may leave a bit less than nothing of them.
void AddToTotals(const Ptr<TreasureData::TreasurePart>& part, float factor) {
  auto& totals = Mine()->AttributeInfo;
  if (!totals || !part) return;
  for (auto& each : part->Attribute)
    if (each->AType >= 0 && each->AType < DragonSoulAttributeData::kTypeCount) {
      float& total = totals->OfType(each->AType);
      total = std::max(0.0f, total + factor * each->Value);
    }
}

const OnSuccess setupTreasure(SetupTreasure, [] {
  auto mine = Mine();
  if (!mine || !mine->HasTemp()) return;
  auto part = mine->Temp[0], replaced = mine->GetReplacedPart(part);
  mine->SetupTreasure(part);
  AddToTotals(replaced, -1);
  AddToTotals(part, 1);
  AnnounceChange(&TreasureData::TreasureData::Parts);
  if (part->SkillId || (replaced && replaced->SkillId)) {
    mine->SetupSkills();
    AnnounceChange(&TreasureData::TreasureData::TreasureSkillData);
  }
  Events.Raise(EVENT_MINECAVES_SETUP_ITEM, part);
  RemoveOldestPendingPart();
});
const OnSuccess forgetTreasure(ForgetTreasure, [](int32_t recycled) {
  RemoveOldestPendingPart();
  Events.Raise(EVENT_MINECAVES_FORGET, recycled);
});

const OnSuccess upgradeTreasureCollection(UpgradeTreasureCollection, [](int32_t configId) {
  if (auto& mine = Mine()) {
    for (auto& bond : mine->TreasureBonds)
      if (bond->Id == configId) bond->Activated = true;
  }
  AnnounceChange(&TreasureData::TreasureData::TreasureBonds);
});
const OnSuccess selectTreasureMap(SelectTreasureMap, [](int32_t configId) {
  if (auto& mine = Mine()) mine->MapType = configId;
  AnnounceChange(&TreasureData::TreasureData::MapType);
});

}  // namespace
}  // namespace Commands
