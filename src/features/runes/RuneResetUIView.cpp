#include "features/runes/RuneResetUIView.h"

#include "data/DataManager.h"
#include "features/runes/RuneCells.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Runes.h"
#include "records/growth/RuneRules.h"

SCREEN_SOURCE(RuneResetUI)

void RuneResetUIView::OnShow(int32_t id) {
  symbolId = id;
  auto rune = OwnRunes().GetSymbolDetail(id);
  if (!rune) return Close();
  auto refund = Symbol::CostOfLevels(1, rune->Level);
  gold->ShowItem(Props::Gold, refund.gold, true);
  dust->ShowItem(Props::RuneDust, refund.dust, true);
}

void RuneResetUIView::OnStart() {
  countText->SetCost(Utils::PriceToString(Symbol::PriceOfReset().Count));
  btnReset->OnClick([this] {
    auto price = Symbol::PriceOfReset();
    if (!GetPropsCountIsMeet(price.Id, price.Count, true)) return;
    Commands::ResetSymbol(symbolId);
    Close();
  });
}
