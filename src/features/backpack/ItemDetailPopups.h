#pragma once

#include "engine/ui/Text.h"
#include "features/backpack/DetailPopup.h"
#include "field/equipment/DragonInfo.h"

struct DragonGenieConfig;
struct TalentConfig;

// What an item or a dragon is. Opened with its row, the tapped cell's node and how many there are:
//
//   UIManager::Instance().Open<BackpackItemDetailPopupUIContext>(item, cell, count);
class BackpackItemDetailPopupUIView : public DetailPopup {
  COMPONENT(BackpackItemDetailPopupUIView, DetailPopup)
 protected:
  using ItemOrDragon = std::variant<Ptr<PropsConfig>, Ptr<DragonGenieConfig>>;

  void OnShow(ItemOrDragon row, Ref<Node> tapped = {}, int64_t count = 0);
  void OnStart() override { Place(100); }

 private:
  void Show(const PropsConfig& item, int64_t count);
  void Show(const DragonGenieConfig& dragon);

  Element<PropsUI> cell{this, "cell"};
  Element<Text> TitleText{this, "TitleText"}, AmountText{this, "AmountText"},
      DescriptionText{this, "DescriptionText"};
};
SCREEN(BackpackItemDetailPopupUI, .Layer = UILayer::Top, .ScreenFillRate = 0)

// The same over the rune packs.
class RuneStoreItemDetailPopupUIView : public BackpackItemDetailPopupUIView {
  COMPONENT(RuneStoreItemDetailPopupUIView, BackpackItemDetailPopupUIView)
};
SCREEN(RuneStoreItemDetailPopupUI, .Layer = UILayer::Top,
       .AssetKey = "BackpackItemDetailPopupUIView", .ScreenFillRate = 0)

// A piece of equipment with all that it gives. Opened with the piece and the tapped cell's node.
class EquipmentItemDetailPopupUIView : public DetailPopup {
  COMPONENT(EquipmentItemDetailPopupUIView, DetailPopup)
 protected:
  void OnShow(Ptr<EquipmentData> piece, Ref<Node> tapped = {});
  void OnStart() override { Place(70); }

 private:
  Element<DragonInfo> info{this, "DragonInfo"};
};
SCREEN(EquipmentItemDetailPopupUI, .Layer = UILayer::Top, .ScreenFillRate = 0)

// What a talent does in battle. Opened with its row, the tapped icon's node and its level.
class BackpackGenieItemUIView : public DetailPopup {
  COMPONENT(BackpackGenieItemUIView, DetailPopup)
 protected:
  void OnShow(Ptr<TalentConfig> talent, Ref<Node> tapped = {}, int32_t level = 1);
  void OnStart() override { Place(100); }

 private:
  Element<Text> TitleText{this, "TitleText"}, AmountText{this, "AmountText"},
      DescriptionText{this, "DescriptionText"};
};
SCREEN(BackpackGenieItemUI, .Layer = UILayer::Top)
