#pragma once

#include <map>

#include "features/monstermanual/ManualCells.h"
#include "ui/widgets/Tabs.h"

enum class BonusTypeEnum : int32_t;

// A tab whose icon hops up when it is selected.
class MonsterManualTabButton : public TabButton {
  COMPONENT(MonsterManualTabButton, TabButton, Icon)
 protected:
  void OnBind() override;

 private:
  void MoveIcon(bool isSelected);

  Ref<Node> Icon;
  float restHeight = 0;
};

// What all cards of a tab add up to.
class MonsterManualAttributesView : public ElementHost {
  COMPONENT(MonsterManualAttributesView, ElementHost, detailSource)
 public:
  void Show(const std::map<BonusTypeEnum, float>& totals);

 protected:
  void OnBind() override;

 private:
  int32_t detailSource = 0;  // the argument of the pop-up with all attributes
  Element<Button> DetailBtn{this, "DetailBtn"};
};

// The monster cards on one tab, and the collections on the other.
class MonsterManualUIView : public UIView {
  COMPONENT(MonsterManualUIView, UIView)
 public:
  // Lets the effect of an upgrade play, then removes it and shows the new level.
  void RebuildAfter(Ref<Node> effect);

 protected:
  void OnStart() override;

 private:
  void Rebuild();
  void ShowMonsters();

  Element<TabBarGroup> TabBtns{this, "TabBtns"};
  Element<Text> CollectionText{this, "CollectionText"};
  Element<MonsterManualAttributesView> monsterTotals{this, "monsterTotals"},
      themeTotals{this, "themeTotals"};
  ListOf<MonsterItem> monsters{this, "monsters"};
  ListOf<ThemeListItem> themes{this, "themes"};
};

SCREEN(MonsterManualUI)
