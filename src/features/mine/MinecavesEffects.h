#pragma once

#include "engine/anim/Figures.h"
#include "engine/anim/Tween.h"
#include "engine/scene/Pool.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "features/mine/Mine.h"

class MinecavesHammer : public ElementHost {
  COMPONENT(MinecavesHammer, ElementHost)
 public:
  void ShowHammer(const Node& grid);
  float SecondsUntilStrike() const;  // 0 once it has struck
  bool IsSwinging() const { return swing->node->ActiveSelf(); }

 protected:
  void OnStart() override;

 private:
  double strikeTime = 0;
  Element<SkeletonGraphic> swing{this, "swing"};
};

// An item that a dig has brought.
class MinecavesAssetItem : public ElementHost {
  COMPONENT(MinecavesAssetItem, ElementHost)
 public:
  // Returns false for an item that the tables lack.
  bool SetData(int32_t id, int64_t count);

 private:
  Element<Image> imgIcon{this, "imgIcon"};
  Element<Text> txtCount{this, "txtCount"};
};

// The rock bursts and shows what was in it. A part stays there until the player has decided.
class MinecavesGridEffect : public ElementHost {
  COMPONENT(MinecavesGridEffect, ElementHost)
 public:
  struct Find {
    Mine::Part part = {};
    Ptr<AssertUpdate> asset = {};
    Ref<Node> assetTarget = {};  // without one the item rises a little
  };

  void Play(const Node& grid, Find find, float delay);
  void FlyPartTo(TreasureData::TreasurePart& part, const Node& slot);
  void HidePart();
  void Clear();

 protected:
  void OnStart() override;

 private:
  void Blast();
  void ShowFind();
  void ShowPart(TreasureData::TreasurePart& part);
  void ShowAsset();

  Find waiting;
  RoutineHandle delayedBlast;
  Element<SkeletonGraphic> box{this, "box"};
  Element<Image> partIcon{this, "minecavesTreasureShowItem"};
  Element<MinecavesAssetItem> assetItem{this, "minecavesAssetItem"};
};

// A row of rune dust that flies to its button, one icon after the other.
class RuneYunFlight : public ElementHost {
  COMPONENT(RuneYunFlight, ElementHost, runeYunFlyDuration, runeYunStayTime, minCount, maxCount,
            runYunItemSize)
 public:
  void FlyTo(const Node& runeYunTarget);

 private:
  float runeYunFlyDuration = 0.8f, runeYunStayTime = 0.1f;
  int32_t minCount = 3, maxCount = 10;  // the upper bound is excluded
  Vec2 runYunItemSize{100, 100};
  Pool _runeYunPool{[this] { return runeYunItem->Clone(node); }, 20};
  Element<Node> runeYunItem{this, "runeYunItem"};
};
