#include "data/replies/Runes.h"

#include "data/Editing.h"
#include "data/StateChanges.h"
#include "data/replies/Counts.h"
#include "engine/base/EventBus.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Runes.h"
#include "net/commands/Runes.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/RuneRules.h"
#include "records/growth/Runes.h"

namespace Commands {
namespace {

using namespace GameEventDef;

using Assets = List<Ptr<AssertUpdate>>;
using Detail = Ptr<Symbol::SymbolDetail>;

// Returns null before the player's state has arrived.
Ptr<Symbol::SymbolData> Runes() {
  auto& player = EditState().ServerData;
  if (!player) return nullptr;
  if (!player->SymbolData) player->SymbolData = New<Symbol::SymbolData>();
  return player->SymbolData;
}

void AnnounceRune(int32_t symbolId) {
  AnnounceChange(&Symbol::SymbolData::AllSymbols);
  AnnounceNumber(&Symbol::SymbolData::AllSymbols, symbolId);
}

using RuneData = Ptr<Symbol::SymbolData>;

// The whole state may have come since the draw was sent, with the draw in it.
const OnSuccess getSymbol(GetSymbol, Runes,
                          [](const RuneData& sent, const Assets& drawn, int32_t count) {
                            if (auto runes = Runes(); runes && sent) {
                              int32_t cycle = Symbol::DrawsPerCycle();
                              sent->GetSymbolTimes += count;
                              if (cycle > 0) sent->GetSymbolTimes %= cycle;
                              runes->GetSymbolTimes = sent->GetSymbolTimes;
                            }
                            Events.Raise(EVENT_SYMBOL_GET_RESULT, drawn);
                            AnnounceChange(&Symbol::SymbolData::GetSymbolTimes);
                          });
const OnSuccess getSymbolByAd(GetSymbolByAd, Runes,
                              [](const RuneData& sent, const Ptr<AssertUpdate>& drawn) {
                                CountOnce(sent, Runes(), &Symbol::SymbolData::AdGetTimes, 1);
                                Events.Raise(EVENT_SYMBOL_GET_RESULT, Assets{drawn});
                                AnnounceChange(&Symbol::SymbolData::AdGetTimes);
                              });

void StoreRune(const Detail& rune, int32_t symbolId) {
  if (auto runes = Runes()) runes->AllSymbols[symbolId] = rune;
  AnnounceRune(symbolId);
}
const OnSuccess unlockSymbol(UnlockSymbol, StoreRune);
const OnSuccess breakThroughSymbol(BreakThroughSymbol, StoreRune);
const OnSuccess upgradeSymbol(UpgradeSymbol, [](const Detail& rune, int32_t symbolId, int32_t) {
  StoreRune(rune, symbolId);
});
const OnSuccess resetSymbol(ResetSymbol, [](const Detail& rune, int32_t symbolId) {
  if (auto runes = Runes()) {
    if (auto before = runes->GetSymbolDetail(rune->ConfigId))
      runes->ResetSymbol(before->InscriptIds);
    runes->AllSymbols[rune->ConfigId] = rune;
  }
  AnnounceRune(symbolId);
});
const OnSuccess setupSymbol(SetupSymbol, [](int32_t symbolId) {
  auto& row = Lookup<SymbolConfig>(symbolId);
  if (auto runes = Runes(); runes && row) runes->InBattleSymbolIds[row->Type] = symbolId;
  AnnounceRune(symbolId);
});

// Returns the id of the inscription that was in the socket.
std::string PutInSocket(const Symbol::SymbolData& runes, int32_t symbolId, int32_t index,
                        const std::string& inscriptId) {
  auto rune = runes.GetSymbolDetail(symbolId);
  if (!rune || index < 0) return "";
  auto& sockets = rune->InscriptIds.Edit();
  if (size_t(index) >= sockets.size()) sockets.resize(index + 1);
  return std::exchange(sockets[index], inscriptId);
}

void AnnounceSocket(int32_t symbolId) {
  AnnounceChanges({&Symbol::SymbolData::AllSymbols, &Symbol::SymbolData::Inscripts});
  AnnounceNumber(&Symbol::SymbolData::AllSymbols, symbolId);
}
const OnSuccess setupInscript(SetupInscript,
                              [](int32_t symbolId, const std::string& inscriptId, int32_t index) {
                                if (auto runes = Runes()) {
                                  auto before = PutInSocket(*runes, symbolId, index, inscriptId);
                                  if (auto freed = runes->GetInscriptById(before))
                                    freed->SymbolId = 0;
                                  if (auto set = runes->GetInscriptById(inscriptId))
                                    set->SymbolId = symbolId;
                                }
                                AnnounceSocket(symbolId);
                              });
const OnSuccess mergeInscript(MergeInscript, [](const Ptr<Symbol::Result>& result, int32_t) {
  if (auto runes = Runes()) runes->Inscripts = result->Data;
  AnnounceChange(&Symbol::SymbolData::Inscripts);
});

void StoreCollection(const Ptr<Symbol::SymbolCollection>& collection, int32_t collectionId) {
  if (auto runes = Runes()) runes->UpdateCollection(collection);
  AnnounceChange(&Symbol::SymbolData::Collections);
  AnnounceNumber(&Symbol::SymbolData::Collections, collectionId);
}
const OnSuccess upgradeSymbolCollection(UpgradeSymbolCollection, StoreCollection);

}  // namespace

void UnsetupInscript(int32_t symbolId, const std::string& inscriptId, int32_t index,
                     std::function<void()> onDone, TcpNetworkClient::OnError onError) {
  auto onRemoved = [=] {
    if (auto runes = Runes()) {
      PutInSocket(*runes, symbolId, index, "");
      if (auto freed = runes->GetInscriptById(inscriptId)) freed->SymbolId = 0;
    }
    AnnounceSocket(symbolId);
    if (onDone) onDone();
  };
  RemoveInscript(inscriptId, onRemoved, std::move(onError));
}

}  // namespace Commands
