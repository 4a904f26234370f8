/*
 * Lets two views of the magic circles share one implementation and differ by data. Each derived
 * class has a constructor of its own and hands CircleView a Manner, which stays fixed for the life
 * of the view. The choosing, showing and buying is private to the base, so a derived class can't
 * call or replace these steps; it can only extend OnStart, as FaZhenUIView does for its attribute
 * button.
 */
#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "features/circles/EndlessScrollView.h"
#include "features/hero/HeroOnCircle.h"
#include "ui/UIContext.h"
#include "ui/widgets/PriceLabel.h"

// A forward declaration is enough here because the header names the type only in references and in
// Ptr. Code that reads a circle's fields needs the record's own header.
struct MagicCircle;

// Chooses, buys, wears and raises the magic circles: as a page of the master screen, and as a
// screen of its own.
class CircleView : public UIView {
  COMPONENT_BASE(CircleView, UIView)
 protected:
  // How the two differ, besides the elements that only one of their view files has.
  struct Manner {
    bool highlightsResistance;
    bool bonusFromStarRow;  // and none is shown for the ordinary stone
    bool materialsFromServer;
    bool startsAtLevelOne;
    float secondsUntilRefresh;  // after an upgrade
    // Only the pointer is copied with the Manner, so the text must outlive the view, as a string
    // literal does.
    const char* boughtText;
  };
  explicit CircleView(const Manner& manner) : manner(manner) {}
  void OnStart() override;

 private:
  void ConnectButtons();
  void Select(int32_t index);

  void Refresh();
  void ShowSelection();
  void ShowBonus(const MagicCircle& circle);
  void ShowResistances(const MagicCircle& circle);
  void ShowAttributes(const MagicCircle& circle);
  struct Materials {
    int32_t upgrade, breakthrough;
  };
  Materials MaterialsFor(const MagicCircle& circle) const;
  void ShowCosts();
  int32_t ShownLevel(const MagicCircle& circle) const;

  void Buy();
  void Wear();
  void Upgrade();
  // Takes the level from before the upgrade beside the circle, so that the two can be compared.
  void OnUpgraded(const Ptr<MagicCircle>& circle, int32_t levelBefore);
  void BreakThrough();

  const Manner manner;
  int32_t currentSelectIndex = 0;
  // Held as a member so that the tween can still be reached after the call that started it.
  Tween barGrowth;

  Element<EndlessScrollView> carousel{this, "CircleSelectScrollView"};
  Element<HeroPreview> heroPreview{this, "heroPreview"};
  Element<Button> LeftBtn{this, "LeftBtn"}, RightBtn{this, "RightBtn"}, BuyBtn{this, "BuyBtn"},
      UseBtn{this, "UseBtn"}, UpgradeBtn{this, "UpgradeBtn"},
      BreakthroughBtn{this, "BreakthroughBtn"};
  Element<Node> AlreadyBtn{this, "AlreadyBtn"}, SpecifyAntRoot{this, "SpecifyAntRoot"},
      BreakthroughTips{this, "BreakthroughTips"}, lastLevelNote{this, "lastLevelNote"},
      stars{this, "stars"};
  Element<Text> SpecifyAntText{this, "SpecifyAntText"}, LevelText{this, "LevelText"},
      ProgressText{this, "ProgressText"};
  Element<PriceLabel> BuyCostText{this, "BuyCostText"}, PropsCountText{this, "PropsCountText"},
      MagicBreakCountText{this, "MagicBreakCountText"};
  Element<Image> UsedAntIcon{this, "UsedAntIcon"}, ExpBar{this, "ExpBar"};

  Element<Text> FazhenName{this, "FazhenName", true};
  Element<Figure> UpgradeAnim{this, "UpgradeAnim", true};
  Element<Node> Fire{this, "Fire", true}, ProSkel{this, "ProSkel", true};
};

class FaZhenNewUIView : public CircleView {
  COMPONENT(FaZhenNewUIView, CircleView)
 public:
  FaZhenNewUIView();
};

class FaZhenUIView : public CircleView {
  COMPONENT(FaZhenUIView, CircleView)
 public:
  FaZhenUIView();

 protected:
  // Replaces the base's OnStart for this view, so the shared set-up runs only if the override
  // calls CircleView::OnStart itself.
  void OnStart() override;

 private:
  bool isOpenAttribute = true;
  Element<Button> AttributeBtn{this, "AttributeBtn"};
};

SCREEN(FaZhenUI)
