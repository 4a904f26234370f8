/*
 * Shows what a rune's levels have cost as the refund of a reset, and sends the reset only when its
 * price can be paid.
 */
#include "features/runes/RuneResetUIView.h"

#include "data/DataManager.h"
#include "features/runes/RuneCells.h"
#include "net/commands/Runes.h"
#include "records/growth/RuneRules.h"
#include "ui/widgets/OwnedText.h"

SCREEN_SOURCE(RuneResetUI)

void RuneResetUIView::OnShow(int32_t id) {
  symbolId = id;
  auto rune = OwnRunes().GetSymbolDetail(id);
  if (!rune) return Close();
  // Level 4 refunds the steps from 1 to 4; at level 1 both ends meet.
  auto refund = Symbol::CostOfLevels(1, rune->Level);
  gold->ShowItem(Props::Gold, refund.gold, true);
  dust->ShowItem(Props::RuneDust, refund.dust, true);
}

void RuneResetUIView::OnStart() {
  price->ShowCost(Symbol::PriceOfReset().Id, Symbol::PriceOfReset().Count);
  ShowYouHave(txtOwned, Symbol::PriceOfReset().Id);
  btnReset->OnClick([this] {
    if (!price->RequireCost()) return;
    Commands::ResetSymbol(symbolId);
    Close();
  });
}
