#include "ui/widgets/PriceLabel.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/scene/Node.h"
#include "engine/ui/Painter.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "ui/widgets/ButtonLook.h"

COMPONENT_SOURCE(PriceLabel)

namespace {

constexpr Color kUnaffordable = Color::Hex(0xFFA697), kNight = Color::Hex(0x1B2154);
constexpr Color kUnaffordableOnGrey = Color::Hex(0x8E2338);

std::string PriceIconOf(int32_t itemId) {
  auto& item = Lookup<PropsConfig>(itemId);
  return item ? item->Icon : "icon_question";
}

}  // namespace

void PriceLabel::Show(std::string_view text, bool affordable) {
  number->SetText(text);
  number->SetColor(affordable ? color : kUnaffordable);
  affordable ? number->SetRing(ring, ringColor) : number->SetRing(4, kNight);
  isAffordable = affordable;
  if (auto* look = node->GetInParents<ButtonLook>()) look->ShowPayable(affordable);
}

// A grey button gives all its texts one colour.
void PriceLabel::OnDrawSubtree(Painter& painter) {
  if (!isAffordable && painter.TextDye()) painter.DyeTexts(kUnaffordableOnGrey);
}

bool PriceLabel::RequireCost() const { return GetPropsCountIsMeet(costItem, cost, true); }

void PriceLabel::ShowCost(int32_t itemId, int64_t count) {
  cost = count;
  auto& item = Lookup<PropsConfig>(itemId);
  bool isCollected = item && item->IsFragment;
  Follow(itemId, [this, isCollected](int64_t stock) {
    std::string price = Utils::PriceToString(cost);
    Show(isCollected ? Format("{0}/{1}", Utils::NumberToString(stock), price) : price,
         stock >= cost);
  });
}

void PriceLabel::ShowCostUpTo(int32_t itemId, int64_t most) {
  Follow(itemId, [this, most](int64_t stock) {
    cost = std::max<int64_t>(std::min(stock, most), 1);
    Show(Utils::PriceToString(cost), stock >= cost);
  });
}

void PriceLabel::ShowCost(int32_t itemId, int64_t count, int32_t substitute,
                          std::function<int64_t(int64_t stock)> priceOfMissing) {
  cost = 0;
  number->SetSprites({Assets::Sprite(PriceIconOf(substitute))});
  auto draw = [=, this](int64_t stock) {
    int64_t price = priceOfMissing(stock);
    paidWith = price > 0 ? substitute : itemId;
    bool paysOnlyOther = price > 0 && stock < 1;
    SetIcon(PriceIconOf(paysOnlyOther ? substitute : itemId));
    if (price < 1) return Show(Utils::PriceToString(count));
    bool affordable = DataManager::Instance().GetPropsCount(substitute) >= price;
    std::string text = Utils::PriceToString(price);
    Show(paysOnlyOther ? text : Format("{0} <sprite=0>{1}", stock, text), affordable);
  };
  Follow(itemId, draw);
  auto redraw = [this, draw] { draw(DataManager::Instance().GetPropsCount(costItem)); };
  substituteChanged =
      Events.Register(EventOf(GameEventDef::EVNET_UPDATE_PROPS, substitute), this, redraw);
}

void PriceLabel::Follow(int32_t itemId, std::function<void(int64_t stock)> draw) {
  costItem = paidWith = itemId;
  SetIcon(PriceIconOf(itemId));
  auto refresh = [this, draw = std::move(draw)] {
    draw(DataManager::Instance().GetPropsCount(costItem));
  };
  stockChanged.Unregister();
  substituteChanged.Unregister();
  stockChanged = Events.Register(EventOf(GameEventDef::EVNET_UPDATE_PROPS, itemId), this, refresh);
  refresh();
}
