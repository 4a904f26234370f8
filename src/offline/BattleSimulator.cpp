/*
 * Plays battles locally and records them as BattleData. Each entry point builds an enemy from a
 * config row or from given attributes and passes it to GetBattleData, which initialises both
 * fighters, runs the rounds and notes the outcome; the entry point then adds the rewards. Init has
 * to run first, because the handler lookups find nothing until it has filled the registries. The
 * rounds change the fighters in place, so results are read from them afterwards.
 */
#include "offline/BattleSimulator.h"

#include <fmt/format.h>

#include <limits>

#include "foundation/config/Campaign.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Trace.h"
#include "offline/LocalData.h"
#include "offline/LocalDataManager.h"
#include "offline/LocalEvents.h"
#include "offline/LocalTalentData.h"
#include "records/Lookup.h"
#include "records/fights/Attributes.h"
#include "records/fights/Blows.h"

namespace {

// A round keeps its statuses in a map keyed by fighter id, so this must differ from the player's
// id.
constexpr int32_t kSimulatedEnemyId = 2;
constexpr float kDungeonAttackShare = 0.7f;  // of the player's attack

Ptr<BattleEntity> SimulatedPlayer() {
  return LocalDataManager::Instance().LocalData->BattleDragonEntity();
}

// The attributes are still blank here. The caller must fill them before GetBattleData, which calls
// Init and takes the maximum hp from them.
Ptr<BattleEntity> SimulatedEnemy(const std::string& bodyPrefab) {
  auto enemy = New<BattleEntity>();
  enemy->id = kSimulatedEnemyId;
  enemy->bodyPrefab = bodyPrefab;
  enemy->attributeData = New<BattleAttributeData>();
  return enemy;
}

Ptr<BattleEntity> SimulatedMonster(const MonsterRow& row) {
  auto enemy = SimulatedEnemy(row.MonsterPrefab);
  enemy->name = row.MonsterName;
  enemy->bodySkeleton = row.MonsterSkeleton;
  AddAttributes(*enemy->attributeData, row);
  // Talents and levels are paired by position, and a talent without a level is dropped. A talent
  // that has no handler is skipped.
  for (size_t i = 0; i < row.BattleTalents.size() && i < row.TalentLevels.size(); ++i) {
    auto handler = BattleSimulator::Instance().GetTalentBattleHandler(row.BattleTalents[i],
                                                                      row.TalentLevels[i]);
    if (handler) enemy->talentHandlers.push_back(handler);
  }
  return enemy;
}

// Pairs the lists by position and ignores the surplus of the longer one: items 5 and 7 with the
// single count 10 give only 5 -> 10. If an item occurs twice, its last count wins.
Map<int32_t, int32_t> CountsByItem(const List<int32_t>& items, const List<int32_t>& counts) {
  Map<int32_t, int32_t> rewards = kEmpty;
  for (size_t i = 0; i < items.size() && i < counts.size(); ++i) rewards[items[i]] = counts[i];
  return rewards;
}

// Talent hooks of both sides run before the dragon hooks, and the faster side's come first within
// each kind. Every hook gets its own fighter before the opponent.
void RunRoundHooks(BattleRound& round, BattleEntity& first, BattleEntity& second) {
  for (auto& handler : first.talentHandlers) handler->BeforeRoundStart(round, first, second);
  for (auto& handler : second.talentHandlers) handler->BeforeRoundStart(round, second, first);
  if (first.genieBattleHandler) first.genieBattleHandler->RoundStart(round, first, second);
  if (second.genieBattleHandler) second.genieBattleHandler->RoundStart(round, second, first);
}

// Left and right keep their sides for the record, while first and second refer to the same two
// fighters in acting order.
Ptr<BattleRound> SimulateRound(int32_t number, BattleEntity& left, BattleEntity& right) {
  auto round = New<BattleRound>(number, Blows::StatusOf(left), Blows::StatusOf(right));
  round->initStatus = {{left.id, round->LeftStatus}, {right.id, round->RightStatus}};
  round->Details = kEmpty;
  BattleEntity& first = Blows::LeftActsFirst(left, right) ? left : right;
  BattleEntity& second = &first == &left ? right : left;

  RunRoundHooks(*round, first, second);
  // The statuses were taken before the hooks ran, so stun and poison are copied again to show what
  // the hooks have set.
  for (BattleEntity* fighter : {&left, &right}) {
    round->initStatus[fighter->id]->IsStun = fighter->isStun;
    round->initStatus[fighter->id]->IsPoison = fighter->isPoison;
  }
  Utils::Log(fmt::format("{} - {}", left.speed, right.speed));

  Blows blows;
  Blows::AddGroup(*round, blows.buildBattleDetails(first, second));
  // Worked out on the state that the first fighter's blows have left, so the two calls cannot be
  // swapped.
  Blows::AddGroup(*round, blows.buildBattleDetails(second, first));
  // Round 0 skips this, so a stun still standing at its end carries over into round 1.
  if (number > 0) Blows::LiftStuns(*round, left, right);
  return round;
}

// A plain function for each handler class, all with one signature, so that their addresses fit in
// the same map.
template <class Base, class Handler>
Ptr<Base> MakeHandler() {
  return New<Handler>();
}

// Creates one throwaway handler of each class to ask which id it serves, and maps that id to the
// class's maker. The key is thus what the handler returns, not the number in its class name. If
// two classes return the same id, the first one listed stays. With no classes the map is empty and
// servedId goes unused.
template <class Base, class... Handlers>
std::map<int32_t, Ptr<Base> (*)()> RegistryOf([[maybe_unused]] int32_t (Base::*servedId)() const) {
  return {{((*MakeHandler<Base, Handlers>()).*servedId)(), MakeHandler<Base, Handlers>}...};
}

}  // namespace

