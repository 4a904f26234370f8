#pragma once

#include "engine/ui/Text.h"
#include "features/backpack/DetailPopup.h"
#include "features/equipment/DragonInfo.h"
#include "ui/common/PropsUI.h"

struct DragonGenieConfig;
struct InscriptConfig;
struct TalentConfig;

// Explains an item, a dragon or an inscription. Opened with its row, the tapped cell's node and how
// many there are:
//
//   UIManager::Instance().Open<BackpackItemDetailPopupUIContext>(item, cell, count);
class ItemDetailPopup : public DetailPopup {
  COMPONENT_BASE(ItemDetailPopup, DetailPopup)
 public:
  using Subject = std::variant<Ptr<PropsConfig>, Ptr<DragonGenieConfig>, Ptr<InscriptConfig>>;
  // With 0, or a text that isn't a number, no quantity is shown.
  using Quantity = std::variant<int64_t, std::string>;

  void OnShow(Subject row, Ref<Node> tapped = {}, Quantity quantity = {});

 protected:
  void OnStart() override { PlaceBox(100); }
  // `item` is null for a dragon or an inscription.
  virtual void ShowIcon(const std::string& icon, const std::string& border,
                        const PropsConfig* item) = 0;

 private:
  void ShowItem(const PropsConfig& item, int64_t count);
  void ShowDragon(const DragonGenieConfig& dragon);
  void ShowInscription(const InscriptConfig& inscription);

  Element<Text> TitleText{this, "TitleText"}, AmountText{this, "AmountText"},
      DescriptionText{this, "DescriptionText"};
};

class BackpackItemDetailPopupUIView : public ItemDetailPopup {
  COMPONENT(BackpackItemDetailPopupUIView, ItemDetailPopup)
  void ShowIcon(const std::string& icon, const std::string& border,
                const PropsConfig* item) override;

  Element<PropsUI> cell{this, "cell"};
};
SCREEN(BackpackItemDetailPopupUI, .Layer = UILayer::Top, .ScreenFillRate = 0)

// The form for rune packs, without a frame around the icon.
class RuneStoreItemDetailPopupUIView : public ItemDetailPopup {
  COMPONENT(RuneStoreItemDetailPopupUIView, ItemDetailPopup)
  void ShowIcon(const std::string& icon, const std::string& border,
                const PropsConfig* item) override;

  Element<Image> Icon{this, "IconImage"};
  Element<Node> FragmentIcon{this, "FragmentIcon"};
};
SCREEN(RuneStoreItemDetailPopupUI, .Layer = UILayer::Top, .ScreenFillRate = 0)

// Shows the card of a piece of equipment. Opened with the piece and the tapped cell's node.
class EquipmentItemDetailPopupUIView : public DetailPopup {
  COMPONENT(EquipmentItemDetailPopupUIView, DetailPopup)
 protected:
  void OnShow(Ptr<EquipmentData> piece, Ref<Node> tapped = {});
  void OnStart() override { PlaceBox(70); }

 private:
  Element<DragonInfo> info{this, "DragonInfo"};
};
SCREEN(EquipmentItemDetailPopupUI, .Layer = UILayer::Top, .ScreenFillRate = 0, .IsSnapshot = true)

// Explains what a talent does in battle. Opened with its row, the tapped icon's node and its level.
class BackpackGenieItemUIView : public DetailPopup {
  COMPONENT(BackpackGenieItemUIView, DetailPopup)
 protected:
  void OnShow(Ptr<TalentConfig> talent, Ref<Node> tapped = {}, int32_t level = 1);
  void OnStart() override { PlaceBox(100); }

 private:
  Element<Text> TitleText{this, "TitleText"}, AmountText{this, "AmountText"},
      DescriptionText{this, "DescriptionText"};
};
SCREEN(BackpackGenieItemUI, .Layer = UILayer::Top)
