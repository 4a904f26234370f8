#pragma once

#include <vector>

#include "engine/anim/Figures.h"
#include "ui/UIContext.h"

struct DragonConfig;
struct EquipmentData;

// A look to choose from.
class DragonPreviewItem : public ElementHost {
  COMPONENT(DragonPreviewItem, ElementHost)
 public:
  Ptr<DragonConfig> config;  // none while it is locked
  Element<Image> dragonIcon{this, "dragonIcon"};
  Element<Node> battleIcon{this, "battleIcon"}, homeIcon{this, "homeIcon"},
      lockMask{this, "lockMask"}, pickImage{this, "pickImage"};
};

// Which dragon fights and which one stays at home. Opened with the piece whose look is chosen.
class DragonPreviewUIView : public UIView {
  COMPONENT(DragonPreviewUIView, UIView)
 public:
  bool Invoke(std::string_view operation, std::string_view argument) override;

 protected:
  void OnShow(Ptr<EquipmentData> piece);
  void OnStart() override;

 private:
  DragonPreviewItem* Add(const Ptr<DragonConfig>& look);
  void Select(DragonPreviewItem* item);
  void ShowMarks();

  Element<Node> ListContent{this, "ListContent"}, ItemPrefab{this, "ItemPrefab"};
  Element<SkeletonGraphic> DragonSpine{this, "DragonSpine"};
  std::vector<Ref<DragonPreviewItem>> items;  // the unlocked ones
  Ref<DragonPreviewItem> selected;
  Ptr<EquipmentData> dragonData;
};

SCREEN(DragonPreviewUI)
