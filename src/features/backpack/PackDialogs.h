#pragma once

#include "features/backpack/ItemCells.h"
#include "features/backpack/ItemHeader.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/QuantityPicker.h"
#include "ui/widgets/Tabs.h"

// Opens packs. Of a random pack the player chooses how many to open; from a choice pack the player
// picks one entry for each pack. Opened with the pack and how many of it the player has.
class PackDialog : public UIView {
  COMPONENT_BASE(PackDialog, UIView)
 public:
  void OnShow(Ptr<PropsConfig> pack, int64_t owned);

 protected:
  void OnStart() override;
  virtual bool CanOpen(const PropsConfig& pack) const = 0;
  virtual std::vector<ItemEntry> Contents() const = 0;
  virtual void OpenDetailPopup(Node* cell, const ItemEntry& entry) const = 0;
  // The picks line once the player has changed a pick.
  virtual std::string ChangedPicksLine(int64_t picked) const;
  void FillContents();

  Ptr<PropsConfig> config;
  int64_t maxCount = 0;

 private:
  struct Pick {
    int32_t id, count;
  };

  void BuildRandomView();
  void BuildChoiceView();
  bool ItemCanChanged(int32_t propsId, bool plusOne);
  int64_t Count() const;
  void Confirm();

  std::vector<Pick> SelectedItemDict;  // in the order in which they were first picked

  Element<ItemHeader> header{this, "header"};
  Element<Node> SelectContainer{this, "SelectContainer"}, RandomContainer{this, "RandomContainer"};
  ListOf<ItemListCell> selectItems{this, "SelectItems"}, randomItems{this, "RandomItems"};
  Element<Text> selectedText{this, "SelectedCountText"}, RandomCountText{this, "RandomCountText"};
  Element<QuantityPicker> quantity{this, "quantity"};
  Element<Button> ConfirmBtn{this, "ConfirmBtn"};
};

// For packs of items, dragons and inscriptions.
class BackpackItemDetailDialogLongUIView : public PackDialog {
  COMPONENT(BackpackItemDetailDialogLongUIView, PackDialog)
  bool CanOpen(const PropsConfig& pack) const override;
  std::vector<ItemEntry> Contents() const override;
  void OpenDetailPopup(Node* cell, const ItemEntry& entry) const override;
};
SCREEN(BackpackItemDetailDialogLongUI)

// For packs of rune fragments, which can be filtered by the type of their rune.
class RuneStoreDetailDialogLongUIView : public PackDialog {
  COMPONENT(RuneStoreDetailDialogLongUIView, PackDialog)
 protected:
  void OnStart() override;

 private:
  bool CanOpen(const PropsConfig& pack) const override;
  std::vector<ItemEntry> Contents() const override;
  void OpenDetailPopup(Node* cell, const ItemEntry& entry) const override;
  std::string ChangedPicksLine(int64_t picked) const override;

  Element<TabBarGroup> filter{this, "FilterToggleGroup"};  // 0 is all, the others are rune types
};
SCREEN(RuneStoreDetailDialogLongUI)
