/*
 * Decides which red points of the rune feature light up: a draw that can be paid for or had for a
 * video, a suit that can rise, and a rune that can gain a star, a level or an inscription. Draws
 * and stars are recounted on their own events. The three counts that walk whole tables are only
 * marked dirty by events, and DoUpdate runs them later, each at its own interval. RuneStoneLogic
 * adds its nodes in its constructor with the same key builders that the counts use, so both must
 * change together.
 */
#include "features/runes/RuneDots.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "features/ads/AdsController.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/config/Runes.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/MagicCircle.h"
#include "records/growth/RuneRules.h"
#include "records/growth/Runes.h"

using namespace GameEventDef;

namespace {

// Null covers both a player without rune data and a rune that isn't owned. A result that isn't
// null also proves that SymbolData exists, which the checks below rely on.
auto FindOwnedRune(int32_t id) {
  auto& runes = Player().SymbolData;
  return runes ? runes->AllSymbols.Get(id) : nullptr;
}

// A rune that isn't owned counts as 0 stars, so callers need no case of their own for it.
int32_t StarsOfRune(int32_t id) {
  auto rune = FindOwnedRune(id);
  return rune ? rune->Star : 0;
}

bool CanUpgradeSuit(const SymbolSuitConfig& suit) {
  auto& runes = Player().SymbolData;
  int32_t level = runes ? runes->LevelOfSuit(suit.Id) : 0;
  // Stops a suit at its last level before the star for a next one is asked. With 5 entries in
  // MinStageLevels, levels 0 to 4 go on and level 5 ends here.
  if (size_t(level) >= suit.MinStageLevels.size()) return false;
  int32_t needed = Symbol::StarForNextLevel(suit, level);
  // The rune with the fewest stars decides: if 3 are needed, stars of 4, 3, 3 and 2 fail.
  return std::ranges::all_of(suit.CollectionIds,
                             [needed](int32_t id) { return StarsOfRune(id) >= needed; });
}

bool CanLevelRuneUp(const SymbolConfig& row) {
  auto rune = FindOwnedRune(row.Id);
  // Of the runes of one type, only the one in battle gets a level point.
  if (!rune || Player().SymbolData->InBattleSymbolIds.Get(row.Type) != row.Id) return false;
  auto star = ConfigManager::Instance().GetConfigByIndex<SymbolStarConfig>(rune->Star);
  auto cost = ConfigManager::Instance().GetConfigByIndex<SymbolUpgradeConfig>(rune->Level - 1);
  // The table holds running totals, so this step costs the difference: a TotalGold of 500 with a
  // PreviousGold of 300 asks for 200. Without a star row the cap is 1, and a rune at level 1 gets
  // no point.
  return rune->Level < (star ? star->MaxLevel : 1) && cost &&
         Player().GetPropsCount(Props::Gold) >= cost->TotalGold - cost->PreviousGold &&
         Player().GetPropsCount(Props::RuneDust) >= cost->TotalNum - cost->PreviousNum;
}

bool CanInscribeRune(const SymbolConfig& row, int32_t slot) {
  auto rune = FindOwnedRune(row.Id);
  // Slots count from 0, but their texts are looked up one place higher, so slot 0 reads place 1.
  // An empty text means that the socket is free.
  return rune && rune->Level >= Symbol::OpeningLevelOf(slot) &&
         TextAt(rune->InscriptIds, slot + 1).empty() &&
         Player().SymbolData->HasInscriptByType(row.Type);
}

// The star point of one rune. As a logic of its own it listens to just this rune and its
// fragments, so a change there needs no walk through the table.
class RuneEquipStarLogic : public RedPointLogicBase {
 public:
  explicit RuneEquipStarLogic(const SymbolConfig& row)
      : symbolId(row.Id),
        fragmentId(row.FragmentId),
        starKey(RuneStoneLogic::GetRuneStoneEquipStarKey(row.Id)) {}

 private:
  void Init() override {
    int32_t star = StarsOfRune(symbolId);
    // The star limit is tested before the fragments, so no price is asked for a star past the last
    // one.
    SetRedPointNum(starKey, IsUnlock(Feature::Runes) && star < Symbol::SymbolData::GetMaxStar() &&
                                GetPropsCount(fragmentId) >= Symbol::FragmentsForNextStar(star));
  }
  void InitEvents() override {
    AddGlobalEvent(EventOf(EVENT_SYMBOL_DATA_UPDATE, symbolId), Recount());
    AddPropsEvent(fragmentId, Recount());
    AddUnlockEvent(Feature::Runes, Recount());
  }

  const int32_t symbolId, fragmentId;
  const std::string starKey;
};

// Runes can be drawn, for keys or for a video.
class RuneGetLogic : public RedPointLogicBase {
 public:
  RuneGetLogic();

 private:
  void Init() override;
  void InitEvents() override;

  int32_t resId;
  int64_t costOne = 20;
};

}  // namespace

RED_POINTS(RuneGetLogic)
RED_POINTS(RuneStoneLogic)

RuneGetLogic::RuneGetLogic() : resId(Props::RuneKey) {
  AssertUpdate price = Symbol::PriceOfOneDraw();
  // A count of 0 keeps the default item and price. Taken over, it would light the point for any
  // stock, as even 0 keys would be enough.
  if (price.Count == 0) return;
  resId = price.Id;
  costOne = price.Count;
}

void RuneGetLogic::Init() {
  auto& runes = Player().SymbolData;
  // The null check on the records has to stand before AdGetTimes is read.
  SetRedPointNum(RedPointConst::RoleInfo_RuneGet_AD,
                 IsUnlock(Feature::Runes) && runes &&
                     CountVideosLeft(Player().SymbolAdTimes, runes->AdGetTimes) > 0);
  SetRedPointNum(RedPointConst::RoleInfo_RuneGet_Open,
                 IsUnlock(Feature::Runes) && GetPropsCount(resId) >= costOne);
}

