/*
 * Shows a rune's sockets, lets the player fill, empty or merge inscriptions, and reveals the new
 * ones. A tap on an open RuneInscriptHole opens RuneInscriptUIView for that socket. Its buttons
 * only send commands, and EVENT_SYMBOL_INSCRIPT_UPDATE makes Rebuild read everything again from
 * the player's records, so the screen keeps no changes of its own. A merge that yields something
 * opens RuneInscriptRewardUIView, which also accepts plain counts.
 */
#include "features/runes/RuneInscriptions.h"

#include <algorithm>

#include "data/replies/Runes.h"
#include "features/runes/RuneDots.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Runes.h"
#include "net/commands/Runes.h"
#include "records/Lookup.h"
#include "records/growth/RuneRules.h"
#include "ui/UIManager.h"
#include "ui/common/RewardUIView.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"

COMPONENT_SOURCE(RuneInscriptHole)
SCREEN_SOURCE(RuneInscriptUI)
SCREEN_SOURCE(RuneInscriptRewardUI)

namespace {

bool CanMerge(const Ptr<Symbol::Inscript>& kind) {
  auto& row = Lookup<InscriptConfig>(kind->ConfigId);
  // A NextLevel of 0 marks the last level, which can't be merged however many there are.
  return row && row->NextLevel != 0 && size_t(kind->Count) >= Symbol::kInscriptionsPerMerge;
}

void ShowMerged(const Ptr<Symbol::Result>& result) {
  constexpr int32_t kMerged = 1;
  // A failed or empty merge opens no screen.
  if (result && !result->NewGet.empty())
    UIManager::Instance().Open<RuneInscriptRewardUIContext>(kMerged, result->NewGet);
}

}  // namespace

void RuneInscriptHole::OnStart() {
  btnOperate->OnClick([this] {
    if (isLocked) return Toast::Show("Runes/socket_level", Symbol::OpeningLevelOf(index));
    UIManager::Instance().Open<RuneInscriptUIContext>(index, type, symbolId);
  });
}

void RuneInscriptHole::SetData(int32_t runeId, int32_t socket, int32_t inlayType,
                               const Ptr<Symbol::SymbolDetail>& rune) {
  symbolId = runeId;
  index = socket;
  type = inlayType;
  int32_t openLevel = Symbol::OpeningLevelOf(socket);
  // A rune that isn't owned locks all its sockets. The null check has to come before its level is
  // read.
  isLocked = !rune || rune->Level < openLevel;
  redPoint->SetRedPointKey(RuneStoneLogic::GetRuneStoneEquipInscriptKey(runeId, socket));
  imgLock->SetEnabled(isLocked);
  imgAdd->SetEnabled(!isLocked);
  txtState->SetText(isLocked ? Localize("Runes/socket_level", openLevel)
                             : Localize("Common/engraving_des"));

  auto inscription = isLocked ? nullptr : OwnRunes().GetInscriptInSocket(runeId, socket);
  // Must come before the next line, which reads from the item whether it shows an inscription. A
  // null one leaves the hole with its empty look.
  runeInscriptItem->Show(inscription);
  emptyGroup->SetActive(!runeInscriptItem->node->ActiveSelf());
}

void RuneInscriptUIView::OnShow(int32_t socket, int32_t type, int32_t runeId) {
  // OnStart's first Rebuild reads these three, so they have to be set before it.
  index = socket;
  inlayType = type;
  symbolId = runeId;
}

void RuneInscriptUIView::OnStart() {
  loopScroll->SetSelectChangeHandler([this](int32_t row) { Choose(row); });
  btnUnload->OnClick([this] { TakeOut(); });
  btnReplace->OnClick([this] { SetChosen(); });
  btnMerge->OnClick([this] { Commands::MergeInscript(inlayType, ShowMerged); });
  btnFind->OnClick([] {
    constexpr int32_t kInscriptionPack = 10406;
    UIManager::Instance().OpenScreen("BackpackPropsGuideUIContext",
                                     Arguments::Of(kInscriptionPack, int64_t(0)));
  });
  AddGlobalEvent(GameEventDef::EVENT_SYMBOL_INSCRIPT_UPDATE, [this] { Rebuild(); });
  Rebuild();
}

