/*
 * Declares the dragon button and the component that decides when it's shown. SceneEffect switches
 * between the lock and the button, and passes the button a dragon's details to draw. The button
 * keeps no dragon of its own, so it has to be given the details again after a change.
 */
#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/widgets/DragonStarsView.h"
#include "ui/widgets/Motions.h"

struct DragonDetail;

// The fielded dragon on its button.
class MainUIConainerDragonBtn : public ElementHost {
  COMPONENT(MainUIConainerDragonBtn, ElementHost)
 public:
  void Show(const DragonDetail& dragon);
  void SetStar(int32_t value) { StarContainer->Stars(value); }

 private:
  Element<Text> levelText{this, "levelText"};
  Element<Image> Background{this, "Background"}, DragonIcon{this, "DragonIcon"},
      QualityIcon{this, "QualityIcon"};
  Element<SkeletonGraphic> dragonSkel{this, "dragonSkel"};
  Element<DragonStarsView> StarContainer{this, "StarContainer"};
};

// Keeps the dragon button current, hatches the first dragon on it, and ends the level-up effect.
class SceneEffect : public UIView {
  COMPONENT(SceneEffect, UIView)
 protected:
  void OnStart() override;

 private:
  Routine BringFirstDragon();
  void initDragonBtn();
  void ShowUnlockDragonAnimation();
  void dismissUpgradeAnim() { UpgradeAnimation->node->SetActive(false); }

  Element<SkeletonGraphic> UpgradeAnimation{this, "UpgradeAnimation"},
      UnlockDragonAnimation{this, "UnlockDragonAnimation"}, flyingDragon{this, "flyingDragon"};
  Element<BezierMove> flight{this, "dragonFlight"};
  // The lock and DragonBtnDragon share the place of the button: initDragonBtn shows exactly one of
  // them.
  Element<Node> DragonBtnObject{this, "DragonBtn"},
      DragonBtnLockContainer{this, "DragonBtnLockContainer"};
  Element<MainUIConainerDragonBtn> DragonBtnDragon{this, "DragonBtnDragon"};
  // True from the first deployment until the dragon hatches. Meanwhile the button looks locked
  // although the player data already names a dragon in battle.
  bool isDragonOnItsWay = false;
};
