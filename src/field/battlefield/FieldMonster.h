#pragma once

#include <string>

#include "battle/HealthBarUI.h"
#include "engine/anim/Figures.h"
#include "engine/scene/Pool.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// The monster or boss that the hero faces, with its health bar. It rises, takes hits and falls.
class FieldMonster : public ElementHost {
  COMPONENT(FieldMonster, ElementHost)
 public:
  struct Look {
    std::string name, figure, idle = "idle";
    Color tint;
    float scale = 0.6f;
    float barHeight = 0;  // added to the usual height of the health bar
    bool isBoss = false;
  };
  FieldMonster();

  void Hide();
  Routine Enter(Look newLook, int64_t health);
  void TakeHit(int64_t damage);
  Routine Fall();

  // Whether the monster has risen and is alive. Only then do hits count.
  bool Stands() const { return stands; }
  int64_t MaxHealth() const;

 protected:
  void OnCreate() override;

 private:
  void PlaceHealthBar();
  void ShowHealth();
  Routine ShowDamageNumber(int64_t damage);

  Element<Node> body{this, "body"}, bar{this, "bar"}, bossImage{this, "BossImage"},
      number{this, "number"}, topMarker{this, "topMarker"};
  Element<SkeletonGraphic> figure{this, "monster"};
  Element<HealthBarUI> healthBar{this, "health"};
  Element<Text> nameText{this, "nameText"}, healthText{this, "healthText"};

  Look look;
  bool stands = false;
  Vec2 place, barPlace;
  Pool numbers;
};
