#pragma once

#include "engine/ui/Text.h"
#include "progress/redpoints/RedPointDisplay.h"
#include "ui/UIContext.h"
#include "ui/common/RewardCells.h"
#include "ui/lists/ListOf.h"

struct TreasureMapConfig;

class MinecavesChangeItem : public ElementHost {
  COMPONENT(MinecavesChangeItem, ElementHost)
 public:
  void Show(const Ptr<TreasureMapConfig>& map);

 private:
  Element<Text> NameText{this, "NameText"}, LockText{this, "LockText"};
  Element<Image> BG{this, "BG"};
  Element<RewardCells> Items{this, "Items"};
  Element<Node> Lock{this, "Lock"}, GoBtn{this, "GoBtn"}, currentMark{this, "currentMark"};
  Element<RedPointDisplayImp2> _redPointDisplayImp{this, "mapDot"};
};

// The caves in which the player can dig, with what each of them yields.
class MinecavesChangeUIView : public UIView {
  COMPONENT(MinecavesChangeUIView, UIView)
 protected:
  void OnStart() override;

 private:
  ListOf<MinecavesChangeItem> scrollView{this, "scrollView"};
};

SCREEN(MinecavesChangeUI, .Layer = UILayer::Middle)
