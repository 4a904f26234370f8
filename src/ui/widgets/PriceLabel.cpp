#include "ui/widgets/PriceLabel.h"

#include "data/DataManager.h"
#include "engine/base/Format.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(PriceLabel)

constexpr Color kUnaffordable = Color::Hex(0xFFA697), kNight = Color::Hex(0x1B2154);

void PriceLabel::Show(std::string_view text, bool affordable) {
  number->SetText(text);
  number->SetColor(affordable ? color : kUnaffordable);
  affordable ? number->SetRing(ring, ringColor) : number->SetRing(4, kNight);
}

bool PriceLabel::RequireCost() const { return GetPropsCountIsMeet(costItem, cost, true); }

void PriceLabel::ShowCost(int32_t itemId, int64_t count) {
  Follow(itemId, count, [count](int64_t) { return std::to_string(count); });
}

void PriceLabel::ShowStock(int32_t itemId, int64_t count, int64_t least) {
  Follow(itemId, least,
         [count](int64_t stock) { return Format("{0}/{1}", Utils::NumberToString(stock), count); });
}

void PriceLabel::Follow(int32_t itemId, int64_t needed,
                        std::function<std::string(int64_t stock)> print) {
  costItem = itemId;
  cost = needed;
  auto& item = Lookup<PropsConfig>(itemId);
  SetIcon(item ? item->Icon : "icon_question");
  auto refresh = [this, print = std::move(print)] {
    int64_t stock = DataManager::Instance().GetPropsCount(costItem);
    Show(print(stock), stock >= cost);
  };
  stockChanged.Unregister();
  stockChanged = Events.Register(EventOf(GameEventDef::EVNET_UPDATE_PROPS, itemId), this, refresh);
  refresh();
}
