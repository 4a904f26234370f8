#pragma once

#include <vector>

#include "engine/anim/Figures.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

struct DragonConfig;
struct EquipmentData;

// The cell of one dragon look.
class DragonPreviewItem : public ElementHost {
  COMPONENT(DragonPreviewItem, ElementHost)
 public:
  Ptr<DragonConfig> config;  // none while it is locked
  Element<Image> dragonIcon{this, "dragonIcon"};
  Element<Node> battleIcon{this, "battleIcon"}, homeIcon{this, "homeIcon"},
      lockMask{this, "lockMask"}, pickImage{this, "pickImage"};
  Element<Text> unlockLevel{this, "unlockLevel"};
};

// Lets the player choose which dragon look fights and which one stays at home. Opened with the
// piece whose look is chosen.
class DragonPreviewUIView : public UIView {
  COMPONENT(DragonPreviewUIView, UIView)
 public:
  bool Invoke(std::string_view operation, std::string_view argument) override;

 protected:
  void OnShow(Ptr<EquipmentData> piece);
  void OnStart() override;

 private:
  DragonPreviewItem* AddCell(const Ptr<DragonConfig>& look);
  void SelectLook(DragonPreviewItem* item);
  void ShowMarks();

  Element<Node> ListContent{this, "ListContent"}, ItemPrefab{this, "ItemPrefab"},
      noLooks{this, "noLooks"};
  Element<SkeletonGraphic> DragonSkeleton{this, "DragonSkeleton"};
  std::vector<Ref<DragonPreviewItem>> items;  // the unlocked ones
  Ref<DragonPreviewItem> selected;
  Ptr<EquipmentData> dragonData;
};

SCREEN(DragonPreviewUI)
