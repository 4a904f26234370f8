#pragma once

#include "engine/anim/Animator.h"
#include "engine/anim/Figures.h"
#include "engine/anim/Tween.h"
#include "features/backpack/ItemCells.h"

struct CollectionData;

// The raft of a node. It bobs on the water until somebody pulls, and then leaves a wake.
class ShanguPlankUI : public Component {
  COMPONENT(ShanguPlankUI, Component, yFloatRange, floatSpeed, placeHold)
 public:
  void StartFloating();
  void StartDownAnimation() { Play("down"); }
  void StartUpAnimation() { Play("up"); }

 private:
  void Play(std::string_view animation);
  void ResetPosition();
  Routine Floating();

  float yFloatRange = 4;
  float floatSpeed = 2;  // the seconds of one move
  Ref<Node> placeHold;
  Tween moveTween;
  RoutineHandle floating;
};

// One lane of a bay: a node on its raft between the owner's sailors at the bottom and a visitor's
// at the top.
class ShanGuListItem : public ElementHost {
  COMPONENT(ShanGuListItem, ElementHost, maxPosY)
 public:
  void updateData(Ptr<CollectionData> value);
  void hideUI();

 protected:
  void OnCreate() override;

 private:
  struct Side {
    Element<Node> rope;
    Element<Figure> sailor;
    Element<Text> time, count;
    Element<Image> countBackground;
    const char* facing;

    void Show(const std::string& playerId, int32_t sailors, bool showsTime);
  };

  void ShowSides();
  void MovePlank(float y);
  Routine CountDown();
  void OpenDetail();

  float maxPosY = 290;
  Side top{{this, "TopShenzi"},  {this, "TopRoleSkeletonGraphic"},
           {this, "TimeTop"},    {this, "CountTop"},
           {this, "TopCountBG"}, "front"};
  Side bottom{{this, "BottomShenzi"},  {this, "BottomRoleSkeletonGraphic"},
              {this, "TimeBottom"},    {this, "CountBottom"},
              {this, "BottomCountBG"}, "back"};
  Element<Node> Middle{this, "Middle"};
  Element<BackpackItem> packItem{this, "packItem"};
  Element<ShanguPlankUI> plank{this, "Plank"};
  Element<Image> cargo{this, "Cargo"};
  Ptr<CollectionData> data;
  RoutineHandle countdown;
};
