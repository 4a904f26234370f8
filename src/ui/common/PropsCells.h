#pragma once

#include "engine/anim/Figures.h"
#include "ui/common/PropsUI.h"

// What the cells of packs and rewards share: an item cell that can also stand empty, with a plus.
class PropsCell : public ElementHost {
  COMPONENT_BASE(PropsCell, ElementHost)
 public:
  Ref<Button> AddBtn;  // the whole cell

 protected:
  void OnBind() override;
  void ShowEmpty();
  // Returns the item cell, ready to be filled.
  PropsUI& ShowFilled();

 private:
  Element<Node> EmptyContainer{this, "EmptyContainer"};
};

// An item with its name below it: the view <PackCell/>. A tap tells more about the item.
class PropsWithAnim : public PropsCell {
  COMPONENT(PropsWithAnim, PropsCell)
 public:
  int32_t SelectedId = 0;   // the item last shown
  List<std::string> props;  // what the player may choose for an empty cell

  // A count of 0 isn't shown.
  void SetData(int32_t id, int64_t count = 0);
  // The plain look of the first-purchase packs: one frame for all items, no glow and no name.
  void SetPlain(int32_t id, int64_t count);
  void SetAdd(List<std::string> choices);

 private:
  Element<Text> NameText{this, "Name"};
};

// An item that the player can pick: the view <PickCell/>. The screen handles its taps and shows its
// two marks.
class PropsWithAnimNoName : public PropsCell {
  COMPONENT(PropsWithAnimNoName, PropsCell)
 public:
  Element<Node> PropsCheck{this, "PropsCheck"};  // has been picked
  Element<Node> SelectedBg{this, "SelectedBg"};  // is the current choice
  int32_t SelectedId = 0;
  int64_t SelectedIdCount = 0;

  void SetData(int32_t id, int64_t count = 0);
  // Shows the cell empty. A tap on it then runs the action.
  void SetAdd(std::function<void()> action);
  // Returns "id,count", or an empty text before the first item.
  std::string GetSelectedId() const;

 private:
  Element<Button> PropClickListener{this, "EmptyContainer"};
};

// A piece of equipment with the light of its quality: the view <PieceCell/>. A tap shows the
// piece's card.
class EquipmentPropsItem : public PropsCell {
  COMPONENT(EquipmentPropsItem, PropsCell)
 public:
  // Without a piece the cell is shown empty.
  void SetData(const Ptr<EquipmentData>& piece);
  // Plays this animation of the light. An empty name hides the light.
  void AnimName(const std::string& name);

 private:
  Element<SkeletonGraphic> light{this, "light"};
};
