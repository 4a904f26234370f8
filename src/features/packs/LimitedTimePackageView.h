#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "features/packs/PackPrice.h"

struct LimitGiftPack;

// One offer: a price tab for each of its packs, and the picture and contents of the selected one.
// The page only shows; its owner decides what the buy buttons do.
class LimitedTimePackageView : public ElementHost {
  COMPONENT(LimitedTimePackageView, ElementHost)
 public:
  using OnSelect = std::function<void(const Ptr<LimitGiftPack>&)>;

  Element<Text> TimeText{this, "TimeText"}, LimitTimeText{this, "LimitTimeText"};
  Element<Button> BuyButton{this, "BuyButton"}, BuyAllButton{this, "BuyAllButton"};
  Element<Node> Purchased{this, "Purchased"};  // for the owner to show in place of the button
  Element<PackPriceLabel> BuyButtonText{this, "BuyButtonText"};
  Element<PackPriceLabel> BuyAllButtonPriceText{this, "BuyAllButtonPriceText"};

  // The callback is told the selected pack, and again whenever the page is shown anew.
  void SetOnTabSelect(OnSelect callback) { Callback = std::move(callback); }
  // Selects the first pack that isn't bought. Packs without a row are left out.
  void SetPriceTabs(const List<Ptr<LimitGiftPack>>& data);
  // Previews the parts of a step pack.
  void SetPriceTabs(const List<int32_t>& subRechargeId);

  void SetCountDown(const LimitGiftPack& data, std::function<void()> onTimeUp);
  // For the owner to start, so that it goes on while the page is hidden. It does nothing for an
  // offer that has ended already.
  Routine CountDownAction();

 protected:
  void OnBind() override;
  void OnActivate() override;

 private:
  enum class State { Disabled, Enabled, Selected };

  void Select(size_t index);
  void ButtonState(size_t index, State state);

  Element<Image> Icon{this, "Icon"}, TitleImg{this, "TitleImg"}, DiscountImg{this, "DiscountImg"};
  Element<Text> NameText{this, "NameText"}, WorthText{this, "WorthText"};
  Element<Node> PriceTabs{this, "PriceTabs"}, PropsContainer{this, "PropsContainer"};
  std::vector<Ptr<LimitGiftPack>> datas;
  Ptr<LimitGiftPack> selectPack;
  OnSelect Callback;
  int64_t deadline = 0;  // Unix seconds
  std::function<void()> TimeUpAction;
};
