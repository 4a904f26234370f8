#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Graphic.h"
#include "ui/common/CurrencyCollect.h"

struct EquipmentData;

// A piece of equipment that lies on the battlefield.
class DropItem2 : public ElementHost {
  COMPONENT(DropItem2, ElementHost)
 public:
  std::string EquipmentId;
  std::function<void(const std::string& id)> clickListener;

  void Show(EquipmentData& piece);
  // Only its worth is left: coins and experience that fly to where they are counted.
  void Burst(Vec3 coinEntry, Vec3 expEntry, std::function<void()> onEnd);

 protected:
  void OnPointerClick(PointerEvent&) override;

 private:
  void SetVisible(bool visible);

  Element<Image> icon{this, "icon"}, Background{this, "Background"};
  Element<Node> Shadow{this, "Shadow"}, better{this, "better"};  // than what is worn
  Element<CurrencyCollect> CoinCollect{this, "CoinCollect"}, ExpCollect{this, "ExpCollect"};
  double clickedUntil = 0;
};