void BattleSimulator::Init() {
  // Only dragons have hook classes; the registry of talents is empty.
  talentHandlerTypeList =
      RegistryOf<TalentBattleEffectBaseHandler>(&TalentBattleEffectBaseHandler::HandleTalentId);
  // A new dragon handler is found only once its class is listed here.
  genieHandlerTypeList =
      RegistryOf<GenieBattleHandler, BattleGenie10001, BattleGenie10002, BattleGenie10003,
                 BattleGenie10004, BattleGenie10005>(&GenieBattleHandler::HandleGenieId);
}

// Returns null without a dragon or when no class serves its ConfigId. Each call makes a new
// handler, so two fighters with the same dragon do not share genieData.
Ptr<GenieBattleHandler> BattleSimulator::GetGenieBattleHandler(
    const Ptr<DragonDetail>& detail) const {
  if (!detail || !genieHandlerTypeList.contains(detail->ConfigId)) return nullptr;
  auto handler = genieHandlerTypeList.at(detail->ConfigId)();
  handler->genieData = detail;
  return handler;
}

// The handler comes back without talentData; GetTalentBattleHandler adds it together with the
// level.
Ptr<TalentBattleEffectBaseHandler> BattleSimulator::GetPlayerTalentBattleHandler(
    int32_t talentId) const {
  auto found = talentHandlerTypeList.find(talentId);
  return found == talentHandlerTypeList.end() ? nullptr : found->second();
}

Ptr<TalentBattleEffectBaseHandler> BattleSimulator::GetTalentBattleHandler(int32_t talentId,
                                                                           int32_t level) const {
  auto handler = GetPlayerTalentBattleHandler(talentId);
  if (handler) handler->talentData = New<LocalTalentData>(talentId, level);
  return handler;
}

// Expects fighters whose hp is already set. The round in which one falls is still recorded, then
// the loop stops; it also stops after kSimulatedRounds. If a side starts without hp, the list has
// no rounds.
List<Ptr<BattleRound>> BattleSimulator::buildBattleRounds(BattleEntity& left, BattleEntity& right) {
  for (auto& handler : left.talentHandlers) handler->BeforeBattleStart(left, right);
  for (auto& handler : right.talentHandlers) handler->BeforeBattleStart(right, left);
  List<Ptr<BattleRound>> rounds = kEmpty;
  for (int32_t number = 0; number < kSimulatedRounds && left.hp > 0 && right.hp > 0; ++number)
    rounds.push_back(SimulateRound(number, left, right));
  return rounds;
}

