#pragma once

#include <vector>

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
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
  Element<Node> homeIcon{this, "homeIcon"}, lockMask{this, "lockMask"},
      pickImage{this, "pickImage"};
  Element<Text> unlockLevel{this, "unlockLevel"};
};

// Lets the player choose which dragon look lives in the territory. Opened with the piece whose look
// is chosen.
class DragonPreviewUIView : public UIView {
  COMPONENT(DragonPreviewUIView, UIView)
 protected:
  void OnShow(Ptr<EquipmentData> piece);
  void OnStart() override;

 private:
  DragonPreviewItem* AddCell(const Ptr<DragonConfig>& look);
  void SelectLook(DragonPreviewItem* item);
  void ShowMarks();
  void PlaceAtHome();

  Element<Node> ListContent{this, "ListContent"}, ItemPrefab{this, "ItemPrefab"},
      noLooks{this, "noLooks"};
  Element<Button> HomeBtn{this, "HomeBtn"};
  Element<SkeletonGraphic> DragonSkeleton{this, "DragonSkeleton"};
  std::vector<Ref<DragonPreviewItem>> items;  // the unlocked ones
  Ref<DragonPreviewItem> selected;
  Ptr<EquipmentData> dragonData;
};

SCREEN(DragonPreviewUI, .IsSnapshot = true)
