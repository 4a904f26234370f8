/*
 * Lists the event's packs with the purchases left for each. The server's counts are kept in
 * PackData, from which ShowPacks builds the sorted cards anew; after a purchase the count is
 * raised here, without asking the server again.
 */
#include "features/events/PillarsClimbGiftTab.h"

#include "features/packs/PackContents.h"
#include "features/shop/Spending.h"
#include "net/commands/Activities.h"
#include "progress/redpoints/ClaimDots.h"
#include "records/Shop.h"
#include "ui/common/LimitText.h"

COMPONENT_SOURCE(PillarsRechargePackageItem)
COMPONENT_SOURCE(PillarsClimbGiftTab)

void PillarsRechargePackageItem::Show(const LimitedOffer<RechargeConfig>& offer) {
  constexpr int32_t kEachDay = 1, kEachEvent = 2;  // ResetType
  const RechargeConfig& row = *offer.row;
  TitleText->SetText(PackName(row));
  bool isDaily = row.ResetType == kEachDay;
  LimitedTimeText->SetText(
      LimitText(isDaily ? LimitPeriod::Day : LimitPeriod::Week, offer.limit - offer.taken));
  // The text is hidden for a pack that is sold out or has another ResetType.
  LimitedTimeText->node->SetActive(!offer.IsSoldOut() && (isDaily || row.ResetType == kEachEvent));
  PriceText->Show(row);
  RedPoint->SetActive(row.NowPrice == 0);
  PropContainer->Show(row.DropItem);
  SoldoutContainer->SetActive(offer.IsSoldOut());
  AvailableContainer->SetActive(!offer.IsSoldOut());
}

void PillarsRechargePackageItem::SetData(const DailyRechargeItemData& data) {
  auto& row = Lookup<RechargeConfig>(data.Id);
  node->SetActive(bool(row));
  if (!row) return;
  Show({row, data.Num, row->BuyNum});
  // These two lines must follow Show, which may have hidden the text and filled it with what is
  // left. Here it gives the full daily limit: with BuyNum 3 and Num 1 it counts 3, not 2.
  LimitedTimeText->node->SetActive(true);
  LimitedTimeText->SetText(LimitText(LimitPeriod::Day, row->BuyNum));
}

void PillarsClimbGiftTab::OnStart() {
  cards.OnTap("BuyBtn", [this](const LimitedOffer<RechargeConfig>& offer) { purchase(offer.row); });
  Asks(Commands::GetCycleActivityPack, [this](const List<Ptr<DailyRechargeItemData>>& packs) {
    PackData = {};
    // The first entry for an id wins; a repeated one does not change the count.
    for (auto& pack : packs)
      if (!PackData.contains(pack->Id)) PackData[pack->Id] = pack->Num;
    ShowPacks();
  });
}

void PillarsClimbGiftTab::ShowPacks() {
  auto offers = SortedOffers(PackData, &RechargeConfig::BuyNum);
  std::erase_if(offers, [](auto& offer) { return !IsPackOfUse(*offer.row); });
  cards.Show(offers);
}

void PillarsClimbGiftTab::purchase(const Ptr<RechargeConfig>& pack) {
  std::function<void()> count = WhileOpen([this, id = pack->Id] {
    ++PackData[id];
    ShowPacks();
  });
  bool isFree = pack->NowPrice == 0;
  BuyPack(pack, isFree ? ClearingDot(RedPointConst::PillarsClimb_Gift_Free, count) : count);
}
