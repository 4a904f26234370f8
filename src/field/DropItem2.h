#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Graphic.h"

struct EquipmentData;

// A piece of equipment that lies on the battlefield.
class DropItem2 : public ElementHost {
  COMPONENT(DropItem2, ElementHost)
 public:
  std::string EquipmentId;
  std::function<void(const std::string& id)> clickListener;

  void Show(EquipmentData& piece);

 protected:
  void OnPointerClick(PointerEvent&) override;

 private:
  Element<Image> icon{this, "icon"}, Background{this, "Background"};
  Element<Node> better{this, "better"};  // than what is worn
  double clickedUntil = 0;
};
