#pragma once

#include <array>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "features/packs/PackPrice.h"
#include "records/Shop.h"
#include "ui/common/PropsCells.h"
#include "ui/common/RewardCells.h"
#include "ui/lists/ListOf.h"

// The item for each slot of a pack.
using PackChoice = List<Ptr<AlreadyPurchasedItemData>>;

// The card of a pack with a daily limit: the view <PackCard/>, or with slots for the player's
// choices <ChoicePackCard/>. Its list decides what BuyBtn does.
class RechargePackageItem : public ElementHost {
  COMPONENT(RechargePackageItem, ElementHost)
 public:
  Element<Text> TitleText{this, "TitleText"}, LimitedTimeText{this, "LimitedTimeText"};
  Element<Text> DiscountText{this, "DiscountText"};
  Element<PackPriceLabel> PriceText{this, "PriceText"};
  Element<Text> OriginalPriceText{this, "OriginalPriceText"};
  Element<Button> BuyBtn{this, "BuyBtn"};
  Element<Node> SoldoutContainer{this, "SoldoutContainer"};
  Element<Node> AvailableContainer{this, "AvailableContainer"};
  Element<Node> RedPoint{this, "RedPoint"};
  Element<Node> AdIcon{this, "AdIcon", true};  // for the owner to show, where a video is the price

  void Show(const Ptr<DailyRechargeItemData>& pack);
  // Shows what the player has chosen, or will have to choose if that is empty.
  void ShowChoice(const DailyRechargeItemData& pack, const PackChoice& chosen);

 private:
  Element<RewardCells> PropContainer{this, "PropContainer"};
  Element<Node> AddIcon{this, "AddIcon", true};
  std::array<Element<PropsWithAnim>, 2> slots{{{this, "Slot1", true}, {this, "Slot2", true}}};
};

bool IsSoldOut(const DailyRechargeItemData& pack);
// Returns the packs that are of use to the player: by id, with those that are sold out at the end.
std::vector<Ptr<DailyRechargeItemData>> SortedPacks(const List<Ptr<DailyRechargeItemData>>& packs);
// Shows one more purchase of a pack.
template <class Card>
void CountPurchase(ListOf<Card>& packs, int32_t packId) {
  for (auto& each : packs.Records())
    if (each->Id == packId) ++each->Num;
  packs.Refresh();
}
