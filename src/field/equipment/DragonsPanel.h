#pragma once

#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/common/PropsUI.h"

struct EquipmentData;

// A place for a piece of equipment: <EquipmentSlot/>.
class DragonItem : public ElementHost {
  COMPONENT(DragonItem, ElementHost)
 public:
  void Show(const Ptr<EquipmentData>& piece);  // or nothing
  // Points out that the piece is new.
  void PlayRefreshAnimation();

 private:
  Element<PropsUI> cell{this, "cell"};
  Element<Node> RefreshAnim{this, "RefreshAnim"};
};

// What the hero wears, by slot, and how strong it is. A tap on a piece tells more about it.
class DragonsPanel : public UIView {
  COMPONENT(DragonsPanel, UIView, dragons)
 protected:
  void OnStart() override;

 private:
  void itemClick(int32_t index) const;
  void updateAttr();

  std::vector<Ref<DragonItem>> dragons;
  Element<Text> AtkText{this, "AtkText"}, HpText{this, "HpText"}, DefText{this, "DefText"},
      SpdText{this, "SpdText"};
};
