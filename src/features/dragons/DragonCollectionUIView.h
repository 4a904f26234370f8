#pragma once

#include "engine/ui/Text.h"
#include "ui/lists/ListOf.h"

struct DragonBond;
struct DragonGenieConfig;

// A member of a bond: in colour once it has been captured, a silhouette before.
class DragonCollectionListItemCard : public ElementHost {
  COMPONENT(DragonCollectionListItemCard, ElementHost)
 public:
  void Show(const Ptr<DragonGenieConfig>& kind, bool isReady);

 protected:
  void OnCreate() override;

 private:
  Element<Image> DragonIcon{this, "DragonIcon"}, DragonIconBg{this, "DragonIconBg"};
  Element<Text> DragonName{this, "DragonName"};
  Element<Button> ClickListener{this, "ClickListener"};
  int32_t configId = 0;
};

// A bond with its members and its bonuses.
class DragonCollectionListItem : public ElementHost {
  COMPONENT(DragonCollectionListItem, ElementHost, redMat, greenMat)
 public:
  void Show(const Ptr<DragonBond>& bond);

 private:
  Color redMat, greenMat;  // of the bonuses, before and after the bond is complete
  Element<Text> Name{this, "Name"}, Desc{this, "Desc"};
  Element<Node> cards{this, "cards"}, completeMark{this, "completeMark"};
};

class DragonCollectionUIView : public UIView {
  COMPONENT(DragonCollectionUIView, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<DragonCollectionListItem> bonds{this, "bonds"};
};

SCREEN(DragonCollectionUI)
