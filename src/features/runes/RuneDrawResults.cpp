#include "features/runes/RuneDrawResults.h"

#include "data/DataManager.h"
#include "features/runes/RuneCells.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Runes.h"
#include "records/growth/RuneRules.h"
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
  effect.onComplete.Add([this](const SkeletonEvent&) { itemGroup->SetActive(true); });
}

void RuneStoneChipItem::SetData(const AssertUpdate& fragments) {
  itemGroup->SetActive(false);
  effectSkeletonAnim->State().ClearAll();
  auto rune = ConfigManager::Instance().GetSymbolConfigByFragmentId(fragments.Id);
  if (!rune) return;
  effectSkeletonAnim->State().Play(0, Format("Lv_{0}", rune->Quality), false);
  imgIcon->SetSprite(rune->Icon);
  txtNum->SetText(Format("×{0}", fragments.Count));
  txtName->SetText(RuneName(rune->Id));
  txtName->SetGradient(GetValue<Color>(Format("color_{0}_0", rune->Quality)),
                       GetValue<Color>(Format("color_{0}_1", rune->Quality)));
  ShowQualityBadge(imgGenie, rune->Quality);
}

UIContext* ShowDrawnRunes(const List<Ptr<AssertUpdate>>& drawn) {
  auto& ui = UIManager::Instance();
  if (drawn.size() == 10) return ui.Open<RuenGetTenUIContext>(drawn);
  return drawn.size() == 1 ? ui.Open<RuenGetOneUIContext>(drawn) : nullptr;
}

void DrawRunes(int32_t times) {
  int64_t keys = DataManager::Instance().GetPropsCount(Symbol::PriceOfOneDraw().Id);
  auto gems = Symbol::PriceOfMissingDraws(times, keys);
  if (GetPropsCountIsMeet(gems.Id, gems.Count, true))
    Commands::GetSymbol(times, UnlessOpen(kChestScreen, ShowDrawnRunes));
}

void DrawRuneByVideo() {
  Commands::GetSymbolByAd(
      [show = UnlessOpen(kChestScreen, ShowDrawnRunes)](const Ptr<AssertUpdate>& drawn) {
        if (drawn) show({drawn});
      });
}

void RuneDrawResultView::OnCreate() {
  node->EachInChildren<Button>([this](Button* button) { button->Hold(closeDelay); });
}

void RuneDrawResultView::OnHide() { Events.Raise(EVENT_SYMBOL_REST_BOX); }

void RuenGetOneUIView::OnShow(Drawn drawn) {
  if (!drawn.empty()) runeStoneChipItem->SetData(*drawn[0]);
}

void RuenGetTenUIView::OnStart() {
  btnOpen->OnClick([] { DrawRunes(10); });
  AddGlobalEvent(EventOf(EVNET_UPDATE_PROPS, Symbol::PriceOfTenDraws().Id), [this] { ShowKeys(); });
  AddGlobalEvent(EVENT_SYMBOL_GET_RESULT, [this](const Drawn& drawn) { Fill(drawn); });
  ShowKeys();
}

void RuenGetTenUIView::Fill(const Drawn& drawn) {
  for (size_t i = 0; i < drawn.size(); ++i)
    if (Node* cell = node->Find(Format("item_{0}", i + 1)))
      cell->Get<RuneStoneChipItem>()->SetData(*drawn[i]);
}

// The button asks no question, so the screen says what it will spend in place of keys.
void RuenGetTenUIView::ShowKeys() {
  auto price = Symbol::PriceOfTenDraws();
  txtKey->ShowStock(price.Id, price.Count);
  int64_t keys = DataManager::Instance().GetPropsCount(price.Id);
  txtMissingKeys->node->SetActive(keys < price.Count);
  txtMissingKeys->SetText(
      Localize("Runes/missing_keys", Symbol::PriceOfMissingDraws(10, keys).Count));
}

void RuneGetProbUIView::OnStart() {
  auto chances = Symbol::QualityRates();
  for (size_t i = 0; i < std::size(rates); ++i)
    rates[i]->SetText(Format("{0:0.00}%", chances.at(i) * 100));
}
