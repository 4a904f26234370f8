/*
 * Runs the exchange of tokens for goods and the sale of packs in the trial. Each tab keeps a map
 * of times bought by id and builds its offers from that map. When a purchase is answered, the tab
 * raises its own count and redraws without asking for the trial again. It then raises the refresh
 * event without a record, which brings the red points up to date.
 */
#include "features/events/SevenDayActivityTabView.h"

#include <cmath>

#include "data/DataManager.h"
#include "engine/base/Texts.h"
#include "features/events/SevenDayActivityUIView.h"
#include "features/guildboss/UnionBossUsePropDialogUIView.h"
#include "features/shop/Spending.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Activities.h"
#include "records/CountLeft.h"
#include "records/Shop.h"
#include "ui/UIManager.h"
#include "ui/common/LimitText.h"

COMPONENT_SOURCE(ExchangeActivityItem)
COMPONENT_SOURCE(SevenDayExchangeTabView)
COMPONENT_SOURCE(SevenDayPackTabView)

namespace {

constexpr int32_t kPaidInStarDiamonds = 1;

// Counts FestivalToken whatever the row's BuyCostId is, so rows of this exchange have to be priced
// in that token.
bool HasTokensFor(const ShopConfig& row) {
  return DataManager::Instance().GetPropsCount(Props::FestivalToken) >= row.BuyCostCount;
}

// Without a record the red points ask the server.
void RecountTrialDots() {
  Events.Raise(GameEventDef::EVENT_OPENSERVER_HOLIDAY_DATA_REFRESH, Ptr<SevenDayActivityData>());
}

// The trial's limit is for its whole time, and it shows a discount where a daily pack shows its
// worth.
void ShowAsTrialPack(RechargePackageItem& card, const Ptr<DailyRechargeItemData>& pack) {
  // The result is dereferenced at once, so each pack shown needs a row in RechargeConfig.
  const RechargeConfig& row = *Lookup<RechargeConfig>(pack->Id);
  card.LimitedTimeText->SetText(LimitText(LimitPeriod::None, CountLeft(row.BuyNum, pack->Num)));
  card.OriginalPriceText->SetText(row.OldPrice);
  // A pack that costs nothing now shows no earlier price.
  card.OriginalPriceText->node->SetActive(row.NowPrice != 0);
  // Chinese names what is left to pay, in tenths.
  card.DiscountText->SetText(Localize(
      "Events/discount", Texts::Selected() == "zh" ? Utils::FormatDecimal(row.Discount * 10, 1)
                                                   : Utils::ShareText(1 - row.Discount)));
  card.node->Find("WorthLabel")->SetActive(false);
}

}  // namespace

void ExchangeActivityItem::Show(const LimitedOffer<ShopConfig>& offer) {
  const ShopConfig& row = *offer.row;
  Prop1->SetData(row.BuyCostId, row.BuyCostCount);
  Prop2->SetData(row.AssetId, row.AssetCount);
  for (PropsWithAnim* cell : {Prop1.Get(), Prop2.Get()}) cell->node->Find("Name")->SetActive(false);
  TitleText->SetText(Localize("Common/exchange_prop", ItemNameOf(row.AssetId)));
  DiscountText->SetText(LimitText(LimitPeriod::None, CountLeft(offer.limit, offer.taken)));
  // Tokens decide the colour of the price, the button and the dot; the stock decides separately
  // which container shows.
  bool isAffordable = HasTokensFor(row);
  Prop1->node->Find("text")->Get<Text>()->SetColor(isAffordable ? priceColor : shortColor);
  BuyBtn->ShowPayable(isAffordable);
  RedPoint->SetActive(isAffordable);
  SoldoutContainer->SetActive(offer.IsSoldOut());
  AvailableContainer->SetActive(!offer.IsSoldOut());
}

void SevenDayExchangeTabView::OnBind() {
  UIView::OnBind();
  rows.OnTap("BuyBtn", [this](const LimitedOffer<ShopConfig>& offer) { AskHowMany(offer); });
}

// Tasks and packs bring tokens, which the dots of the rows follow.
void SevenDayExchangeTabView::OnStart() {
  AddGlobalEvent(EventOf(GameEventDef::EVNET_UPDATE_PROPS, Props::FestivalToken),
                 [this] { rows.Refresh(); });
  rows.Refresh();
}

void SevenDayExchangeTabView::SetExchangeData(const Map<int32_t, int32_t>& data) {
  // Exchange passes ExchangedData itself, so this can be an assignment of the map to itself.
  ExchangedData = data;
  rows.Show(SortedOffers(ExchangedData, &ShopConfig::LimitCount));
}

void SevenDayExchangeTabView::AskHowMany(const LimitedOffer<ShopConfig>& offer) {
  // Tokens for a single exchange are enough to open the dialog, where the player then picks the
  // count.
  if (!GetPropsCountIsMeet(Props::FestivalToken, offer.row->BuyCostCount, true)) return;
  auto* dialog =
      UIManager::Instance().Open<UnionBossUsePropDialogUIContext>(offer.row->Id, offer.taken);
  BuyConfirmView::WhenChosen(dialog, this, [this](int32_t id, int64_t count) {
    // A count of zero or less sends nothing.
    if (count > 0) Exchange(id, int32_t(count));
  });
}

void SevenDayExchangeTabView::Exchange(int32_t id, int32_t count) {
  // The count and the redraw belong to this tab and are wrapped by WhileOpen. Recounting the dots
  // stays outside the wrapper, because they matter beyond the tab.
  std::function<void()> countExchange = WhileOpen([this, id, count] {
    ExchangedData[id] += count;
    SetExchangeData(ExchangedData);
  });
  Commands::GetServerOpenTrialExchange(id, count, [countExchange] {
    countExchange();
    RecountTrialDots();
  });
}

void SevenDayPackTabView::OnBind() {
  ElementHost::OnBind();
  packs.OnFill(ShowAsTrialPack);
  packs.OnTap("BuyBtn", [this](auto& pack) { Buy(Lookup<RechargeConfig>(pack->Id)); });
}

void SevenDayPackTabView::SetPackData(const Map<int32_t, int32_t>& data) {
  PackData = data;
  List<Ptr<DailyRechargeItemData>> entries;
  // The map holds only ids and counts, so entries are made from it in the form that the sorting
  // and the cards take.
  for (auto& [id, bought] : PackData) entries.push_back(New<DailyRechargeItemData>(id, bought));
  packs.Show(SortedPacks(entries));
}

void SevenDayPackTabView::Buy(const Ptr<RechargeConfig>& pack) {
  // The callbacks need only the id, so they copy it and do not hold on to the row.
  int32_t id = pack->Id;
  std::function<void()> countPurchase = WhileOpen([this, id] {
    ++PackData[id];
    SetPackData(PackData);
  });
  auto purchase = [id, countPurchase] {
    Commands::BuyServerOpenTrialGiftPack(id, kPaidInStarDiamonds, [countPurchase] {
      countPurchase();
      RecountTrialDots();
    });
  };
  // The purchase is passed on as a step to run, so the command is sent only when SpendStarDiamonds
  // calls it, and PackData changes only after the reply.
  SpendStarDiamonds(pack, PackName(*pack), purchase);
}
