/*
 * Fills the cards of daily packs and decides which packs are listed and in what order. Show draws
 * the parts that every card has, and ShowChoice adds the slots of a selectable pack. Both depend
 * on IsSoldOut, as does the sorting, so one comparison of Num with BuyNum sets a card's look and
 * its place.
 */
#include "features/packs/RechargePackageItem.h"

#include <algorithm>

#include "features/packs/PackContents.h"
#include "features/shop/Spending.h"
#include "foundation/config/Shop.h"
#include "records/CountLeft.h"
#include "records/Lookup.h"
#include "ui/common/LimitText.h"

COMPONENT_SOURCE(RechargePackageItem)

void RechargePackageItem::Show(const Ptr<DailyRechargeItemData>& pack) {
  // Dereferenced without a test, so the id must have a config row. SortedPacks drops the packs
  // that have none.
  const RechargeConfig& row = *Lookup<RechargeConfig>(pack->Id);
  node->SetName("Pack" + std::to_string(pack->Id));
  TitleText->SetText(PackName(row));
  LimitedTimeText->SetText(LimitText(LimitPeriod::Day, CountLeft(row.BuyNum, pack->Num)));

  bool isFree = row.NowPrice == 0;
  OriginalPriceText->node->SetActive(false);
  PriceText->Show(row);
  RedPoint->SetActive(isFree);
  if (isFree && AdIcon) AdIcon->SetActive(false);

  DiscountText->node->Parent()->SetActive(row.Discount > 0);
  DiscountText->SetText(PackWorthText(row));
  SoldoutContainer->SetActive(IsSoldOut(*pack));
  AvailableContainer->SetActive(!IsSoldOut(*pack));
  PropContainer->Show(row.DropItem);
}

void RechargePackageItem::ShowChoice(const DailyRechargeItemData& pack, const PackChoice& chosen) {
  auto options = PackOptions(*Lookup<RechargeConfig>(pack.Id));
  // A sold-out card shows only what was chosen: an empty slot would invite to a choice.
  const PackChoice& items = IsSoldOut(pack) ? pack.Items : chosen;
  // With two options but one recorded item, a sold-out card shows min(2, 1) = 1 slot. On sale it
  // shows both, filled or not.
  size_t shown = IsSoldOut(pack) ? std::min(options.size(), items.size()) : options.size();
  AddIcon->SetActive(shown > 0);
  for (size_t i = 0; i < slots.size(); ++i) {
    PropsWithAnim& slot = *slots[i];
    slot.node->SetActive(i < shown);
    if (i >= shown) continue;
    slot.node->Find("ChooseBtn")->SetActive(!IsSoldOut(pack));
    // Items and options share their index: the item chosen for group 1 belongs in slot 1.
    if (i < items.size()) {
      slot.SetData(items[i]->Id, items[i]->Count);
    } else {
      slot.SetAdd(options[i]);
    }
  }
}

bool IsSoldOut(const DailyRechargeItemData& pack) {
  // With BuyNum 2, a pack is on sale at Num 1 and sold out at 2 or more.
  return pack.Num >= Lookup<RechargeConfig>(pack.Id)->BuyNum;
}

std::vector<Ptr<DailyRechargeItemData>> SortedPacks(const List<Ptr<DailyRechargeItemData>>& packs) {
  std::vector<Ptr<DailyRechargeItemData>> sorted;
  for (auto& each : packs)
    if (auto& row = Lookup<RechargeConfig>(each->Id); row && IsPackOfUse(*row))
      sorted.push_back(each);
  // False sorts before true, then the lower id wins: 3, 5 (sold out) and 7 become 3, 7, 5.
  std::ranges::stable_sort(sorted, {},
                           [](auto& each) { return std::pair(IsSoldOut(*each), each->Id); });
  return sorted;
}
