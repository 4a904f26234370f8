#include "ui/widgets/PriceLabel.h"

#include "data/DataManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(PriceLabel)

constexpr Color kUnaffordable = Color::Hex(0xFFA697), kNight = Color::Hex(0x1B2154);

void PriceLabel::Show(std::string_view text, bool affordable) {
  number->SetText(text);
  number->SetColor(affordable ? color : kUnaffordable);
  affordable ? number->SetRing(ring, ringColor) : number->SetRing(4, kNight);
}

void PriceLabel::ShowCost(int32_t itemId, int64_t count) {
  auto& item = Lookup<PropsConfig>(itemId);
  SetIcon(item ? item->Icon : "icon_question");
  auto refresh = [this, itemId, count] {
    Show(std::to_string(count), DataManager::Instance().GetPropsCount(itemId) >= count);
  };
  stockChanged.Unregister();
  stockChanged = Events.Register(EventOf(GameEventDef::EVNET_UPDATE_PROPS, itemId), this, refresh);
  refresh();
}