Ptr<BattleData> BattleSimulator::GetBattleData(const Ptr<BattleEntity>& enemy,
                                               const std::string& name) const {
  auto player = SimulatedPlayer();
  player->Init();
  enemy->Init();
  auto record = New<BattleData>();
  record->MaxRound = kSimulatedRounds;
  record->levelName = name;
  record->left = player;
  record->LeftId = player->id;
  record->LeftMaxHp = player->attributeData->hp;
  record->leftScale = player->attributeData->scale;
  record->right = enemy;
  record->RightId = enemy->id;
  record->RightMaxHp = enemy->attributeData->hp;
  record->rightScale = enemy->attributeData->scale;
  // Must come before the next two results, since it changes hp and totalDamage of the fighters in
  // place.
  record->BattleRounds = buildBattleRounds(*player, *enemy);
  record->LeftTotalDamage = player->totalDamage;
  // Running out of rounds counts as a loss, however little hp the enemy has left.
  record->IsWin = enemy->hp < 1;
  return record;
}

// The attribute list is filled by position, so its order must match BattleAttributeData; swapping
// two entries of the same type would still compile. The magic circle index goes to the entity
// itself.
Ptr<BattleData> BattleSimulator::GetPvPBattleData(const BattleAttributeData& enemyData,
                                                  const std::string& prefabName) const {
  auto enemy = SimulatedEnemy(prefabName);
  enemy->magicCircleIndex = enemyData.magicCircleIndex;
  // The opponent's scale and damage modifiers are left behind.
  const BattleAttributeData& from = enemyData;
  *enemy->attributeData = {
      from.hp,      from.defense,    from.attack,  from.speed,        from.crit,    from.combo,
      from.stun,    from.counter,    from.miss,    from.suckBlood,    from.antCrit, from.antCombo,
      from.antStun, from.antCounter, from.antMiss, from.antSuckBlood, from.atkMode};
  auto record = GetBattleData(enemy, "");
  // Set whatever the outcome, so look at IsWin before handing them out.
  record->Rewards = {{Props::Gold, 2000}, {Props::MagicStone, 2}};
  return record;
}

Ptr<BattleData> BattleSimulator::getGenieDungeonBattleData(const GenieDungeonConfig& config) const {
  auto enemy = SimulatedEnemy(config.MonsterPrefab);
  enemy->name = config.MonsterName;
  enemy->bodySkeleton = config.MonsterSkeleton;
  BattleAttributeData& attributes = *enemy->attributeData;
  // With hp this high the enemy will hardly fall, so IsWin is normally false and LeftTotalDamage
  // is the figure that tells how well the player did.
  attributes.hp = std::numeric_limits<int32_t>::max();
  // The enemy's strength follows the player's: an attack of 1000 gives 700.
  attributes.attack =
      WholePart(float(SimulatedPlayer()->attributeData->attack) * kDungeonAttackShare);
  attributes.speed = 1;
  AddResistances(attributes, config);
  auto record = GetBattleData(enemy, config.MonsterName);
  record->Rewards = CountsByItem(config.PropsList, config.PropsCount);
  return record;
}

// Returns null when the saved level id has no config row, so callers must check the result.
Ptr<BattleData> BattleSimulator::getCurrentAdventureBattleData() const {
  auto level =
      Lookup<AdventureLevelConfig>(LocalDataManager::Instance().LocalData->CurrentAdventureLevelId);
  if (!level) return nullptr;
  auto record = GetBattleData(SimulatedMonster(*level), level->GetAdventureLevelName());
  record->Rewards = CountsByItem(level->RewardItem, level->ItemCount);
  return record;
}

// Only prepares the battle and replaces any earlier WinAction. Progress is saved when that action
// is called, not here.
Ptr<BattleData> BattleSimulator::StartEggDungeonBattle(const EggDungeonConfig& config) {
  auto record = GetBattleData(SimulatedMonster(config), "");
  record->Rewards = CountsByItem(config.FstProps, config.FstPropsCount);
  // Only the index is captured, by value, because config may be gone when the action runs.
  WinAction = [index = config.Index] {
    auto& saves = LocalDataManager::Instance();
    saves.LocalData->EggDungeonQuickIndex = index;
    // Saved before the event is raised, so listeners find the new index already stored.
    saves.SaveGameLocalData();
    // This destroys the running closure, so nothing that it captured is used afterwards.
    Instance().WinAction = nullptr;
    Events.Raise(GameEventDef::EVENT_RES_DUNGEON_LEVEL);
  };
  return record;
}
