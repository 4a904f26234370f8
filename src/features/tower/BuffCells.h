#pragma once

#include "data/DungeonData.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// The name of a buff in the player's language; empty for one that the table lacks.
std::string BuffNameOf(int32_t buffId);
// What a held buff gives at its level: "Attack+6%".
std::string DescribeHeldBuff(const DungeonBonusAttributeData& buff);

// A slot for a buff of the run: locked, empty or taken. View files write <BuffCell/>.
class DungeonAttributeItem : public ElementHost {
  COMPONENT(DungeonAttributeItem, ElementHost)
 public:
  DungeonData::Buff AttributeData;  // absent in an empty slot

  // The slot is locked until the run has reached `unlockLevelId`.
  void Show(const DungeonData::Buff& buff, int32_t unlockLevelId = DungeonData::kFirstLevel);
  void CheckSelected(int32_t buffId) { MaskSelected->SetActive(CheckIsSelected(buffId)); }
  bool CheckIsSelected(int32_t buffId) const;
  void CheckUp(bool isUp) { skillUp->SetActive(isUp); }

 private:
  void ShowBuff(const DungeonBonusAttributeData& buff);

  Element<Node> nodeIcon{this, "nodeIcon"}, nodeContent{this, "nodeContent"};
  Element<Node> nodeSkill{this, "nodeSkill"};
  Element<Text> unlockText{this, "unlockText"};
  Element<Image> skillBorder{this, "skillBorder"}, skillIcon{this, "skillIcon"};
  Element<Text> skillContent{this, "skillContent"}, skillLevel{this, "skillLevel"};
  Element<Node> skillUp{this, "skillUp"}, MaskSelected{this, "MaskSelected"};
};

// The card of an offered buff. View files write <BuffOffer/>.
class DungeonBuffPickItem : public ElementHost {
  COMPONENT(DungeonBuffPickItem, ElementHost)
 public:
  Element<DungeonAttributeItem> dungeonAttributeItem{this, "dungeonAttributeItem"};
  Element<Button> ClickBtn{this, "ClickBtn"};

  // Without an offer the card is hidden.
  void Show(const DungeonData::Buff& offer);
  void MarkIfChosen(int32_t buffId);

 private:
  Element<Text> AttributeText{this, "AttributeText"};
  Element<Node> Pick{this, "Pick"};
};
