#pragma once

#include "engine/scene/Node.h"
#include "engine/ui/Text.h"

// Coins burst out of its node, lie there for a moment and fly into a counter. Lengths are those of
// the world.
class CurrencyCollect : public Component {
  COMPONENT(CurrencyCollect, Component, maxIcon, minIcon, maxCurrency, range, timeToBoom, timeToStop,
            timeToCollect, iconTemplate)
 public:
  // Does nothing while another burst is under way.
  void BoombToCollectCurrency(int32_t amount, Vec3 target, std::function<void()> onEnd = {});
  void StopAni();  // without a call back
  bool IsPlaying() const { return ani.Running(); }
  // What flies.
  void SetSprite(SpriteRef sprite) { iconTemplate->SetSprite(std::move(sprite)); }

 protected:
  void OnCreate() override { iconTemplate->node->SetActive(false); }

 private:
  Routine Burst(int32_t count, Vec3 target, std::function<void()> onEnd);
  void Throw(Node* icon) const;

  int32_t minIcon = 3, maxIcon = 10;
  int32_t maxCurrency = 100;  // worth all of the icons
  float range = 0.8f;         // to which side they fall at most
  float timeToBoom = 0.6f, timeToStop = 0.2f, timeToCollect = 0.5f;
  Ref<Image> iconTemplate;

  RoutineHandle ani;
  Ref<Node> parentOfCurrency;
};

// "+25" rises from its node and is gone.
class CurrencyFloatCount : public Component {
  COMPONENT(CurrencyFloatCount, Component, countText, toY)
 public:
  void Play(int32_t amount, std::function<void()> onEnd = {});

 protected:
  void OnCreate() override { countText->node->SetActive(false); }

 private:
  Ref<Text> countText;
  float toY = 80;
};
