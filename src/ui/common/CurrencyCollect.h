#pragma once

#include "engine/scene/Node.h"
#include "engine/ui/Text.h"

// Coins burst out of its node, lie there for a moment and fly into a counter. Lengths are in world
// units.
class CurrencyCollect : public Component {
  COMPONENT(CurrencyCollect, Component, maxIcon, minIcon, maxCurrency, range, timeToBoom,
            timeToStop, timeToCollect, iconTemplate)
 public:
  Vec3 startPos;  // where the node was in the world when it started

  // Does nothing while another burst is under way.
  void BoombToCollectCurrency(int32_t amount, Vec3 target, std::function<void()> onEnd = {});
  // Removes the icons at once, without the callback.
  void StopAni();
  bool IsPlaying() const { return ani.Running(); }
  const SpriteRef& Sprite() const { return iconTemplate->Sprite(); }
  void SetSprite(SpriteRef sprite) { iconTemplate->SetSprite(std::move(sprite)); }

 protected:
  void OnCreate() override { iconTemplate->node->SetActive(false); }
  void OnStart() override { startPos = node->Position(); }
  void OnDeactivate() override { StopAni(); }

 private:
  Routine Burst(int32_t count, Vec3 target, std::function<void()> onEnd);
  void ThrowIcon(Node* icon) const;

  int32_t minIcon = 3, maxIcon = 10;
  int32_t maxCurrency = 100;  // the amount that gets `maxIcon` icons
  float range = 0.8f;         // how far to either side they land
  float timeToBoom = 0.6f, timeToStop = 0.2f, timeToCollect = 0.5f;
  Ref<Image> iconTemplate;

  RoutineHandle ani;
  Ref<Node> parentOfCurrency;
};

// Shows an amount such as "+25", which rises from the node and shrinks away.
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
