#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/StateSwitcher.h"
#include "engine/ui/Text.h"
#include "ui/common/PropsUI.h"

// An attribute with its value, and for some what it does.
class DragonSoulInfoAttributeLabel : public ElementHost {
  COMPONENT(DragonSoulInfoAttributeLabel, ElementHost)
 public:
  Element<Text> LabelText{this, "LabelText", true}, ValueText{this, "ValueText"},
      DescText{this, "DescText", true};
  Element<StateSwitcher> UpDownImg{this, "UpDownImg", true};

  // Marks what is "up" or "down" beside another value.
  void Compare(int64_t value, int64_t other);
};

// All that a piece of equipment gives. View files write <EquipmentInfo/>.
class DragonInfo : public ElementHost {
  COMPONENT(DragonInfo, ElementHost)
 public:
  void Show(const Ptr<EquipmentData>& piece);
  // With marks where it is better or worse than another piece.
  void Compare(const EquipmentData& piece, const EquipmentData& other);

 private:
  Element<PropsUI> dragonItem{this, "dragonItem"};
  Element<Text> EquipmentClassName{this, "EquipmentClassName"}, dragonName{this, "dragonName"};
  Element<DragonSoulInfoAttributeLabel> attack{this, "attack"}, hp{this, "hp"},
      defense{this, "defense"}, speed{this, "speed"}, other1{this, "other1"},
      other2{this, "other2"};
};
