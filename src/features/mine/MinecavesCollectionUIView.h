#pragma once

#include "engine/ui/Text.h"
#include "progress/redpoints/RedPointDisplay.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"

struct TreasureBondConfig;

// A part that a bond asks for. It is a silhouette until it has been found.
class MinecavesCollectionTreasureItem : public ElementHost {
  COMPONENT(MinecavesCollectionTreasureItem, ElementHost)
 public:
  // `look` is the quality or the suit, whichever the slot's pictures follow.
  void Show(int32_t type, int32_t look, bool isReady);

 private:
  Element<Image> Icon{this, "Icon"};
  Element<Node> UnGet{this, "UnGet"};
};

class MinecavesCollectionItem : public ElementHost {
  COMPONENT(MinecavesCollectionItem, ElementHost)
 public:
  void Show(const Ptr<TreasureBondConfig>& bond, int32_t index);

 private:
  Element<Text> NameText{this, "NameText"}, BonesText{this, "BonesText"};
  Element<Node> Items{this, "Items"}, Actived{this, "Actived"},
      ActivedBtnParent{this, "ActivedBtnParent"};
  Element<RedPointDisplayImp2> _redPointDisplayImp{this, "bondDot"};
};

// The book of bonds: sets of parts that give a bonus once all of them have been found.
class MinecavesCollectionUIView : public UIView {
  COMPONENT(MinecavesCollectionUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void UpdateUI();

  ListOf<MinecavesCollectionItem> scrollView{this, "scrollView"};
};

SCREEN(MinecavesCollectionUI, .Layer = UILayer::Middle)
