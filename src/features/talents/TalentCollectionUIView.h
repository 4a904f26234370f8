#pragma once

#include "features/talents/TalentItem.h"
#include "ui/lists/ListOf.h"

struct TalentCollection;

class TalentCollectionListItem : public ElementHost {
  COMPONENT(TalentCollectionListItem, ElementHost, redMat, greenMat)
 public:
  void Show(const Ptr<TalentCollection>& collection);

 protected:
  void OnStart() override;

 private:
  Color redMat, greenMat;  // of the bonus, before and after the activation
  Element<Image> Icon{this, "Icon"};
  Element<Text> nameText{this, "nameText"}, bonusText{this, "bonusText"};
  Element<Text> tipsText{this, "tipsText"};
  Element<Text> countText1{this, "countText1"}, countText2{this, "countText2"};
  Element<Image> activeBtn{this, "activeBtn"}, upgradeBtn{this, "upgradeBtn"};
  Element<Node> btnTipsMask{this, "btnTipsMask"};
  ListOf<TalentItem> listContent{this, "listContent"};
};

// The sets of talents that give a bonus once every member has reached a level.
class TalentCollectionUIView : public UIView {
  COMPONENT(TalentCollectionUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void updateUI();
  void Raise(const TalentCollection& collection);

  ListOf<TalentCollectionListItem> ListContent{this, "ListContent"};
};

SCREEN(TalentCollectionUI)
