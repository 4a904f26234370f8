/*
 * Sorts the runes and draws the page of worn runes above the list. selectedType decides what is
 * listed: SelectType changes it, while Refresh keeps it and sorts again after an event. A tap on a
 * hole selects the tab of its type, and holes look up their worn rune afresh at each refresh.
 */
#include "features/runes/RuneStonesContent.h"

#include <algorithm>
#include <tuple>

#include "data/DataManager.h"
#include "features/runes/RuneCodex.h"
#include "features/runes/RuneDots.h"
#include "features/runes/RuneStoneDetailUIView.h"
#include "foundation/GameEventDef.h"
#include "records/Lookup.h"
#include "records/growth/RuneRules.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(RuneStoneHole)
COMPONENT_SOURCE(RuneStoneContentItem)
COMPONENT_SOURCE(RuneStonesContent)
SCREEN_SOURCE(RuneStonesUI)

List<Ptr<SymbolConfig>> SortedRunes(int32_t type) {
  List<Ptr<SymbolConfig>> rows = kEmpty;
  for (auto& row : ConfigManager::Instance().GetList<SymbolConfig>())
    if (type == 0 || row->Type == type) rows.push_back(row);

  int32_t unlockPrice = Symbol::FragmentsForNextStar(0);
  // Tuples compare from left to right, and the greater one goes first, so true precedes false. The
  // id is negated to turn its order round: of two otherwise equal runes 3 and 7, -3 is greater and
  // 3 leads.
  std::ranges::sort(rows, std::greater(), [unlockPrice](const Ptr<SymbolConfig>& row) {
    auto rune = OwnRunes().GetSymbolDetail(row->Id);
    bool hasFragments = DataManager::Instance().GetPropsCount(row->FragmentId) >= unlockPrice;
    return std::tuple(OwnRunes().IsInBattle(row->Id, row->Type), bool(rune), hasFragments,
                      row->Quality, rune ? rune->Level : 0, row->Type, -row->Id);
  });
  return rows;
}

void RuneStoneHole::OnStart() {
  btnOp->OnClick([this] {
    OnSelectHoleAction(index);
    // An empty hole only selects its type; a filled one also opens its rune, with the steps kept
    // to that type.
    if (worn) UIManager::Instance().Open<RuneStoneDetailUIContext>(worn->Id, index);
  });
}

void RuneStoneHole::ShowWornRune() {
  const int32_t* id = OwnRunes().InBattleSymbolIds.Find(index);
  // A type without an entry leaves the hole empty.
  worn = id ? Lookup<SymbolConfig>(*id) : nullptr;
  runeStoneEquip->node->SetActive(bool(worn));
  if (worn) runeStoneEquip->SetData(*worn);
}

void RuneStoneContentItem::Show(const Ptr<SymbolConfig>& row) {
  runeStoneEquip->SetData(*row);
  bool isWorn = OwnRunes().IsInBattle(row->Id, row->Type);
  imgOn->SetEnabled(isWorn);
  imgWornTile->SetEnabled(isWorn);
  redPoint->SetRedPointKey(RuneStoneLogic::GetRuneStoneEquipKey(row->Id));
  txtName->SetText(RuneName(row->Id));
  txtName->SetColor(GetValue<Color>(OwnRunes().IsSymbolUnlocked(row->Id) ? "owned" : "locked"));
}

void RuneStonesContent::OnStart() {
  btnCodex->OnClick(OpenScreen<RuneCodexAlertUIContext>);
  loopScroll.OnTap("btnOp", [this](const Ptr<SymbolConfig>& row) {
    UIManager::Instance().Open<RuneStoneDetailUIContext>(row->Id, selectedType);
  });
  runeTypeGroup->OnChange([this](int32_t type) { SelectType(type); });
  for (auto& hole : holes)
    hole->OnSelectHoleAction = [this](int32_t type) { runeTypeGroup->SetSelectedIndex(type); };
  // Assets count too, since the number of fragments is part of the sort order.
  for (auto event : {GameEventDef::EVENT_SYMBOL_DATA_UPDATE, GameEventDef::EVNET_UPDATE_ASSETS})
    AddGlobalEvent(event, [this] { Refresh(); });
}

void RuneStonesContent::SelectType(int32_t type) {
  // Stores the new type and tests the old one, so choosing the same tab again keeps the scroll
  // position.
  if (std::exchange(selectedType, type) == type) return;
  loopScroll.ShowInOrder(SortedRunes(type));
  loopScroll->ScrollToStart();
  Refresh();
}

void RuneStonesContent::Refresh() {
  loopScroll.Show(SortedRunes(selectedType));
  for (auto& hole : holes) {
    hole->ShowWornRune();
    hole->ShowSelect(selectedType);
  }
}
