/*
 * Sends the commands for rune draws and shows what came out. DrawRunes and DrawRuneByVideo hand
 * their reply to ShowDrawnRunes through UnlessOpen, because RuneGetContent calls ShowDrawnRunes
 * itself once its chest has burst. The number of entries picks the screen for one or for ten. When
 * a result screen hides, it raises EVENT_SYMBOL_REST_BOX, which lets the chest rest and open for
 * the next reply.
 */
#include "features/runes/RuneDrawResults.h"

#include "data/DataManager.h"
#include "features/runes/RuneCells.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Runes.h"
#include "records/growth/RuneRules.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/ShowRewardsThen.h"

COMPONENT_SOURCE(RuneStoneChipItem)
SCREEN_SOURCE(RuenGetOneUI)
SCREEN_SOURCE(RuenGetTenUI)
SCREEN_SOURCE(RuneGetProbUI)

using namespace GameEventDef;

namespace {

constexpr const char* kChestScreen = "DragonMasterMainUIContext";

}  // namespace

void RuneStoneChipItem::OnStart() {
  Skeleton& effect = effectSkeletonAnim->State();
  effect.onEvent.Add([this](const SkeletonEvent& event) {
    if (event.name == "come") itemGroup->SetActive(true);
  });
  // Shows the item at the end as well, in case the animation has no "come" event.
  effect.onComplete.Add([this](const SkeletonEvent&) { itemGroup->SetActive(true); });
}

void RuneStoneChipItem::SetData(const AssertUpdate& fragments) {
  // Hidden and cleared before the lookup, so a cell used again doesn't keep its last rune, and
  // fragments without a rune leave it blank.
  itemGroup->SetActive(false);
  effectSkeletonAnim->State().ClearAll();
  auto rune = ConfigManager::Instance().GetSymbolConfigByFragmentId(fragments.Id);
  if (!rune) return;
  // Quality 3 plays "Lv_3" and colours the name from "color_3_0" to "color_3_1".
  effectSkeletonAnim->State().Play(0, Format("Lv_{0}", rune->Quality), false);
  imgIcon->SetSprite(rune->Icon);
  txtNum->SetText(Format("×{0}", fragments.Count));
  txtName->SetText(RuneName(rune->Id));
  txtName->SetGradient(GetValue<Color>(Format("color_{0}_0", rune->Quality)),
                       GetValue<Color>(Format("color_{0}_1", rune->Quality)));
  ShowQuality(imgGenie, *rune);
}

UIContext* ShowDrawnRunes(const List<Ptr<AssertUpdate>>& drawn) {
  auto& ui = UIManager::Instance();
  if (drawn.empty()) return nullptr;
  // Counts entries, not draws: ten draws summed up into one entry open the screen for one.
  if (drawn.size() == 1) return ui.Open<RuenGetOneUIContext>(drawn);
  return ui.Open<RuenGetTenUIContext>(drawn);
}

void DrawRunes(int32_t times) {
  int64_t keys = DataManager::Instance().GetPropsCount(Symbol::PriceOfOneDraw().Id);
  // Gems pay just for what the keys don't cover: with keys for 7 of ten draws, the other 3. A
  // count of 0 means that the keys are enough, so nothing is asked.
  auto gems = Symbol::PriceOfMissingDraws(times, keys);
  auto draw = [times] { Commands::GetSymbol(times, UnlessOpen(kChestScreen, ShowDrawnRunes)); };
  if (gems.Count == 0) return draw();
  AskUnlessSilenced({.saveKey = "RuneKeys",
                     .content = Localize("Runes/replace_keys"),
                     .costId = gems.Id,
                     .cost = gems.Count,
                     .targetId = Props::RuneKey,
                     .onConfirm = draw});
}

void ShowPriceOfDraws(PriceLabel& label, int32_t times) {
  auto price = times == 1 ? Symbol::PriceOfOneDraw() : Symbol::PriceOfTenDraws();
  // Asks with 0 keys to learn the currency of the substitute, since the player's own keys might
  // leave nothing to pay.
  label.ShowCost(price.Id, price.Count, Symbol::PriceOfMissingDraws(times, 0).Id,
                 [times](int64_t keys) { return Symbol::PriceOfMissingDraws(times, keys).Count; });
}

void DrawRuneByVideo() {
  Commands::GetSymbolByAd(
      [show = UnlessOpen(kChestScreen, ShowDrawnRunes)](const Ptr<AssertUpdate>& drawn) {
        if (drawn) show(List<Ptr<AssertUpdate>>{drawn});
      });
}

void RuneDrawResultView::OnCreate() {
  // Holds every button for closeDelay, so a tap still meant for the chest can't close the results
  // or draw again.
  node->EachInChildren<Button>([this](Button* button) { button->Hold(closeDelay); });
}

void RuneDrawResultView::OnHide() { Events.Raise(EVENT_SYMBOL_REST_BOX); }

void RuenGetOneUIView::OnShow(Drawn drawn) {
  if (!drawn.empty()) runeStoneChipItem->SetData(*drawn[0]);
}

void RuenGetTenUIView::OnStart() {
  btnOpen->OnClick([] { DrawRunes(10); });
  // Further draws refill the same cells, which is why RuneGetContent ignores the event while this
  // screen is open.
  AddGlobalEvent(EVENT_SYMBOL_GET_RESULT, [this](const Drawn& drawn) { Fill(drawn); });
  ShowPriceOfDraws(*txtKey, 10);
}

void RuenGetTenUIView::Fill(const Drawn& drawn) {
  // The server may sum up equal fragments, so there may be fewer than ten.
  for (size_t i = 0; Node* cell = node->Find(Format("item_{0}", i + 1)); ++i) {
    // Cells left from a longer result are hidden: 7 entries switch off item_8 and those after it.
    cell->SetActive(i < drawn.size());
    if (i < drawn.size()) cell->Get<RuneStoneChipItem>()->SetData(*drawn[i]);
  }
}

void RuneGetProbUIView::OnStart() {
  auto chances = Symbol::QualityRates();
  for (size_t i = 0; i < std::size(rates); ++i)
    rates[i]->SetText(FloatExtensions::ToPercentage(chances.at(i)));
}
