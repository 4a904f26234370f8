#include "battle/stage/StageSides.h"

#include "battle/stage/BattleHostView.h"
#include "data/DataManager.h"
#include "engine/base/Texts.h"
#include "foundation/config/MonsterRow.h"
#include "foundation/utils/TableTexts.h"
#include "records/Battle.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/MagicCircle.h"
#include "records/growth/Runes.h"

namespace {

constexpr int32_t kEnergyRuneSlot = 1;

int32_t OwnCircleIndex() {
  int32_t id = Player().MagicCircle ? Player().MagicCircle->BattleCircleId : 0;
  return id > MagicCircle::kIdOfIndexZero ? id - MagicCircle::kIdOfIndexZero : id;
}

List<int32_t> FieldedDragonIds() {
  auto& owned = Player().DragonData;
  if (!owned) return kEmpty;
  auto find = [&](int64_t id) {
    return id > 0 ? FirstWith(&DragonDetail::Id, std::to_string(id), owned->Dragons) : nullptr;
  };
  auto own = find(owned->InBattleDragonId);
  if (!own) return kEmpty;
  List<int32_t> ids{own->ConfigId};
  if (auto partner = find(own->CooperateId)) ids.push_back(partner->ConfigId);
  return ids;
}

}  // namespace

StageSide StageSide::OfPlayer() {
  auto look = BattleLooks::OwnHero();
  auto& runes = Player().SymbolData;
  look->symbolActive = runes && runes->InBattleSymbolIds.Get(kEnergyRuneSlot) > 0;
  return {look, OwnCircleIndex(), FieldedDragonIds(), {}};
}

StageSide StageSide::OfMonster(const MonsterRow& row) {
  return OfMonster(row.MonsterPrefab, TranslateCell(row.MonsterName), row.BattleDragon,
                   row.TalentLevels);
}

StageSide StageSide::OfMonster(const std::string& bodyPrefab, const std::string& name,
                               const List<int32_t>& dragons, const List<int32_t>& talentLevels) {
  StageSide side{BattleLooks::Monster(bodyPrefab, name), -1, kEmpty, talentLevels};
  if (!dragons.empty() && dragons[0] > 0) side.dragonIds.push_back(dragons[0]);
  return side;
}

Routine StandOnStage(BattleUI& stage, std::optional<StageSide> monster) {
  StageSide left = StageSide::OfPlayer(), right = monster.value_or(StageSide());
  stage.leftNameText->SetText(Texts::Literal(left.look->name));
  stage.rightNameText->SetText(monster ? Texts::Literal(right.look->name) : "");
  List<std::string> noChain;
  co_await stage.BattleEntityInit(left.look, left.circleIndex, left.dragonIds, right.look,
                                  right.circleIndex, right.dragonIds, false, noChain, true);
  stage.right->node->SetActive(monster.has_value());
}

void ShowOwnCircle(BattleUI& stage) {
  if (stage.left->binder) stage.left->binder->PlayCircleIdle(OwnCircleIndex(), true, false);
}

void SetLooks(BattleData& record, const StageSide& monster) {
  record.left = BattleLooks::OwnHero();
  record.right = monster.look;
  record.RightTalentLevels = monster.talentLevels;
}
