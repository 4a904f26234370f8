/*
 * Plays two effects for currency gained: icons that burst out and fly to a target, and a number
 * that rises and shrinks. BoombToCollectCurrency works out how many icons to use and starts Burst,
 * which clones them under a temporary parent, throws them, waits, and sends them off. `ani` tells
 * whether a burst is running and lets StopAni cut it short. StopAni must also destroy the parent,
 * since a stopped Burst no longer gets to that.
 */
#include "ui/common/CurrencyCollect.h"

#include <cmath>

#include "engine/anim/Tween.h"
#include "engine/base/Random.h"
#include "foundation/utils/Numbers.h"

COMPONENT_SOURCE(CurrencyCollect)
COMPONENT_SOURCE(CurrencyFloatCount)

void CurrencyCollect::BoombToCollectCurrency(int32_t amount, Vec3 target,
                                             std::function<void()> onEnd) {
  node->SetActive(true);
  if (IsPlaying()) return;
  // Whole sets are counted: with the default values 99 gives 0 sets and so 3 icons, and 100 or
  // more gives 10. The product is taken in 64 bits, so that a large amount can't overflow.
  int32_t sets = maxCurrency > 0 ? amount / maxCurrency : 0;
  int32_t count = int32_t(std::clamp<int64_t>(int64_t(sets) * maxIcon, minIcon, maxIcon));
  ani = Start(Burst(count, target, std::move(onEnd)));
}

void CurrencyCollect::StopAni() {
  ani.Stop();
  if (parentOfCurrency) parentOfCurrency->Destroy();
}

Routine CurrencyCollect::Burst(int32_t count, Vec3 target, std::function<void()> onEnd) {
  parentOfCurrency = Node::Make("parentOfCurrency", node);
  parentOfCurrency->MakeRect();
  for (int32_t i = 0; i < count; ++i) {
    Node* icon = iconTemplate->node->Clone(parentOfCurrency.Get());
    icon->SetActive(true);
    icon->SetLocalPosition({0, 0, Random::Value()});
    icon->SetLocalScale(icon->LocalScale() * Random::Range(0.8f, 1.f));
    ThrowIcon(icon);
  }
  co_await Seconds(timeToBoom + timeToStop);
  for (Node* icon : parentOfCurrency->Children()) {
    // With the default values a throw can last up to 0.36 + 0.48 + 0.16 = 1 second, but this point
    // comes after 0.8. A throw still running would compete with the flight for the icon's
    // position.
    Tweens::StopAll(icon);
    Tween::Position(icon, target, timeToCollect)
        .Delay(Random::Range(0.f, 0.2f) * timeToCollect)
        .Ease(Ease::Linear);
  }
  co_await Seconds(timeToCollect);
  parentOfCurrency->Destroy();
  ani = {};  // the callback may start the next burst
  if (onEnd) onEnd();
}

void CurrencyCollect::ThrowIcon(Node* icon) const {
  Vec3 from = icon->Position(), landing = from;
  // The root spreads points evenly over a disc, of which only x is used. So the icons land on both
  // sides, more of them near the middle than at the edge.
  float radius = std::sqrt(Random::Value());
  landing.x += range * radius * std::cos(Random::Range(0.f, 2 * kPi));
  Vec3 top = (from + landing) * 0.5f;
  top.y = from.y + std::abs(landing.x - from.x) * Random::Range(0.5f, 0.8f);
  // It bounces once, and slides on by a tenth of its way.
  Vec3 slide = (landing - from) * 0.1f;
  Vec3 bounce = landing + slide * 0.625f + Vec3(0, 0.1f);
  float seconds = timeToBoom * Random::Range(0.6f, 0.8f);
  float delay = timeToBoom * Random::Range(0.f, 0.6f);
  Tween::Sequence(icon)
      .Then(Tween::Path(icon, {top, landing}, seconds, true).Ease(Ease::Linear))
      .Then(Tween::Position(icon, bounce, 0.1f).Ease(Ease::Linear))
      .Then(Tween::Position(icon, landing + slide, 0.06f).Ease(Ease::Linear))
      .Delay(delay);
}

// Each call clones the hidden template, so several numbers can float at once.
void CurrencyFloatCount::Play(int32_t amount, std::function<void()> onEnd) {
  Node* shown = countText->node->Clone(node);
  shown->Get<Text>()->SetText("+" + Utils::NumberToString(int64_t(amount)));
  shown->SetActive(true);
  shown->SetLocalPosition({});
  Tween::Sequence(shown)
      .Wait(0.1f)
      .Then(Tween::LocalY(shown, toY, 0.2f))
      .Wait(0.2f)
      .Then(Tween::Scale(shown, 0, 0.1f))
      .OnComplete([shown, onEnd] {
        shown->Destroy();
        if (onEnd) onEnd();
      });
}