void RuneGetLogic::InitEvents() {
  AddGlobalEvent(EVENT_SYMBOL_AD_UPDATE, Recount());
  AddGlobalEvent(EVENT_AD_TIMES_FRESH, Recount());
  AddPropsEvent(resId, Recount());
  AddUnlockEvent(Feature::Runes, Recount());
}

RuneStoneLogic::RuneStoneLogic() {
  auto& tree = RedPointSystem::Instance();
  for (auto& suit : ConfigManager::Instance().GetList<SymbolSuitConfig>())
    tree.AddRedPointNode(GetCodexGroupUpKey(suit->Id));
  // Nodes are made for each row of the table, owned or not, so a rune gained later already has its
  // nodes.
  for (auto& row : ConfigManager::Instance().GetList<SymbolConfig>()) {
    tree.AddRedPointNode(GetRuneStoneEquipKey(row->Id));
    tree.AddRedPointNode(GetRuneStoneEquipLevelUpKey(row->Id));
    for (int32_t slot = 0; slot < row->InscriptNum; ++slot)
      tree.AddRedPointNode(GetRuneStoneEquipInscriptKey(row->Id, slot));
    AddSubLogic(GetRuneStoneEquipStarKey(row->Id), std::make_unique<RuneEquipStarLogic>(*row));
  }
}

std::string RuneStoneLogic::GetCodexGroupUpKey(int32_t suitId) {
  return RedPointSystem::NameOf(RedPointConst::RoleInfo_RuneStone_Codex_GroupUp, suitId);
}

std::string RuneStoneLogic::GetRuneStoneEquipKey(int32_t symbolId) {
  // Built once and kept, as the counts ask for these keys for every rune on each run.
  static const std::string parent = RedPointSystem::NameOf(RedPointConst::RoleInfo_RuneStone_Equip);
  return parent + RedPointSystem::SPLIT_KEY + std::to_string(symbolId);
}

std::string RuneStoneLogic::GetRuneStoneEquipStarKey(int32_t symbolId) {
  return GetRuneStoneEquipKey(symbolId) + "_Star";
}

std::string RuneStoneLogic::GetRuneStoneEquipLevelUpKey(int32_t symbolId) {
  return GetRuneStoneEquipKey(symbolId) + "_LevelUp";
}

std::string RuneStoneLogic::GetRuneStoneEquipInscriptKey(int32_t symbolId, int32_t index) {
  // Key names count from 1: index 0 ends in "_Inscript1".
  return GetRuneStoneEquipKey(symbolId) + "_Inscript" + std::to_string(index + 1);
}

void RuneStoneLogic::Init() {
  InitSubLogic();
  if (!IsUnlock(Feature::Runes)) return;
  for (Pass* pass : {&codex, &levelUp, &inscript})
    if (!pass->isDirty) pass->count();  // or else DoUpdate does so soon
}

void RuneStoneLogic::InitEvents() {
  IntSubLogicEvents();
  AddGlobalEvent(EVENT_SYMBOL_DATA_UPDATE, [this] { MarkAllDirty(); });
  // Gold and dust matter to levels alone, so spending them doesn't cause a walk through suits or
  // inscriptions.
  for (int32_t item : {Props::Gold, Props::RuneDust})
    AddPropsEvent(item, [this] { levelUp.isDirty = true; });
  AddGlobalEvent(EVENT_SYMBOL_INSCRIPT_UPDATE, [this] { inscript.isDirty = true; });
  AddGlobalEvent(EVENT_COLLECTION_DATA_UPDATE, [this] { codex.isDirty = true; });
  AddUnlockEvent(Feature::Runes, [this] { MarkAllDirty(); });
}

void RuneStoneLogic::DoUpdate() {
  for (Pass* pass : {&codex, &levelUp, &inscript}) {
    // A pass that is too early stays dirty, so no change is lost and several events share one
    // count. If levels were counted at 10.0 and gold changes at 10.3, the next count comes at 11.2
    // or soon after.
    if (!pass->isDirty || Time::Game() - pass->stamp < pass->interval) continue;
    pass->isDirty = false;
    pass->stamp = Time::Game();
    // While the feature is locked its nodes are 0 already.
    if (IsUnlock(Feature::Runes)) pass->count();
  }
}

void RuneStoneLogic::Reset() {
  RedPointLogicBase::Reset();
  // Drops the counts still waiting, so DoUpdate rests until an event marks a pass again.
  codex.isDirty = levelUp.isDirty = inscript.isDirty = false;
}

void RuneStoneLogic::CountCodex() {
  // Writes the suits that can't rise too, which puts out a point that no longer holds.
  for (auto& suit : ConfigManager::Instance().GetList<SymbolSuitConfig>())
    SetRedPointNum(GetCodexGroupUpKey(suit->Id), CanUpgradeSuit(*suit));
}

void RuneStoneLogic::CountLevelUps() {
  for (auto& row : ConfigManager::Instance().GetList<SymbolConfig>())
    SetRedPointNum(GetRuneStoneEquipLevelUpKey(row->Id), CanLevelRuneUp(*row));
}

void RuneStoneLogic::CountInscriptions() {
  for (auto& row : ConfigManager::Instance().GetList<SymbolConfig>())
    for (int32_t slot = 0; slot < row->InscriptNum; ++slot)
      SetRedPointNum(GetRuneStoneEquipInscriptKey(row->Id, slot), CanInscribeRune(*row, slot));
}
