#pragma once

#include <string>

#include "battle/HealthBarUI.h"
#include "engine/anim/Figures.h"
#include "engine/scene/Pool.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// Whoever the hero faces. It rises, takes hits and falls.
class FieldMonster : public ElementHost {
  COMPONENT(FieldMonster, ElementHost)
 public:
  struct Look {
    std::string name, figure, idle = "idle";
    Color tint;
    float scale = 0.6f;
    float barHeight = 0;  // above where the bar is for most
    bool isBoss = false;
  };
  FieldMonster();

  Routine Enter(Look look, int64_t health);
  void Hit(int64_t damage);
  Routine Fall();

  bool Stands() const { return stands; }  // hits count
  int64_t MaxHealth() const;

 protected:
  void OnCreate() override;

 private:
  void ShowHealth();
  Routine ShowNumber(int64_t damage);

  Element<Node> body{this, "body"}, bar{this, "bar"}, bossImage{this, "BossImage"},
      number{this, "number"};
  Element<SkeletonGraphic> figure{this, "monster"};
  Element<HealthBarUI> healthBar{this, "health"};
  Element<Text> nameText{this, "nameText"}, healthText{this, "healthText"};

  Look look;
  bool stands = false;
  Vec2 place, barPlace;
  Pool numbers;
};
