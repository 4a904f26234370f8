#pragma once

#include <array>

#include "features/dragons/DragonWidgets.h"
#include "ui/lists/ListOf.h"

// A dragon's card on the star-up screen, or the empty place for one.
class DragonDetailView : public ElementHost {
  COMPONENT(DragonDetailView, ElementHost)
 public:
  Element<Button> AddClickListener{this, "AddClickListener"};

  void Show(const Ptr<DragonDetail>& dragon);

 private:
  Element<DragonLevelPanel> LevelBanner{this, "LevelBanner"};
  Element<Text> StarText{this, "StarText"};
  Element<SkeletonGraphic> DragonSkel{this, "DragonSkel"};
  Element<DragonSkillSlots> SkillsAbove{this, "SkillsAbove"};
  Element<Node> DetailContainer{this, "DetailContainer"}, EmptyContainer{this, "EmptyContainer"};
};

// A twin in the list to choose from, with its name and level.
class DragonTwinItem : public SelectDragonItem {
  COMPONENT(DragonTwinItem, SelectDragonItem)
 public:
  void Show(const Ptr<DragonDetail>& dragon, int32_t index);

 private:
  Element<Text> DragonName{this, "DragonName"}, LevelText{this, "LevelText"};
};

// Raises a dragon's stars by letting it devour one or two of its twins.
class DragonEatUIView : public UIView {
  COMPONENT(DragonEatUIView, UIView)
 public:
  bool OnCloseTap() override;

 protected:
  void OnShow(int64_t dragonId) { id = dragonId; }
  void OnStart() override;

 private:
  void Show(const Ptr<DragonDetail>& dragon);
  void ShowRequest();
  void OpenSelection(size_t slot);
  void DismissSelection();
  void Choose(size_t slot, const Ptr<DragonDetail>& twin);
  bool IsChoiceComplete() const { return chosen[0] && (!needsTwo || chosen[1]); }
  void Devour();
  void ShowTwins();
  void SendTwins(const List<std::string>& twinIds);

  Element<DragonDetailView> DragonDetailAbove{this, "DragonDetailAbove"},
      DragonDetailBelow{this, "DragonDetailBelow"}, firstOfTwo{this, "DragonDetailBelow2_1"},
      secondOfTwo{this, "DragonDetailBelow2_2"};
  Element<Node> DragonDetailBelow2Root{this, "DragonDetailBelow2Root"},
      AttributeInfoContiner{this, "AttributeInfoContiner"},
      NoAttributeInfoContiner{this, "NoAttributeInfoContiner"},
      SelectDragonContainer{this, "SelectDragonContainer"},
      DragonsContainer{this, "DragonsContainer"}, NoDragonsContiner{this, "NoDragonsContiner"};
  Element<Button> UpgradeBtn{this, "UpgradeBtn"},
      dismissBtn{this, "SelectDragonContainerDismissBtn"},
      confirmBtn{this, "SelectDragonContainerConfirmBtn"};
  Element<Image> ArrowBtn{this, "ArrowBtn"};
  Element<Text> RequestText{this, "RequestText"};
  Element<DragonPercentages> gain{this, "AttributeInfoContiner"};
  ListOf<DragonTwinItem> SelectDragonItems{this, "DragonsContainer"};

  int64_t id = 0;
  Ptr<DragonDetail> data;
  std::array<Ptr<DragonDetail>, 2> chosen;
  size_t selectTarget = 0;  // the entry of `chosen` that the selection panel fills
  bool needsTwo = false;
};

SCREEN(DragonEatUI)
