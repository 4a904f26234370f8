/*
 * Declares the list of the patron's packs, the cell for one pack, and the record that joins a
 * configured row with its remaining count. The window builds these records from each server reply,
 * and the cells draw from them alone.
 */
#pragma once

#include "engine/ui/Text.h"
#include "features/backpack/ItemCells.h"
#include "features/packs/PackPrice.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

struct ComGiftLimitData;
struct RechargeConfig;

struct FirstChargePackage {
  Ptr<RechargeConfig> config;
  int32_t left = 0;  // how often it can still be bought
  // Reads the row's Id through config, which therefore must not be null.
  int32_t RowId() const;
};

class FirstChargePackageItem : public ElementHost {
  COMPONENT(FirstChargePackageItem, ElementHost)
 public:
  void Show(const FirstChargePackage& package);

 private:
  // Sold and BuyBtn take turns: Show activates the first at a count of 0 and the second above it.
  Element<Node> Sold{this, "Sold"}, BuyBtn{this, "BuyBtn"}, props{this, "props"};
  Element<Text> TipsText{this, "TipsText"}, NameText{this, "NameText"};
  Element<PackPriceLabel> PriceText{this, "PriceText"};
};

// The patron's packs, for players who have bought the three first packs.
class FirstChargePackageUIView : public UIView {
  COMPONENT(FirstChargePackageUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void GetData();
  void UpdateUI(const List<Ptr<ComGiftLimitData>>& bought);

  ListOf<FirstChargePackageItem> packages{this, "packages"};
};

SCREEN(FirstChargePackageUI)
