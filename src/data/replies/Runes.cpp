#include "foundation/config/Runes.h"

#include "data/DataManager.h"
#include "data/Hooks.h"
#include "engine/base/EventBus.h"
#include "engine/base/Utf8.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Progress.h"
#include "net/commands/Runes.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/growth/Runes.h"

namespace Commands {
namespace {

using namespace GameEventDef;

using Assets = List<Ptr<AssertUpdate>>;
using Detail = Ptr<Symbol::SymbolDetail>;

constexpr int32_t kDrawCycle = 51;  // a row of the global values

// None before the player's state has come.
Ptr<Symbol::SymbolData> Runes() {
  auto& player = DataManager::Instance().ServerData;
  return player ? player->SymbolData : nullptr;
}

void RaiseFor(Event<> event, int32_t id) {
  Events.Raise(event);
  Events.Raise(EventOf(event, id));
}

int32_t DrawCycle() {
  auto& row = ConfigManager::Instance().Get<GameGlobalConfig>(kDrawCycle);
  int32_t draws = 0;
  if (row && !row->Value.empty()) Utf8::ParseNumber(row->Value[0], draws);
  return draws;
}

const OnSuccess getSymbol(GetSymbol, [](const Assets& drawn, int32_t count) {
  DataManager::Instance().symbolGetDataProvider = drawn;
  if (auto runes = Runes()) {
    int32_t cycle = DrawCycle();
    runes->GetSymbolTimes += count;
    if (cycle > 0) runes->GetSymbolTimes %= cycle;
  }
  Events.Raise(EVENT_SYMBOL_GET_RESULT);
  Events.Raise(EVENT_SYMBOL_GET_TIMES_UPDATE);
});
const OnSuccess getSymbolByAd(GetSymbolByAd, [](const Ptr<AssertUpdate>& drawn) {
  if (auto runes = Runes()) ++runes->AdGetTimes;
  DataManager::Instance().symbolGetDataProvider = {drawn};
  Events.Raise(EVENT_SYMBOL_GET_RESULT);
  Events.Raise(EVENT_SYMBOL_AD_UPDATE);
});

void Replace(const Detail& rune, int32_t symbolId) {
  if (auto runes = Runes()) runes->AllSymbols[symbolId] = rune;
  RaiseFor(EVENT_SYMBOL_DATA_UPDATE, symbolId);
}
const OnSuccess unlockSymbol(UnlockSymbol, Replace);
const OnSuccess breakThroughSymbol(BreakThroughSymbol, Replace);
const OnSuccess upgradeSymbol(UpgradeSymbol, [](const Detail& rune, int32_t symbolId, int32_t) {
  Replace(rune, symbolId);
});
const OnSuccess resetSymbol(ResetSymbol, [](const Detail& rune, int32_t symbolId) {
  if (auto runes = Runes()) {
    if (auto before = runes->GetSymbolDetail(rune->ConfigId))
      runes->ResetSymbol(before->InscriptIds);
    runes->AllSymbols[rune->ConfigId] = rune;
  }
  RaiseFor(EVENT_SYMBOL_DATA_UPDATE, symbolId);
});
const OnSuccess setupSymbol(SetupSymbol, [](int32_t symbolId) {
  auto& row = ConfigManager::Instance().Get<SymbolConfig>(symbolId);
  if (auto runes = Runes(); runes && row) runes->InBattleSymbolIds[row->Type] = symbolId;
  RaiseFor(EVENT_SYMBOL_DATA_UPDATE, symbolId);
});

void RaiseForInscript(int32_t symbolId) {
  Events.Raise(EVENT_SYMBOL_DATA_UPDATE);
  Events.Raise(EVENT_SYMBOL_INSCRIPT_UPDATE);
  Events.Raise(EventOf(EVENT_SYMBOL_DATA_UPDATE, symbolId));
}
const OnSuccess setupInscript(SetupInscript, [](int32_t symbolId, const std::string& inscriptId,
                                                int32_t index) {
  if (auto runes = Runes()) {
    if (auto rune = runes->GetSymbolDetail(symbolId)) {
      auto before = std::exchange(rune->InscriptIds[index], inscriptId);
      if (auto freed = runes->GetInscriptById(before)) freed->SymbolId = 0;
    }
    if (auto set = runes->GetInscriptById(inscriptId)) set->SymbolId = symbolId;
  }
  RaiseForInscript(symbolId);
});
const OnSuccess unsetupInscript(UnsetupInscript, [](const std::string& inscriptId) {
  auto runes = Runes();
  auto freed = runes ? runes->GetInscriptById(inscriptId) : nullptr;
  int32_t symbolId = freed ? std::exchange(freed->SymbolId, 0) : 0;
  if (auto rune = freed ? runes->GetSymbolDetail(symbolId) : nullptr) {
    for (auto& slot : rune->InscriptIds)
      if (slot == inscriptId) slot.clear();
  }
  RaiseForInscript(symbolId);
});
const OnSuccess mergeInscript(MergeInscript, [](const Ptr<Symbol::Result>& result, int32_t) {
  if (!result->NewGet.empty()) DataHooks::ShowInscriptRewards(result->NewGet);
  if (auto runes = Runes()) runes->Inscripts = result->Data;
  Events.Raise(EVENT_SYMBOL_INSCRIPT_UPDATE);
});
const OnSuccess upgradeSymbolCollection(UpgradeSymbolCollection,
                                        [](const Ptr<Symbol::SymbolCollection>& collection,
                                           int32_t collectionId) {
                                          if (auto runes = Runes())
                                            runes->UpdateCollection(collection);
                                          RaiseFor(EVENT_COLLECTION_DATA_UPDATE, collectionId);
                                        });

}  // namespace
}  // namespace Commands
