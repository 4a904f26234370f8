#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/StateSwitcher.h"
#include "engine/ui/Text.h"
#include "features/equipment/DragonItem.h"

// A row with the name of an attribute, its value and, optionally, a description.
class DragonSoulInfoAttributeLabel : public ElementHost {
  COMPONENT(DragonSoulInfoAttributeLabel, ElementHost)
 public:
  Element<Text> LabelText{this, "LabelText", true}, ValueText{this, "ValueText"},
      DescText{this, "DescText", true};
  Element<StateSwitcher> UpDownImg{this, "UpDownImg", true};

  // Shows an arrow up or down when the value differs from the other one.
  void Compare(double value, double other);
};

// The card of a piece of equipment: its cell, name and attributes. View files write
// <EquipmentInfo/>.
class DragonInfo : public ElementHost {
  COMPONENT(DragonInfo, ElementHost)
 public:
  void Show(const Ptr<EquipmentData>& piece);
  // Marks all attributes in which the piece is better or worse than the other one, also those that
  // only the other one has. This needs the rows of <ComparedPiece/>.
  void Compare(const EquipmentData& piece, const EquipmentData& other);

 private:
  Element<DragonItem> dragonItem{this, "dragonItem"};
  Element<Text> EquipmentClassName{this, "EquipmentClassName"}, dragonName{this, "dragonName"};
  Element<DragonSoulInfoAttributeLabel> attack{this, "attack"}, hp{this, "hp"},
      defense{this, "defense"}, speed{this, "speed"}, other1{this, "other1"},
      other2{this, "other2"}, lost1{this, "lost1", true}, lost2{this, "lost2", true};
};
