#pragma once

#include "ui/common/PropsUI.h"
#include "ui/widgets/PriceLabel.h"

struct UnionDailyShop;

constexpr int32_t kCardsOnShelf = 3;

// A card on a store's shelf. `Show` fills in the goods; the shelf then sets the card's state.
class StoreItem : public ElementHost {
  COMPONENT(StoreItem, ElementHost)
 public:
  Element<Text> LimitTypeBuy{this, "LimitTypeBuy"};
  Element<Node> dearestDot{this, "dearestDot"};

  // Leaves the card neither on sale nor sold out.
  void Show(const Ptr<UnionDailyShop>& goods, int32_t index);
  // Rare goods glow.
  void RareType(int32_t value) { cell->ShowQuality(value); }
  void Soldout();
  void SellState(int32_t costId, int64_t price);

 private:
  Element<PropsUI> cell{this, "ClickPropBtn"};
  Element<Text> NameText{this, "NameText"}, AmountText{this, "AmountText"};
  Element<PriceLabel> CostText{this, "CostText"};
  Element<Node> BuyContainer{this, "BuyBtn"}, SoldOutContainer{this, "SoldOutContainer"};
  Element<Node> shelf{this, "shelf"};
};