bool RuneInscriptUIView::SortInscriptCompare(const Ptr<Symbol::Inscript>& x,
                                             const Ptr<Symbol::Inscript>& y) {
  // Higher ConfigIds come first, and equal ones go by lower Id, so the order doesn't shift between
  // rebuilds: 203 with Id 9, then 201 with Id 4, then 201 with Id 7.
  return x->ConfigId != y->ConfigId ? x->ConfigId > y->ConfigId : x->Id < y->Id;
}

void RuneInscriptUIView::Rebuild() {
  auto kinds = OwnRunes().GetInscriptByType(inlayType, true);
  std::ranges::sort(kinds, SortInscriptCompare);
  // Dropped before the new records come in, as the old index could point at another inscription
  // after the sort.
  loopScroll->SetSelectedIndex(-1);
  loopScroll.Show(kinds);
  btnMerge->node->SetActive(!kinds.empty());
  // Changes the look alone: the button stays visible as long as there are inscriptions, even if
  // none can be merged.
  btnMerge->node->Get<ButtonLook>()->ShowChosen(std::ranges::any_of(kinds, CanMerge));
  btnFind->node->SetActive(kinds.empty());

  current = OwnRunes().GetInscriptInSocket(symbolId, index);
  // Hidden first, so an empty socket doesn't keep showing the inscription just taken out.
  engraveItemUsing->node->SetActive(false);
  if (current) engraveItemUsing->SetData(current->ConfigId, 1);
  btnUnload->node->SetActive(bool(current));
}

void RuneInscriptUIView::Choose(int32_t row) {
  auto& kinds = loopScroll.Records();
  // The test for negative rows must stand before the cast, which would turn -1 into a huge index.
  // -1 thus means no choice and hides btnReplace.
  chosen = row >= 0 && size_t(row) < kinds.size() ? kinds[size_t(row)] : nullptr;
  engraveItemEngrave->Show(chosen);
  btnReplace->node->SetActive(bool(chosen));
}

void RuneInscriptUIView::TakeOut() {
  if (!current) return Toast::Show("Common/not_actived");
  Commands::UnsetupInscript(symbolId, current->Id, index);
}

void RuneInscriptUIView::SetChosen() {
  if (!chosen) return Toast::Show("Common/engraving_des");
  // Sent alone for a filled socket too, with no command to empty it first.
  Commands::SetupInscript(symbolId, chosen->Id, index);
}

void RuneInscriptRewardUIView::OnShow(int32_t /*kind*/,
                                      std::variant<Counted, Merged> inscriptions) {
  Counted entries;
  // The type held by the variant decides, not the kind. Merged inscriptions carry no count here,
  // so each becomes an entry of 1.
  if (auto* merged = std::get_if<Merged>(&inscriptions)) {
    for (auto& each : *merged) entries.push_back(New<AssertUpdate>(each->ConfigId, 1));
  } else {
    entries = std::get<Counted>(inscriptions);
  }
  // The band has its final height from the start, and scrolls when there are still more rows.
  constexpr size_t kCellsInRow = 4, kMostRows = 3;
  constexpr float kRowStep = 276;
  // Rounds up to whole rows: 5 entries give (5 + 3) / 4 = 2 rows and one more kRowStep of height.
  // 17 entries would need 5 rows and are held at 3. The lower bound of 1 also keeps rows - 1 from
  // wrapping around when there are no entries.
  size_t rows = std::clamp<size_t>((entries.size() + kCellsInRow - 1) / kCellsInRow, 1, kMostRows);
  band->SetSize(1, band->Size().y + kRowStep * float(rows - 1));
  Start(Reveal(entries));
}

// Takes the entries by value, because the routine goes on after OnShow and its local list are
// gone.
Routine RuneInscriptRewardUIView::Reveal(Counted entries) {
  for (auto& entry : entries) {
    co_await Seconds(delayTime);
    cellTemplate->Clone(layerContent)->Get<RuneInscriptItem>()->SetData(entry->Id, entry->Count);
    // Set again after each clone, since the content has just grown.
    scroll->SetPosition(1, 0);
  }
}
